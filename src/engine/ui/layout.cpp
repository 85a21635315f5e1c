/*
 * Gives the rectangles of the user interface their sizes and places. A run goes down from the root
 * canvases: an element's rule arranges first, then its components hear of a changed size, then its
 * children follow. This is repeated while somebody was told, up to a limit, since handlers may
 * change other sizes. To arrange, a stack asks its children for their preferred sizes, which may
 * lead through the rules of whole subtrees, while a grid dictates them.
 */
#include "engine/ui/layout.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/redraw.h"
#include "engine/scene/world.h"
#include "engine/ui/canvas.h"

namespace {

constexpr float unlimited = std::numeric_limits<float>::infinity();

// A disabled rule counts as none, so its element is measured by its graphics instead.
LayoutRule* RuleOf(const SceneObject& element) {
  auto* rule = element.Get<LayoutRule>();
  return rule && rule->IsEnabled() ? rule : nullptr;
}

// The place counts from the upper left corner of the parent, y down.
void Place(RectTransform& rect, Vec2 place, Vec2 size) {
  const Vec2 pivot = rect.Pivot();
  // With both anchors in the parent's upper left corner, the size delta is the size itself. The
  // anchored position is that of the pivot, y up: place (10, 20), size (100, 40) and a pivot in
  // the middle give (60, -40).
  rect.SetAnchorMin({0, 1});
  rect.SetAnchorMax({0, 1});
  rect.SetSizeDelta(size);
  rect.SetAnchoredPosition({place.x + size.x * pivot.x, -place.y - size.y * (1 - pivot.y)});
}

void SetSize(RectTransform& rect, int axis, float size) {
  if (rect.Size()[axis] == size) return;
  if (axis == 0) {
    rect.SetWidth(size);
  } else {
    rect.SetHeight(size);
  }
}

// The largest size that an enabled graphic asks for, in each axis. Zero tells the callers that the
// element has no size of its own.
Vec2 TextSize(const SceneObject& element, float width) {
  Vec2 size(0);
  for (const auto& component : element.Components()) {
    const auto* graphic = dynamic_cast<Graphic*>(component.get());
    if (graphic && graphic->IsEnabled()) size = glm::max(size, graphic->PreferredSize(width));
  }
  return size;
}

// Whether it comes back to its own size after it has got less.
bool KnowsSize(const SceneObject& element, int axis) {
  const LayoutRule* rule = RuleOf(element);
  // Without a rule or a graphic that asks for a size, Layout::PreferredSize returns the present
  // one. Such an element, once cut, would report the cut size from then on and stay small.
  return rule ? rule->Fits(axis) : TextSize(element, unlimited) != Vec2(0);
}

// True if somebody heard of another size, and may have changed other ones.
bool LayOut(SceneObject& element) {
  RectTransform* rect = element.GetRect();
  if (!rect || !element.IsActiveSelf()) return false;
  // Comes before the comparison below, as the rule may resize its own element, and before the
  // children, so that they are visited with the sizes it gave them.
  if (LayoutRule* rule = RuleOf(element)) rule->Arrange();
  bool told = false;
  if (rect->laidOutSize != rect->Size()) {
    // Noted before the handlers run: if one of them resizes this element again, the difference
    // shows in the next round.
    rect->laidOutSize = rect->Size();
    told = true;
    // Goes through a list of its own, since a handler may add or remove components. The same holds
    // for the children below.
    for (const auto components = element.Components(); const auto& component : components) {
      if (!component->IsActiveAndEnabled()) continue;
      World::Run(*component, [&] { component->OnRectChanged(); });
    }
  }
  for (const auto children = element.Children(); const auto& child : children) {
    // The call stands first, or else the children after the first one that told somebody would be
    // skipped.
    told = LayOut(*child) || told;
  }
  return told;
}

}  // namespace

void Layout::Run() {
  for (const Canvas* canvas : Canvas::Layers()) {
    if (canvas->IsRoot()) Run(*canvas->object);
  }
}

void Layout::Run(SceneObject& subtree) {
  constexpr int mostRounds = 4;
  // Stops after a round in which nobody was told. The limit ends handlers that keep changing each
  // other's sizes.
  for (int i = 0; i < mostRounds && LayOut(subtree); ++i) {
  }
}

