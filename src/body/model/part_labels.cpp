/*
 * Paints the names of markers over the body, and for the selected one a plate with a line to it.
 * OnLateFrame watches the view and sets findsNewPlace_ once it has come to rest. Paint builds a
 * fresh Room and the list marks_, places the plate first and then the names around it. Between
 * paintings, plate_ keeps the plate's part, place and gliding offset, and slots_ the slots of
 * names, so that labels tend to stay where they are. MarkAt answers from the marks_ of the latest
 * painting.
 */
#include "body/model/part_labels.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>
#include <tuple>

#include "body/camera/flight.h"
#include "body/selection/selection_manager.h"
#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/render/painter.h"
#include "engine/scene/transform.h"
#include "engine/system/screen.h"
#include "engine/text/fonts.h"
#include "kit/core/app_state.h"
#include "localization/localization_manager.h"

using labels::Room;

namespace {

using Text = std::shared_ptr<const TextLayout>;
using Files = selectionObjectLocalizationFiles;

constexpr float haloRadius = marker::ringRadius + marker::haloWidth - 2;  // a name may touch it
constexpr float nameHeight = 14, nameSide = 3;
constexpr float plateHeight = 30, plateSide = 10, plateSpace = 6, leaderWidth = 2;
constexpr float phoneWidth = 600, phoneGap = 40, tabletGap = 56;
constexpr float plateSpeed = 15;      // how much of its way the plate goes, per second
constexpr float nameStrength = 2.2f;  // names of dimmed markers stay legible

Text Write(const std::string& text, float size, int weight) {
  return Fonts::Layout(text, {.size = size, .weight = weight, .wrap = false, .richText = false},
                       std::numeric_limits<float>::max());
}

std::string NameOf(const SelectionObject& part, Files table) {
  LocalizationManager* localization = LocalizationManager::Instance();
  // Without a LocalizationManager, the part's key stands in for its name.
  return localization ? localization->LocalizeSelectionObject(&part, {table}).front()
                      : part.completeCleanName;
}

const MarkerRenderer* MarkerOf(const SelectionObject& part) {
  return dynamic_cast<const MarkerRenderer*>(part.objRenderer.Get());
}
bool IsSeen(const MarkerRenderer& marker, const Sight& sight) {
  const Transform& transform = marker.object->GetTransform();
  return sight.Sees(transform.Position(), -transform.Forward());
}

// Whether PartLooks leaves it as it is beside the selected point, neither dimmed nor see-through.
// The plate keeps off such markers alone: among all of them it would seldom stand beside its own.
bool StandsOutBeside(const SelectionObject& selected, const SelectionObject& part) {
  return !part.isFaded && part.GetMainSelectionCategory() == selected.GetMainSelectionCategory();
}

// Returns where the text ends.
float PaintText(Painter& painter, const Text& text, float left, float middle, Color color) {
  painter.Text(*text, {left, middle + text->size.y / 2}, color);
  return left + text->size.x;
}

void PaintLeader(Painter& painter, Vec2 marker, float radius, Vec2 end, float width, Color color) {
  // `end` must lie apart from the marker, since a way of length zero has no direction.
  painter.Line(marker + glm::normalize(end - marker) * radius, end, width, color);
}

}  // namespace

