// tour FILE --out FOLDER [--size 400x800] [--density 2] [--seed N] [--mouse] [--scene NAME]
//      [--theme dark] [--notch] [--data FOLDER] [--list] [--times]
// Drives the real app by a script, without a window and with a clock of its own. The steps are
// explained in README.md beside this file.
#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <array>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <iostream>
#include <map>
#include <random>
#include <yaml-cpp/yaml.h>

#include "app/start.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/redraw.h"
#include "engine/engine.h"
#include "engine/media/pictures.h"
#include "engine/render/camera.h"
#include "engine/render/render_texture.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "engine/system/preferences.h"
#include "engine/system/screen.h"
#include "engine/system/window.h"
#include "engine/text/fonts.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/label.h"
#include "engine/ui/list_view.h"
#include "engine/ui/picking.h"
#include "tests/support/places.h"

namespace {

// Derived from std::runtime_error so that Run catches it together with the exceptions of YAML and
// the standard library, and puts the step's place in front of either.
struct StepFailed : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// What the app's clock gains with each frame, however long the frame really takes, so waiting
// times in a script don't depend on the machine.
constexpr double frameSeconds = 1.0 / 60;

// What the hands do comes in as events of the window, as in the real app.
void PushFinger(Uint32 type, int finger, Vec2 position) {
  SDL_Event event{};
  event.tfinger = {.type = type,
                   .timestamp = static_cast<Uint32>(now.real * 1000),
                   .fingerId = finger + 1,
                   .x = position.x / static_cast<float>(screen.width),
                   .y = 1 - position.y / static_cast<float>(screen.height)};
  SDL_PushEvent(&event);
}
void PushMouse(Uint32 type, Vec2 position) {
  // Turns the position over into a pixel row from the top; the -1 keeps it in range, since y 0 is
  // the last row, 599 at a height of 600.
  const int x = static_cast<int>(position.x), y = screen.height - 1 - static_cast<int>(position.y);
  SDL_Event event{};
  if (type == SDL_MOUSEMOTION) {
    event.motion = {.type = type, .x = x, .y = y};
  } else {
    event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y};
  }
  SDL_PushEvent(&event);
}
// The event carries no modifier flags. That Control is held shows only in its own key-down event,
// which PressKey sends first.
void PushKey(Uint32 type, SDL_Keycode key) {
  SDL_Event event{};
  event.key = {.type = type, .keysym = {.sym = key}};
  SDL_PushEvent(&event);
}

// Fills a list with numbered rows, for scenes of tests.
struct ManyRows : Component {
  FIELDS(Component, count)
  int count = 0;

  // The list calls back with an index from 0. The name and the label both start at 1, so index 4
  // is "Row 5" by address and by text.
  void OnStart() override {
    object->Get<ListView>()->Start(count, [](ListView& list, int index) {
      ListRow* row = list.NewRow("Row");
      row->object->SetActive(true);
      row->object->name = "Row " + std::to_string(index + 1);
      row->object->Get<AnyLabel>()->SetText(row->object->name);
      return row;
    });
  }
};

// Without a file the app just starts, which is enough for a list of its elements. An empty scene
// or theme leaves the app's own choice in place.
struct Options {
  std::string file, out = ".", scene, theme, data = DataFolder();
  Vec2 size{1180, 760};
  float density = 1;
  unsigned seed = 1;
  bool mouse = false, notch = false, list = false, times = false;
};

// Owns the app from its start to its stop. The constructor leaves it running with one frame done,
// Run plays a script, and the helpers below turn places into pixels and steps into events. As
// engine, screen and folders are global, one tour at a time can exist in a process.
class Tour {
 public:
  explicit Tour(const Options& options)
      : options_(options),
        window_({.width = static_cast<int>(options.size.x),
                 .height = static_cast<int>(options.size.y),
                 .offscreen = true,
                 .scale = options.density}) {
    // The process id keeps tours that run at the same time apart, and clearing the folder makes
    // each tour start without saved data.
    scratch_ = std::filesystem::temp_directory_path() / ("tour-" + std::to_string(::getpid()));
    std::filesystem::remove_all(scratch_);
    // Comes before Start so that the app's first layout already knows the safe area.
    CoverEdges();
    Start();
  }
  // The engine stops first, since the app may still write to the folder until then.
  ~Tour() {
    Engine::Stop();
    std::filesystem::remove_all(scratch_);
  }

