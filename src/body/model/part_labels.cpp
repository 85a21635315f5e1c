#include "body/model/part_labels.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <limits>
#include <optional>
#include <tuple>

#include "body/selection/selection_manager.h"
#include "engine/render/painter.h"
#include "engine/scene/transform.h"
#include "engine/text/fonts.h"
#include "kit/core/app_state.h"
#include "localization/localization_manager.h"

namespace {

using Text = std::shared_ptr<const TextLayout>;
using Files = selectionObjectLocalizationFiles;

constexpr float markerRadius = 6, ringRadius = 12;            // interface units, edges included
constexpr float haloRadius = 17;                              // a name may touch its edge
constexpr float nameHeight = 15, nameSide = 4, nameGap = 10;  // from the marker's middle
constexpr float plateHeight = 30, plateSide = 10, plateSpace = 6, leaderWidth = 2;
constexpr float phoneWidth = 600, phoneGap = 40, tabletGap = 56;
constexpr float screenMargin = 4;
constexpr float nameStrength = 1.8f;  // names of dimmed markers stay legible

Text Write(const std::string& text, float size, int weight) {
  return Fonts::Layout(text, {.size = size, .weight = weight, .wrap = false, .richText = false},
                       std::numeric_limits<float>::max());
}

std::string NameOf(const SelectionObject& part, Files table) {
  LocalizationManager* localization = LocalizationManager::Instance();
  return localization ? localization->LocalizeSelectionObject(&part, {table}).front()
                      : part.completeCleanName;
}

// With its left edge, or its right one, at a place, and its middle on the place's height.
Rect Beside(Vec2 place, Vec2 size, float gap, bool left) {
  return {left ? place.x - gap - size.x : place.x + gap, place.y - size.y / 2, size.x, size.y};
}
Rect Around(Vec2 place, float reach) {
  return {place.x - reach, place.y - reach, 2 * reach, 2 * reach};
}
Vec2 LeaderEnd(Vec2 from, const Rect& plate) {
  return {from.x < plate.x ? plate.x : plate.Right(), plate.Center().y};
}
// Where a name may stand, best first: right and left of its marker, then above and below.
constexpr Vec2 slots[] = {{1, 0}, {-1, 0}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}, {0, 1}, {0, -1}};
Rect InSlot(Vec2 place, Vec2 size, size_t slot) {
  const Vec2 way = slots[slot];
  const float gap = way.y == 0 ? nameGap : nameGap / 5;
  const Vec2 away(way.x * (gap + size.x / 2), way.y * (markerRadius + size.y / 2 + 1));
  return {place.x + away.x - size.x / 2, place.y + away.y - size.y / 2, size.x, size.y};
}
bool Overlap(const Rect& a, const Rect& b) {
  return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
}

// Returns where the text ends.
float PaintText(Painter& painter, const Text& text, float left, float middle, Color color) {
  painter.Text(*text, {left, middle + text->size.y / 2}, color);
  return left + text->size.x;
}

}  // namespace

void PartLabels::Paint(Painter& painter) {
  const Camera* camera = Camera::Main();
  const SelectionManager* selection = SelectionManager::Instance();
  if (!camera || !selection || appState.quizIsRunning) return;
  FindRoom(*camera);
  painter.PushClip(view_);
  std::vector<Mark> marks = FindMarks({*camera});
  const auto selected = std::ranges::find(marks, selection->GetSingleSelection(), &Mark::part);
  if (selected != marks.end()) PaintSelected(painter, *selected, marks);
  if (names && names->IsActive()) PaintNames(painter, std::move(marks));
  painter.PopClip();
}

void PartLabels::FindRoom(const Camera& camera) {
  const auto own = [this](Vec2 low, Vec2 high) {
    const Vec2 from(GetRect().PointFromWorld(Vec3(low, 0)));
    const Vec2 size = Vec2(GetRect().PointFromWorld(Vec3(high, 0))) - from;
    return Rect{from.x, from.y, size.x, size.y};
  };
  const Rect pixels = camera.PixelRect();
  view_ = own({pixels.x, pixels.y}, {pixels.Right(), pixels.Top()});
  taken_.clear();
  for (const auto& bar : bars) {
    if (!bar || !bar->object->IsActive()) continue;
    const auto corners = bar->WorldCorners();
    taken_.push_back(own(corners[0], corners[2]));
  }
}

std::vector<PartLabels::Mark> PartLabels::FindMarks(const Sight& sight) const {
  std::vector<Mark> marks;
  const Mat4 fromPixels = glm::inverse(GetRect().ToWorld());
  const bool needsAll = names && names->IsActive();
  for (const auto& part : SelectionManager::Get().allSelectionObjects) {
    if (!part || !part->IsActiveAndEnabled() || !(needsAll || part->isSelected)) continue;
    const auto* marker = dynamic_cast<const MarkerRenderer*>(part->objRenderer.Get());
    if (!marker) continue;
    const Transform& transform = marker->object->GetTransform();
    const Vec3 pixel = sight.PixelOf(transform.Position());
    const Vec2 place(fromPixels * Vec4(pixel.x, pixel.y, 0, 1));
    if (pixel.z <= 0 || !view_.Contains(place)) continue;
    const bool isAlwaysNamed = standsStill && part->isSelected;
    if (!isAlwaysNamed && !sight.Sees(transform.Position(), -transform.Forward())) continue;
    marks.push_back({part.Get(), place, marker->opacity});
  }
  return marks;
}

