#pragma once
#include <string>

#include "engine/scene/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "kit/core/event_kit.h"
#include "localization/type_localizers.h"

// Small components that stand beside an input field.

// "5 / 200 characters", with "∞" for no limit.
std::string CharacterCount(const std::string& text, int limit, const std::string& charactersUsed);

class CharacterCountDisplay : public Component {
 public:
  FIELDS(Component, inputField, counterLabel, charactersUsed)
  Ref<InputField> inputField;
  Ref<SceneObject> counterLabel;
  LocalizeableStringValue charactersUsed;

  void UpdateCharacterCount(const std::string& currentText);
  void OnStart() override;
};

// Lets the field of its object take digits alone, and shows them as YYYY-MM-DD.
class DateInputValidator : public Component {
 public:
  FIELDS(Component, active)
  bool active = true;

  char32_t ValidateInput(const std::string& text, int charIndex, char32_t addedChar);  // 0: refused
  void OnValueChanged(const std::string& text);
  void OnTextSelectionListener() { selectionMade_ = selectionMade_ || active; }
  void format();
  void MoveCaret();
  void OnCreate() override;

 private:
  void Overwrite(std::string text, size_t caret);

  Ref<InputField> input_;
  int previousTextLength_ = -1, previousDigitsOnlyLength_ = -1;
  char addedChar_ = '0';
  bool listenForValueChanges_ = true, selectionMade_ = false;
};

// Keeps the caret of a long text in sight, in the scroll view that its field stands in.
class ScrollToTransform : public Component {
 public:
  FIELDS(Component, scrollRect, inputField)
  Ref<ScrollView> scrollRect;
  Ref<PlainInputField> inputField;

  Vec2 GetCaretPosition() const;  // from the upper left corner of the text, y up
  void OnStart() override;
  void OnLateFrame() override;

 private:
  Routine focus();

  int prevCaretPosition_ = 0;
  float offsetMinX_ = 0, offsetMaxX_ = 0;
};

// Lies over a field: a drag scrolls the view, a click goes to the field.
class ScrollableInputfield : public Component,
                             public virtual IDragHandler,
                             public virtual IClickHandler {
 public:
  FIELDS(Component, scrollRect, inputfield)
  Ref<ScrollView> scrollRect;
  Ref<InputField> inputfield;

  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
};

class SetInputFieldManually : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, inputfield, valueToSet)
  OPERATIONS(MonoEventListener, Set)
  Ref<SceneObject> inputfield;  // with a field or a label
  std::string valueToSet;

  void Set();
  void OnEventTriggered() override { Set(); }
};

// A button that empties a field, and that is there only while the field has a text.
class ClearInputField : public Component {
 public:
  FIELDS(Component, inputField, button)
  Ref<AnyInputField> inputField;
  Ref<Button> button;

  void Clear();
  void OnCreate() override { ListenForLife<&ClearInputField::Clear>(button->OnClick); }
  void OnLateFrame() override { button->object->SetActive(!inputField->Text().empty()); }
};

class SetRectHeightToPreferedInputfieldHeight : public Component {
 public:
  FIELDS(Component, inputField, rectTransformToSet, padding)
  OPERATIONS(Component, SetHeight)
  Ref<InputField> inputField;
  Ref<RectTransform> rectTransformToSet;
  int padding = 0;

  void SetHeight();
  void OnEnable() override;
};

class ShowOnInputfieldSelected : public Component {
 public:
  FIELDS(Component, showOnSelected, inputfield)
  Ref<SceneObject> showOnSelected;
  Ref<InputField> inputfield;  // nothing: that of its object

  void SelectedInputfield() { Show(true); }
  void DeSelectedInputfield() { Show(false); }
  void OnEnable() override;

 private:
  void Show(bool shown) const;
};

// A field that ignores the user until it is told not to.
class RichTextInputField_autoActivationDeactivationDisables : public InputField {
 public:
  FIELDS(InputField, allowInteraction)
  OPERATIONS(InputField, EnableInteraction)
  bool allowInteraction = false;

  void EnableInteraction(bool enable);

  void OnPointerClick(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnSubmit() override;
};
