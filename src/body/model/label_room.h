#pragma once
#include <functional>
#include <limits>
#include <optional>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/render/marker_measures.h"

namespace labels {

// Where a label stands, and the line that leads there from its marker if it needs one.
struct Place {
  Rect rect;
  std::optional<Vec2> leaderEnd;
  size_t slot = 0;  // of a name, among the places around its marker
};

// Finds places on the screen for labels, so that nobody takes one for that of another marker. It
// remembers what it has given away. All is in interface units.
class Room {
 public:
  static constexpr float markerRadius = marker::largestDisc + marker::discEdge;
  static constexpr float nameGap = markerRadius + 1.5f;  // from the middle of a marker to its name

  struct Disc {
    Vec2 middle;
    float radius;
  };
  Rect view;
  std::vector<Rect> bars;     // what floats over the view
  std::vector<Disc> markers;  // what labels keep off
  std::vector<Disc> spared;   // what the plate keeps off if it can

  // The plate of the selected point stands `gap` to the right of it, or else where it is least in
  // the way, but always whole in free sight and off its own marker. It stays at its former place
  // while that is nearly as good. It gives up its name where that spares another marker.
  // `extraCost` may judge further. Nothing: no room.
  struct PlateWish {
    Vec2 size;
    std::optional<float> widthOfCode;  // alone, if it may do without its name
    float gap;
    bool isForNow = false;       // it stays if it can, and may cover other markers
    std::optional<Rect> former;  // from the marker
    std::function<float(const Rect&)> extraCost;
  };
  std::optional<Place> PlacePlate(const Disc& marker, const PlateWish& wish);
  bool IsInSight(const Rect& rect) const;  // whole

  // A name stands right or left of its marker, clearly nearer to it than to any other, or farther
  // off at a line that touches no other marker. It tries its former slot first. Nothing: no room,
  // or the plate hides the marker.
  enum class Stand { Beside, AtLine };
  std::optional<Place> PlaceName(Vec2 marker, Vec2 size, Stand stand,
                                 std::optional<size_t> formerSlot);

 private:
  struct Stretch {
    Vec2 from, to;
  };
  struct Offer {
    Rect rect;
    float cost = std::numeric_limits<float>::max();
  };
  Offer FindPlate(const Disc& marker, Vec2 size, const PlateWish& wish) const;
  // Of a place that costs as much as `most`, it looks no further.
  float PlateCost(const Disc& marker, const Rect& rect, const PlateWish& wish, float most) const;
  Room Around(Vec2 marker, Vec2 reach) const;
  bool IsFree(const Rect& rect) const;
  bool IsUnmistakable(Vec2 marker, const Place& label) const;
  bool IsClear(const Stretch& leader) const;
  Place Take(Vec2 marker, const Place& label);

  std::vector<Rect> labels_;
  std::vector<Stretch> leaders_;
};

float Distance(Vec2 place, const Rect& rect);
// The middle of the nearer side, or straight above or below the marker between the round corners.
Vec2 LeaderEnd(Vec2 marker, const Rect& rect);
// Whether a label that moves straight to another place comes over a marker.
bool ComesOver(const Room::Disc& marker, const Rect& label, Vec2 way);

}  // namespace labels
