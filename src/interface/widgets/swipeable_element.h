#pragma once
#include "engine/ui/canvas.h"
#include "engine/ui/list_view.h"
#include "kit/values/value_assets.h"
#include "utilities/scene/transform_values.h"

// Lets a row slide sideways and uncover an action at either end. A short drag leaves the action's
// area open to be tapped; a long one takes the action at once. "Right" always means the area at the
// right end, which a drag to the left uncovers. Vertical drags go on to the list. On the keyboard
// the arrows lead from the row into its areas, and Delete takes the right one's action. A mouse has
// buttons for both, which are shown while it is over the row.
class SwipeableElement : public Component, public virtual IDragHandler {
 public:
  void VisitFields(FieldVisitor& visit) override;
  OPERATIONS(Component, OnLeftAreaTapped, OnRightAreaTapped)
  AnimationCurveValue animationCurve;  // of the icons
  FloatValue animationSpeed{5};
  Ref<RectTransform> listItem;  // what slides
  Ref<ScrollView> passEventToScrollRect;
  Ref<ListView> recyclingListView;
  Ref<SceneObject> mouseButtons;

  Event<> onRightAreaEvent, onLeftAreaEvent;  // an open area was tapped
  Event<> OnFullSwipeRight, OnFullSwipeLeft;

  void Setup(ScrollView* scrollRect) { passEventToScrollRect = scrollRect; }
  void Setup(ListView* listView) { recyclingListView = listView; }
  void Setup(ScrollView* scrollRect, ListView* listView);

  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnLeftAreaTapped();
  void OnRightAreaTapped();

 private:
  struct Area {
    void SetWidth(float width) const;

    float sign;  // of the way that the row goes to uncover it
    bool allowSwipes = true, allowFullSwipes = true;
    Ref<RectTransform> rect{}, targetRect{};          // the second is as wide as the open area
    Ref<RectTransform> iconRect{}, iconTargetRect{};  // the second is its place in a full swipe
    Ref<CanvasGroup> canvasGroup{};
    Ref<MonoEvent> event{};

    RectTransformValue iconAtRest{}, iconArmed{};
    bool isOpen = false, isArmed = false;
  };

  ScrollView* List() const;
  Area& AreaAt(float x) { return x > initialPosition_.x ? left_ : right_; }
  float Uncovered(const Area& area) const;
  void FollowRow(Area& area);
  void Arm(Area& area, bool armed);
  void Settle(Area& area, bool open);
  Routine Slide(const Area* area, bool open);
  void StepKeys();
  void MoveFocus(Area& towards);
  void CloseForKeyboard();
  bool IsUnderMouse() const;

  Area left_{1}, right_{-1};
  Vec2 initialPosition_{0}, dragStartListPosition_{0};
  bool isSwiping_ = false, isOpenForKeyboard_ = false;
};

class SwipeEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, swiper)
  OwnRef<SwipeableElement> swiper;
  SwipeableElement* Source() const { return swiper.Get(); }
};
using OnFullSwipeLeft = ForwardedEvent<SwipeEvent, &SwipeableElement::OnFullSwipeLeft>;
using OnSwipeAllTheWay = ForwardedEvent<SwipeEvent, &SwipeableElement::OnFullSwipeRight>;
