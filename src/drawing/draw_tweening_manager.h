#pragma once
#include "body/selection/selection_manager.h"
#include "drawing/draw_over_screen.h"
#include "kit/core/app_state.h"
#include "shell/screen_frame.h"
#include "shell/tweening_manager.h"

// Switches the drawing mode on and off, and swaps the bars while a text is edited. One switch runs
// at a time; what is asked for meanwhile follows it.
class DrawTweeningManager : public TweeningManager {
 public:
  FIELDS(Component, drawingManager, EnterDrawingScreenEvent, ExitDrawingScreenEvent, topAreaTweener,
         textOptionsTweener, sideMenuTweener, modeSwitchTween)
  OPERATIONS(TweeningManager, EnterDrawMode, ExitDrawMode)
  Ref<DrawOverScreen> drawingManager;
  Ref<MonoEvent> EnterDrawingScreenEvent, ExitDrawingScreenEvent;
  Ref<TweenableBase> topAreaTweener, sideMenuTweener;  // these leave while a text is edited,
  Ref<TweenableBase> textOptionsTweener;               // and this comes
  Ref<TweenableBase> modeSwitchTween;                  // all the tools

  inline static Ref<DrawTweeningManager> Instance;
  inline static bool& drawingModeActive = appState.drawingModeIsOn;

  void EnterDrawMode() { SwitchTo(true).Forget(); }
  void ExitDrawMode() { SwitchTo(false).Forget(); }
  void EnterTextMode() { ShowTextOptions(true); }
  void ExitTextMode() { ShowTextOptions(false); }
  void OverrideSpeed(float speed) override;
  void HardSetOnScreenOrientationChanges() { StartRoutine(HardSetAtEndOfFrame()); }

  void OnCreate() override;
  void OnEnable() override;

 private:
  Task<> SwitchTo(bool on);
  Task<> Enter();
  Task<> Exit();
  void ShowTextOptions(bool shown) const;
  Routine HardSetAtEndOfFrame();

  bool isWanted_ = false, isSwitching_ = false;
  std::optional<SelectionLock> lock_;
};

// Places the bars of the drawing mode by the form of the window and by how far each is out. Its
// object fills the canvas.
class DrawingFrame : public Component {
 public:
  FIELDS(Component, done, actions, tools, textOptions, texts)
  ScreenFrame::Bar done, actions;  // in the upper corners
  ScreenFrame::Bar tools;          // at the bottom, with a Stack; the others leave with it
  ScreenFrame::Bar textOptions;    // above the tools
  Ref<RectTransform> texts;        // they rise while the keyboard would cover the edited one

  void OnLateFrame() override;

 private:
  void LiftEditedText(float lowest) const;
};