  // Each step is a map with one entry, from the step's name to its value. An unknown name throws
  // inside the try block, so that it is reported with its line like any other failure.
  void Run(const YAML::Node& steps) {
    for (const auto& step : steps) {
      const auto& entry = *step.begin();
      const auto name = entry.first.as<std::string>();
      const auto action = actions_.find(name);
      try {
        if (action == actions_.end()) throw StepFailed("there is no such step");
        // Starts the measuring anew, so the printed times are the longest single frames of this
        // step and not sums.
        longestWork_ = longestDrawing_ = 0;
        (this->*action->second)(entry.second);
        if (options_.times) {
          std::cout << step.Mark().line + 1 << " " << name << ": " << longestWork_ << " ms work, "
                    << longestDrawing_ << " ms drawing\n";
        }
      } catch (const std::exception& error) {
        // The mark counts lines from 0, people from 1. A failure reads like "walk.yaml:3: tap:
        // there is no object Menu".
        throw StepFailed(options_.file + ":" + std::to_string(step.Mark().line + 1) + ": " + name +
                         ": " + error.what());
      }
    }
  }

  // The addresses of all visible elements with their texts.
  void List() const {
    for (const auto& root : world.Roots()) {
      for (const auto* transform : root->GetAllBelow<RectTransform>(false)) {
        const SceneObject& object = *transform->object;
        const auto* label = object.Get<AnyLabel>();
        // Leaves out plain containers and pictures: an object needs a label or a control to be
        // listed.
        if (!IsVisible(object) || (!label && !object.Get<Control>())) continue;
        std::cout << object.Path() << (label ? "  \"" + label->Text() + "\"" : "") << '\n';
      }
    }
  }

 private:
  // A phone with a notch: it covers the upper edge or, turned, both sides, and the line for the
  // system's gestures the lower edge.
  void CoverEdges() const {
    if (!options_.notch) return;
    const Vec2 size(screen.width, screen.height);
    const float notch = 44 * options_.density, line = 24 * options_.density;
    screen.safeArea = size.x < size.y ? Rect{0, line, size.x, size.y - line - notch}
                                      : Rect{notch, line, size.x - 2 * notch, size.y - line};
  }

  // Also runs at every restart. The scratch folder is not cleared here, so saved data outlives a
  // restart, while a theme from the options is written again each time.
  void Start() {
    Folders own = Folders::Below(scratch_);
    own.installed = options_.data;
    own.shipped = options_.data + "/content";
    folders = own;
    if (!options_.theme.empty()) Preferences::SetText("colorThemeSetting", options_.theme);
    StartOptions start{.dataFolder = options_.data};
    if (!options_.scene.empty()) start.scene = options_.scene;
    CLASS(ManyRows);
    StartApp(start);
    // Lets the scene be stepped and laid out once, so the first step of a script can already look
    // for places.
    Frame();
  }

  // Events come in first, so that input pushed by a step takes effect in this very frame. With
  // "times" the frame is drawn whenever something has changed, otherwise only when something waits
  // for its end.
  void Frame() {
    window_.Pump();
    const auto measure = [](double& longest, const auto& work) {
      const auto begin = std::chrono::steady_clock::now();
      work();
      const std::chrono::duration<double, std::milli> time =
          std::chrono::steady_clock::now() - begin;
      // Keeps the slowest frame, in whole milliseconds.
      longest = std::max(longest, std::round(time.count()));
    };
    measure(longestWork_, [] {
      Engine::Step(frameSeconds);
      Engine::Layout();
    });
    // Pictures that nobody looks at take too long, unless somebody waits for one.
    if (options_.times ? !Engine::NeedsDrawing() : !world.WaitsForEndOfFrame()) return;
    measure(longestDrawing_, [&] {
      Engine::Draw(window_);
      // OpenGL returns before the drawing is done; waiting for it makes the measured time cover
      // the work and not just the handing over.
      glFinish();
    });
  }
  // Rounds up: 0.04 s takes three frames, and 0 takes none.
  void Frames(double seconds) {
    for (double time = 0; time < seconds; time += frameSeconds) Frame();
  }

