#pragma once
#include "engine/core/event.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer_events.h"

// Base of all elements that the user can operate. It knows its state and fades from one to the
// next; StateColors shows it.
class Control : public Component,
                public virtual IHoverHandler,
                public virtual IPressHandler,
                public virtual ISelectHandler {
 public:
  void VisitFields(FieldVisitor& visit) override;  // interactable, dimmed and the focus ring's

  // Itself and all canvas groups above it.
  bool IsInteractable() const;
  void SetInteractable(bool interactable);

  bool IsPressed() const { return pressed_; }
  bool HasFocus() const { return focused_; }
  virtual bool IsSelected() const { return false; }  // on, open or chosen
  // While it is typed into, it keeps Space for itself.
  virtual bool IsTyping() const { return false; }
  // An arrow key while it has the focus; true if it used it.
  virtual bool OnArrowKey(Vec2 /*direction*/) { return false; }

  // How far it is in each state, from 0 to 1.
  struct Shares {
    float selected = 0, disabled = 0, hovered = 0, pressed = 0;
    friend bool operator==(const Shares&, const Shares&) = default;
  };
  const Shares& StateShares() const { return shares_; }
  void ShowState(const Shares& shares);  // until the next change: for pictures of all states

  Event<> OnStateChanged;  // before it fades

  // The ring around what has the keyboard's focus.
  void PaintFocus(Painter& painter) const;
  // A drag that began here went to somebody else.
  void EndPress();

  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnEnable() override;
  void OnDisable() override;

  void UpdateState();  // after a change of what IsSelected or IsInteractable say

 protected:
  virtual void OnSharesChanged() {}

 private:
  Shares TargetShares() const;
  Routine Fade();

  bool interactable_ = true;
  bool hovered_ = false, pressed_ = false, focused_ = false;
  bool isFading_ = false;
  long enabledIn_ = -1;  // the frame
  Shares shares_;
  Ref<CanvasGroup> dimmed_;     // is half as strong while it is disabled
  Ref<RectTransform> focusOn_;  // the part that the ring surrounds, if not all of it
  Tint focusColor_ = transparent;
  float focusGap_ = 2;  // how far the ring stands outside; -2 covers a border of the control
  float focusRadius_ = 12;
};

// The colours that a graphic takes with the state of its control, which stands on the same object
// or above it. Transparent ones change nothing. The graphic is the last one listed before it.
class StateColors : public Component {
 public:
  FIELDS(Component, control, selected, disabled, hover, pressed, selectedWeight)
  Ref<Control> control;
  Tint selected = transparent, disabled = transparent;  // take the place of its own colour
  Tint hover = transparent, pressed = transparent;      // are laid over it
  int selectedWeight = 0;                               // of a label; 0: its own

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  Color Apply(const Color& own) const;

 private:
  Graphic* FindGraphic() const;
  void SetWeight();

  int ownWeight_ = 0;
};
