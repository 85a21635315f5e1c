#pragma once
#include "engine/scene/scene_object.h"
#include "engine/system/application.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"

// What a developer can trigger by hand. The console has a button for each operation listed here.
class DebugConsoleOptions : public Component {
 public:
  OPERATIONS(DataObject, OpenReviewWindow, ClearReviewDataSequencFile, SetVideoMode, ExitVideoMode,
             ForceLandscape, ForcePortrait, SetAutoRotation, DeleteLocalData)
  inline static Event<> OnSetToVideoMode, OnExitFromVideoMode;

  void OpenReviewWindow();
  void ClearReviewDataSequencFile();
  void SetVideoMode() { OnSetToVideoMode(); }
  void ExitVideoMode() { OnExitFromVideoMode(); }
  void ForceLandscape();
  void ForcePortrait();
  void SetAutoRotation();
  void DeleteLocalData();  // the app goes on with what it has in memory
};

// The panel over the app that lists the operations of its options.
class DebugConsole : public Component {
 public:
  FIELDS(Component, options, optionRow, optionRows, tweener)
  OPERATIONS(Component, Hide)
  Ref<Component> options;
  Ref<SceneObject> optionRow;  // a template with a button and a label
  Ref<SceneObject> optionRows;
  Ref<TweenableBase> tweener;

  void Show() { tweener->TweenInVoid(); }
  void Hide() { tweener->TweenOutVoid(); }
  void OnCreate() override;
};

// Shows the console, which is made on first use. Where the installation has a "debugConsoleCode",
// that has to be entered once in a run; without one, only debug builds have a console.
class OpenDebugConsole : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, console)
  Ref<SceneObject> console;  // a template

  bool opensWithoutCode = IsDebugBuild();

  void OnEventTriggered() override;

 private:
  void AskForCode(const std::string& code);
  void Show();

  Ref<DebugConsole> made_;
};

class OnShowDevVideoOptions : public MonoEvent {
  void SubscribeToEvents() override { Hear(DebugConsoleOptions::OnSetToVideoMode); }
};
class OnExitDevVideoOptions : public MonoEvent {
  void SubscribeToEvents() override { Hear(DebugConsoleOptions::OnExitFromVideoMode); }
};