  static SceneObject* Find(const std::string& path) { return world.Find(path); }
  static SceneObject& Need(const std::string& path) {
    SceneObject* object = Find(path);
    if (!object) throw StepFailed("there is no object " + path);
    return *object;
  }

  static Rect ScreenRect(const RectTransform& rect) {
    // Corners 0 and 2 lie opposite each other, so their difference is the width and the height.
    const auto corners = rect.WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
  }
  // Tells whether a user could see the object, as far as its own state and the window's edges go.
  // What lies on top of it is left to PlaceOf.
  static bool IsVisible(const SceneObject& object) {
    if (!object.IsActive()) return false;
    // A canvas group fades everything below it, so one transparent group on the object or on any
    // parent hides it.
    for (auto* node = &object; node; node = node->Parent()) {
      const auto* group = node->Get<CanvasGroup>();
      if (group && group->Alpha() < 0.01f) return false;
    }
    // Objects of the scene without a rectangle count as visible once they are active.
    if (!object.GetRect()) return true;
    const Rect window{0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
    const Rect seen = ScreenRect(*object.GetRect()).Intersect(window);
    // A strip of one pixel or less at the window's edge doesn't count as seen.
    return seen.width > 1 && seen.height > 1;
  }

  // A place is an object's address, or [x, y] in interface units from the top left. "A or B" is
  // the first that can be seen.
  Vec2 PlaceOf(const YAML::Node& node) const {
    // Comes before the conversion to text, which would throw for a list. At density 2 and a height
    // of 1600, [100, 50] becomes (200, 1500).
    if (node.IsSequence()) {
      return {node[0].as<float>() * options_.density,
              static_cast<float>(screen.height) - node[1].as<float>() * options_.density};
    }
    std::string address = node.as<std::string>();
    // A visible alternative replaces the whole text and ends the loop; a hidden one is cut off
    // with the " or " behind it. The last one is left unchecked here and tested below. Each one
    // that is tried has to exist.
    for (size_t end; (end = address.find(" or ")) != std::string::npos;) {
      const std::string first = address.substr(0, end);
      address = IsVisible(Need(first)) ? first : address.substr(end + 4);
    }
    const SceneObject& object = Need(address);
    if (!IsVisible(object)) throw StepFailed(object.Path() + " is not visible");
    if (const RectTransform* rect = object.GetRect()) {
      const Vec2 center = ScreenRect(*rect).Center();
      // The place is the middle of the element, so that middle has to reach it. The front element
      // may be part of the object, like the label on a button, or contain it, like the button
      // around a label. Anything else in front means that a tap would hit something different.
      const auto elements = ElementsAt(center, true);
      const bool isReached = !elements.empty() && (elements.front()->IsBelow(object) ||
                                                   object.IsBelow(*elements.front()));
      if (!isReached) throw StepFailed(object.Path() + " is covered or cut off in its middle");
      return center;
    }
    // An object without a rectangle stands in the world, so the main camera tells where it
    // appears.
    const Camera* camera = Camera::Main();
    if (!camera) throw StepFailed("no camera sees " + object.Path());
    return Vec2(camera->WorldToScreen(object.GetTransform().Position()));
  }

  // The finger or the mouse, whichever the tour uses.
  void Press(Vec2 position) {
    finger_ = position;
    if (!options_.mouse) return PushFinger(SDL_FINGERDOWN, 0, position);
    PushMouse(SDL_MOUSEMOTION, position);
    PushMouse(SDL_MOUSEBUTTONDOWN, position);
  }
  void Move(Vec2 position) {
    finger_ = position;
    options_.mouse ? PushMouse(SDL_MOUSEMOTION, position)
                   : PushFinger(SDL_FINGERMOTION, 0, position);
  }
  void Release() {
    options_.mouse ? PushMouse(SDL_MOUSEBUTTONUP, finger_) : PushFinger(SDL_FINGERUP, 0, finger_);
  }

  // Takes seconds, "ready", or a map as for "expect". The latter two are tested before each frame,
  // so what already holds costs no time, and they give up after 3600 frames, a minute on the app's
  // clock.
  void Wait(const YAML::Node& node) {
    if (node.IsScalar() && node.as<std::string>() != "ready") return Frames(node.as<double>());
    for (int frame = 0; frame < 60 * 60; ++frame) {
      if (node.IsScalar() ? IsAppReady() : Fits(node).empty()) return;
      Frame();
    }
    throw StepFailed(node.IsScalar() ? "start-up did not end" : Fits(node));
  }
  // Press and release fall into different frames, with two frames after each, so the app sees the
  // finger down before it goes up.
  void Tap(const YAML::Node& node) {
    const Vec2 place = PlaceOf(node);
    Press(place);
    Frame();
    Frame();
    Release();
    Frame();
    Frame();
  }
  // Uses fingers even if the tour has a mouse, which couldn't press in two places. Both places are
  // looked up before the first press, as that may already change the screen.
  void TapTogether(const YAML::Node& node) {
    const std::array places{PlaceOf(node[0]), PlaceOf(node[1])};
    for (const Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
      for (int finger = 0; finger < 2; ++finger) {
        PushFinger(type, finger, places[static_cast<size_t>(finger)]);
      }
      Frame();
      Frame();
    }
  }
  void Drag(const YAML::Node& node) {
    const Vec2 from = PlaceOf(node["from"]), to = PlaceOf(node["to"]);
    // One step per frame: the default of 0.3 s makes 18. At least two keep a very short drag from
    // being a single jump.
    const int steps = std::max(2, static_cast<int>(node["seconds"].as<double>(0.3) / frameSeconds));
    Press(from);
    Frame();
    for (int step = 1; step <= steps; ++step) {
      // Each position is worked out from the start and not added to the last, so the final step,
      // with a share of 1, ends at the target without summed rounding errors.
      Move(from + (to - from) * (static_cast<float>(step) / static_cast<float>(steps)));
      Frame();
    }
    if (node["hold"].as<bool>(false)) return;  // the finger stays down until "release"
    Release();
    Frame();
  }
  void LetGo(const YAML::Node&) {
    Release();
    Frame();
  }
  // "from" and "to" are the distances between the two fingers in interface units, and the center
  // stays where it is.
  void Pinch(const YAML::Node& node) {
    const Vec2 center = PlaceOf(node["at"]);
    const float from = node["from"].as<float>(), to = node["to"].as<float>();
    const auto halfWay = [&](float share) {
      // Half the distance goes to each side. From 100 to 200 at density 1 the fingers start 50
      // pixels left and right of the center, stand at 75 half way and end at 100.
      return Vec2((from + (to - from) * share) / 2 * options_.density, 0);
    };
    constexpr int steps = 20;
    const auto push = [&](Uint32 type, float share) {
      PushFinger(type, 0, center - halfWay(share));
      PushFinger(type, 1, center + halfWay(share));
      Frame();
    };
    push(SDL_FINGERDOWN, 0);
    for (int step = 1; step <= steps; ++step) {
      push(SDL_FINGERMOTION, static_cast<float>(step) / steps);
    }
    push(SDL_FINGERUP, 1);
  }
  // Sends one notch per frame with the sign of the number: -3 gives three events of -1, and 0
  // gives none.
  void Wheel(const YAML::Node& node) {
    const auto notches = node.as<float>();
    for (float turned = 0; turned < std::abs(notches); ++turned) {
      SDL_Event event{};
      event.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = std::copysign(1.f, notches)};
      event.wheel.y = notches > 0 ? 1 : -1;
      SDL_PushEvent(&event);
      Frame();
    }
  }
  // Moves the mouse whatever the tour uses otherwise, since a finger can't hover.
  void Hover(const YAML::Node& node) {
    PushMouse(SDL_MOUSEMOTION, PlaceOf(node));
    Frames(0.2);
  }
  void Type(const YAML::Node& node) {
    const auto text = node.as<std::string>();
    for (size_t begin = 0; begin < text.size();) {
      // Bytes of the form 10xxxxxx continue a character in UTF-8. They stay with its first byte,
      // so "穴", which has three bytes, comes as one event and is not torn apart.
      size_t end = begin + 1;
      while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;  // one character
      SDL_Event event{};
      event.text.type = SDL_TEXTINPUT;
      text.copy(event.text.text, end - begin, begin);
      SDL_PushEvent(&event);
      Frame();
      begin = end;
    }
    Frame();
  }
  // "Escape", or several that are held together: "Control+Shift+Z".
  void PressKey(const YAML::Node& node) {
    std::vector<SDL_Keycode> keys;
    std::istringstream names(node.as<std::string>());
    for (std::string name; std::getline(names, name, '+');) {
      // SDL knows these keys by side, as "Left Ctrl" or "Left Shift", so the short names of the
      // script are translated.
      if (name == "Control" || name == "Shift" || name == "Alt")
        name = "Left " + (name == "Control" ? "Ctrl" : name);
      keys.push_back(SDL_GetKeyFromName(name.c_str()));
      // All names are checked before the first key goes down, so a misspelt one leaves no key
      // pressed.
      if (keys.back() == SDLK_UNKNOWN) throw StepFailed("there is no key " + name);
    }
    // The keys go down in the written order with a frame between them. In "Control+Z" the app has
    // thus seen Control before Z arrives. They go up together.
    for (const auto key : keys) {
      PushKey(SDL_KEYDOWN, key);
      Frame();
    }
    for (const auto key : keys) PushKey(SDL_KEYUP, key);
    Frame();
    Frame();
  }
  // The size is in interface units: 400x800 at density 2 makes a window of 800 by 1600 pixels. The
  // safe area depends on the screen's size and is therefore set after the resize.
  void Resize(const YAML::Node& node) {
    int width = 0, height = 0;
    if (std::sscanf(node.as<std::string>().c_str(), "%dx%d", &width, &height) != 2) {
      throw StepFailed("a size is written like 400x800");
    }
    window_.Resize(static_cast<int>(static_cast<float>(width) * options_.density),
                   static_cast<int>(static_cast<float>(height) * options_.density));
    CoverEdges();
    Frames(0.1);
  }
  // Whatever a child might do with the app.
  void Play(const YAML::Node& node) {
    // Draws from 0 to end - 1, so end has to be above 0. The generator is seeded from the options,
    // which lets a run be repeated with the same seed.
    const auto below = [&](int end) {
      return static_cast<int>(random_() % static_cast<unsigned>(end));
    };
    const auto place = [&] { return Vec2(below(screen.width), below(screen.height)); };
    const std::vector<std::string> keys{"Tab",  "Return", "Escape",    "Left",           "Right",
                                        "Down", "Space",  "Control+Z", "Control+Shift+Z"};
    for (int i = 0; i < node.as<int>(); ++i) {
      // Of twelve equally likely kinds, 0 to 2 press keys, 3 to 5 drag, 6 to 8 tap, 9 turns the
      // wheel or types, 10 pauses or resumes, and 11 resizes the window.
      const int kind = below(12);
      if (kind == 11) {
        // Each side is drawn from a small or a large range: the width is 200 to 799 or 200 to
        // 3999, the height 200 to 799 or 200 to 1999.
        window_.Resize(200 + below(below(2) ? 3800 : 600), 200 + below(below(2) ? 1800 : 600));
      } else if (kind == 10) {
        // Sends whichever event fits the present state, so pausing and resuming take turns.
        SDL_Event event{};
        event.type =
            application.isPaused ? SDL_APP_DIDENTERFOREGROUND : SDL_APP_WILLENTERBACKGROUND;
        SDL_PushEvent(&event);
      } else if (kind == 9) {
        // The wheel turns by -4 to 4 notches. The second text holds a line break, a character of
        // several bytes and a closing tag.
        below(2) ? Wheel(YAML::Node(below(9) - 4))
                 : Type(YAML::Node(below(2) ? "san" : "\n穴 </b>"));
      } else if (kind < 3) {
        PressKey(YAML::Node(keys[static_cast<size_t>(below(static_cast<int>(keys.size())))]));
      } else {
        Press(place());
        Frame();
        for (int moves = kind < 6 ? below(20) : 0; moves > 0; --moves) {
          // Each move goes up to 20 pixels either way from the last place, and may leave the
          // screen.
          Move(finger_ + Vec2(below(41) - 20, below(41) - 20));
          Frame();
        }
        Release();
      }
      // Pauses between 0 and 0.9 s, so that the next action can also fall into a running
      // animation.
      Frames(0.1 * below(10));
    }
  }
  void SetMouse(const YAML::Node& node) { options_.mouse = node.as<bool>(); }
  void SetNotch(const YAML::Node& node) {
    options_.notch = node.as<bool>();
    // With the notch off, CoverEdges leaves the safe area untouched, so the resize to the same
    // size has to come first.
    screen.Resize(screen.width, screen.height);
    CoverEdges();
  }
  void Network(const YAML::Node& node) {
    const bool on = node.as<std::string>() != "off";
    // The app asks this function about the network, so replacing it changes the answer without
    // touching a real connection.
    reachability = [on] { return on ? Reachability::LocalNetwork : Reachability::None; };
  }
  void Restart(const YAML::Node&) {
    Engine::Stop();
    Start();
  }
  void SetScene(const YAML::Node& node) {
    // Kept in the options, so that later restarts open the same scene.
    options_.scene = TEST_SCENES + node.as<std::string>();
    Restart(node);
  }

