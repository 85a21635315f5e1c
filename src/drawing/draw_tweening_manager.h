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

// Places the bars of the drawing mode by the form of the window and by how far each is out. They
// have the sizes of their scene data, but in a low window the tools are a single row. Its object
// fills the canvas.
class DrawingFrame : public Component {
 public:
  FIELDS(Component, done, actions, tools, toolRows, modes, colors, brush, brushEnds, textOptions,
         texts)
  ScreenFrame::Bar done, actions;           // in the upper corners
  ScreenFrame::Bar tools;                   // at the bottom; the others leave with it
  Ref<Stack> toolRows;                      // on the tools: the next three
  Ref<RectTransform> modes, colors;         // the modes with their words
  Ref<SceneObject> brush;                   // takes the room that is left
  std::vector<Ref<SceneObject>> brushEnds;  // dots that can be spared
  ScreenFrame::Bar textOptions;             // above the tools
  Ref<RectTransform> texts;                 // they rise while the edited one would be covered

  void OnCreate() override;
  void OnEnable() override;
  void OnLateFrame() override;

 private:
  struct ToolRow;
  static const ToolRow* FindToolRow(Vec2 room);  // nothing where the tools are a card
  void ArrangeTools(const ToolRow* row) const;
  void LiftEditedText(std::initializer_list<Rect> covers) const;
  void LetTextsDown() { LiftEditedText({}); }
  void UncoverTexts() const;

  float modesHeight_ = 0, colorsHeight_ = 0;  // in the card
};
