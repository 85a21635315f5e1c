/*
 * Each component here turns an event or a direct call into one change of the hierarchy, a
 * rectangle, a canvas, a scroll position or a control. Those that can go back keep the earlier
 * state in a member, which Set or OnCreate fills and ResetNow writes back. Which state a reset
 * restores therefore depends on when the class fills that member: once at creation, at each Set,
 * or both. Classes without such a member either have no way back or go to a fixed state.
 */
#pragma once
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"
#include "kit/events/quillary_button.h"
#include "utilities/scene/transform_values.h"

// Components that change one property of the interface, and most of them put it back. What they put
// back is what they found at their creation or, where they take it again, at the last Set.

class SetterResetterListener : public MonoEventListenerSetReset,
                               public virtual IUISetterResetter {};

// Objects that move under another parent keep their place on the screen.

// The children that it finds first are those that it moves from then on.
class ReparentChildren_SetterResetter : public SetterResetterListener {
 public:
  FIELDS(SetterResetterListener, reparentChildrenOfParent, includeInactive, reparentTo)
  Ref<SceneObject> reparentChildrenOfParent, reparentTo;
  // Matters only until the children have been found; after that the stored list is used.
  bool includeInactive = true;
  void Set() override;
  void ResetNow() override;

 private:
  // Null until the first Set. A ResetNow before that has no children to move and does nothing.
  Ref<SceneObject> originalParent_;
  std::vector<Ref<SceneObject>> children_;
};

class ReparentList_SetterResetter : public SetterResetterListener {
 public:
  FIELDS(SetterResetterListener, reparentThis, parentTo)
  std::vector<Ref<SceneObject>> reparentThis;
  Ref<SceneObject> parentTo;
  void OnCreate() override;
  void Set() override;
  void ResetNow() override;

 private:
  std::vector<Ref<SceneObject>> originalParent_;  // of each
};

class Reparent_SetterResetter : public SetterResetterListener {
 public:
  FIELDS(SetterResetterListener, reparentThis, parentTo)
  Ref<SceneObject> reparentThis, parentTo;
  // Takes the parent once, so that a second Set can't replace it with parentTo.
  void OnCreate() override;
  void Set() override;
  void ResetNow() override;

 private:
  Ref<SceneObject> originalParent_;
};

class SetAsLastSibling : public SetterListener {
 public:
  FIELDS(SetterListener, transformToSet)
  Ref<SceneObject> transformToSet;
  void Set() override { transformToSet->MakeLast(); }
};
class SetAsLastSibling_Reversable : public Component,
                                    public virtual IUISetter,
                                    public virtual IReversable {
 public:
  FIELDS(Component, transformToSet)
  OPERATIONS(Component, Set, Reverse)
  Ref<SceneObject> transformToSet;
  // Set and Reverse aren't opposites. With the siblings A, B, C and B as the target, Set gives A,
  // C, B, and Reverse then gives B, A, C.
  void Set() override {
    if (transformToSet) transformToSet->MakeLast();
  }
  void Reverse() override {  // to the first place, wherever it stood
    if (transformToSet) transformToSet->MakeFirst();
  }
};

class SetToRect_SetterResetter : public SetterResetterListener {
 public:
  FIELDS(SetterResetterListener, setThis, toThis, getValueOnAwake)
  Ref<RectTransform> setThis, toThis;
  bool getValueOnAwake = true;  // else both are taken at each Set
  void OnCreate() override {
    // This freezes both rectangles at creation: if toThis moves later, Set still applies its old
    // values.
    if (getValueOnAwake) StoreRectValues();
  }
  void Set() override;
  void ResetNow() override;

 private:
  void StoreRectValues();
  // Held as values apart from the two objects, so the original outlasts the change that Set makes
  // to setThis.
  RectTransformValue originalValue_, targetValue_;
};

class SetAspectRatio : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, aspectRatioFitter, aspectRatioToSet)
  Ref<AspectFitter> aspectRatioFitter;
  float aspectRatioToSet = 1;
  void OnEventTriggered() override { aspectRatioFitter->SetAspect(aspectRatioToSet); }
};

class SetCanvasGroupAlpha : public SetterListener, public virtual IUISetterResetter {
 public:
  FIELDS(SetterListener, canvasGroup, setToAlpha)
  OPERATIONS(SetterListener, ResetNow)
  Ref<CanvasGroup> canvasGroup;
  float setToAlpha = 0;
  void OnCreate() override {
    // Gives a reset that comes before the first Set the real alpha instead of the default 1.
    if (canvasGroup) resetToAlpha_ = canvasGroup->Alpha();
  }
  void Set() override {
    // Taken again at each Set and before the write. Starting at 0.8 with setToAlpha 0, the first
    // Set stores 0.8; a second one straight after it stores 0, and a reset then leaves the group
    // at 0.
    resetToAlpha_ = canvasGroup->Alpha();
    canvasGroup->SetAlpha(setToAlpha);
  }
  void ResetNow() override { canvasGroup->SetAlpha(resetToAlpha_); }

