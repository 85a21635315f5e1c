/*
 * Runs the app frame by frame as a script tells it. Steps objects enter named functions in one
 * shared table while the program loads; Tour::Run looks up each entry of a YAML list there and
 * calls the function with the tour and the entry's value. The functions push input as SDL events,
 * which reach the app when Frame pumps the window and moves the engine on by a fixed time. The
 * folders have to be set before the app starts, and the engine has to stop before the server and
 * the scratch folder go.
 */
#include "tests/tours/driver/tour.h"

#include <GLES3/gl3.h>
#include <algorithm>
#include <chrono>
#include <iostream>
#include <unistd.h>
#include <utility>

#include "app/start.h"
#include "engine/core/clock.h"
#include "engine/engine.h"
#include "engine/scene/world.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "engine/system/screen.h"
#include "engine/ui/label.h"
#include "engine/ui/list_view.h"
#include "tests/support/end_frame.h"
#include "tests/support/globals.h"
#include "tests/support/on_screen.h"
#include "utilities/data/random.h"

namespace tours {
namespace {

// The table is a local static, so it exists as soon as the first Steps constant needs it,
// whichever file is initialized first.
std::map<std::string, Steps::Step>& AllSteps() {
  static std::map<std::string, Steps::Step> all;
  return all;
}

// Fills a list with numbered rows, for scenes of tests.
struct ManyRows : Component {
  FIELDS(Component, count)
  int count = 0;

