#pragma once
#include "engine/core/event.h"
#include "engine/scene/asset.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer_events.h"

// Base of all elements that the user can operate. It knows its state; StateColors shows it.
class Control : public Component,
                public virtual IHoverHandler,
                public virtual IPressHandler,
                public virtual ISelectHandler {
 public:
  void VisitFields(FieldVisitor& visit) override;  // interactable, focusColor, focusGap

  // Itself and all canvas groups above it.
  bool IsInteractable() const;
  void SetInteractable(bool interactable);

  bool IsHovered() const { return hovered_; }
  bool IsPressed() const { return pressed_; }
  bool HasFocus() const { return focused_; }
  virtual bool IsSelected() const { return false; }  // on, open or chosen
  // While it is typed into, it keeps the arrow keys and Space for itself.
  virtual bool IsTyping() const { return false; }

  Event<> OnStateChanged;

  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnDisable() override;

  // The ring that shows the keyboard's focus: how far it stands outside; -2 covers a border.
  Tint focusColor = transparent;
  float focusGap = 2;

 protected:
  void TellState();

 private:
  void Set(bool& flag, bool value);

  bool interactable_ = true;
  bool hovered_ = false, pressed_ = false, focused_ = false;
};
