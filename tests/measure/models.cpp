// The largest detail model: how long it takes to open, and what it costs flowing, turning and
// paused.
#include "body/camera/navigation.h"
#include "engine/core/redraw.h"
#include "tests/measure/measuring.h"
#include "tests/tours/driver/tour.h"

namespace measuring {
namespace {

void Measure() {
  tours::Tour tour({.size = {400, 800}, .times = true});
  tour.Run(R"(
    - wait: ready
    - select: ST_4
    - wait: 1
    - tap: Interface/SelectionBar/Title/Details
    - wait: 0.6
    - tap: Interface/Panel/PointTabs/Content/Location
    - wait: 0.6
    - scroll-to: Interface/Panel/PointPages/Location/Page/Content/Models/Cards/First
    - wait: 0.6)");
  // The maximum starts anew here, so that the frames on the way to the card do not count towards
  // the opening.
  tour.longestWork = 0;
  tour.Run("[tap: Interface/Panel/PointPages/Location/Page/Content/Models/Cards/First, wait: 1]");
  Report("opening the head's model, longest frame's work, ms", tour.longestWork);
  Report("  a frame while it flows, ms", MedianOf(30, [&] { tour.Frame(); }));
  tour.longestWork = 0;
  Report("  a frame while it turns, ms", MedianOf(30, [&] {
           // The target moves before each frame, so that all thirty frames have a turn to follow.
           CamNavigation::Instance()->targetRotation.y += 3;
           tour.Frame();
         }));
  // The reset above the thirty turning frames makes this the worst of them, beside their median.
  Report("    of it the longest work, ms", tour.longestWork);
  tour.Run("[tap: Interface/ModelViewer/Window/Safe/Bar/Flow, wait: 1.5]");
  // Read only after the tap and its wait of 1.5 s, so that changes from pausing itself stay out
  // and the difference belongs to one paused frame.
  const auto before = pictureChanges;
  tour.Frames(1);
  Report("  paused, changes of the picture", static_cast<double>(pictureChanges - before));
}

const Measurement measurement("models", Measure);

}  // namespace
}  // namespace measuring
