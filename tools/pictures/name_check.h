#pragma once
#include <cmath>
#include <string>
#include <vector>

#include "body/model/part_labels.h"

// The names in the last picture that a reader could take for those of other points. A name is right
// if it stands level with its marker and nearer to it than to any other, or if a line leads to it
// that runs over no other marker.
inline std::vector<std::string> MisleadingNames(const PartLabels& names) {
  constexpr float discRadius = marker::largestDisc;
  std::vector<std::string> found;
  for (const PartLabels::Mark& mark : names.Marks()) {
    if (!mark.label || mark.part->isSelected) continue;
    const Rect& rect = mark.label->rect;
    const auto& leaderEnd = mark.label->leaderEnd;
    const std::string& key = mark.part->completeCleanName;
    if (!leaderEnd && std::abs(rect.Center().y - mark.place.y) > 1) {
      found.push_back(key + " isn't level with its marker");
    }
    for (const PartLabels::Mark& other : names.Marks()) {
      if (&other == &mark) continue;
      const float away = labels::Distance(other.place, rect);
      const bool misleads =
          leaderEnd ? away < discRadius ||
                          DistanceToStretch(other.place, mark.place, *leaderEnd) < discRadius
                    : away <= labels::Distance(mark.place, rect);
      if (misleads) found.push_back(key + " stands at " + other.part->completeCleanName);
    }
  }
  return found;
}