Vec2 Layout::PreferredSize(const SceneObject& element, float width) {
  const Vec2 present = element.GetRect()->Size();
  if (const LayoutRule* rule = RuleOf(element)) {
    // An axis that doesn't fit its content keeps its present size, which also limits the width for
    // measuring. If only the height fits, an element 200 wide is measured at 200 even when
    // unlimited width is offered.
    const Vec2 content = rule->ContentSize(rule->Fits(0) ? width : std::min(width, present.x));
    return {rule->Fits(0) ? content.x : present.x, rule->Fits(1) ? content.y : present.y};
  }
  const Vec2 text = TextSize(element, width);
  return text == Vec2(0) ? present : text;
}

void LayoutRule::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("fit", fit_);
}

void LayoutRule::FitContent() {
  const SceneObject* parent = object->Parent();
  // Under a parent with an enabled rule the size is left alone, so that the two rules don't set it
  // in turn. The parent can learn the wish from Layout::PreferredSize.
  if (fit_ == Fit::None || (parent && RuleOf(*parent))) return;
  RectTransform& rect = *object->GetRect();
  const Vec2 content = ContentSize(Fits(0) ? unlimited : rect.Width());
  for (int axis = 0; axis < 2; ++axis) {
    if (Fits(axis)) SetSize(rect, axis, content[axis]);
  }
}

// The size is first the preferred one, then what ShareRoom and PlaceLine make of it.
struct Stack::Item {
  const SceneObject* element;
  RectTransform* rect;
  Vec2 size;
  bool grows;
};
// Lengths run along the stack, thicknesses across it.
struct Stack::Line {
  std::vector<Item> items;
  float length = 0, thickness = 0;
};

void Stack::VisitFields(FieldVisitor& visit) {
  LayoutRule::VisitFields(visit);
  visit("vertical", vertical);
  visit("wrap", wrap);
  visit("padding", padding);
  visit("spacing", spacing);
  visit("along", along);
  visit("across", across);
  visit("grow", grow);
  visit("minimum", minimum);
}

std::vector<Stack::Line> Stack::FindLines(Vec2 inner) const {
  const int main = vertical ? 1 : 0;
  // There is at least one line, even without children; ContentSize and Arrange rely on it.
  std::vector<Line> lines(1);
  for (const auto& child : object->Children()) {
    RectTransform* rect = child->GetRect();
    if (!rect || !child->IsActiveSelf()) continue;
    const bool stretches = rect->AnchorMin() != rect->AnchorMax();
    // A stretched child without a size of its own, such as a plain background, follows its anchors
    // and takes no room in the stack.
    if (stretches && !RuleOf(*child) && TextSize(*child, unlimited) == Vec2(0)) continue;
    const Vec2 size = Layout::PreferredSize(*child, inner.x);
    // An item that is too long by itself still gets a line, as an empty line takes anything. The
    // small tolerance keeps rounding from breaking a line that just fits: 45 + 10 + 45 in a room
    // of 100.
    if (wrap && !lines.back().items.empty() &&
        lines.back().length + spacing + size[main] > inner[main] + 0.01f) {
      lines.emplace_back();
    }
    Line& line = lines.back();
    line.length += size[main] + (line.items.empty() ? 0 : spacing);
    line.thickness = std::max(line.thickness, size[1 - main]);
    line.items.push_back({child.get(), rect, size, grow == "all" || grow == child->name});
  }
  for (Line& line : lines) {
    // Unlimited room, as when content is measured, can't be shared out.
    if (std::isfinite(inner[main])) ShareRoom(line, inner[main]);
  }
  return lines;
}

