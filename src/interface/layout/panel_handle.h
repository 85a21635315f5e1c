#pragma once
#include "engine/ui/pointer_events.h"
#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"

// A panel with three levels: 0 collapsed, 1 open, 2 enlarged.
struct IPanelWithLevels : virtual Interface {
  virtual RectTransform& LinkedRectTransform() = 0;  // the panel as it is now
  virtual RectTransform& TweenerLevel01TargetRect() = 0;
  virtual RectTransform& TweenerLevel02TargetRect() = 0;
  // Between levels 0 and 1, and between levels 1 and 2: places it and remembers the value.
  virtual void SetNormalizedValueLevel01(float value) = 0;
  virtual void SetNormalizedValueLevel02(float value) = 0;
  float level01NormalizedValue = 0, level02NormalizedValue = 0;

  virtual void StopTracking() = 0;               // settles on a level after a drag
  virtual void TweenFirstLevel(bool state) = 0;  // opens or closes it
  virtual void OnCLicked() = 0;                  // the handle was tapped
};

// The handle of such a panel. It follows the finger; a tap changes the level, and a quick flick
// opens a closed panel. A control on the same object lets the keyboard reach it.
class DragResizeUIWithTweenables : public Component,
                                   public virtual IPressHandler,
                                   public virtual IDragHandler,
                                   public virtual ISubmitHandler {
 public:
  FIELDS(Component, informationTweeningManager, clickThreshold)
  Ref<IPanelWithLevels> informationTweeningManager;
  float clickThreshold = 5;  // pixels from where the press began

  Event<> OnResizing;
  bool isResizing = false;

  void Setup(IPanelWithLevels* panel) { informationTweeningManager = panel; }
  // What the finger does until it is lifted changes nothing any more. True if it was dragging.
  bool LetGo();

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override {}
  void OnSubmit() override { informationTweeningManager->OnCLicked(); }
  void OnDisable() override { Settle(); }  // nobody hears the release of what is hidden

 protected:
  virtual int Axis() const = 0;

 private:
  void UpdateLinkedRectSize(Vec2 movement);
  void Settle();  // after a press that nobody ended

  Vec2 pressPosition_{0}, previousInputPosition_{0};  // pixels
  Vec2 beginDragNormalRectRectSize_{0}, targetRectSize_{0};
  Vec2 speed_{0};  // of the finger, in the canvas's units per second
  double lastMoveTime_ = 0;
  bool isHeld_ = false, isDragging_ = false;
};
class HorizontalDragResizeUIWithTweenables : public DragResizeUIWithTweenables {
 protected:
  int Axis() const override { return 0; }
};
class VerticalDragResizeUIWithTweenables : public DragResizeUIWithTweenables {
 protected:
  int Axis() const override { return 1; }
};

// Shows the information panel while its toggle is on.
class InformationAreaUIManager : public Component {
 public:
  FIELDS(Component, informationToggle, tweenerFullyCollapse)
  Ref<Toggle> informationToggle;
  Ref<TweenableBase> tweenerFullyCollapse;  // hides it when it moves in
  void OnStart() override;

 private:
  void OnToggled(bool isOn) { tweenerFullyCollapse->TweenVoid(!isOn); }
};