  // Rows are counted from 0 but named from 1: index 0 becomes "Row 1", both as the object's name
  // and as its label, so a script can find it either way.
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

}  // namespace

Steps::Steps(std::initializer_list<std::pair<const std::string, Step>> steps) {
  for (const auto& step : steps) {
    if (!AllSteps().insert(step).second) throw StepFailed("two steps are named " + step.first);
  }
}

// Both numbers have to be read: "400x" yields one and throws. Fractions are allowed.
Vec2 ReadSize(const std::string& text) {
  Vec2 size;
  if (std::sscanf(text.c_str(), "%fx%f", &size.x, &size.y) != 2) {
    throw StepFailed("a size is written like 400x800");
  }
  return size;
}

Tour::Tour(const Options& given)
    : options(given),
      window({.width = static_cast<int>(given.size.x),
              .height = static_cast<int>(given.size.y),
              .offscreen = true,
              .scale = given.density}),
      scratch(std::filesystem::temp_directory_path() / ("tour-" + std::to_string(::getpid()))) {
  // The folder's name holds the process id, so tours that run side by side don't share one; an
  // earlier process with the same id may have left files there.
  std::filesystem::remove_all(scratch);
  folders = Folders::Below(scratch);
  folders.installed = options.data;
  folders.shipped = options.data + "/content";
  Random::Seed(options.seed);
  CoverEdges();
  Start();
}

// The app may use the server and its files until the engine has stopped, and the server's own
// folder lies in the scratch folder, which therefore goes last.
Tour::~Tour() {
  Engine::Stop();
  server.reset();
  std::filesystem::remove_all(scratch);
}

void Tour::RunFile(const std::string& file) { Run(YAML::LoadFile(file), file); }

// Each step is a map of which the first entry counts: its key is the step's name and its value
// goes to the function. The first failure ends the run.
void Tour::Run(const YAML::Node& steps, const std::string& file) {
  for (const auto& step : steps) {
    const auto& entry = *step.begin();
    const auto name = entry.first.as<std::string>();
    const int line = step.Mark().line + 1;
    // A step may call Run itself, as the one for popups does, so the times of the outer step are
    // put aside and merged again below. With 12 ms before and inner steps of 5 and 20 ms, the
    // outer step ends with 20.
    const double workBefore = std::exchange(longestWork, 0);
    const double drawingBefore = std::exchange(longestDrawing, 0);
    try {
      const auto known = AllSteps().find(name);
      if (known == AllSteps().end()) throw StepFailed("there is no such step");
      known->second(*this, entry.second);
    } catch (const std::exception& error) {
      // With nested runs each level puts its own place in front, so the message leads from the
      // script to the inner step.
      throw StepFailed(file + ":" + std::to_string(line) + ": " + name + ": " + error.what());
    }
    if (options.times) {
      std::cout << line << " " << name << ": " << std::round(longestWork) << " ms work, "
                << std::round(longestDrawing) << " ms drawing\n";
    }
    longestWork = std::max(longestWork, workBefore);
    longestDrawing = std::max(longestDrawing, drawingBefore);
  }
}

// The scratch folder and the server stay as they are, so the app finds again what it has saved
// there. The globals are reset between stop and start, when no app is running.
void Tour::Restart() {
  Engine::Stop();
  ResetAppGlobals();
  Start();
}

// A phone with a notch: it covers the upper edge or, turned, both sides, and the line for the
// system's gestures the lower edge.
void Tour::CoverEdges() const {
  if (!options.notch) return;
  const Vec2 size(screen.width, screen.height);
  const float notch = 44 * options.density, line = 24 * options.density;
  // The origin is at the bottom left. At density 1 a screen of 400x800 keeps 732 units of height
  // from 24 up; turned to 800x400 it keeps 712 of width from 44 on.
  screen.safeArea = size.x < size.y ? Rect{0, line, size.x, size.y - line - notch}
                                    : Rect{notch, line, size.x - 2 * notch, size.y - line};
}

void Tour::Start() {
  // Has to be written before the app starts, and is written again at every restart.
  if (!options.theme.empty()) Preferences::SetText("colorThemeSetting", options.theme);
  StartOptions start{.dataFolder = options.data};
  if (!options.scene.empty()) start.scene = options.scene;
  CLASS(ManyRows);
  StartApp(start);
  Frame();
}

// Pumps the events that steps have pushed, then moves the app on by 1/60 s, however long that
// really takes. Without "times" nothing is drawn unless something waits for the end of the frame.
void Tour::Frame() {
  window.Pump();
  const auto measure = [](double& longest, const auto& work) {
    const auto begin = std::chrono::steady_clock::now();
    work();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
    longest = std::max(longest, time.count());
  };
  measure(longestWork, [] {
    Engine::Step(frameSeconds);
    Engine::Layout();
  });
  if (!options.times && world.WaitsForEndOfFrame()) EndFrame(window);
  if (!options.times || !Engine::NeedsDrawing()) return;
  measure(longestDrawing, [&] {
    Engine::Draw(window);
    // Drawing commands only queue up work; waiting for its end makes the time cover the drawing
    // itself.
    glFinish();
  });
}
// Rounds up to whole frames: 0.02 s takes two, and 0 none.
void Tour::Frames(double seconds) {
  for (double time = 0; time < seconds; time += frameSeconds) Frame();
}

Vec2 Tour::PlaceOf(const YAML::Node& node) const {
  if (node.IsMap()) {
    const SceneObject* within = node["in"] ? &Need(node["in"].as<std::string>()) : nullptr;
    return OnScreen::PlaceOf(OnScreen::FindText(node["text"].as<std::string>(), within));
  }
  if (node.IsSequence()) {
    // Scripts count from the top and the screen from the bottom: at density 2 and a height of
    // 1600, [10, 20] becomes (20, 1560).
    return {node[0].as<float>() * options.density,
            static_cast<float>(screen.height) - node[1].as<float>() * options.density};
  }
  std::string address = node.as<std::string>();
  // Takes the alternatives from the left. A hidden one is cut off together with the four
  // characters of " or "; a visible one ends the loop. Each one that is tried has to exist, or
  // Need throws.
  for (size_t end; (end = address.find(" or ")) != std::string::npos;) {
    const std::string first = address.substr(0, end);
    address = OnScreen::IsVisible(Need(first)) ? first : address.substr(end + 4);
  }
  return OnScreen::PlaceOf(Need(address));
}

void Tour::Press(Vec2 position) {
  finger = position;
  if (!options.mouse) return PushFinger(SDL_FINGERDOWN, 0, position);
  // The mouse has to be at the place before its button goes down.
  PushMouse(SDL_MOUSEMOTION, position);
  PushMouse(SDL_MOUSEBUTTONDOWN, position);
}
void Tour::Move(Vec2 position) {
  finger = position;
  options.mouse ? PushMouse(SDL_MOUSEMOTION, position) : PushFinger(SDL_FINGERMOTION, 0, position);
}
void Tour::Release() {
  options.mouse ? PushMouse(SDL_MOUSEBUTTONUP, finger) : PushFinger(SDL_FINGERUP, 0, finger);
}

SceneObject& Need(const std::string& address) {
  SceneObject* object = world.Find(address);
  if (!object) throw StepFailed("there is no object " + address);
  return *object;
}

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
  // Pixel rows run from 0 to height - 1, so at a height of 800 the position 0 is row 799.
  const int x = static_cast<int>(position.x), y = screen.height - 1 - static_cast<int>(position.y);
  SDL_Event event{};
  if (type == SDL_MOUSEMOTION) {
    event.motion = {.type = type, .x = x, .y = y};
  } else {
    event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y};
  }
  SDL_PushEvent(&event);
}

}  // namespace tours