  // What doesn't fit an expectation; empty if all does.
  static std::string Fits(const YAML::Node& node) {
    const auto path = node["object"].as<std::string>();
    // May be null, which is no failure yet: an expectation can be that the object is gone.
    const SceneObject* object = Find(path);
    for (const auto& entry : node) {
      const auto name = entry.first.as<std::string>();
      if (name == "object") continue;
      const auto wanted = entry.second.as<std::string>();
      // A missing object counts as not visible, so "visible: false" fits it. Any other name finds
      // "nothing".
      const std::string found = object              ? ValueOf(*object, name)
                                : name == "visible" ? "false"
                                                    : "nothing";
      // Values are compared as text, so a count has to be written as 3 and a yes as true. The
      // first one that differs is reported.
      if (found != wanted)
        return path + ": " + name + " is \"" + found + "\", not \"" + wanted + "\"";
    }
    return "";
  }
  // A few names have a meaning of their own and are tried first; they win over fields with the
  // same name.
  static std::string ValueOf(const SceneObject& object, const std::string& name) {
    const auto yes = [](bool value) { return value ? "true" : "false"; };
    if (name == "visible") return yes(IsVisible(object));
    if (name == "count") return std::to_string(object.Children().size());
    if (name == "enabled") {
      const auto* control = object.Get<Control>();
      return yes(control && control->IsInteractable());
    }
    if (name == "text") {
      const auto* label = object.GetBelow<AnyLabel>(false);
      // Compares what the layout shows, not the raw text. The huge width keeps the label's real
      // width from breaking lines.
      return label ? Fonts::Layout(label->Text(), label->Style(), 1e9f)->visibleText : "";
    }
    // Goes through the components in order, and the first field with the name wins, shown as text
    // by its own type.
    for (const auto& component : object.Components()) {
      for (const auto& field :
           FieldsOf([&](FieldVisitor& visit) { component->VisitFields(visit); })) {
        if (field.name == name) return field.type->show(field.field);
      }
    }
    // Throws instead of giving a value, so a "wait" for a misspelt field of an existing object
    // fails at once and not after a minute.
    throw StepFailed(object.Path() + " has no field " + name);
  }
  void Expect(const YAML::Node& node) {
    if (const std::string fault = Fits(node); !fault.empty()) throw StepFailed(fault);
  }

