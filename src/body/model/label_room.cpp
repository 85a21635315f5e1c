/*
 * Finds free rectangles for labels around markers on the screen. A caller fills a Room's view,
 * bars, markers and spared discs, then asks for the plate and for names. PlacePlate weighs many
 * positions by cost, while PlaceName takes the first slot of a fixed list that passes its tests.
 * What either finds goes through Take into labels_ and leaders_, and later requests keep off it,
 * so whoever asks first has the better choice. Nothing takes a label out of a Room again.
 */
#include "body/model/label_room.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "body/camera/sight.h"

namespace labels {
namespace {

constexpr float margin = 4;  // to the view's edge and to bars

// From a marker to the middle of its name's near edge, right of it; each is tried on the left, too.
constexpr Vec2 slotWays[] = {{Room::nameGap, 0}, {22, 0},  {17, 11},  {17, -11}, {26, 10},
                             {26, -10},          {12, 20}, {12, -20}, {36, 0},   {26, 22},
                             {26, -22},          {42, 12}, {42, -12}};
// Slots count the ways above twice, even ones right and odd ones left: slot 5 is way 5 / 2 = 2,
// {17, 11}, on the left. The first two slots need no line.
constexpr size_t slotsBeside = 2;
constexpr Vec2 slotReach(66, 40);  // the farthest of these, and the room that a halo needs beyond

Rect Beside(Vec2 place, Vec2 size, float gap, bool left) {
  return {left ? place.x - gap - size.x : place.x + gap, place.y - size.y / 2, size.x, size.y};
}
Rect Grown(const Rect& rect, float by) {
  return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by};
}
// Both sides are cut off at zero before they are multiplied, or two negative ones would give a
// positive area.
float SharedArea(const Rect& a, const Rect& b) {
  const float width = std::min(a.Right(), b.Right()) - std::max(a.x, b.x);
  const float height = std::min(a.Top(), b.Top()) - std::max(a.y, b.y);
  return std::max(width, 0.f) * std::max(height, 0.f);
}
bool Holds(const Rect& outer, const Rect& inner) {
  return inner.x >= outer.x && inner.Right() <= outer.Right() && inner.y >= outer.y &&
         inner.Top() <= outer.Top();
}
// The lower left corner counts if it is too large.
Rect MovedInto(const Rect& outer, const Rect& rect) {
  return {std::max(outer.x, std::min(rect.x, outer.Right() - rect.width)),
          std::max(outer.y, std::min(rect.y, outer.Top() - rect.height)), rect.width, rect.height};
}

// Cuts the way, in fractions from 0 to 1, to what lies between the rectangle's sides on one axis
// after the other. From (0, 0) to (10, 0), a rectangle over x 4 to 6 and y -1 to 1 leaves 0.4 to
// 0.6, so it is crossed.
bool Crosses(Vec2 from, Vec2 to, const Rect& rect) {
  float enters = 0, leaves = 1;
  const Vec2 low(rect.x, rect.y), high(rect.Right(), rect.Top()), way = to - from;
  for (const int axis : {0, 1}) {
    // The tiny speed avoids a division by zero. It yields huge fractions, which leave the part as
    // it is between the sides and empty it outside them.
    const float speed = std::abs(way[axis]) < 1e-4f ? 1e-4f : way[axis];
    const float a = (low[axis] - from[axis]) / speed, b = (high[axis] - from[axis]) / speed;
    enters = std::max(enters, std::min(a, b));
    leaves = std::min(leaves, std::max(a, b));
  }
  return enters < leaves;
}
bool Crosses(Vec2 from, Vec2 to, Vec2 otherFrom, Vec2 otherTo) {
  const auto side = [](Vec2 a, Vec2 b, Vec2 place) {
    return (b.x - a.x) * (place.y - a.y) - (b.y - a.y) * (place.x - a.x);
  };
  return side(from, to, otherFrom) * side(from, to, otherTo) < 0 &&
         side(otherFrom, otherTo, from) * side(otherFrom, otherTo, to) < 0;
}

}  // namespace

