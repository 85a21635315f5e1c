// The steps that see whether a screen comes to rest, and whether every screen was looked at so.
#include "tests/tours/driver/screens.h"

#include "engine/core/redraw.h"
#include "engine/engine.h"
#include "engine/scene/world.h"
#include "engine/system/input.h"
#include "interface/pages/page_switching.h"
#include "interface/pages/pages.h"
#include "interface/popups/back_steps.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

// Filled by each "rests" and read by "all-rested", which empties it once nothing is missed, so
// that the next round starts afresh.
Screens watched;

// Pages, and all that can be left by a step back.
bool IsScreen(const Component& component) {
  const SceneObject* parent = component.object->Parent();
  return dynamic_cast<const BackStep*>(&component) ||
         dynamic_cast<const PageSwitchItem*>(&component) ||
         dynamic_cast<const PageDisplayer*>(&component) ||
         (parent && parent->name.ends_with("Pages"));
}

bool ChangesWithin(Tour& tour, double seconds) {
  // What is still waiting to be drawn is drawn before the count is taken, so that only later
  // changes tell.
  Engine::Draw(tour.window);
  const auto before = pictureChanges;
  tour.Frames(seconds);
  return pictureChanges != before;
}

void Rests(Tour& tour, const YAML::Node&) {
  tour.Frames(textInput.isWanted ? 11 : 2);  // a caret blinks for ten seconds
  if (ChangesWithin(tour, 3)) throw StepFailed("the picture still changes");
  NoteScreens(watched, false);
}

void Moves(Tour& tour, const YAML::Node&) {
  tour.Frames(1);
  if (!ChangesWithin(tour, 0.5)) throw StepFailed("the picture stands still");
}

void AllRested(Tour&, const YAML::Node& node) {
  Screens all;
  // Inactive ones are included, so a screen that was never opened is on the list as well.
  NoteScreens(all, true);
  for (const auto& excused : node["but"]) all.erase(excused.as<std::string>());
  std::string missed;
  // A screen noted while it couldn't be seen is held as false and counts as missed, just like one
  // never noted.
  for (const auto& [name, isSeen] : all) missed += watched[name] ? "" : "\n  " + name;
  if (!missed.empty()) throw StepFailed("these screens were not seen at rest:" + missed);
  watched.clear();
}

const Steps steps{{"rests", Rests}, {"moves", Moves}, {"all-rested", AllRested}};

}  // namespace

// Adds to what is already noted: a screen once seen stays seen, and one not visible now still gets
// its entry. Does nothing while there is no interface, as during a restart.
void NoteScreens(Screens& screens, bool withInactive) {
  const SceneObject* interface = world.Find("Interface");
  if (!interface) return;
  for (const Component* component : interface->GetAllBelow<Component>(withInactive)) {
    if (component->object.Get() == interface || !IsScreen(*component)) continue;
    screens[KindOf(*component->object)] |= OnScreen::IsVisible(*component->object);
  }
}

// Without the digits, numbered objects fall together: "List/Row 12/Button" and "List/Row 7/Button"
// both become "List/Row /Button".
std::string KindOf(const SceneObject& object) {
  std::string path = object.Path();
  std::erase_if(path, [](char c) { return c >= '0' && c <= '9'; });
  return path;
}

}  // namespace tours
