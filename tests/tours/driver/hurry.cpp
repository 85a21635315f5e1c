// Quick gestures, faster than the app can answer them. After each round everything has to stand
// where the app's state says.
#include "body/camera/navigation.h"
#include "body/camera/sight.h"
#include "body/selection/selection_manager.h"
#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/screen.h"
#include "engine/ui/control.h"
#include "engine/ui/picking.h"
#include "interface/popups/notifications.h"
#include "kit/commands/command_manager.h"
#include "kit/core/app_state.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

// What hands meet on the main screen, and what leads there and away.
constexpr const char* places[] = {"Interface/TopBar",
                                  "Interface/ViewPill",
                                  "Interface/VisibilityBar",
                                  "Interface/SelectionOptions",
                                  "Interface/SelectionBar",
                                  "Interface/SideHandle",
                                  "Interface/Panel/PointTabs",
                                  "Interface/Panel/MeridianTabs",
                                  "Interface/FilterMenu",
                                  "Interface/MeridianMenu",
                                  "Interface/RegionMenu",
                                  "Interface/QuickSearch/Area/Card/List/Lists",
                                  "Interface/SideMenu/Exit",
                                  "Interface/SideMenu/Tabs",
                                  "Interface/Drawing/Frame/Bars/Done",
                                  "Interface/Drawing/Frame/Bars/Tools/Modes"};

