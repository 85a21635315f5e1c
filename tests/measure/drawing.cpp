// What the frames of a stroke and of a shape cost in a large window, and what their end does.
#include "tests/measure/measuring.h"
#include "tests/tours/driver/tour.h"

namespace measuring {
namespace {

void MeasureDrawing() {
  tours::Tour tour({.size = {1180, 760}});
  tour.Run("[wait: ready, wait: 0.5, tap: Interface/ViewPill/Buttons/Draw, wait: 1]");
  for (const std::string tool : {"Pen", "Circle"}) {
    tour.Run("[tap: Interface/Drawing/Frame/Bars/Tools/Modes/" + tool + ", wait: 0.3]");
    tour.longestWork = 0;
    tour.Run("[drag: {from: [100, 100], to: [1100, 700], seconds: 1, hold: true}]");
    Report("the longest frame of a stroke, " + tool + ", ms", tour.longestWork);
    tour.longestWork = 0;
    tour.Run("[release: , wait: 0.1]");
    Report("the end of a stroke, " + tool + ", ms", tour.longestWork);
  }
}

const Measurement measurement("drawing", MeasureDrawing);

}  // namespace
}  // namespace measuring