// The plate looks for a new place once whenever the view has come to rest, so that it doesn't hop
// about while the body turns, and after markers that stand out have come or gone.
void PartLabels::OnLateFrame() {
  constexpr float still = 0.5f;  // pixels in a frame
  constexpr double pause = 0.1;
  const SelectionManager* selection = SelectionManager::Instance();
  const SelectionObject* part = selection ? selection->GetSingleSelection() : nullptr;
  const MarkerRenderer* marker = part ? MarkerOf(*part) : nullptr;
  const Camera* camera = Camera::Main();
  if (!marker || !camera) return;
  // The marker itself may stand still while the body turns about it.
  const Vec3 beside = marker->object->GetTransform().Position() + 10.f;
  const Vec2 seen(camera->WorldToScreen(beside));
  const auto* flights = AutoLocate_Manager::Instance();
  const bool flies = flights && flights->Destination();
  const auto shown = std::ranges::count_if(selection->allSelectionObjects, [&](auto& it) {
    return it && it->IsActiveAndEnabled() && StandsOutBeside(*part, *it);
  });
  const bool changes = std::exchange(shownParts_, shown) != shown;
  // The exchange comes first in the condition, so that the position is also noted in frames where
  // `flies` or `changes` would decide alone.
  if (glm::distance(std::exchange(seenBesideMarker_, seen), seen) > still || flies || changes) {
    lastMove_ = now.real;
  } else if (lastMove_ && now.real - *lastMove_ >= pause) {
    // A time in lastMove_ means that a search is due. If the view stops at 2.0 seconds, the first
    // frame from 2.1 on asks for the search and clears the time, so that it happens once.
    lastMove_.reset();
    findsNewPlace_ = true;
    RequestDraw();
  }
}

void PartLabels::Paint(Painter& painter) {
  // Cleared before the early return, so that MarkAt finds no labels that are no longer painted.
  marks_.clear();
  const Camera* camera = Camera::Main();
  const SelectionManager* selection = SelectionManager::Instance();
  if (!camera || !selection) return;
  const Sight sight{*camera};
  Room room = FindRoom(*camera);
  const bool showsNames = names && names->IsActive();
  marks_ = FindMarks(sight, room.view, showsNames);

  painter.PushClip(room.view);
  const auto selected = std::ranges::find(marks_, selection->GetSingleSelection(), &Mark::part);
  if (selected == marks_.end() || !selected->isSeen) {
    // Forgetting the part makes the plate search afresh when its marker is seen again, instead of
    // gliding there from an old place.
    plate_.part = nullptr;
  } else if (appState.quizIsRunning) {
    PaintQuestionMark(painter, *selected);
  } else {
    // Other markers are only in the way of the plate when it looks for a place.
    findsNewPlace_ |= plate_.part != selected->part;
    if (findsNewPlace_) {
      // Without names, marks_ holds just what is selected, so the others are gathered here. The
      // selected marker may get in as well, and PlateCost passes over it.
      for (const Mark& mark : showsNames ? marks_ : FindMarks(sight, room.view, true)) {
        if (mark.isSeen && (standsStill || StandsOutBeside(*selected->part, *mark.part)))
          room.markers.push_back({mark.place, mark.radius});
      }
    }
    room.spared = FindSpared(sight);
    PaintSelected(painter, *selected, room, *camera);
    findsNewPlace_ = false;
  }
  // Comes after the plate, so that names give way to it. PaintNames sorts marks_, after which
  // `selected` may lead to another mark.
  if (showsNames && !appState.quizIsRunning) PaintNames(painter, room);
  painter.PopClip();
}

const PartLabels::Mark* PartLabels::MarkAt(Vec2 pixel) {
  if (!current_ || !current_->IsActiveAndEnabled()) return nullptr;
  const Vec2 place = current_->FromPixels(pixel);
  const auto found = std::ranges::find_if(current_->marks_, [&](const Mark& mark) {
    return mark.label && mark.label->rect.Contains(place);
  });
  // The pointer leads into marks_, so it must not be kept beyond the next Paint.
  return found == current_->marks_.end() ? nullptr : &*found;
}

Vec2 PartLabels::FromPixels(Vec2 pixel) const { return GetRect().PointFromWorld(Vec3(pixel, 0)); }