// Those that grow take what is left, or give way; else the longest does: a text can be cut. A text
// that gets narrower needs more lines.
void Stack::ShareRoom(Line& line, float room) const {
  if (line.items.empty()) return;
  const int main = vertical ? 1 : 0;
  const float left = room - line.length;
  std::vector<float> lengths;
  for (const Item& item : line.items) lengths.push_back(item.size[main]);
  if (grow == "all") {  // equal shares of everything, whatever their content
    const auto count = static_cast<float>(lengths.size());
    // In a room of 320 with a spacing of 10, three items get (320 - 20) / 3 = 100.
    std::ranges::fill(lengths, (room - spacing * (count - 1)) / count);
  } else if (std::ranges::any_of(line.items, &Item::grows)) {
    for (size_t i = 0; i < lengths.size(); ++i) {
      // What is left is negative if the line is too long, so the same sum lengthens or shortens
      // the item, down to 0.
      if (line.items[i].grows) lengths[i] = std::max(0.f, lengths[i] + left);
    }
  } else if (left < 0) {
    const auto longest = std::ranges::max_element(lengths);
    const auto& item = line.items[static_cast<size_t>(longest - lengths.begin())];
    if (KnowsSize(*item.element, main)) *longest = std::max(0.f, *longest + left);
  }
  for (size_t i = 0; i < lengths.size(); ++i) {
    Item& item = line.items[i];
    const bool isNarrower = !vertical && lengths[i] < item.size.x;
    // The height was measured for a greater width, so it is asked for again. In a vertical stack
    // the items were already measured at the width of the stack.
    if (isNarrower) item.size.y = Layout::PreferredSize(*item.element, lengths[i]).y;
    item.size[main] = lengths[i];
    line.thickness = std::max(line.thickness, item.size[1 - main]);
  }
}

Vec2 Stack::ContentSize(float width) const {
  const int main = vertical ? 1 : 0;
  const Vec2 edges(padding.x + padding.z, padding.y + padding.w);
  Vec2 size(0);
  const auto lines = FindLines({width - edges.x, unlimited});
  for (const Line& line : lines) {
    // The length is the one wished for, before ShareRoom cut or stretched the items.
    size[main] = std::max(size[main], line.length);
    size[1 - main] += line.thickness;
  }
  size[1 - main] += spacing * static_cast<float>(lines.size() - 1);
  return glm::max(size + edges, minimum);
}

void Stack::Arrange() {
  // Comes first, as it may change the size from which the inner room is taken.
  FitContent();
  const Vec2 inner = object->GetRect()->Size() - Vec2(padding.x + padding.z, padding.y + padding.w);
  auto lines = FindLines(inner);
  const int across = vertical ? 0 : 1;
  // A single line takes the whole thickness of the stack, so that alignment across works within
  // all of it. Several lines keep the thickness of their own items.
  if (lines.size() == 1) lines[0].thickness = inner[across];
  float start = 0;
  for (Line& line : lines) {
    PlaceLine(line, inner, start);
    start += line.thickness + spacing;
  }
}

void Stack::PlaceLine(Line& line, Vec2 inner, float start) const {
  if (line.items.empty()) return;
  const int main = vertical ? 1 : 0;
  // One spacing more, because the loop takes one off for every item, including the last. With a
  // room of 100, a spacing of 10 and two items of 30, 30 are left, and a centered line starts at
  // 15.
  float left = inner[main] + spacing;
  for (const Item& item : line.items) left -= item.size[main] + spacing;
  float at = along == Side::Center ? left / 2 : along == Side::End ? left : 0;
  for (Item& item : line.items) {
    float& thickness = item.size[1 - main];
    if (across == Side::Stretch) thickness = line.thickness;
    const float room = line.thickness - thickness;
    Vec2 place;
    place[main] = at;
    place[1 - main] = start + (across == Side::Center ? room / 2 : across == Side::End ? room : 0);
    // The padding holds left, bottom, right and top in this order, so x and w lead to the upper
    // left corner.
    Place(*item.rect, place + Vec2(padding.x, padding.w), item.size);
    at += item.size[main] + spacing;
  }
}

void GridLayout::VisitFields(FieldVisitor& visit) {
  LayoutRule::VisitFields(visit);
  visit("padding", padding);
  visit("spacing", spacing);
  visit("cellSize", cellSize);
  visit("columns", columns);
  visit("stretches", stretches);
  visit("keepsProportions", keepsProportions);
}

void GridLayout::SetCells(int fixedColumns, Vec2 size) {
  if (columns == fixedColumns && cellSize == size) return;
  columns = fixedColumns;
  cellSize = size;
  RequestDraw();
}

