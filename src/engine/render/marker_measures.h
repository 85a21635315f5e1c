#pragma once

// How large markers are on the screen, in units of the interface. All that draws them, keeps off
// them or checks pictures of them reads it here.
namespace marker {

constexpr float leastDisc = 2.5f, largestDisc = 5;  // radii, without the edge
constexpr float discEdge = 2;                       // at most

// Of a marker with a highlight: the white middle, the ring around it, its edge, and the halo.
constexpr float middleRadius = 4, ringRadius = 10;
constexpr float ringEdge = 2, haloWidth = 9;
constexpr float largestRing = 1.3f;  // times its radius; the halo stays as wide

constexpr float farthestReach = ringRadius * largestRing + haloWidth;  // from a marker's place

}  // namespace marker