  // Frames are mostly not drawn, so the picture is drawn here before its pixels are read.
  void Picture(const YAML::Node& node) {
    RequestDraw();
    Engine::Draw(window_);
    Texture picture(screen.width, screen.height);
    ReadPixels(picture,
               {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)});
    const auto file = std::filesystem::path(options_.out) / (node.as<std::string>() + ".png");
    // The name may contain folders: "menu/open" is written to menu/open.png below the output
    // folder.
    std::filesystem::create_directories(file.parent_path());
    Files::Write(file, Pictures::ToPng(picture));
  }

  using Action = void (Tour::*)(const YAML::Node&);
  // Run finds a step by its name here, so a new step needs a member function with this signature
  // and a line in this table.
  const std::map<std::string, Action> actions_ = {{"wait", &Tour::Wait},
                                                  {"tap", &Tour::Tap},
                                                  {"drag", &Tour::Drag},
                                                  {"release", &Tour::LetGo},
                                                  {"pinch", &Tour::Pinch},
                                                  {"wheel", &Tour::Wheel},
                                                  {"hover", &Tour::Hover},
                                                  {"type", &Tour::Type},
                                                  {"key", &Tour::PressKey},
                                                  {"play", &Tour::Play},
                                                  {"size", &Tour::Resize},
                                                  {"network", &Tour::Network},
                                                  {"restart", &Tour::Restart},
                                                  {"expect", &Tour::Expect},
                                                  {"picture", &Tour::Picture},
                                                  {"scene", &Tour::SetScene},
                                                  {"tap-together", &Tour::TapTogether},
                                                  {"notch", &Tour::SetNotch},
                                                  {"mouse", &Tour::SetMouse}};

  // Has to stand before random_, since members are built in the order of their declaration and the
  // seed is read from here.
  Options options_;
  Window window_;
  Vec2 finger_{0};
  std::mt19937 random_{options_.seed};
  double longestWork_ = 0, longestDrawing_ = 0;  // of one frame in a step
  std::filesystem::path scratch_;
};

