// Random play: whatever a child might do with the app.
#include <cmath>
#include <iostream>

#include "body/selection/selection_object.h"
#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/screen.h"
#include "engine/ui/input_field.h"
#include "engine/ui/picking.h"
#include "engine/ui/scroll_view.h"
#include "interface/popups/notifications.h"
#include "kit/core/app_state.h"
#include "tests/support/local_server.h"
#include "tests/support/quiz_player.h"
#include "tests/tours/driver/screens.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

bool Holds(const std::string& text, std::initializer_list<const char*> parts) {
  return std::ranges::any_of(parts, [&](const char* part) { return text.find(part) != text.npos; });
}

Vec2 MiddleOf(const SceneObject& element) { return OnScreen::ScreenRect(element).Center(); }

// Works from the outside in: the scroll view around the element is itself brought into reach
// first, by the same method, and then reveals the element. False if no scroll view is left that
// could help. The place is tested again at the end, since revealing may not be enough.
bool BringIntoReach(const SceneObject& element) {
  if (OnScreen::IsInReach(element)) return true;
  auto* view = element.Parent()->GetAbove<ScrollView>();
  if (!view || !BringIntoReach(*view->object)) return false;
  view->Reveal(*element.GetRect());
  return OnScreen::IsInReach(element);
}

using SceneObjects = std::vector<Ref<SceneObject>>;

// What the player remembers of a kind of control. Times are counted in choices.
struct Kind {
  std::string group;       // the kind of its parent
  Kind* opener = nullptr;  // after whose use it was first seen
  // unusedBehind counts the kinds not used yet that were first seen after this one's use, directly
  // or through others. seenAt starts at -1 so that the first look, which is choice 1, doesn't take
  // the kind for one seen at choice 0.
  int uses = 0, unusedBehind = 0, seenAt = -1, cameAt = 0;

  // The walk ends because an opener is set once, when its kind is made, and is always an older
  // kind.
  void CountAtOpeners(int change) const {
    for (Kind* kind = opener; kind; kind = kind->opener) kind->unusedBehind += change;
  }
};

class Player {
 public:
  explicit Player(Tour& tour) : tour_(tour) {}

  void Play(int moves) {
    for (int move = 0; move < moves; ++move) {
      Move();
      // An impatient hand meets things while they still come and go.
      tour_.Frames(OneIn(5) ? 0.03 * Below(5) : 0.35);
      // Quitting doesn't end the play: the app is started anew and the remaining moves go on, with
      // all that the player remembers.
      if (application.isQuitting) StartAgain();
      NoteScreens(screens_, false);
    }
    NoteScreens(screens_, true);
    for (const auto& [name, isReached] : screens_) {
      std::cout << (isReached ? "reached " : "missed ") << name << '\n';
    }
  }

  void Leave() {
    for (int move = 0; move < 100 && !application.isQuitting; ++move) {
      // With an appeal of 1e-9 for going back, the shortest patience is still about 1e5 (0.0001 /
      // 1e-9), so a popup gets an answer if one of its controls can be reached. Without a popup,
      // or without such a control, it goes back.
      SceneObject* answer = NotificationManager::IsPopupActive() ? ChooseControl(1e-9) : nullptr;
      answer ? Tap(MiddleOf(*answer), answer->Path()) : GoBack();
      tour_.Frames(0.5);
    }
    if (!application.isQuitting) throw StepFailed("Escape doesn't lead out of the app");
    StartAgain();
  }

 private:
  // The end must not be 0, as it divides.
  int Below(size_t end) { return static_cast<int>(tour_.random() % end); }
  bool OneIn(size_t count) { return Below(count) == 0; }
  std::string OneOf(const std::vector<std::string>& all) {
    return all[tour_.random() % all.size()];
  }
  Vec2 Anywhere() {
    return Vec2{Below(static_cast<size_t>(screen.width)),
                Below(static_cast<size_t>(screen.height))};
  }

  void Take(const std::string& step, const std::string& argument) {
    // Logged before it runs, so a step that fails is named in the log. The step then goes through
    // the same script runner as those of a written tour.
    Log::Info("play: " + step + " " + argument);
    YAML::Node script;
    script[0][step] = argument;
    tour_.Run(script, "play");
  }

  void Move() {
    // While a quiz runs, two moves in three try to answer. If there is nothing to answer, the move
    // is drawn as usual.
    if (appState.quizIsRunning && !OneIn(3) && Answer()) return;
    // The limits are running sums in percent: 76 for a control, 6 for a point, 3 for a tap
    // anywhere and so on. A draw of 83 is past 82 and below 85, so it taps anywhere.
    const int kind = Below(100);
    if (kind < 76) return UseControl();
    if (kind < 82) return TapPoint();
    if (kind < 85) return Tap(Anywhere(), "anywhere");
    if (kind < 88) return Swipe(Anywhere(), "anywhere");
    if (kind < 91) return Take("key", "Escape");
    if (kind < 96) {
      return Take("key",
                  OneOf({"Tab", "Shift+Tab", "Return", "Left", "Right", "Up", "Down", "Space",
                         "Backspace", "Control+Z", "Control+Shift+Z", "Control+F"}));
    }
    if (kind < 97) return Take("wheel", std::to_string(Below(9) - 4));
    if (kind < 99) return Resize();
    Pause();
  }

