#pragma once
#include <gtest/gtest.h>
#include <memory>
#include <string>

#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/system/input.h"
#include "tests/support/frames.h"
#include "tests/support/scratch_folder.h"

// The app as it ships, started up in English: offline, in a phone's window that isn't shown, with
// empty folders of its own. An error in the log fails the test. Paths are those of tours
// ("Interface/Panel"), and what can't be found or reached throws.
class RunningApp : public testing::Test {
 public:
  ~RunningApp() override;

 protected:
  RunningApp();
  void SetUp() override { Start(); }  // replace it to lay out files or settings before the start

  void Start();
  void Restart();  // files, preferences, window and network stay
  void Resize(int width, int height);
  static void SetOnline(bool isOnline);
  static void Settle() { StepFor(0.6); }  // until what slides or fades has arrived

  static SceneObject& Find(const std::string& path);
  static SceneObject& FindText(const std::string& text);  // the last visible label that reads so
  template <class T>
  static T& Find() {  // the first on an active object
    return *Ref(world.GetFirst<T>());
  }
  static bool IsVisible(const std::string& path);
  // What the visible labels at and below an object say, a line for each.
  static std::string Text(const SceneObject& object);
  static std::string Text(const std::string& path) { return Text(Find(path)); }

  // Each of these settles afterwards.
  static void Tap(const SceneObject& object);
  static void Tap(const std::string& path) { Tap(Find(path)); }
  static void TapText(const std::string& text) { Tap(FindText(text)); }
  static void Type(const std::string& text);  // into the field that has the focus
  static void Press(Key key);
  static void Select(const std::string& point);  // "ST_36", as the search does

  ScratchFolder scratch;
  LogRecorder log;
  bool mayLogErrors = false;

 private:
  std::unique_ptr<Window> window_;
};