Room PartLabels::FindRoom(const Camera& camera) const {
  const auto own = [this](Vec2 low, Vec2 high) {
    const Vec2 from = FromPixels(low), size = FromPixels(high) - from;
    return Rect{from.x, from.y, size.x, size.y};
  };
  const Rect pixels = camera.PixelRect(), &safe = screen.safeArea;
  const Vec2 window(screen.width, screen.height);
  Room room;
  room.view = own({pixels.x, pixels.y}, {pixels.Right(), pixels.Top()});
  // An edge without an inset gives an empty strip, which is left out: with safe.x at 0, low.x
  // equals high.x.
  const auto cover = [&](Vec2 low, Vec2 high) {
    if (low.x < high.x && low.y < high.y) room.bars.push_back(own(low, high));
  };
  // By the device, at the window's edges.
  cover({0, 0}, {safe.x, window.y});
  cover({safe.Right(), 0}, window);
  cover({0, 0}, {window.x, safe.y});
  cover({0, safe.Top()}, window);
  for (const auto& bar : bars) {
    if (!bar || !bar->object->IsActive()) continue;
    const auto corners = bar->WorldCorners();
    room.bars.push_back(own(corners[0], corners[2]));
  }
  return room;
}

std::vector<PartLabels::Mark> PartLabels::FindMarks(const Sight& sight, const Rect& view,
                                                    bool ofAll) const {
  // Converts two pixels once and scales for the rest, which holds as long as the interface is just
  // shifted and scaled. `perPixel` spans 1000 pixels, hence the division below.
  const Vec2 origin = FromPixels(Vec2(0)), perPixel = FromPixels(Vec2(1000)) - origin;
  std::vector<Mark> marks;
  for (const auto& part : SelectionManager::Get().allSelectionObjects) {
    if (!part || !part->IsActiveAndEnabled() || !(ofAll || part->isSelected)) continue;
    const MarkerRenderer* marker = MarkerOf(*part);
    if (!marker) continue;
    const Vec3 pixel = sight.PixelOf(marker->object->GetTransform().Position());
    const Vec2 place = origin + Vec2(pixel) / 1000.f * perPixel;
    if (pixel.z <= 0 || !view.Contains(place)) continue;
    const bool isSeen = marker->isOnTop || IsSeen(*marker, sight);
    // Hidden markers with some farOpacity stay in the list: they get no label, but names keep off
    // them.
    if (!isSeen && marker->farOpacity <= 0) continue;
    const float radius = part->isSelected ? haloRadius * marker->ringSize : Room::markerRadius;
    marks.push_back({part.Get(), place, radius, marker->opacity, isSeen, std::nullopt});
  }
  return marks;
}

std::vector<Room::Disc> PartLabels::FindSpared(const Sight& sight) const {
  const auto& parts = SelectionManager::Get().allSelectionObjects;
  std::vector<Room::Disc> discs;
  for (const auto& pair : spared) {
    for (const auto side : {SelectionObjectSide::left, SelectionObjectSide::right}) {
      std::vector<Vec2> ends;
      bool isSeen = false;
      for (const auto& part : parts) {
        if (!part || part->side != side || !std::ranges::count(pair, part->completeCleanName))
          continue;
        const MarkerRenderer& marker = *Ref(MarkerOf(*part));
        ends.push_back(FromPixels(sight.PixelOf(marker.object->GetTransform().Position())));
        isSeen |= IsSeen(marker, sight);
      }
      // Exactly two markers of a pair must be found on this side, and one of them seen. Ends at
      // (10, 0) and (30, 0) give a disc around (20, 0) with radius 10.
      if (!isSeen || ends.size() != 2) continue;
      discs.push_back({(ends[0] + ends[1]) / 2.f, glm::distance(ends[0], ends[1]) / 2});
    }
  }
  return discs;
}

// Over the white middle of the ring.
void PartLabels::PaintQuestionMark(Painter& painter, const Mark& mark) const {
  const Vec2 corner = mark.place - marker::ringRadius;
  painter.Box({corner.x, corner.y, 2 * marker::ringRadius, 2 * marker::ringRadius},
              {.fill = leader, .radii = Vec4(marker::ringRadius)});
  const Text text = Write("?", 15, 700);
  PaintText(painter, text, mark.place.x - text->size.x / 2, mark.place.y, onLeader);
}