float Distance(Vec2 place, const Rect& rect) {
  return glm::distance(place, glm::clamp(place, {rect.x, rect.y}, {rect.Right(), rect.Top()}));
}

Vec2 LeaderEnd(Vec2 marker, const Rect& rect) {
  if (marker.x < rect.x) return {rect.x, rect.Center().y};
  if (marker.x > rect.Right()) return {rect.Right(), rect.Center().y};
  // Corners are taken as round by half the height: above a label 60 wide and 30 high, a marker at
  // 5 gets its line to 15. The inner max keeps the clamp's bounds in order where a label is
  // narrower than high.
  const float corner = rect.height / 2;
  return {std::clamp(marker.x, rect.x + corner, std::max(rect.x + corner, rect.Right() - corner)),
          marker.y < rect.y ? rect.y : rect.Top()};
}

// Shrinks the label to its lower left corner and grows the marker by the label's size instead, so
// that one line against one rectangle decides. With a marker of radius 10 at (0, 0) and a label of
// 40 by 20, the corner must keep out of x -50 to 10 and y -30 to 10.
bool ComesOver(const Room::Disc& marker, const Rect& label, Vec2 way) {
  const Vec2 from(label.x, label.y);
  const Rect around = Grown(
      {marker.middle.x - label.width, marker.middle.y - label.height, label.width, label.height},
      marker.radius);
  return Crosses(from, from + way, around);
}

std::optional<Place> Room::PlacePlate(const Disc& marker, const PlateWish& wish) {
  constexpr float worthOfName = 500;
  const Vec2 codeSize(wish.widthOfCode.value_or(0), wish.size.y);
  // Between searches, a plate that gave up its name stays without it instead of trying the wider
  // size first in each frame.
  const bool staysShort = wish.isForNow && wish.former && wish.former->width == codeSize.x;
  Offer best = FindPlate(marker, staysShort ? codeSize : wish.size, wish);
  // The name goes if that saves more than 500, so for a covered marker at 1000 but not for a near
  // one at 60. If the full plate found no place, its cost is the largest float, and a code that
  // fits wins.
  if (wish.widthOfCode && best.cost > worthOfName) {
    const Offer code = FindPlate(marker, codeSize, wish);
    if (code.cost < best.cost - worthOfName) best = code;
  }
  if (best.rect.width == 0) return std::nullopt;
  return Take(marker.middle, {best.rect, LeaderEnd(marker.middle, best.rect)});
}

Room::Offer Room::FindPlate(const Disc& marker, Vec2 size, const PlateWish& wish) const {
  constexpr float step = 8, farthest = 160, steepness = 0.7f, crowding = 1.5f;
  const Vec2 from = marker.middle;
  const std::optional<Vec2> former =
      wish.former ? std::optional(from + Vec2(wish.former->x, wish.former->y)) : std::nullopt;
  const auto wayCost = [&](const Rect& rect) {
    if (wish.isForNow && former) return glm::distance(*former, {rect.x, rect.y});
    const float away = Distance(from, rect);
    // Left of the marker costs 16 more. With a gap of 40, a distance of 30 costs 10 * 1.5 = 15,
    // and one of 50 costs 10.
    return (rect.Center().x < from.x ? 2 * step : 0) +
           (away < wish.gap ? (wish.gap - away) * crowding : away - wish.gap);
  };
  Offer best;
  const auto tryPlace = [&](const Rect& wanted, float bonus = 0) {
    const Rect rect = MovedInto(Grown(view, -margin), wanted);
    if (Distance(from, rect) < marker.radius || !IsFree(rect)) return;
    float cost = std::abs(rect.Center().y - from.y) * steepness + wayCost(rect) - bonus;
    // The markers are looked at last, for a place that can still win, and PlateCost gets what is
    // left until it can't.
    if (cost < best.cost) cost += PlateCost(marker, rect, wish, best.cost - cost);
    if (cost < best.cost) best = {rect, cost};
  };
  if (former && wish.former->width == size.x) {
    // For now, the large bonus brings a free former place far down, and a cost below zero ends the
    // search. In a real search, another place must be better by more than 24.
    const float habit = wish.isForNow ? 10000 : 24;
    tryPlace({former->x, former->y, size.x, size.y}, habit);
  }
  if (best.cost > 0) tryPlace(Beside(from, size, wish.gap, false));
  // Counts back from the gap in whole steps, so that the gap itself is among the columns. With a
  // gap of 40 and a width of 100 it starts at 40 - 88 = -48, nearly centred over the marker.
  const float nearest = wish.gap - step * std::floor((wish.gap + size.x / 2) / step);
  // Unless the view's edge moves it, a row costs 0.7 for each unit up or down. With a best cost of
  // 20, the row at 24 (16.8) is still tried, but that at 32 (22.4) isn't.
  for (float up = 0; up <= farthest && best.cost > up * steepness; up += step) {
    for (float aside = nearest; aside <= farthest && best.cost > 0; aside += step) {
      for (const bool left : {false, true}) {
        for (const float way : {up, -up}) tryPlace(Beside(from + Vec2(0, way), size, aside, left));
      }
    }
  }
  return best;
}

