#pragma once
#include "interface/layout/panel_handle.h"
#include "kit/core/app_state.h"
#include "shell/tweening_manager.h"

// Takes the information panel from level to level and the bars around it in and out. It moves
// nothing by itself: scene data says what each tweener moves.
class InformationTweeningManager : public TweeningManager, public virtual IPanelWithLevels {
 public:
  FIELDS(Component, TweenFirstLevelEvent, horizontalDragResizeUIWithTweenable,
         verticalDragResizeUIWithTweenable, defaultSpeed, level01Speed, level02Speed, releaseSpeed,
         tweenerLevel01, tweenerLevel01_out_noselection, tweenerLevel01_inout_modeswitch,
         tweenerLevel02, tweenerLevel02_out_noselection, tweenerLevel02_out_selection,
         tweenerLevel02_inout_modeswitch, selectionOptionsTweenerDefault,
         selectionBarTweenerDefault, visibilityBarTweenerDefault, topBarTweenerDefault,
         linkedRectTransform, tweenerLevel01TargetRect, tweenerLevel02TargetRect)
  OPERATIONS(TweeningManager, ToggleFirstLevel, StepBack)

  Ref<MonoEvent> TweenFirstLevelEvent;
  Ref<HorizontalDragResizeUIWithTweenables> horizontalDragResizeUIWithTweenable;
  Ref<VerticalDragResizeUIWithTweenables> verticalDragResizeUIWithTweenable;
  FloatValue defaultSpeed{5}, level01Speed{3.33f}, level02Speed{3.33f}, releaseSpeed{4.5f};
  Ref<TweenableBase> tweenerLevel01;                   // between levels 0 and 1
  Ref<TweenableBase> tweenerLevel01_out_noselection;   // from level 1 to 0 when nothing is selected
  Ref<TweenableBase> tweenerLevel01_inout_modeswitch;  // aside for the side menu and drawing
  Ref<TweenableBase> tweenerLevel02;                   // between levels 1 and 2
  Ref<TweenableBase> tweenerLevel02_out_noselection, tweenerLevel02_out_selection;  // from 2 to 0
  Ref<TweenableBase> tweenerLevel02_inout_modeswitch;
  Ref<TweenableBase> selectionOptionsTweenerDefault, selectionBarTweenerDefault;
  Ref<TweenableBase> visibilityBarTweenerDefault, topBarTweenerDefault;
  Ref<RectTransform> linkedRectTransform;  // the part of the panel whose size the handles change
  Ref<RectTransform> tweenerLevel01TargetRect, tweenerLevel02TargetRect;

  static Ref<InformationTweeningManager> Instance() { return instance_; }
  inline static int& currentLevelTweened = appState.informationLevel;  // where it is or heads for

  Event<> OnResizing;
  Event<int> OnSetToLevel;  // once for each settled change

  void ToggleFirstLevel() { TweenFirstLevel(currentLevelTweened == 0); }
  void TweenFirstLevel(bool state) override;
  void StepBack();  // closes the panel or, once it is closed, ends the selection
  void SwitchMode();
  void SwitchBackMode();
  void OverrideSpeed(const FloatValue& speed) { OverrideSpeed(speed.Value()); }
  void OverrideSpeed(float speed) override;

  RectTransform& LinkedRectTransform() override { return *linkedRectTransform; }
  RectTransform& TweenerLevel01TargetRect() override { return *tweenerLevel01TargetRect; }
  RectTransform& TweenerLevel02TargetRect() override { return *tweenerLevel02TargetRect; }
  void SetNormalizedValueLevel01(float value) override;
  void SetNormalizedValueLevel02(float value) override;
  void StopTracking() override;
  void OnCLicked() override;

  void OnStart() override;

 private:
  void Listen();
  bool IsResizing() const;
  void EndDrag();
  void OnAnyTweenerTweenedInEnd();
  void OnEachSelection();
  void OnTotalDeselection();
  void OnQuizStarted();
  void OnResizingInformationArea() { OnResizing(); }
  void HardSetTweenableStateNow() { StartRoutine(HardSetNextFrame()); }
  Routine HardSetNextFrame();
  void Collapse();
  void StayAside() const;
  void ShowSelectionBars(bool state) const;

  inline static Ref<InformationTweeningManager> instance_;
  int previousTweenLevel_ = -1;
};
