// The steps that play a quiz, whose questions come at random.
#include "body/selection/selection_manager.h"
#include "engine/render/camera.h"
#include "engine/ui/event_system.h"
#include "tests/support/quiz_player.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

// Tests the four outermost points of the mark, left, right, above and below. At a density of 2
// they lie 26 pixels from the middle. One that is outside the camera's picture or under an element
// is enough to fail.
void CheckAskedPoint(const Tour& tour) {
  constexpr float mark = 13;  // its radius
  const SelectionObject& asked = *Ref(SelectionManager::Get().GetSingleSelection());
  const Vec2 middle = tour.PlaceOf(YAML::Node(asked.object->Path()));
  for (const Vec2 side : {Vec2(1, 0), Vec2(-1, 0), Vec2(0, 1), Vec2(0, -1)}) {
    const Vec2 pixel = middle + side * mark * tour.options.density;
    if (!Camera::Main()->PixelRect().Contains(pixel) || EventSystem::TopmostElementAt(pixel)) {
      throw StepFailed(asked.uniqueID + " is asked for and can't be seen");
    }
  }
}

void AwaitQuestion(Tour& tour, const YAML::Node&) {
  for (int frame = 0; !quiz_player::ButtonToPress(true); ++frame) {
    // Counts the time of the frames run, not the clock, so a slow machine doesn't fail sooner.
    if (frame * Tour::frameSeconds > 15) throw StepFailed("no question comes");
    tour.Frame();
  }
  CheckAskedPoint(tour);
}

void Answer(Tour& tour, const YAML::Node& node) {
  const auto answers =
      node.IsSequence() ? node.as<std::vector<std::string>>() : std::vector{node.as<std::string>()};
  for (const std::string& answer : answers) {
    // Each answer waits for its own question: a list of "right" and "wrong" goes through two
    // questions. Any word but "right" presses a wrong answer.
    AwaitQuestion(tour, node);
    tour.Press(
        OnScreen::ScreenRect(*quiz_player::ButtonToPress(answer == "right")->object).Center());
    tour.Frame();
    tour.Release();
    tour.Frames(0.1);
  }
}

const Steps steps{{"question", AwaitQuestion}, {"answer", Answer}};

}  // namespace
}  // namespace tours
