#pragma once
#include <SDL2/SDL.h>
#include <filesystem>
#include <functional>
#include <map>
#include <random>
#include <stdexcept>
#include <string>
#include <yaml-cpp/yaml.h>

#include "engine/scene/scene_object.h"
#include "engine/system/window.h"
#include "tests/support/on_screen.h"
#include "tests/support/places.h"

class LocalServer;

// Drives the real app by a script, without a window and with a clock of its own. The steps are
// explained in tests/tours/README.md.
namespace tours {

struct StepFailed : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct Options {
  std::string out = ".", scene, theme, data = DataFolder();
  Vec2 size{1180, 760};
  float density = 1;
  unsigned seed = 1;
  bool mouse = false, notch = false;
  bool times = false;  // draws every frame that has changed, and prints how long steps take
};
Vec2 ReadSize(const std::string& text);  // "400x800"

class Tour {
 public:
  static constexpr double frameSeconds = 1.0 / 60;

  explicit Tour(const Options& given);
  ~Tour();

  void RunFile(const std::string& file);
  void Run(const std::string& script) { Run(YAML::Load(script), "script"); }
  void Run(const YAML::Node& steps, const std::string& file);

  void Frame();
  void Frames(double seconds);
  void Restart();
  void CoverEdges() const;  // as a phone with a notch does, if the options ask for one

  // A place is an object's address, {text: what a label reads}, or [x, y] in interface units from
  // the top left. "A or B" is the first that can be seen.
  Vec2 PlaceOf(const YAML::Node& node) const;

  // The finger or the mouse, whichever the tour uses. They come in as events of the window.
  void Press(Vec2 position);
  void Move(Vec2 position);
  void Release();

  Options options;
  Window window;
  std::filesystem::path scratch;            // all that the app writes
  std::shared_ptr<LocalServer> server;      // from its step on
  std::vector<std::string> expectedErrors;  // parts of lines that have to come, and are no failure
  std::mt19937 random{options.seed};
  Vec2 finger{0};
  double longestWork = 0, longestDrawing = 0;  // of one frame since they were set to 0, in ms

 private:
  void Start();
};

// Each family of steps lists its own: const Steps steps{{"tap", Tap}, ...};
// A name that stands twice ends the program at its start.
struct Steps {
  using Step = void (*)(Tour& tour, const YAML::Node& node);
  Steps(std::initializer_list<std::pair<const std::string, Step>> steps);
};

SceneObject& Need(const std::string& address);

void PushFinger(Uint32 type, int finger, Vec2 position);
void PushMouse(Uint32 type, Vec2 position);

}  // namespace tours