// In units of the way that it is worth to avoid it.
float Room::PlateCost(const Disc& marker, const Rect& rect, const PlateWish& wish,
                      float most) const {
  constexpr float onSpared = 2000, acrossSpared = 90;
  constexpr float onMarker = 1000, acrossMarker = 2500;  // more than the farthest way
  constexpr float atMarker = 60;  // where it might be taken for that marker's
  const Vec2 from = marker.middle, end = LeaderEnd(from, rect);
  float cost = 0;
  for (const Disc& disc : spared) {
    if (Distance(disc.middle, rect) < disc.radius) cost += onSpared;
    // The marker itself may lie at its edge.
    const float core = std::min(disc.radius, glm::distance(from, disc.middle)) * 0.7f;
    // A marker on the edge of a disc of radius 20 gives a core of 14, so a line outwards is free
    // and one through the middle costs.
    if (DistanceToStretch(disc.middle, from, end) < core) cost += acrossSpared;
  }
  const Vec2 corner(rect.Right(), rect.Top());
  const Vec2 low = glm::min(from, {rect.x, rect.y}), high = glm::max(from, corner);
  for (const Disc& other : markers) {
    if (wish.isForNow || cost >= most) break;
    const float near = 2 * other.radius;
    const Vec2 away = glm::abs(other.middle - glm::clamp(other.middle, low, high));
    // The plate's own marker may be in the list, and is known by its middle.
    if (std::max(away.x, away.y) >= near || other.middle == from) continue;
    const float toPlate = Distance(other.middle, rect);
    const float toLine = DistanceToStretch(other.middle, from, end);
    if (toPlate < near) cost += toPlate < other.radius ? onMarker : atMarker;
    if (toLine < near) cost += toLine < other.radius ? acrossMarker : atMarker;
  }
  return cost + (wish.extraCost ? wish.extraCost(rect) : 0);
}

std::optional<Place> Room::PlaceName(Vec2 marker, Vec2 size, Stand stand,
                                     std::optional<size_t> formerSlot) {
  const auto covers = [&](const Rect& label) { return label.Contains(marker); };
  if (std::ranges::any_of(labels_, covers)) return std::nullopt;
  const Room near = Around(marker, size + slotReach);
  const auto inSlot = [&](size_t slot) -> std::optional<Place> {
    // A former slot of the other stand is passed over, so a name that stood at a line goes back
    // beside its marker once there is room.
    if ((slot < slotsBeside) != (stand == Stand::Beside)) return std::nullopt;
    const Vec2 way = slotWays[slot / 2];
    Place place{Beside(marker + Vec2(0, way.y), size, way.x, slot % 2 == 1), std::nullopt, slot};
    if (stand == Stand::AtLine) place.leaderEnd = LeaderEnd(marker, place.rect);
    const bool fits = near.IsUnmistakable(marker, place) && near.IsFree(place.rect) &&
                      (!place.leaderEnd || near.IsClear({marker, *place.leaderEnd}));
    return fits ? std::optional(place) : std::nullopt;
  };
  std::optional<Place> found = formerSlot ? inSlot(*formerSlot) : std::nullopt;
  for (size_t slot = 0; slot < 2 * std::size(slotWays) && !found; ++slot) found = inSlot(slot);
  if (found) Take(marker, *found);
  return found;
}

