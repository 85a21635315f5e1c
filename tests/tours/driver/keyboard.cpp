// The steps of somebody who has only the keyboard.
#include <set>

#include "engine/core/log.h"
#include "engine/ui/event_system.h"
#include "engine/ui/list_view.h"
#include "engine/ui/toggle.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

constexpr int mostStops = 200;

// Fails if the focus goes to something that is hidden, covered or cut off.
SceneObject& NextStop(Tour& tour) {
  tour.Run("[key: Tab]");
  SceneObject* stop = EventSystem::Current()->Selected();
  if (!stop) throw StepFailed("Tab leads nowhere");
  Log::Info("focus: " + stop->Path());
  OnScreen::PlaceOf(*stop);
  return *stop;
}

void TabTo(Tour& tour, const YAML::Node& node) {
  const SceneObject& target = Need(node.as<std::string>());
  for (int stops = 0; !NextStop(tour).IsBelow(target); ++stops) {
    if (stops == mostStops) throw StepFailed("Tab doesn't reach " + target.Path());
  }
}

// The arrow keys lead to the other rows of a list and to the other toggles of a group.
bool IsStop(const Control& control) {
  const auto* toggle = dynamic_cast<const Toggle*>(&control);
  if (toggle && toggle->Group() && !toggle->IsOn()) return false;
  return control.IsActiveAndEnabled() && control.IsInteractable() &&
         !dynamic_cast<const ScrollBar*>(&control) && !control.object->GetAbove<ListRow>();
}

void TabRound(Tour& tour, const YAML::Node& node) {
  const SceneObject& layer = Need(node.as<std::string>());
  std::set<const SceneObject*> stops;
  for (const SceneObject* stop; stops.insert(stop = &NextStop(tour)).second;) {
    if (!stop->IsBelow(layer)) throw StepFailed("Tab leaves it for " + stop->Path());
  }
  std::string missed;
  for (const Control* control : layer.GetAllBelow<Control>(false)) {
    const SceneObject& object = *control->object;
    if (IsStop(*control) && !stops.contains(&object)) missed += " " + object.Path();
  }
  if (!missed.empty()) throw StepFailed("Tab doesn't reach" + missed);
}

const Steps steps{{"tab-to", TabTo}, {"tab-round", TabRound}};

}  // namespace
}  // namespace tours