  // What was seldom used or leads to such controls comes first. A list whose rows lead nowhere
  // soon gets dull, and what closes things comes last.
  double AppealOf(const SceneObject& control, const Kind& kind) {
    const auto* field = control.Get<AnyInputField>();
    // A kind never used, in a group that isn't dull, gives 1. After one use it is 1 / 2² = 0.25;
    // with four unused kinds behind it, 0.3 * 2 / 2 = 0.3 is added, which makes 0.55. The factors
    // then favour empty input fields and what came within the last ten choices.
    const double fresh = 1 / std::pow((1 + kind.uses) * (1 + dullness_[kind.group] / 2.0), 2);
    return (fresh + 0.3 * std::sqrt(kind.unusedBehind) / (1 + kind.uses)) *
           (field && field->Text().empty() ? 5 : 1) * (choices_ - kind.cameAt < 10 ? 5 : 1) *
           (Holds(control.name, {"Close", "Cancel", "Back"}) ? 0.1 : 1);
  }

  // The controls that are there now, by kind. New kinds are owed to the one that was used last.
  std::map<std::string, SceneObjects> LookAround() {
    std::map<std::string, SceneObjects> present;
    for (const Control* control : world.GetAll<Control>(false)) {
      if (control->IsInteractable()) present[KindOf(*control->object)].push_back(control->object);
    }
    ++choices_;
    const size_t known = kinds_.size();
    for (const auto& [name, controls] : present) {
      // The group is the name up to its last slash, so "A/B/Button" belongs to "A/B". last_ must
      // still hold the control used before this look, so it is cleared only at the end.
      const auto [entry, isNew] = kinds_.try_emplace(name, name.substr(0, name.rfind('/')), last_);
      Kind& kind = entry->second;
      if (isNew) kind.CountAtOpeners(1);
      // A kind that was missing at the look before counts as having come now: last seen at choice
      // 4 and again at 7, 4 is not 6, so cameAt becomes 7.
      if (std::exchange(kind.seenAt, choices_) != choices_ - 1) kind.cameAt = choices_;
    }
    // No new kind turned up since the last use, so the whole group of the used control loses
    // appeal.
    if (last_ && kinds_.size() == known) ++dullness_[last_->group];
    last_ = nullptr;
    return present;
  }

  // Nothing if all that is in reach appeals less than going back.
  SceneObject* ChooseControl(double appealOfGoingBack) {
    // Each draws a time to wait, the shorter the more it appeals; the first in reach wins.
    const auto wait = [&](double appeal) { return -std::log((Below(9999) + 1) / 1e4) / appeal; };
    // Sorted by waiting time. The times are drawn so that the chance to come first is in
    // proportion to the appeal: 1 against 0.5 wins about two times in three.
    std::multimap<double, std::pair<Ref<SceneObject>, Kind*>> queue;
    for (const auto& [name, controls] : LookAround()) {
      // One control stands for its whole kind, so a list of a hundred rows has no more weight than
      // a single button.
      const auto& control = controls[tour_.random() % controls.size()];
      queue.insert({wait(AppealOf(*control, kinds_.at(name))), {control, &kinds_.at(name)}});
    }
    // Going back draws a time like the controls do; those that would come later are not tried.
    const double patience = wait(appealOfGoingBack);
    for (const auto& [time, choice] : queue) {
      const auto& [control, kind] = choice;
      if (time > patience) break;
      if (!control || !BringIntoReach(*control) || !control) continue;  // scrolling may end it
      // Takes back the one that LookAround added when the kind was new. It must happen at the
      // first use only, or the counts would fall below zero.
      if (kind->uses++ == 0) kind->CountAtOpeners(-1);
      last_ = kind;
      return control.Get();
    }
    return nullptr;
  }

  // The screen for drawing doesn't give way to Escape.
  void GoBack() {
    const SceneObject* done = world.Find("Interface/Drawing/Frame/Bars/Done/Button");
    const bool isDrawing = done && OnScreen::IsInReach(*done);
    isDrawing&& OneIn(2) ? Tap(MiddleOf(*done), done->Path()) : Take("key", "Escape");
  }

  void UseControl() {
    SceneObject* control = ChooseControl(0.5);
    if (!control) return GoBack();
    // Path and place are taken before the control is touched, since a tap may end it and a second
    // tap may follow.
    const std::string path = control->Path();
    if (Holds(path, {"Console", "console"})) return Take("key", "Escape");
    const Vec2 place = MiddleOf(*control);
    if (const auto* field = control->Get<AnyInputField>()) return Write(*field);
    if (OneIn(control->Get<IDragHandler>() ? 2 : 14)) return Swipe(place, path);
    if (OneIn(40)) return Tap(place, "and hold " + path, 1.7);
    Tap(place, path);
    if (OneIn(20)) Tap(place, "again");
  }