Rect Window() {
  return {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
}

class Hurrier {
 public:
  explicit Hurrier(Tour& tour) : tour_(tour) {}

  // Each round is a seed of its own, and begins with the same screen.
  void Play(unsigned round) {
    random_.seed(round);
    hasLookedAway_ = false;
    gestures_.clear();
    try {
      for (int gestures = 2 + Below(6); gestures > 0; --gestures) {
        Gesture();
        tour_.Frames(Tour::frameSeconds * (OneIn(3) ? Below(61) : Below(13)));
      }
      Settle();
      Check();
      LeaveModes();
      Check();
    } catch (const std::exception& error) {
      throw StepFailed("round " + std::to_string(round) + ":" + gestures_ + ": " + error.what());
    }
    StartOver();
  }

 private:
  int Below(size_t end) { return static_cast<int>(random_() % end); }
  bool OneIn(size_t count) { return Below(count) == 0; }
  void Note(const std::string& gesture) {
    Log::Info("hurry: " + gesture);
    gestures_ += " " + gesture + ";";
  }

  void Gesture() {
    const int kind = Below(100);
    if (kind < 45) return Tap(SomeControl());
    if (kind < 65) return Tap(SomePoint());
    if (kind < 71) return Tap({"anywhere", Anywhere()});
    if (kind < 85) return SwipePanel();
    if (kind < 93) return TapWithTwoFingers();
    if (kind < 95) return TurnDevice();
    const std::string keys[] = {"Escape", "Control+Z", "Control+Z", "Control+Shift+Z"};
    const std::string& key = keys[Below(std::size(keys))];
    Note("key " + key);
    YAML::Node script;
    script[0]["key"] = key;
    tour_.Run(script, "hurry");
  }

  void TurnDevice() {
    Note("turn");
    isTurned_ = !isTurned_;
    tour_.window.Resize(screen.height, screen.width);
    tour_.CoverEdges();
    tour_.Frame();
  }

  struct Target {
    std::string name;
    Vec2 place;
  };
  Vec2 Anywhere() {
    return Vec2{Below(static_cast<size_t>(screen.width)),
                Below(static_cast<size_t>(screen.height))};
  }

  Target SomeControl() {
    std::vector<const SceneObject*> found;
    for (const char* place : places) {
      const SceneObject* root = world.Find(place);
      if (!root || !root->IsActive()) continue;
      for (const Control* control : root->GetAllBelow<Control>(false)) {
        if (control->object->name == "Text")
          continue;  // a text under way takes the other bars away
        if (control->IsInteractable() && OnScreen::IsInReach(*control->object)) {
          found.push_back(control->object.Get());
        }
      }
    }
    if (found.empty()) return {"anywhere", Anywhere()};
    const SceneObject& control = *found[random_() % found.size()];
    return {control.Path(), OnScreen::ScreenRect(control).Center()};
  }

  Target SomePoint() {
    const Sight sight{*Camera::Main()};
    const auto parts = world.GetAll<SelectionObject>(false);
    for (int tries = 0; tries < 60 && !parts.empty(); ++tries) {
      const SceneObject& part = *parts[random_() % parts.size()]->object;
      const Transform& transform = part.GetTransform();
      const Vec2 place(sight.PixelOf(transform.Position()));
      if (Window().Contains(place) && ElementsAt(place).empty() &&
          sight.Sees(transform.Position(), -transform.Forward())) {
        return {part.Path(), place};
      }
    }
    return SomeControl();
  }

  void Tap(const Target& target) {
    const int count = OneIn(3) ? 2 : OneIn(10) ? 3 : 1;
    Note((count > 1 ? std::to_string(count) + " taps " : "tap ") + target.name);
    NoteLookingAway(target.place);
    const bool isPart = target.name.starts_with("Body/");
    const SelectionObject* selected = nullptr;
    for (int tap = 0; tap < count; ++tap) {
      if (tap > 0) tour_.Frames(Tour::frameSeconds * (1 + Below(10)));
      tour_.Press(target.place);
      tour_.Frames(Tour::frameSeconds * (1 + Below(5)));
      tour_.Release();
      tour_.Frame();
      const auto* present = SelectionManager::Get().GetSingleSelection();
      if (isPart && tap > 0 && present != selected)
        throw StepFailed("the further taps hit another");
      selected = present;
    }
  }

  // The panel's handle is wherever the head of the panel is.
  void SwipePanel() {
    const bool isHigh = screen.height > screen.width;
    const SceneObject* handle =
        world.Find(isHigh ? "Interface/SelectionBar/Handle/Grip" : "Interface/SideHandle");
    if (!handle || !OnScreen::IsVisible(*handle)) return Tap(SomePoint());
    const float way = static_cast<float>(Below(700) - 350) * tour_.options.density;
    const int frames = 1 + Below(12);
    Note("swipe by " + std::to_string(way) + " in " + std::to_string(frames));
    const Vec2 from = OnScreen::ScreenRect(*handle).Center();
    tour_.Press(from);
    tour_.Frame();
    for (int frame = 1; frame <= frames; ++frame) {
      const float moved = way * static_cast<float>(frame) / static_cast<float>(frames);
      tour_.Move(from + (isHigh ? Vec2(0, moved) : Vec2(moved, 0)));
      tour_.Frame();
    }
    tour_.Release();
    tour_.Frame();
  }

  void TapWithTwoFingers() {
    const Target targets[] = {SomeControl(), OneIn(3) ? SomePoint() : SomeControl()};
    Note("with two fingers " + targets[0].name + " and " + targets[1].name);
    for (const Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
      const int first = type == SDL_FINGERUP ? Below(2) : 0;
      for (const int finger : {first, 1 - first}) {
        NoteLookingAway(targets[finger].place);
        // With another finger elsewhere this one stops a flight halfway.
        hasLookedAway_ |= ElementsAt(targets[finger].place).empty();
        PushFinger(type, finger, targets[finger].place);
        tour_.Frames(Tour::frameSeconds * Below(8));
      }
      tour_.Frame();
    }
  }

  // Then the selected point may lie on the other side.
  void NoteLookingAway(Vec2 place) {
    const auto touched = ElementsAt(place, true);
    const std::string path = touched.empty() ? "" : touched.front()->Path();
    for (const char* part : {"Buttons/Turn", "Buttons/Whole", "RegionMenu"}) {
      hasLookedAway_ |= path.find(part) != std::string::npos;
    }
  }

  // Questions, such as whether to quit, get no answer, and small menus close.
  void Settle() {
    tour_.Frames(2);
    for (int tries = 0; tries < 5 && NotificationManager::IsPopupActive(); ++tries) Press("Escape");
    for (const char* menu : {"FilterMenu", "MeridianMenu", "RegionMenu", "QuickSearch"}) {
      if (Need("Interface/" + std::string(menu)).IsActive()) Press("Escape");
    }
  }
  void Press(const std::string& key) {
    YAML::Node script;
    script[0]["key"] = key;
    script[1]["wait"] = 0.6;
    tour_.Run(script, "hurry");
  }

  void LeaveModes() {
    for (const char* way :
         {"Interface/SideMenu/Exit", "Interface/Drawing/Frame/Bars/Done/Button"}) {
      const SceneObject* button = world.Find(way);
      if (!button || !OnScreen::IsInReach(*button)) continue;
      Note("leave by " + std::string(way));
      tour_.Press(OnScreen::ScreenRect(*button).Center());
      tour_.Frame();
      tour_.Release();
      Settle();
    }
  }

  void StartOver() {
    if (isTurned_) TurnDevice();
    application.isQuitting = false;  // a tap may have met that question's answer
    CommandManager& commands = CommandManager::Get();
    while (commands.GetNrOfCommands("global") > 0) {
      commands.UndoLastCommand("global");
      tour_.Frames(0.05);  // pages load what is selected in the next frame
    }
    commands.ClearContext(true);
    tour_.Frames(1.5);
  }

  static void Expect(const std::string& address, bool isThere) {
    const SceneObject* object = world.Find(address);
    const bool isVisible = object && OnScreen::IsVisible(*object);
    const bool isWhole = isVisible && Window().Contains(OnScreen::ScreenRect(*object).Center());
    if (isThere ? isWhole : !isVisible) return;
    throw StepFailed(address + (isThere ? " is missing" : " is in the way"));
  }

  void Check() const {
    const bool isFree = !appState.mainMenuIsOpen && !appState.drawingModeIsOn;
    const bool isSelected = SelectionManager::Get().GotSelection();
    const int level = appState.informationLevel;
    if (level > 0 && !isSelected) throw StepFailed("the panel is open for nothing");
    Expect("Interface/SideMenu/Exit", appState.mainMenuIsOpen);
    Expect("Interface/Drawing/Frame/Bars/Done", appState.drawingModeIsOn);
    Expect("Interface/TopBar/Menu", isFree);
    Expect("Interface/VisibilityBar/Points", isFree && !isSelected);
    Expect("Interface/SelectionBar/Title/Close", isFree && isSelected);
    Expect("Interface/SelectionBar/Title/Details", isFree && isSelected && level == 0);
    if (level < 2) Expect("Interface/SelectionOptions/Options/Xray", isFree && isSelected);
    Expect("Interface/Panel", isFree && level > 0);
    if (isFree) CheckSize(level);
    if (isFree && isSelected && level < 2 && !hasLookedAway_) CheckSelectedPoint();
  }

  static void CheckSize(int level) {
    const int axis = screen.height > screen.width ? 1 : 0;
    const auto sizeOf = [&](const std::string& name) {
      return Need("Interface/Measures/" + name).GetRect()->Size()[axis];
    };
    const float size = sizeOf("Resized");
    const float wanted = level > 0 ? sizeOf("Level" + std::to_string(level)) : 0;
    if (std::abs(size - wanted) < 1) return;
    throw StepFailed("the panel is " + std::to_string(size) + " large at level " +
                     std::to_string(level));
  }

  static void CheckSelectedPoint() {
    const auto* part = SelectionManager::Get().GetSingleSelection();
    if (!part || part->visibilityTag != "acupoint") return;
    const Camera& camera = *Camera::Main();
    const Sight sight{camera};
    const Transform& transform = part->object->GetTransform();
    const Vec2 place(sight.PixelOf(transform.Position()));
    const std::string name = "the selected point " + part->uniqueID;
    if (!camera.PixelRect().Contains(place)) throw StepFailed(name + " is out of the picture");
    // A few points stand at the edge of the body in their own view.
    const bool isInItsView =
        !CamNavigation::Instance()->CurrentView()->IsDifferent(part->camNavigationData.get());
    if (!isInItsView && !sight.Sees(transform.Position(), -transform.Forward())) {
      throw StepFailed(name + " is behind the body");
    }
    if (const auto covering = ElementsAt(place); !covering.empty()) {
      throw StepFailed(name + " is covered by " + covering.front()->Path());
    }
  }

  Tour& tour_;
  std::mt19937 random_;
  std::string gestures_;
  bool hasLookedAway_ = false, isTurned_ = false;
};

// So many rounds from the tour's seed on.
void Hurry(Tour& tour, const YAML::Node& node) {
  Hurrier hurrier(tour);
  const auto rounds = node.as<unsigned>();
  for (unsigned round = 0; round < rounds; ++round) hurrier.Play(tour.options.seed + round);
}

const Steps steps{{"hurry", Hurry}};

}  // namespace
}  // namespace tours
