/*
 * Runs the app inside a test and plays its user. The constructor lays out window, folders and
 * network before Start brings the app up, and the destructor stops the engine before it takes the
 * window away. Taps, keys and text go into the global input, frames are stepped so that the app
 * meets them, and then the input is emptied and the screen left to settle. Objects are looked up
 * in the global world by path or text.
 */
#include "tests/support/running_app.h"

#include <stdexcept>

#include "app/start.h"
#include "body/selection/selection_manager.h"
#include "collections/store/stored_records.h"
#include "engine/engine.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "engine/system/preferences.h"
#include "engine/system/window.h"
#include "engine/ui/label.h"
#include "tests/support/globals.h"
#include "tests/support/on_screen.h"
#include "tests/support/places.h"

RunningApp::RunningApp() {
  ResetGlobals();
  window_ =
      std::make_unique<Window>(Window::Options{.width = 400, .height = 800, .offscreen = true});
  windowOfFrames = window_.get();
  folders = Folders::Below(scratch.path);
  // These two lead to what the build made; the other folders stay below the scratch folder.
  folders.installed = DataFolder();
  folders.shipped = DataFolder() + "/content";
  SetOnline(false);
}

RunningApp::~RunningApp() {
  Engine::Stop();
  ForgetUnwritten();
  for (const LogLine& line : log.lines) {
    // The flag is read here, at the end, so a test may set it anywhere in its body.
    if (line.level == LogLevel::Error && !mayLogErrors) ADD_FAILURE() << "logged: " << line.text;
  }
  // Cleared before the window is destroyed, so that the pointer doesn't dangle.
  windowOfFrames = nullptr;
  window_.reset();
  ResetGlobals();
}

void RunningApp::Start() {
  StartApp({.dataFolder = DataFolder()});
  StepUntil(IsAppReady);
  Settle();
}

void RunningApp::Restart() {
  Engine::Stop();
  ResetAppGlobals();
  ForgetUnwritten();
  Preferences::Reload();
  Start();
}

void RunningApp::Resize(int width, int height) {
  window_->Resize(width, height);
  Settle();
}

void RunningApp::SetOnline(bool isOnline) {
  // The value is captured, so the answer holds until the next SetOnline.
  reachability = [isOnline] { return isOnline ? Reachability::LocalNetwork : Reachability::None; };
}

SceneObject& RunningApp::Find(const std::string& path) {
  SceneObject* object = world.Find(path);
  if (!object) throw std::runtime_error("there is no object " + path);
  return *object;
}

SceneObject& RunningApp::FindText(const std::string& text) { return OnScreen::FindText(text); }

bool RunningApp::IsVisible(const std::string& path) {
  const SceneObject* object = world.Find(path);
  return object && OnScreen::IsVisible(*object);
}

std::string RunningApp::Text(const SceneObject& object) {
  std::string text;
  for (const auto* label : object.GetAllBelow<AnyLabel>(false)) {
    // Skipped labels leave no blank line: "A", an empty label and "B" give "A\nB".
    if (label->Text().empty() || !OnScreen::IsVisible(*label->object)) continue;
    text += (text.empty() ? "" : "\n") + OnScreen::TextOf(*label);
  }
  return text;
}

void RunningApp::Tap(const SceneObject& object) {
  // Taken once, so that all three phases land on the same spot even if the object moves under the
  // finger.
  const Vec2 place = OnScreen::PlaceOf(object);
  for (const auto phase : {TouchPhase::Began, TouchPhase::Stationary, TouchPhase::Ended}) {
    input.touches = {{.position = place, .phase = phase}};
    StepFrames();
  }
  input.touches.clear();
  Settle();
}

void RunningApp::Type(const std::string& text) {
  if (!textInput.isWanted) throw std::runtime_error("no text field has the focus");
  input.typed = text;
  StepFrames();
  input.typed.clear();
  Settle();
}

void RunningApp::Press(Key key) {
  input.keysDown = input.keysHeld = {key};
  StepFrames();
  input.keysDown = input.keysHeld = {};
  Settle();
}

void RunningApp::Select(const std::string& point) {
  // A point that isn't found throws here, before a test goes on with the old selection.
  if (!SelectionManager::Get().SearchSelect(point, true)) {
    throw std::runtime_error("there is no part " + point);
  }
  Settle();
}
