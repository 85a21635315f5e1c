// What the frames of a quiz cost, its pictures and its files included.
#include "engine/core/clock.h"
#include "engine/scene/asset.h"
#include "tests/measure/measuring.h"
#include "tests/tours/driver/tour.h"

namespace measuring {
namespace {

void MeasureQuiz() {
  tours::Tour tour({.size = {1180, 760}});
  // Runs one part of the tour and reports its worst frame. The reset before each script keeps a
  // slow frame of an earlier part out of the later figures.
  const auto report = [&](const std::string& figure, const std::string& script) {
    tour.longestWork = 0;
    tour.Run(script);
    Report("longest frame " + figure + ", ms", tour.longestWork);
  };
  // It ends in a slash, since the scripts append the rest of the object's path directly.
  const std::string setup = "Interface/SideMenu/Pages/Quiz/Setup/";
  tour.Run("[wait: ready, wait: 0.5, tap: Interface/TopBar/Menu/Button, wait: 0.5]");
  tour.Run("[tap: Interface/SideMenu/Tabs/Quiz, wait: 0.5]");
  tour.Run("[tap: " + setup + "Choice/Content/MeridiansHead/All]");
  tour.Run("[scroll-to: " + setup + "Choice/Content/Sound, tap: " + setup +
           "Choice/Content/Sound/Switch]");
  now.isReal = true;  // pictures are saved beside the frames, as in the app
  report("at the start of a quiz", "[tap: " + setup + "Start, question: ]");
  // Ten answers, the second and the fifth of them wrong. The script then waits for the result
  // window, so the figure also covers the change from the last question to the result.
  report("of its questions",
         "[answer: [right, wrong, right, right, wrong, right, right, right, right, right], "
         "wait: {object: Interface/Quiz/Result/Window, visible: 'true'}, wait: 1]");
  report("at its end", "[tap: Interface/Quiz/Result/Window/Card/Done, wait: 2]");
  report("of its review", "[tap: {text: Results}, wait: 0.5, tap: {text: Lung+}, wait: 1]");

  // The lookup of the template is timed along with the copy.
  Report("making the questions at the start, ms",
         TimeOf([] { SceneObject::Copy(*Assets::Find<SceneObject>("template:body-questions")); }));
}

const Measurement measurement("quiz", MeasureQuiz);

}  // namespace
}  // namespace measuring