void PartLabels::PaintSelected(Painter& painter, Mark& mark, Room& room, const Camera& camera) {
  const Text code = Write(NameOf(*mark.part, Files::acupoints_point_code), 13, 600);
  const Text name = Write(NameOf(*mark.part, Files::acupoints_pinyin_tone), 13, 400);
  Room::PlateWish wish;
  // A code of 40 needs 60 with its sides. A name of 60 and the space before it then make the full
  // plate 126 wide.
  const float widthOfCode = code->size.x + 2 * plateSide;
  wish.size = {widthOfCode + plateSpace + name->size.x, plateHeight};
  wish.gap = GetRect().Width() < phoneWidth ? phoneGap : tabletGap;
  if (standsStill) {
    // Beside the body it hides nothing that one needs to find the point.
    wish.extraCost = [&](const Rect& rect) {
      // Six points of the plate are tested, and each whose ray hits something costs 12, or 100
      // with keepsOffBody. A plate wholly over the body thus costs 72 or 600, to be weighed
      // against the way to a freer place.
      const float onBody = keepsOffBody ? 100 : 12;
      float cost = 0;
      for (const float x : {rect.x, rect.Center().x, rect.Right()}) {
        for (const float y : {rect.y, rect.Top()}) {
          const Vec2 pixel(GetRect().ToWorld() * Vec4(x, y, 0, 1));
          if (CastRay(camera.RayThrough(pixel))) cost += onBody;
        }
      }
      return cost;
    };
  } else {
    wish.widthOfCode = widthOfCode;
    // The place is relative to the marker, so the plate goes along when the marker moves on the
    // screen. That of another part would mean nothing here.
    if (plate_.part == mark.part) wish.former = plate_.place;
    wish.isForNow = !findsNewPlace_;
  }
  mark.label = room.PlacePlate({mark.place, mark.radius + marker::ringEdge}, wish);
  if (!mark.label) {
    // The next painting then starts with a search, as for a newly selected part.
    plate_.part = nullptr;
    return;
  }
  if (!standsStill) MovePlate(mark, room);
  const Rect& rect = mark.label->rect;

  // FindMarks made the radius from haloRadius and the marker's ringSize. The division gets that
  // factor back, so that the line starts at the edge of a ring of this size.
  const float ring = (marker::ringRadius + marker::ringEdge) * mark.radius / haloRadius;
  PaintLeader(painter, mark.place, ring, *mark.label->leaderEnd, leaderWidth, leader);
  const Color border = edge;
  painter.Box(rect, {.fill = plate,
                     .radii = Vec4(9),
                     .border = border,
                     .borderWidth = border.a > 0 ? 1.f : 0.f,
                     .shadow = shadow,
                     .shadowBlur = 20});
  const float textEnd = PaintText(painter, code, rect.x + plateSide, rect.Center().y, ShownColor());
  // The room gives either the full width or that of the code alone, and this tells which.
  if (rect.width > widthOfCode)
    PaintText(painter, name, textEnd + plateSpace, rect.Center().y, ShownColor());
}