  void Write(const AnyInputField& field) {
    const std::string path = field.object->Path();
    std::string text =
        OneOf({"san", "st 36", "pain", "he", "12", "Qi ü\n穴 </b>", "../a\"b;", " "});
    // Mostly a text that suits the field, so that forms can get through. The password is tested
    // last and so wins over an address.
    if (!OneIn(6)) {
      if (Holds(path, {"mail"})) text = OneOf({"mei@example.org", "li@example.org"});
      if (field.isPassword) text = LocalServer::password;
    }
    Tap(MiddleOf(*field.object), path);
    // With all selected, the typed text replaces the old one; in one case of four it is added to
    // what is there.
    if (!OneIn(4)) Take("key", "Control+A");
    Take("type", text);
    if (OneIn(4)) Take("key", "Return");
  }

  // Few quizzes would come to their end if answers were controls like any other.
  bool Answer() {
    // Gives the next question up to 240 frames to come, then chooses evenly between the right
    // answer and a wrong one.
    for (int frame = 0; frame < 240 && !quiz_player::ButtonToPress(true); ++frame) tour_.Frame();
    const auto* button = quiz_player::ButtonToPress(OneIn(2));
    if (!button || !OnScreen::IsInReach(*button->object)) return false;
    Tap(MiddleOf(*button->object), button->object->Path());
    return true;
  }

  void TapPoint() {
    const auto parts = world.GetAll<SelectionObject>(false);
    // A point counts only if it lies in the window with no element over it. After twenty misses,
    // or without points, a control is used instead, so the move isn't lost.
    for (int tries = 0; tries < 20 && !parts.empty(); ++tries) {
      const SceneObject& part = *parts[tour_.random() % parts.size()]->object;
      const Vec2 place = OnScreen::PlaceOf(part);
      const Rect window{0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
      if (window.Contains(place) && ElementsAt(place).empty()) return Tap(place, part.Path());
    }
    UseControl();
  }

  void Tap(Vec2 place, const std::string& what, double seconds = 0.03) {
    Log::Info("play: tap " + what);
    tour_.Press(place);
    tour_.Frames(seconds);
    tour_.Release();
    // Lets the app notice the release before the next press.
    tour_.Frames(0.03);
  }

  void Swipe(Vec2 from, const std::string& what) {
    Log::Info("play: swipe " + what);
    Vec2 step{Below(61) - 30, Below(61) - 30};
    // Two swipes in three go straight along one axis. With 3 to 14 moves of at most 30, the finger
    // travels no further than 420 on either axis.
    if (!OneIn(3)) step[Below(2)] = 0;
    tour_.Press(from);
    tour_.Frame();
    for (int moves = 3 + Below(12); moves > 0; --moves) {
      tour_.Move(tour_.finger + step);
      tour_.Frame();
    }
    tour_.Release();
  }

  void Resize() {
    // Gives 200 to 2599 by 200 to 1599, but only one draw in five takes it; the others take a
    // fixed size.
    const int width = 200 + Below(2400), height = 200 + Below(1400);
    Take("size", OneOf({"360x640", "400x800", "800x400", "1180x760",
                        std::to_string(width) + "x" + std::to_string(height)}));
  }

  void Pause() {
    Log::Info("play: pause");
    for (const Uint32 type : {SDL_APP_WILLENTERBACKGROUND, SDL_APP_DIDENTERFOREGROUND}) {
      SDL_Event event{.type = type};
      SDL_PushEvent(&event);
      tour_.Frames(0.1);
    }
  }

  void StartAgain() {
    // Cleared first, because Play and Leave read it to see whether the app has ended.
    application.isQuitting = false;
    Take("restart", "");
    Take("wait", "ready");
  }

  Tour& tour_;
  int choices_ = 0;
  // Openers and last_ point into this map. That holds because a map doesn't move its entries and
  // none is erased.
  std::map<std::string, Kind> kinds_;
  Kind* last_ = nullptr;
  std::map<std::string, int> dullness_;  // by group: the uses that brought nothing new
  Screens screens_;
};

void Play(Tour& tour, const YAML::Node& node) { Player(tour).Play(node.as<int>()); }
void Leave(Tour& tour, const YAML::Node&) { Player(tour).Leave(); }

// Takes one of these tours, without its pictures, and stops somewhere on its way.
void StrayFrom(Tour& tour, const YAML::Node& node) {
  const auto name = node[tour.random() % node.size()].as<std::string>();
  const auto file = ProjectFolder() + "/tests/tours/" + name + ".yaml";
  const YAML::Node all = YAML::LoadFile(file);
  // Leaves out less than three quarters of the steps: of 8, it drops 0 to 5 and keeps the first 3
  // to 8. The tour needs at least two steps, as 1 * 3 / 4 is 0 and can't divide.
  const size_t count = all.size() - tour.random() % (all.size() * 3 / 4);
  Log::Info("play: " + std::to_string(count) + " steps of " + name);
  YAML::Node steps;
  for (size_t step = 0; step < count; ++step) {
    if (!all[step]["picture"]) steps.push_back(all[step]);
  }
  tour.Run(steps, file);
}

const Steps steps{{"play", Play}, {"leave", Leave}, {"stray-from", StrayFrom}};

}  // namespace
}  // namespace tours