void PartLabels::PaintSelected(Painter& painter, const Mark& mark, const std::vector<Mark>& marks) {
  const Text code = Write(NameOf(*mark.part, Files::acupoints_point_code), 13, 600);
  const Text name = Write(NameOf(*mark.part, Files::acupoints_pinyin_tone), 13, 400);
  const Vec2 size(code->size.x + plateSpace + name->size.x + 2 * plateSide, plateHeight);
  const float gap = GetRect().Width() < phoneWidth ? phoneGap : tabletGap;
  const Rect rect =
      standsStill ? FindClearPlace(mark.place, size, gap, marks) : FindPlace(mark.place, size, gap);
  const Vec2 end = LeaderEnd(mark.place, rect);
  painter.Line(mark.place + glm::normalize(end - mark.place) * ringRadius, end, leaderWidth,
               leader);
  const Color border = edge;
  painter.Box(rect, {.fill = plate,
                     .radii = Vec4(9),
                     .border = border,
                     .borderWidth = border.a > 0 ? 1.f : 0.f,
                     .shadow = shadow,
                     .shadowBlur = 20});
  const float textEnd = PaintText(painter, code, rect.x + plateSide, rect.Center().y, ShownColor());
  PaintText(painter, name, textEnd + plateSpace, rect.Center().y, ShownColor());
  taken_.push_back(rect);
  for (float part = 0; part < 1; part += 0.05f) {
    taken_.push_back(Around(glm::mix(mark.place, end, part), leaderWidth));
  }
}

// On the right, if need be a little nearer, or else on the left.
Rect PartLabels::FindPlace(Vec2 from, Vec2 size, float gap) const {
  constexpr float nearer = 0.6f;
  const Rect usual = Beside(from, size, gap, false);
  for (const Rect& rect :
       {usual, Beside(from, size, gap * nearer, false), Beside(from, size, gap, true)}) {
    if (IsFree(rect)) return rect;
  }
  return usual;
}

// As near as it gets without covering a marker; the leader shouldn't run over one either.
Rect PartLabels::FindClearPlace(Vec2 from, Vec2 size, float gap,
                                const std::vector<Mark>& marks) const {
  constexpr float step = 8, farthest = 160, covered = 200, crossed = 120, steepness = 0.7f;
  Rect best;
  float lowest = std::numeric_limits<float>::max();
  for (float aside = gap; aside <= farthest; aside += step) {
    for (float up = -farthest; up <= farthest; up += step) {
      for (const bool left : {false, true}) {
        const Rect rect = Beside(from + Vec2(0, up), size, aside, left);
        const Rect inside = rect.Intersect(view_);
        if (inside.width < size.x || inside.height < size.y) continue;
        const Vec2 end = LeaderEnd(from, rect);
        float cost = aside + std::abs(up) * steepness + (left ? step : 0);
        for (const Mark& mark : marks) {
          if (mark.place == from) continue;
          if (Overlap(rect, Around(mark.place, markerRadius))) cost += covered;
          if (DistanceToStretch(mark.place, from, end) < markerRadius)
            cost += crossed * mark.opacity;
        }
        if (cost < lowest) lowest = cost, best = rect;
      }
    }
  }
  return best;
}

// Names of undimmed markers come first, and among them those near the selected point. One that was
// shown keeps its place as long as it can, so that names don't flicker while the body turns.
void PartLabels::PaintNames(Painter& painter, std::vector<Mark> marks) {
  for (const Mark& mark : marks) {
    taken_.push_back(Around(mark.place, mark.part->isSelected ? haloRadius : markerRadius));
  }
  if (standsStill) slots_.clear();
  const auto formerSlots = std::exchange(slots_, {});
  const auto selected = std::ranges::find_if(marks, [](auto& it) { return it.part->isSelected; });
  const auto middle = selected == marks.end() ? std::nullopt : std::optional(selected->place);
  const auto rank = [&](const Mark& mark) {
    return std::tuple(-mark.opacity, !formerSlots.contains(mark.part),
                      middle ? glm::distance(mark.place, *middle) : 0);
  };
  std::ranges::stable_sort(marks, {}, rank);
  for (const Mark& mark : marks) {
    if (mark.part->isSelected || (isNamed && !isNamed(*mark.part))) continue;
    const Text text = Write(NameOf(*mark.part, Files::acupoints_point_code), 11, 500);
    const Vec2 size(text->size.x + 2 * nameSide, nameHeight);
    const auto former = formerSlots.find(mark.part);
    const size_t first = former != formerSlots.end() ? former->second : 0;
    for (size_t i = 0; i < std::size(slots); ++i) {
      const size_t slot = i == 0 ? first : i <= first ? i - 1 : i;
      const Rect rect = InSlot(mark.place, size, slot);
      if (!IsFree(rect)) continue;
      taken_.push_back(rect);
      slots_[mark.part] = slot;
      painter.PushAlpha(std::min(1.f, mark.opacity * nameStrength));
      painter.Box(rect, {.fill = plate.Get().WithAlpha(0.8f), .radii = Vec4(4)});
      PaintText(painter, text, rect.x + nameSide, rect.Center().y, ShownColor());
      painter.PopAlpha();
      break;
    }
  }
}

bool PartLabels::IsFree(const Rect& rect) const {
  const bool fits = rect.x >= view_.x + screenMargin &&
                    rect.Right() <= view_.Right() - screenMargin && rect.y >= view_.y &&
                    rect.Top() <= view_.Top();
  return fits && std::ranges::none_of(taken_, [&](const Rect& it) { return Overlap(rect, it); });
}