// Glides to its new place, unless it would leave the free view or come over its own marker.
void PartLabels::MovePlate(Mark& mark, const Room& room) {
  Rect& rect = mark.label->rect;
  const Vec2 offset = Vec2(rect.x, rect.y) - mark.place;
  const double passed = now.real - std::exchange(plate_.time, now.real);
  const Vec2 behind = plate_.shownOffset - offset;
  // Leaves the same share after the same time at any frame rate: after 0.1 seconds e^-1.5, or
  // about 0.22, so 80 units become 18.
  const Vec2 left = behind * std::exp(-plateSpeed * static_cast<float>(passed));
  const Rect shown{rect.x + left.x, rect.y + left.y, rect.width, rect.height};
  // Has to compare the part before it is overwritten below; a plate for a new part appears at its
  // place at once. `behind` leads from the new place back to the shown one, so the whole remaining
  // way is tested against the marker.
  const bool glides =
      plate_.part == mark.part && glm::length(left) >= 0.5f && room.IsInSight(shown) &&
      !labels::ComesOver({mark.place, mark.radius + marker::ringEdge}, rect, behind);
  // Between searches the plate is expected at its former place. If it had to move from there,
  // noting a move makes OnLateFrame ask for a real search after its pause.
  if (!findsNewPlace_ && glm::distance(offset, {plate_.place.x, plate_.place.y}) > 0.5f)
    lastMove_ = now.real;
  plate_.part = mark.part;
  // `place` keeps the target, while shownOffset keeps what is painted now, from which the next
  // frame goes on.
  plate_.place = {offset.x, offset.y, rect.width, rect.height};
  plate_.shownOffset = glides ? offset + left : offset;
  if (!glides) return;
  RequestDraw();
  // From here on the label has its shown place, for painting and for MarkAt. The room has recorded
  // the target, so names keep off that one.
  rect = shown;
  mark.label->leaderEnd = labels::LeaderEnd(mark.place, rect);
}

// Undimmed markers come first, and among them those that had a name, then those near the selected
// point.
void PartLabels::SortByRank() {
  const auto selected = std::ranges::find_if(marks_, [](auto& it) { return it.part->isSelected; });
  const auto middle = selected == marks_.end() ? std::nullopt : std::optional(selected->place);
  std::ranges::stable_sort(marks_, {}, [&](const Mark& mark) {
    // Smaller keys come first, so opacity is negated, and `false` for a part with a slot goes
    // before `true`. This needs the slots_ of the painting before.
    return std::tuple(-mark.opacity, !slots_.contains(mark.part),
                      middle ? glm::distance(mark.place, *middle) : 0);
  });
}

// Names that fit beside their markers are placed before those that need a line. Each tries its
// former slot first, so that names don't flicker while the body turns.
void PartLabels::PaintNames(Painter& painter, Room& room) {
  if (standsStill) slots_.clear();
  // Replaces what was gathered for the plate by the whole list, hidden markers included.
  room.markers.clear();
  for (const Mark& mark : marks_) room.markers.push_back({mark.place, mark.radius});
  SortByRank();
  // Emptied after the sort that reads it. Below, slots_ gets just the names that find a place this
  // time.
  const auto formerSlots = std::exchange(slots_, {});
  for (const auto stand : {Room::Stand::Beside, Room::Stand::AtLine}) {
    for (Mark& mark : marks_) {
      if (mark.label || !mark.isSeen || mark.part->isSelected) continue;
      if (isNamed && !isNamed(*mark.part)) continue;
      const Text text = Write(NameOf(*mark.part, Files::acupoints_point_code), 11, 500);
      const auto former = formerSlots.find(mark.part);
      mark.label = room.PlaceName(
          mark.place, {text->size.x + 2 * nameSide, nameHeight}, stand,
          former == formerSlots.end() ? std::nullopt : std::optional(former->second));
      if (!mark.label) continue;
      slots_[mark.part] = mark.label->slot;
      PaintName(painter, mark, text);
    }
  }
}

void PartLabels::PaintName(Painter& painter, const Mark& mark, const Text& text) const {
  constexpr float lineFrom = marker::largestDisc - 1;  // so that there is no doubt which it is
  const Rect& rect = mark.label->rect;
  const auto& leaderEnd = mark.label->leaderEnd;
  // An opacity of 0.3 becomes 0.66, and from about 0.46 on a name is fully opaque. Its line and
  // box fade with it.
  painter.PushAlpha(std::min(1.f, mark.opacity * nameStrength));
  if (leaderEnd) PaintLeader(painter, mark.place, lineFrom, *leaderEnd, 1, ShownColor());
  painter.Box(rect, {.fill = plate.Get().WithAlpha(0.8f), .radii = Vec4(4)});
  PaintText(painter, text, rect.x + nameSide, rect.Center().y, ShownColor());
  painter.PopAlpha();
}
