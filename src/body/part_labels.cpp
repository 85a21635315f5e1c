/*
 * Lays out and paints the plate of the selected part and the codes beside the markers, and paints
 * nothing in a quiz. Each picture starts anew: the room is measured, the visible markers are
 * projected into it, then the plate and after it the names look for free places. They share a list
 * of taken rectangles that grows on the way, so the order of the steps decides who yields to whom.
 * Only the sides of the names carry over to the next picture.
 */
#include "body/part_labels.h"

#include <algorithm>
#include <array>
#include <glm/matrix.hpp>
#include <limits>

#include "body/selection_manager.h"
#include "engine/render/painter.h"
#include "engine/scene/transform.h"
#include "engine/text/fonts.h"
#include "kit/app_state.h"
#include "localization/localization_manager.h"

namespace {

using Text = std::shared_ptr<const TextLayout>;
using Files = selectionObjectLocalizationFiles;

constexpr float markerRadius = 6, ringRadius = 12;            // interface units, edges included
constexpr float nameHeight = 15, nameSide = 4, nameGap = 10;  // from the marker's middle
constexpr float plateHeight = 30, plateSide = 10, plateSpace = 6, leaderWidth = 2;
constexpr float phoneWidth = 600, phoneGap = 40, tabletGap = 56;
constexpr float nearer = 0.6f;  // the gap's share where there is little room
constexpr float screenMargin = 4;

Text Write(const std::string& text, float size, int weight) {
  // With no wrapping and no limit to the width, the measured size is the text's own, and the boxes
  // around it are sized from that.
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
  // At x 100 with a gap of 10, a box 30 wide spans 60 to 90 on the left and 110 to 140 on the
  // right.
  return {left ? place.x - gap - size.x : place.x + gap, place.y - size.y / 2, size.x, size.y};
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
  // Has to come first: FindMarks reads view_, and both painters add to taken_, which this empties.
  FindRoom(*camera);
  painter.PushClip(view_);
  std::vector<Mark> marks = FindMarks({*camera});
  // If the single selection is null, no mark matches, as each mark holds a part, and there is no
  // plate.
  const auto selected = std::ranges::find(marks, selection->GetSingleSelection(), &Mark::part);
  if (selected != marks.end()) PaintSelected(painter, *selected);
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

bool PartLabels::IsFree(const Rect& rect) const {
  // The margin counts at the left and right edges only; in height just the taken rectangles
  // matter. In a view from 0 to 400 a box must lie between 4 and 396.
  return rect.x >= view_.x + screenMargin && rect.Right() <= view_.Right() - screenMargin &&
         std::ranges::none_of(taken_, [&](const Rect& other) { return Overlap(rect, other); });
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
    if (!sight.Sees(transform.Position(), -transform.Forward())) continue;
    marks.push_back({part.Get(), place, marker->opacity});
  }
  return marks;
}

void PartLabels::PaintSelected(Painter& painter, const Mark& mark) {
  const Text code = Write(NameOf(*mark.part, Files::acupoints_point_code), 13, 600);
  const Text name = Write(NameOf(*mark.part, Files::acupoints_pinyin_tone), 13, 400);
  const Vec2 size(code->size.x + plateSpace + name->size.x + 2 * plateSide, plateHeight);
  const float gap = GetRect().Width() < phoneWidth ? phoneGap : tabletGap;
  const std::array places{Beside(mark.place, size, gap, false),
                          Beside(mark.place, size, gap * nearer, false),
                          Beside(mark.place, size, gap, true)};
  // The first free place wins. On a narrow screen the gaps are 40 on the right, 24 on the right,
  // then 40 on the left. If none is free, the first is used all the same.
  const auto free = std::ranges::find_if(places, [this](const Rect& each) { return IsFree(each); });
  const Rect rect = free == places.end() ? places.front() : *free;
  // The gaps are positive, so the left edge alone tells the side.
  const bool left = rect.x < mark.place.x;
  painter.Line(mark.place + Vec2(left ? -ringRadius : ringRadius, 0),
               {left ? rect.Right() : rect.x, mark.place.y}, leaderWidth, leader);
  const Color border = edge;
  painter.Box(rect, {.fill = plate,
                     .radii = Vec4(9),
                     .border = border,
                     .borderWidth = border.a > 0 ? 1.f : 0.f,
                     .shadow = shadow,
                     .shadowBlur = 20});
  const float end = PaintText(painter, code, rect.x + plateSide, rect.Center().y, ShownColor());
  PaintText(painter, name, end + plateSpace, rect.Center().y, ShownColor());
  // Names are laid out after this and so keep off the plate.
  taken_.push_back(rect);
}

// A name that was shown keeps its place as long as it can, so that names don't flicker while the
// body turns.
void PartLabels::PaintNames(Painter& painter, std::vector<Mark> marks) {
  // The squares of all marks go in before any name, so that no name covers one. A name's own
  // marker doesn't block it: the square reaches 6 from the middle and the name begins at 10.
  for (const Mark& mark : marks) {
    taken_.push_back({mark.place.x - markerRadius, mark.place.y - markerRadius, 2 * markerRadius,
                      2 * markerRadius});
  }
  // Names shown last time choose first. This reads the former sides, so it must run before they
  // are swapped out below.
  std::ranges::stable_partition(marks,
                                [&](const Mark& mark) { return sides_.contains(mark.part); });
  // Starting empty, sides_ keeps only the names placed this time; one that finds no room loses its
  // side and its precedence.
  const auto formerSides = std::exchange(sides_, {});
  for (const Mark& mark : marks) {
    if (mark.part->isSelected) continue;
    const Text text = Write(NameOf(*mark.part, Files::acupoints_point_code), 11, 500);
    const Vec2 size(text->size.x + 2 * nameSide, nameHeight);
    const auto former = formerSides.find(mark.part);
    // False, the right side, for a newcomer; a name that stood on the left tries the left first
    // and then the right.
    const bool firstSide = former != formerSides.end() && former->second;
    for (const bool left : {firstSide, !firstSide}) {
      const Rect rect = Beside(mark.place, size, nameGap, left);
      if (!IsFree(rect)) continue;
      taken_.push_back(rect);
      sides_[mark.part] = left;
      painter.PushAlpha(mark.opacity);
      painter.Box(rect, {.fill = plate.Get().WithAlpha(0.8f), .radii = Vec4(4)});
      PaintText(painter, text, rect.x + nameSide, rect.Center().y, ShownColor());
      painter.PopAlpha();
      break;
    }
  }
}