 private:
  float resetToAlpha_ = 1;
};

class SetForceRebuildLayout : public SetterListener {
 public:
  FIELDS(SetterListener, forceRebuildOn)
  Ref<RectTransform> forceRebuildOn;
  // The layout runs within this call, on the scene object that carries the rectangle.
  void Set() override { Layout::Run(*forceRebuildOn->object); }
};

class SetSortOrder : public SetterListener {
 public:
  FIELDS(SetterListener, canvasToSet, sortOrder)
  Ref<Canvas> canvasToSet;
  int sortOrder = 0;
  void Set() override;
};

// Its standard position is the top of a vertical list.
template <class Base>
class ScrollViewPositionSetter : public Base {
 public:
  FIELDS(Base, scrollRect, scrollPosition)
  Ref<ScrollView> scrollRect;
  Vec2 scrollPosition{1};
  // Lets a reset work from the position found at creation even if Set was never called.
  void OnCreate() override { StorePosition(); }
  void Set() override {
    // Has to come before the move, or the new position would be stored as the original.
    StorePosition();
    if (scrollRect) scrollRect->SetNormalizedPosition(scrollPosition);
  }

 protected:
  // Protected because the resetting class below reads it in its ResetNow.
  Vec2 originalScrollPosition_{1};

 private:
  void StorePosition() {
    if (scrollRect) originalScrollPosition_ = scrollRect->NormalizedPosition();
  }
};
class SetScrollViewPosition : public ScrollViewPositionSetter<SetterListener> {};
class SetScrollViewPosition_UISetterResetter
    : public ScrollViewPositionSetter<SetterResetterListener> {
 public:
  void ResetNow() override {
    if (scrollRect) scrollRect->SetNormalizedPosition(originalScrollPosition_);
  }
};

class SetToggleGroupAllOff : public SetterListener {
 public:
  FIELDS(SetterListener, toggleGroup)
  Ref<ToggleGroup> toggleGroup;
  void Set() override { toggleGroup->SwitchAllOff(); }
};
class SetToggleListState : public SetterListener {
 public:
  FIELDS(SetterListener, toggles, state)
  std::vector<Ref<Toggle>> toggles;
  bool state = false;
  void Set() override {
    // The toggles switch one after another, through SetOn and not through the silent variant.
    for (const auto& toggle : toggles) toggle->SetOn(state);
  }
};

// Lets the user operate a control while a condition holds. It asks again when its event fires.
class OperableIf : public SetterListener {
 public:
  FIELDS(SetterListener, control, conditional)
  OwnRef<Control> control;
  Ref<MonoConditional> conditional;
  void Set() override { control->SetInteractable(conditional->GetConditionalState()); }
  void OnEnable() override {
    SetterListener::OnEnable();
    // Brings the control in line with the condition at once, instead of leaving it as it was until
    // the first event.
    Set();
  }
};

// As numbers on is 0 and off is 1, the reverse of a bool. Compare with the enumerator, as
// SetToggleState::Set does, and don't cast.
enum class ToggleState { on, off };
ENUMERATORS(ToggleState, "on", "off");
class SetToggleState : public SetterListener, public virtual IUISetterResetter {
 public:
  FIELDS(SetterListener, toggle, setToState, silentlySet)
  OPERATIONS(SetterListener, ResetNow)
  OwnRef<Toggle> toggle;
  ToggleState setToState = ToggleState::on;
  // Holds for the way back too, since Set and ResetNow both go through Switch.
  bool silentlySet = false;
  void Set() override;
  void ResetNow() override { Switch(previousState_); }

 private:
  void Switch(bool on);
  // False until the first Set, so a reset before that switches the toggle off.
  bool previousState_ = false;
};

class ResetRichTextInputField : public ResetterListener {
 public:
  FIELDS(ResetterListener, inputfield)
  Ref<InputField> inputfield;
  // Empties the field. The former text isn't kept, so there is no way back to it.
  void ResetNow() override {
    if (inputfield) inputfield->SetText("");
  }
};

// Raises the click alone; the button isn't pressed.
class TriggerQuillaryButtonOnClickEvent : public MonoEventListener {
 public:
  // The member has the same name as its type; the word class in the Ref makes clear that the type
  // is meant.
  FIELDS(MonoEventListener, QuillaryButton)
  Ref<class QuillaryButton> QuillaryButton;
  void OnEventTriggered() override {
    if (QuillaryButton) QuillaryButton->OnClick();
  }
};
