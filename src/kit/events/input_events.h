#pragma once
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/system/input.h"
#include "engine/ui/button.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"
#include "kit/events/quillary_button.h"

// Events that pass on what the user does to elements of the interface.

class QuillaryButtonEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, quillaryButton)
  OwnRef<QuillaryButton> quillaryButton;
  QuillaryButton* Source() const { return quillaryButton.Get(); }
};
using OnQuillaryButtonLongPressEvent =
    ForwardedEvent<QuillaryButtonEvent, &QuillaryButton::OnLongPress>;

class OnQuillaryButtonClickEvent : public QuillaryButtonEvent {
 public:
  FIELDS(QuillaryButtonEvent, alsoTriggerOnMultiClick)
  bool alsoTriggerOnMultiClick = false;

 protected:
  void SubscribeToEvents() override;

 private:
  void OnMultiClick() {
    if (alsoTriggerOnMultiClick) NotifyNow();
  }
};

class OnQuillaryButtonMutliClickEvent : public QuillaryButtonEvent {
 public:
  FIELDS(QuillaryButtonEvent, clickCountToUse)
  int clickCountToUse = 2;

 protected:
  void SubscribeToEvents() override;

 private:
  void OnMultiClick(int count) {
    if (count == clickCountToUse) NotifyNow();
  }
};

// Fires while the pointer is still held.
class OnPointerDownTimeEvent : public Component,
                               public virtual IEvent,
                               public virtual IPressHandler {
 public:
  FIELDS(Component, timeToTriggerSecs)
  float timeToTriggerSecs = 3;
  void OnPointerDown(const PointerEvent&) override { StartRoutine(CountTime()); }
  void OnPointerUp(const PointerEvent&) override { StopAllRoutines(); }

 private:
  Routine CountTime();
};

class OnClickedOutsideRectEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, rectsToUse)
  std::vector<Ref<RectTransform>> rectsToUse;
  void OnFrame() override;
};

// The same with calls for both cases.
class OnClickedOutsideRect : public Component {
 public:
  FIELDS(Component, OnClickOutSideRect, OnClickInSideRect, rectsToUse)
  Callbacks OnClickOutSideRect, OnClickInSideRect;
  std::vector<Ref<RectTransform>> rectsToUse;
  void OnFrame() override;
};

// Fires in each frame in which the mouse has moved over its element. Fingers don't count.
class MouseOverAndMovingEvent : public MonoEvent, public virtual IHoverHandler {
 public:
  bool isMouseOver = false;
  void OnPointerEnter(const PointerEvent&) override { SetMouseOver(true); }
  void OnPointerExit(const PointerEvent&) override { SetMouseOver(false); }
  void OnFrame() override;

 private:
  void SetMouseOver(bool isOver);
  Vec2 lastMousePosition_{0};
};

class OnFontSizeChanges : public MonoEvent {
 public:
  FIELDS(MonoEvent, text)
  OwnRef<Label> text;
  void OnFrame() override;

 protected:
  void SubscribeToEvents() override { currentFontSize_ = text ? text->FontSize() : 0; }

 private:
  float currentFontSize_ = 0;
};

class OnClickedLinkedTextEvent : public MonoEvent, public virtual IClickHandler {
 public:
  FIELDS(MonoEvent, textTouse, runOnlyIfLinkIDIs, NotifyEvent)
  OwnRef<Label> textTouse;
  std::string runOnlyIfLinkIDIs = "all";  // else the visible text of the link, in any case
  Ref<MonoEvent> NotifyEvent;
  void OnPointerClick(const PointerEvent& event) override;
};

class OnSliderReleased : public MonoEvent {
 public:
  FIELDS(MonoEvent, slider)
  Ref<Slider> slider;

 protected:
  void SubscribeToEvents() override;

 private:
  void OnRelease();
};

// Fires when the first toggle of a group goes on, when the last one goes off, or both.
class OnToggleGroupAnyONEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, toggleGroup, notifyOnAnyToggleON, notifyOnAllTogglesOFF)
  Ref<ToggleGroup> toggleGroup;
  bool notifyOnAnyToggleON = false, notifyOnAllTogglesOFF = false;

 protected:
  void SubscribeToEvents() override;

 private:
  bool IsAnyOn() const;
  void OnToggleChanged();

  std::vector<Ref<Toggle>> toggles_;
  bool currentAnyToggleOnState_ = false;
};

template <bool on>
class ToggleEvent : public MonoEvent {
 public:
  static constexpr int order = afterListeners;
  FIELDS(MonoEvent, toggle, runOnEnable, runOnAwake)
  OwnRef<Toggle> toggle;
  bool runOnEnable = false, runOnAwake = false;

  void OnCreate() override {
    if (runOnAwake) OnToggleChanged(toggle->IsOn());
  }

 protected:
  void SubscribeToEvents() override {
    Hear<&ToggleEvent::OnToggleChanged>(toggle->OnValueChanged);
    if (runOnEnable) OnToggleChanged(toggle->IsOn());
  }

 private:
  void OnToggleChanged(bool isOn) {
    if (isOn == on) NotifyNow();
  }
};
using OnToggleOnEvent = ToggleEvent<true>;
using OnToggleOffEvent = ToggleEvent<false>;

// Once in a frame in which any key or mouse button went down.
class OnAnyKeyInput : public MonoEvent {
 public:
  void OnFrame() override;
  void OnAnyKeyPress(Key /*key*/) { NotifyNow(); }
};

class ButtonEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, button)
  OwnRef<Button> button;
  Button* Source() const { return button.Get(); }
};
using OnButtonPressedEvent = ForwardedEvent<ButtonEvent, &Button::OnClick>;

class DropdownEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, dropDown)
  OwnRef<Dropdown> dropDown;
  Dropdown* Source() const { return dropDown.Get(); }
};
using OnDropDownChangesEvent = ForwardedEvent<DropdownEvent, &Dropdown::OnValueChanged>;

class InputFieldEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, richTextInputField)
  OwnRef<InputField> richTextInputField;
  InputField* Source() const { return richTextInputField.Get(); }
};
using OnActivateInputRichTextInputField = ForwardedEvent<InputFieldEvent, &InputField::OnSelected>;
using OnEndEditRichTextInputFieldEvent = ForwardedEvent<InputFieldEvent, &InputField::OnEndEdit>;
using OnValueChangedRichTextInputFieldEvent =
    ForwardedEvent<InputFieldEvent, &InputField::OnValueChanged>;
