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
#include "utilities/data/random.h"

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
                                  "Interface/SideMenu/Tabs/Quiz",
                                  "Interface/SideMenu/Pages/Quiz/Setup/Start",
                                  "Interface/Quiz/Screen/Options",
                                  "Interface/Quiz/Screen/Sheet/Answers",
                                  "Interface/Drawing/Frame/Bars/Done",
                                  "Interface/Drawing/Frame/Bars/Tools/Modes"};

// Read anew at each call, because turning the device swaps width and height.
Rect Window() {
  return {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
}

// The place of a part on the body is that of its renderer's object, not of the part's own.
const Transform& MarkerOf(const SelectionObject& part) {
  return part.objRenderer->object->GetTransform();
}

// Plays rounds of random gestures and compares the screen with the app's state after each. Play
// draws gestures and pauses from random_, waits until things have settled, checks, leaves quiz,
// menu and drawing, checks again and undoes what was done. Frames also moves the second finger
// kept in other_, so waits during gestures go through it. hasLookedAway_ gathers whatever may have
// turned the view from the selected point, and then the check of that point is left out.
class Hurrier : public Object {
 public:
  explicit Hurrier(Tour& tour) : tour_(tour) {
    // Turns by the user are reported here, also those that no gesture could foresee.
    CamNavigation::OnUserNavigatingCam.Add<&Hurrier::NoteTurn>(this);
  }

  // Each round is a seed of its own, and begins with the same screen.
  void Play(unsigned round) {
    // The gestures and the app's own random choices are seeded alike. A failure in round 503 can
    // so be replayed alone, with 503 as the tour's seed and one round.
    random_.seed(round);
    Random::Seed(round);
    hasLookedAway_ = false;
    gestures_.clear();
    try {
      if (OneIn(2)) OpenPanel();
      // From 2 to 7 gestures.
      for (int gestures = 2 + Below(6); gestures > 0; --gestures) {
        Gesture();
        // One pause in three lasts up to 60 frames, the others at most 12, so that gestures often
        // meet animations still under way.
        Frames(OneIn(3) ? Below(61) : Below(13));
      }
      while (other_.frames > 0) Frames(1);
      // The loop before has let the second finger go, so nothing touches the screen from here on.
      Settle();
      Check();
      // The first check sees the mode that the gestures led to, the second one the main screen
      // that has to come back.
      LeaveModes();
      Check();
    } catch (const std::exception& error) {
      // Names the round and all its gestures, as the error alone wouldn't tell how it came about.
      throw StepFailed("round " + std::to_string(round) + ":" + gestures_ + ": " + error.what());
    }
    StartOver();
  }

 private:
  // The name goes into the notes and tells parts of the body from controls. The place is fixed
  // when the target is chosen, so the object may have moved by the time it is touched.
  struct Target {
    std::string name;
    Vec2 place;
  };

  // From 0 to end - 1; end must not be 0. Each call advances the generator, so one draw more or
  // less in the code changes the rest of the round for the same seed.
  int Below(size_t end) { return static_cast<int>(random_() % end); }
  bool OneIn(size_t count) { return Below(count) == 0; }
  void Note(const std::string& gesture) {
    Log::Info("hurry: " + gesture);
    gestures_ += " " + gesture + ";";
  }

  // Counts frames, whereas tour_.Frames takes seconds.
  void Frames(int count) {
    for (; count > 0; --count) {
      // Before the frame, so that this very frame meets the finger's event.
      MoveOtherFinger();
      tour_.Frame();
    }
  }

  // Most of what can be dragged is there.
  void OpenPanel() {
    // A selected point brings the bar with the "Details" button, which opens the panel.
    Touch(SomePoint());
    const SceneObject& details = Need("Interface/SelectionBar/Title/Details");
    if (OnScreen::IsInReach(details)) Touch({"Details", OnScreen::ScreenRect(details).Center()});
  }
  void Touch(const Target& target) {
    Note("touch " + target.name);
    tour_.Press(target.place);
    Frames(2);
    tour_.Release();
    // From 10 to 39 frames, more than most gestures are given.
    Frames(10 + Below(30));
  }

  void Gesture() {
    // The limits have to rise, as the first that fits wins. In a hundred: 40 taps on controls, 17
    // on points, 5 anywhere, 12 swipes of the panel, 6 others, 7 taps with two fingers, 6 second
    // fingers, 2 turns and 5 keys.
    const int kind = Below(100);
    if (kind < 40) return Tap(SomeControl());
    if (kind < 57) return Tap(SomePoint());
    if (kind < 62) return Tap({"anywhere", Anywhere()});
    if (kind < 74) return Swipe(PanelHandle());
    if (kind < 80) return Swipe(SomeTarget());
    if (kind < 87) return TapWithTwoFingers();
    if (kind < 93) return PutDownOtherFinger();
    if (kind < 95) return TurnDevice();
    StrikeKey();
  }

  void StrikeKey() {
    // Listed twice means twice as likely: Escape and undo get two in five each, redo one.
    const std::string keys[] = {"Escape", "Escape", "Control+Z", "Control+Z", "Control+Shift+Z"};
    const std::string& key = keys[Below(std::size(keys))];
    Note("key " + key);
    // Goes through the "key" step of the tours, which runs its own frames; the second finger rests
    // meanwhile.
    YAML::Node script;
    script[0]["key"] = key;
    tour_.Run(script, "hurry");
  }

  void TurnDevice() {
    Note("turn");
    // Two turns cancel each other, and StartOver undoes a single one that is left.
    isTurned_ = !isTurned_;
    tour_.window.Resize(screen.height, screen.width);
    tour_.CoverEdges();
    tour_.Frame();
  }

  Vec2 Anywhere() {
    return Vec2{Below(static_cast<size_t>(screen.width)),
                Below(static_cast<size_t>(screen.height))};
  }

  // Of any place that has some: a lonely button comes as often as the many of a bar.
  Target SomeControl() {
    std::vector<std::vector<const SceneObject*>> found;
    for (const char* place : places) {
      const SceneObject* root = world.Find(place);
      if (!root || !root->IsActive()) continue;
      std::vector<const SceneObject*> controls;
      for (const Control* control : root->GetAllBelow<Control>(false)) {
        if (control->object->name == "Text")
          continue;  // a text under way takes the other bars away
        if (control->IsInteractable() && OnScreen::IsInReach(*control->object)) {
          controls.push_back(control->object.Get());
        }
      }
      // Empty lists are left out, so that the draw within a list has something to choose from.
      if (!controls.empty()) found.push_back(controls);
    }
    if (found.empty()) return {"anywhere", Anywhere()};
    const auto& controls = found[random_() % found.size()];
    const SceneObject& control = *controls[random_() % controls.size()];
    return {control.Path(), OnScreen::ScreenRect(control).Center()};
  }

  Target SomePoint() {
    // Made for the camera as it stands now, so a point chosen during a flight may be elsewhere
    // when the finger lands.
    const Sight sight{*Camera::Main()};
    const auto parts = world.GetAll<SelectionObject>(false);
    // Tries at random instead of listing all visible points; after 60 misses a control has to do.
    for (int tries = 0; tries < 60 && !parts.empty(); ++tries) {
      const SelectionObject& part = *parts[random_() % parts.size()];
      const Transform& marker = MarkerOf(part);
      const Vec2 place(sight.PixelOf(marker.Position()));
      // The marker has to be on the screen, under no element and not hidden by the body, else the
      // tap would hit something else.
      if (Window().Contains(place) && ElementsAt(place).empty() &&
          sight.Sees(marker.Position(), -marker.Forward())) {
        return {part.object->Path(), place};
      }
    }
    return SomeControl();
  }

  Target SomeTarget() {
    // Makes one in three anywhere, two in nine a point and four in nine a control.
    if (OneIn(3)) return {"anywhere", Anywhere()};
    return OneIn(3) ? SomePoint() : SomeControl();
  }

  // It is wherever the head of the panel is.
  Target PanelHandle() {
    const SceneObject* handle =
        world.Find(IsHigh() ? "Interface/SelectionBar/Handle/Grip" : "Interface/SideHandle");
    // Without a visible handle a point is taken, since selecting one can bring the panel's bar.
    if (!handle || !OnScreen::IsVisible(*handle)) return SomePoint();
    return {handle->Path(), OnScreen::ScreenRect(*handle).Center()};
  }
  static bool IsHigh() { return screen.height > screen.width; }

  void Tap(const Target& target) {
    // Five times in fifteen two taps, once three, and nine times a single one.
    const int count = OneIn(3) ? 2 : OneIn(10) ? 3 : 1;
    Note((count > 1 ? std::to_string(count) + " taps " : "tap ") + target.name);
    NoteLookingAway(target.place);
    const bool isPart = target.name.starts_with("Body/");
    const SelectionObject* selected = SelectionManager::Get().GetSingleSelection();
    bool wasMiss = false;  // then the next one may correct it
    // Asked before the taps, as a second finger that was down at the start may have changed what
    // they do.
    const bool isAlone = other_.frames == 0;
    for (int tap = 0; tap < count; ++tap) {
      if (tap > 0) Frames(1 + Below(10));
      tour_.Press(target.place);
      Frames(1 + Below(5));
      tour_.Release();
      Frames(1);
      const auto* present = SelectionManager::Get().GetSingleSelection();
      const bool isQuiet = isAlone && !appState.quizIsRunning;  // nobody else selects
      // If the first tap selects a point, the second must leave that selection as it is, unless
      // the tap before selected nothing. Taps on controls, in a quiz or beside a second finger are
      // exempt, because there the selection may change for other reasons.
      if (isPart && isQuiet && tap > 0 && present != selected && !wasMiss)
        throw StepFailed("the further taps hit another");
      // Needs the selection from before this tap, so it comes ahead of the next line.
      wasMiss = !selected && !present;
      selected = present;
    }
    // Right after a swipe it counts as the second tap, which only flies there.
    hasLookedAway_ |= isPart && selected && selected->object->Path() != target.name;
  }

  // In many of them a key is struck or the device turned while the finger is down.
  void Swipe(const Target& from) {
    // From -350 to 349 units, times the density.
    const float way = static_cast<float>(Below(700) - 350) * tour_.options.density;
    // The disturbance comes in the frame of that number, if there is one. One in three falls on
    // the last move; otherwise half of the numbers drawn lie outside the swipe. With 4 frames, 1
    // to 4 strike and 0 and 5 to 7 don't. Together two swipes in three are disturbed.
    const int frames = 1 + Below(12), disturbance = OneIn(3) ? frames : Below(2 * frames);
    Note("swipe " + from.name + " by " + std::to_string(way) + " in " + std::to_string(frames));
    NoteLookingAway(from.place);
    // A swipe that starts on no element can turn the body.
    hasLookedAway_ |= ElementsAt(from.place).empty();
    // The panel moves upright on a high screen and sideways on a wide one; one swipe in five goes
    // across that.
    const bool isUpright = OneIn(5) ? !IsHigh() : IsHigh();
    tour_.Press(from.place);
    Frames(1);
    for (int frame = 1; frame <= frames; ++frame) {
      const float moved = way * static_cast<float>(frame) / static_cast<float>(frames);
      tour_.Move(from.place + (isUpright ? Vec2(0, moved) : Vec2(moved, 0)));
      Frames(1);
      if (frame != disturbance) continue;
      OneIn(5) ? TurnDevice() : StrikeKey();
      // The finger stays down meanwhile, and the swipe then goes on from where it was.
      Frames(Below(30));
    }
    tour_.Release();
    Frames(1);
  }

  // It stays for a while, still or on its way, whatever the first one does.
  void PutDownOtherFinger() {
    // There is one record for it, so a second one has to wait until it has gone.
    if (other_.frames > 0) return;
    const Target target = OneIn(2) ? PanelHandle() : SomeTarget();
    NoteLookingAway(target.place);
    hasLookedAway_ = true;  // it may turn the body or stop a flight halfway
    const Vec2 step = OneIn(2) ? Vec2(0) : Vec2(Below(21) - 10, Below(21) - 10);
    // From 2 to 91 frames; with at least 2 it moves once before it lifts.
    other_ = {target.place, step * tour_.options.density, 2 + Below(90)};
    Note("other finger on " + target.name + " for " + std::to_string(other_.frames) + " by " +
         std::to_string(step.x) + ", " + std::to_string(step.y));
    // Its number is 2, since taps with two fingers use 0 and 1 and may come while it is down.
    PushFinger(SDL_FINGERDOWN, 2, other_.place);
  }
  void MoveOtherFinger() {
    if (other_.frames == 0) return;
    // Kept within the window, which may have been turned since the finger went down.
    other_.place = glm::clamp(other_.place + other_.step, Vec2(0), Window().Size());
    // Counted down first: at 2 left it sends a motion, at 1 left it lifts, and at 0 nothing more
    // is sent.
    PushFinger(--other_.frames > 0 ? SDL_FINGERMOTION : SDL_FINGERUP, 2, other_.place);
  }

  void TapWithTwoFingers() {
    // Both are chosen before either is touched, so the first finger may take away what the second
    // one aims at.
    const Target targets[] = {SomeControl(), OneIn(3) ? SomePoint() : SomeControl()};
    Note("with two fingers " + targets[0].name + " and " + targets[1].name);
    for (const Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
      // They go down in order but lift in either order.
      const int first = type == SDL_FINGERUP ? Below(2) : 0;
      for (const int finger : {first, 1 - first}) {
        NoteLookingAway(targets[finger].place);
        // With another finger elsewhere this one stops a flight halfway.
        hasLookedAway_ |= ElementsAt(targets[finger].place).empty();
        PushFinger(type, finger, targets[finger].place);
        Frames(Below(8));
      }
      Frames(1);
    }
  }

  // Then the selected point may lie on the other side.
  void NoteTurn() { hasLookedAway_ = true; }
  void NoteLookingAway(Vec2 place) {
    const auto touched = ElementsAt(place, true);
    const std::string path = touched.empty() ? "" : touched.front()->Path();
    // Controls that move the camera. Part of a path is enough, so an icon within such a button
    // counts too. An earlier true stays.
    for (const char* part : {"Buttons/Turn", "Buttons/Whole", "RegionMenu"}) {
      hasLookedAway_ |= path.find(part) != std::string::npos;
    }
  }

  // Questions, such as whether to quit, get no answer, notices go, and small menus and pictures
  // close.
  void Settle() {
    // Flights and slides come first, then notices get up to 5 more seconds, and only then Escape
    // closes popups and menus. The tries are limited, so that something stuck is left for the
    // checks instead of holding up the tour.
    tour_.Frames(2);
    for (int tries = 0; tries < 10 && world.GetFirst<QuickNotificationPopup>(); ++tries) {
      tour_.Frames(0.5);
    }
    for (int tries = 0; tries < 5 && NotificationManager::IsPopupActive(); ++tries) Press("Escape");
    for (const char* menu : {"FilterMenu", "MeridianMenu", "RegionMenu", "QuickSearch",
                             "PictureViewer/Window", "ModelViewer/Window"}) {
      const SceneObject& layer = Need("Interface/" + std::string(menu));
      // The side menu may lie above it, and closes first.
      for (int tries = 0; tries < 2 && layer.IsActive(); ++tries) Press("Escape");
    }
  }
  void Press(const std::string& key) {
    YAML::Node script;
    script[0]["key"] = key;
    // Gives what Escape closes the time to go, before a caller looks whether to press again.
    script[1]["wait"] = 0.6;
    tour_.Run(script, "hurry");
  }

  void LeaveModes() {
    // The quiz goes first, as its way out asks a question that the loop below doesn't answer.
    if (appState.quizIsRunning) LeaveQuiz();
    for (const char* way :
         {"Interface/SideMenu/Exit", "Interface/Drawing/Frame/Bars/Done/Button"}) {
      const SceneObject* button = world.Find(way);
      // A mode that isn't on has no button in reach, so nothing is pressed for it.
      if (!button || !OnScreen::IsInReach(*button)) continue;
      Note("leave by " + std::string(way));
      tour_.Press(OnScreen::ScreenRect(*button).Center());
      tour_.Frame();
      tour_.Release();
      // The next button is judged once the screen has come to rest.
      Settle();
    }
  }

  void LeaveQuiz() {
    // Takes the user's way: the exit button, then "Yes" in a popup that has to speak of the quiz.
    Note("leave the quiz");
    YAML::Node script;
    script[0]["tap"] = "Interface/Quiz/Screen/Bar/Exit";
    script[1]["popup"]["says"] = "quiz";
    script[1]["popup"]["press"] = "Yes";
    tour_.Run(script, "hurry");
    tour_.Frames(2);
    if (appState.quizIsRunning) throw StepFailed("the quiz goes on");
  }

  void StartOver() {
    // First of all, so that the undoing and the next round happen in the original orientation.
    if (isTurned_) TurnDevice();
    application.isQuitting = false;  // a tap may have met that question's answer
    CommandManager& commands = CommandManager::Get();
    // Undoes one command after another until none is left, so each undo has to lower the count.
    while (commands.GetNrOfCommands("global") > 0) {
      commands.UndoLastCommand("global");
      tour_.Frames(0.05);  // pages load what is selected in the next frame
    }
    commands.ClearContext(false);
    tour_.Frames(1.5);
  }

  static void Expect(const std::string& address, bool isThere) {
    const SceneObject* object = world.Find(address);
    const bool isVisible = object && OnScreen::IsVisible(*object);
    // What is expected has to have its center within the window. What isn't expected must not be
    // visible at all, not even beyond the edge.
    const bool isWhole = isVisible && Window().Contains(OnScreen::ScreenRect(*object).Center());
    if (isThere ? isWhole : !isVisible) return;
    throw StepFailed(address + (isThere ? " is missing" : " is in the way"));
  }

  void Check() const {
    const bool isAsked = appState.quizIsRunning;
    // True on the plain main screen. With the menu open, for example, the bars of the main screen
    // have to be gone, and neither the panel's size nor the selected point is checked.
    const bool isFree = !appState.mainMenuIsOpen && !appState.drawingModeIsOn && !isAsked;
    const bool isSelected = SelectionManager::Get().GotSelection();
    const int level = appState.informationLevel;
    if (level > 0 && !isSelected) throw StepFailed("the panel is open for nothing");
    Expect("Interface/Quiz/Screen/Bar", isAsked);
    Expect("Interface/Quiz/Screen/Sheet", isAsked);
    // Outside a quiz nothing is asked of this button.
    if (isAsked) Expect("Interface/ViewPill/Buttons/Draw", false);
    Expect("Interface/SideMenu/Exit", appState.mainMenuIsOpen);
    Expect("Interface/Drawing/Frame/Bars/Done", appState.drawingModeIsOn);
    Expect("Interface/TopBar/Menu", isFree);
    Expect("Interface/VisibilityBar/Points", isFree && !isSelected);
    Expect("Interface/SelectionBar/Title/Close", isFree && isSelected);
    Expect("Interface/SelectionBar/Title/Details", isFree && isSelected && level == 0);
    // Beside a wide panel there may be no room for them, nor for the search.
    const bool haveRoom = level == 0 || (level == 1 && Need("Interface/TopBar/Search").IsActive());
    // Without room nothing is asked of the options, neither that they are there nor that they
    // aren't.
    if (haveRoom) Expect("Interface/SelectionOptions/Options/Xray", isFree && isSelected);
    Expect("Interface/Panel", isFree && level > 0);
    if (isFree) CheckSize(level);
    // From level 2 on, or once the view may have moved away, the point needn't be in sight.
    if (isFree && isSelected && level < 2 && !hasLookedAway_) CheckSelectedPoint();
  }

  static void CheckSize(int level) {
    // The panel grows in height on a high screen and in width on a wide one.
    const int axis = screen.height > screen.width ? 1 : 0;
    const auto sizeOf = [&](const std::string& name) {
      return Need("Interface/Measures/" + name).GetRect()->Size()[axis];
    };
    const float size = sizeOf("Resized");
    const float wanted = level > 0 ? sizeOf("Level" + std::to_string(level)) : 0;
    // Less than one unit is let pass: 300.4 for 300 is right, 302 isn't. A closed panel has to
    // measure 0.
    if (std::abs(size - wanted) < 1) return;
    throw StepFailed("the panel is " + std::to_string(size) + " large at level " +
                     std::to_string(level));
  }

  static void CheckSelectedPoint() {
    const auto* part = SelectionManager::Get().GetSingleSelection();
    // No selection, several parts at once or a part that isn't an acupoint leave nothing to check.
    if (!part || part->visibilityTag != "acupoint") return;
    const Camera& camera = *Camera::Main();
    const Sight sight{camera};
    const Transform& marker = MarkerOf(*part);
    const Vec2 place(sight.PixelOf(marker.Position()));
    const std::string name = "the selected point " + part->uniqueID;
    // Comes before the other two, which make sense only for a place within the picture.
    if (!camera.PixelRect().Contains(place)) throw StepFailed(name + " is out of the picture");
    // A few points stand at the edge of the body in their own view.
    const bool isInItsView =
        !CamNavigation::Instance()->CurrentView()->IsDifferent(part->camNavigationData.get());
    // Only a camera that has left the point's own view has to see the marker on the near side.
    if (!isInItsView && !sight.Sees(marker.Position(), -marker.Forward())) {
      throw StepFailed(name + " is behind the body");
    }
    // An element above the marker would take the taps meant for it; the first one found is named.
    if (const auto covering = ElementsAt(place); !covering.empty()) {
      throw StepFailed(name + " is covered by " + covering.front()->Path());
    }
  }

  Tour& tour_;
  std::mt19937 random_;
  std::string gestures_;
  // The second finger: where it is, how far it goes in a frame, and how long it stays. At 0 frames
  // none is down.
  struct {
    Vec2 place{0}, step{0};
    int frames = 0;  // until it goes
  } other_;
  // The first is reset with each round; the second follows the window and goes back to false when
  // StartOver turns it back.
  bool hasLookedAway_ = false, isTurned_ = false;
};

// So many rounds from the tour's seed on.
void Hurry(Tour& tour, const YAML::Node& node) {
  // One player for all rounds, so each begins on the screen that the one before has put back. Seed
  // 7 with 3 rounds plays 7, 8 and 9.
  Hurrier hurrier(tour);
  const auto rounds = node.as<unsigned>();
  for (unsigned round = 0; round < rounds; ++round) hurrier.Play(tour.options.seed + round);
}

const Steps steps{{"hurry", Hurry}};

}  // namespace
}  // namespace tours