// Only what can be in the way of one name, so that each of its slots is quickly tried.
Room Room::Around(Vec2 marker, Vec2 reach) const {
  const Rect area{marker.x - reach.x, marker.y - reach.y, 2 * reach.x, 2 * reach.y};
  Room near;
  near.view = view;
  near.bars = bars;
  near.leaders_ = leaders_;
  for (const Disc& disc : markers) {
    if (area.Contains(disc.middle)) near.markers.push_back(disc);
  }
  for (const Rect& rect : labels_) {
    if (SharedArea(area, rect) > 0) near.labels_.push_back(rect);
  }
  return near;
}

bool Room::IsInSight(const Rect& rect) const {
  return Holds(view, rect) &&
         std::ranges::none_of(bars, [&](const Rect& bar) { return SharedArea(rect, bar) > 0; });
}

bool Room::IsFree(const Rect& rect) const {
  const Rect around = Grown(rect, 1);
  const auto covers = [&](const Rect& other) { return SharedArea(around, other) > 0; };
  const auto crosses = [&](const Stretch& it) { return Crosses(it.from, it.to, around); };
  return IsInSight(Grown(rect, margin)) && std::ranges::none_of(labels_, covers) &&
         std::ranges::none_of(leaders_, crosses);
}

// Readers take a name for that of a marker in its row, or of one under or over its middle. A marker
// that stands off a corner may come a little nearer.
bool Room::IsUnmistakable(Vec2 marker, const Place& label) const {
  // More distance is needed where a marker looks more like the owner: if nameGap were 10, it would
  // be 11 off a corner, 13 above or below and 17 in the row.
  constexpr float offCorner = nameGap + 1, overOrUnder = nameGap + 3, inRow = nameGap * 1.7f;
  const Rect& rect = label.rect;
  return std::ranges::none_of(markers, [&](const Disc& other) {
    const Vec2 place = other.middle;
    if (place == marker) return false;
    const bool isInRow = place.y > rect.y && place.y < rect.Top();
    const bool isInColumn = place.x > rect.x && place.x < rect.Right();
    const float least = isInRow ? inRow : isInColumn ? overOrUnder : offCorner;
    return Distance(place, rect) < std::max(least, other.radius);
  });
}

// Has to run before Take, since the label's own rectangle in labels_ would count as crossed by the
// line that ends at it.
bool Room::IsClear(const Stretch& leader) const {
  const auto [from, to] = leader;
  const auto touches = [&](const Disc& other) {
    return other.middle != from && DistanceToStretch(other.middle, from, to) < other.radius;
  };
  const auto crossesRect = [&](const Rect& rect) { return Crosses(from, to, Grown(rect, 1)); };
  const auto crossesLine = [&](const Stretch& it) { return Crosses(from, to, it.from, it.to); };
  return std::ranges::none_of(markers, touches) && std::ranges::none_of(labels_, crossesRect) &&
         std::ranges::none_of(bars, crossesRect) && std::ranges::none_of(leaders_, crossesLine);
}

Place Room::Take(Vec2 marker, const Place& label) {
  labels_.push_back(label.rect);
  if (label.leaderEnd) leaders_.push_back({marker, *label.leaderEnd});
  return label;
}

}  // namespace labels