int GridLayout::ColumnsFor(float width) const {
  if (columns > 0) return columns;
  // One spacing more, as the last column has none after it: a width of 320 with cells of 100 and a
  // spacing of 10 gives 330 / 110 = 3 columns.
  const float room = width - padding.x - padding.z + spacing.x;
  // Infinity can't be converted to an int. ContentSize limits the columns to the number of
  // children.
  if (std::isinf(room)) return std::numeric_limits<int>::max();
  return std::max(1, static_cast<int>((room + 0.01f) / std::max(1.f, cellSize.x + spacing.x)));
}

namespace {

// Unlike a stack, the grid gives a cell to stretched children, too.
std::vector<RectTransform*> ActiveChildren(const SceneObject& element) {
  std::vector<RectTransform*> rects;
  for (const auto& child : element.Children()) {
    if (child->IsActiveSelf() && child->GetRect()) rects.push_back(child->GetRect());
  }
  return rects;
}

}  // namespace

Vec2 GridLayout::CellSize(float width) const {
  const bool isShared = stretches || (cellSize.x <= 0 && columns > 0);
  if (!isShared || std::isinf(width)) return cellSize;
  const auto across = static_cast<float>(ColumnsFor(width));
  const float share = (width - padding.x - padding.z - spacing.x * (across - 1)) / across;
  // If a cell of 100 by 50 gets a share of 120, its height becomes 60.
  return {share, keepsProportions && cellSize.x > 0 ? cellSize.y * share / cellSize.x : cellSize.y};
}

Vec2 GridLayout::ContentSize(float width) const {
  const int count = static_cast<int>(ActiveChildren(*object).size());
  // At least 1, for the division below. An empty grid is thus one column wide and has no rows.
  const int across = std::min(ColumnsFor(width), std::max(1, count));
  // Rounds the rows up: 7 children in 3 columns need (7 + 2) / 3 = 3.
  const Vec2 cells(across, (count + across - 1) / across);
  return cells * (CellSize(width) + spacing) - (count > 0 ? spacing : Vec2(spacing.x, 0)) +
         Vec2(padding.x + padding.z, padding.y + padding.w);
}

void GridLayout::Arrange() {
  FitContent();
  const float width = object->GetRect()->Width();
  const int across = ColumnsFor(width);
  const Vec2 size = CellSize(width);
  int i = 0;
  for (RectTransform* rect : ActiveChildren(*object)) {
    // Fills row by row: with 3 columns, the fifth child has i = 4 and gets column 1 of row 1, both
    // counted from 0.
    const Vec2 cell(i % across, i / across);
    Place(*rect, Vec2(padding.x, padding.w) + cell * (size + spacing), size);
    ++i;
  }
}

void AspectFitter::VisitFields(FieldVisitor& visit) {
  LayoutRule::VisitFields(visit);
  visit("aspect", aspect_);
  visit("mode", mode_);
}

void AspectFitter::SetAspect(float aspect) {
  aspect_ = aspect;
  RequestDraw();
}

// Has no content to measure and reports the present size, whatever the width.
Vec2 AspectFitter::ContentSize(float) const { return object->GetRect()->Size(); }

void AspectFitter::Arrange() {
  // The aspect is width divided by height; 0 or less leaves the rectangle as it is.
  if (aspect_ <= 0) return;
  RectTransform& rect = *object->GetRect();
  if (mode_ == AspectMode::FromWidth) return SetSize(rect, 1, rect.Width() / aspect_);
  if (mode_ == AspectMode::FromHeight) return SetSize(rect, 0, rect.Height() * aspect_);
  const RectTransform* parent = rect.ParentRect();
  if (!parent) return;
  const Vec2 room = parent->Size();
  // Tells which side follows from the other. In a parent of 200 by 100 with aspect 1, FitInParent
  // takes the height and gives 100 by 100; otherwise the width is taken and 200 by 200 covers the
  // parent.
  const bool isWidthFree = (room.x > room.y * aspect_) == (mode_ == AspectMode::FitInParent);
  const Vec2 size = isWidthFree ? Vec2(room.y * aspect_, room.y) : Vec2(room.x, room.x / aspect_);
  SetSize(rect, 0, size.x);
  SetSize(rect, 1, size.y);
}