// Starts from the defaults and overwrites what the arguments name; a repeated option keeps its
// last value. A word that is no option is taken as the script's file.
Options Read(int count, char** arguments) {
  Options options;
  const auto size = [&](const std::string& text) {
    if (std::sscanf(text.c_str(), "%fx%f", &options.size.x, &options.size.y) != 2) {
      throw StepFailed("a size is written like 400x800");
    }
  };
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    const auto value = [&] {
      // Steps over the value in the outer loop as well, so that it isn't taken for a file.
      if (++i >= count) throw StepFailed(name + " needs a value");
      return std::string(arguments[i]);
    };
    if (name == "--out")
      options.out = value();
    else if (name == "--size")
      size(value());
    else if (name == "--density")
      options.density = std::stof(value());
    else if (name == "--seed")
      options.seed = static_cast<unsigned>(std::stoul(value()));
    else if (name == "--scene")
      options.scene = value();
    else if (name == "--theme")
      options.theme = value();
    else if (name == "--data")
      options.data = value();
    else if (name == "--mouse")
      options.mouse = true;
    else if (name == "--notch")
      options.notch = true;
    else if (name == "--times")
      options.times = true;
    else if (name == "--list")
      options.list = true;
    else
      options.file = name;
  }
  return options;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    const Options options = Read(count, arguments);
    // Built before the tour, so errors during start-up are recorded too.
    const LogRecorder log;
    Tour tour(options);
    // The steps come before the list, which therefore shows the screen that the script ends on.
    if (!options.file.empty()) tour.Run(YAML::LoadFile(options.file));
    if (options.list) tour.List();
    // An error in the log fails the tour even if each step went through.
    if (log.Count(LogLevel::Error) > 0) throw StepFailed("there are errors in the log");
    return 0;
  } catch (const std::exception& error) {
    std::cerr << "tour: " << error.what() << '\n';
    return 1;
  }
}
