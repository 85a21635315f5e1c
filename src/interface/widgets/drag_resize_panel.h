#pragma once
#include <vector>

#include "engine/render/camera.h"
#include "engine/ui/pointer_events.h"
#include "kit/tweens/property_tweens.h"

// The handle of a panel that needs no manager. The user drags it from its normal size up to an
// expanded one, or down until it is gone; two tweenables do the resizing.
class DragResizeUI : public Component, public virtual IPressHandler, public virtual IDragHandler {
 public:
  FIELDS(Component, sharedWith, linkedRectTransform, camAreaRectTransform, camera, lerpSpeed,
         threshold, tweenerLevel02, expandedRectTransform, normalRectTransform, tweenerLevel01)
  OPERATIONS(Component, SetTweenValue, SetTweenValueFullyCollapse)
  std::vector<Ref<DragResizeUI>> sharedWith;  // they take over whether it is expanded
  Ref<RectTransform> linkedRectTransform;
  Ref<RectTransform> camAreaRectTransform;  // where the 3D view is
  Ref<Camera> camera;
  FloatValue lerpSpeed{1};
  float threshold = 20;                                           // a shorter drag is taken back
  Ref<TweenableBase> tweenerLevel02, tweenerLevel01;              // above and below the normal size
  Ref<RectTransform> expandedRectTransform, normalRectTransform;  // only their sizes count

  Event<> OnResizing, OnCollapsed, OnExpanded;  // collapsed is back at the normal size

  bool IsExpanded() const { return isExpanded_; }
  Vec2 GetExpandedSize() const;                  // beyond the normal one
  void SetTweenValue(float value);               // from normal (0) to expanded (1)
  void SetTweenValueFullyCollapse(float value);  // from normal (0) to gone (1)

  void OnPointerDown(const PointerEvent& event) override { StartTracking(event.position); }
  void OnPointerUp(const PointerEvent&) override { StopTracking(); }
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override {}

 protected:
  virtual void StopTracking() = 0;
  virtual void UpdateLinkedRectSizeToTarget(Vec2 target) = 0;
  void StartLerp(bool increase);

  Vec2 beginDragNormalRectRectSize_{0};

 private:
  void StartTracking(Vec2 position);
  void Share(bool isExpanded);
  Routine Lerp(bool increase);

  Vec2 previousInputPosition_{0}, targetRectSize_{0};
  float currentTweenvalue_ = 0;
  bool isExpanded_ = false;
};

// Below its normal size, the 3D view takes the room that it frees.
class VerticalDragResizeUI : public DragResizeUI {
 public:
  FIELDS(DragResizeUI, verticalCamRectReference)
  Ref<RectTransform> verticalCamRectReference;  // the camera's area at rest

 protected:
  void StopTracking() override;
  void UpdateLinkedRectSizeToTarget(Vec2 target) override;

 private:
  float BeyondNormal() const;
  void MoveCameraArea(Vec2 lowerLeft) const;
  void ReturnToNormal();
};

// Settles by the state of its tweenables.
class HorizontalDragResizeUI : public DragResizeUI {
 protected:
  void StopTracking() override;
  void UpdateLinkedRectSizeToTarget(Vec2 target) override;

 private:
  void SettleLevel01(TweenableBase& tweener) const;
  void SettleLevel02(TweenableBase& tweener) const;

  float level01NormalizedValue_ = 0, level02NormalizedValue_ = 0;
  bool isBelowNormal_ = false;
};

class DragResizeEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, draggableResizeUI)
  Ref<DragResizeUI> draggableResizeUI;
  DragResizeUI* Source() const { return draggableResizeUI.Get(); }
};
using OnExpandedDragResizeUI = ForwardedEvent<DragResizeEvent, &DragResizeUI::OnExpanded>;
using OnCollapsedDragResizeUI = ForwardedEvent<DragResizeEvent, &DragResizeUI::OnCollapsed>;
using OnDragResizing = ForwardedEvent<DragResizeEvent, &DragResizeUI::OnResizing>;

class HardSetDragResizeUITweenValue : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, dragResizeUI, tweenValueToSet)
  Ref<DragResizeUI> dragResizeUI;
  float tweenValueToSet = 0;

  void OnEventTriggered() override {
    if (dragResizeUI) dragResizeUI->SetTweenValue(tweenValueToSet);
  }
};

class ifDragResizeUIExpanded : public MonoConditional {
 public:
  FIELDS(Component, dragResizeUI)
  Ref<DragResizeUI> dragResizeUI;
  bool GetConditionalState() override { return dragResizeUI->IsExpanded(); }
};
