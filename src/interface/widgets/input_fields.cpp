/*
 * Adds behaviour to input fields: counting, date entry, scrolling, clearing, sizing and blocking
 * the user. Most components react to events of the field, while ScrollToTransform compares the
 * caret late in each frame. DateInputValidator works in two stages, first filtering the single
 * character and then reshaping the whole text once it has changed. ScrollableInputfield passes
 * pointer events on to a scroll view or a field, and the guarded field at the end drops them
 * unless interaction is allowed.
 */
#include "interface/widgets/input_fields.h"

#include <cmath>
#include <limits>
#include <unicode/uchar.h>

#include "engine/core/log.h"
#include "engine/ui/event_system.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/text.h"

std::string CharacterCount(const std::string& text, int limit, const std::string& charactersUsed) {
  // Zero, negative limits and the largest int all count as no limit.
  const bool isLimited = limit > 0 && limit < std::numeric_limits<int>::max();
  return std::to_string(Utf16Length(text)) + " / " + (isLimited ? std::to_string(limit) : "∞") +
         " " + charactersUsed;
}

void CharacterCountDisplay::OnStart() {
  if (!inputField || !counterLabel) {
    return Log::Error("CharacterCountDisplay is missing references.");
  }
  // Fills the label at once, as the event only reports later changes.
  UpdateCharacterCount(inputField->Text());
  ListenForLife<&CharacterCountDisplay::UpdateCharacterCount>(inputField->OnValueChanged);
}

void CharacterCountDisplay::UpdateCharacterCount(const std::string& currentText) {
  UILabelUtilities::SetLabelText(
      counterLabel.Get(),
      CharacterCount(currentText, inputField->characterLimit, charactersUsed.Value()));
}

void DateInputValidator::OnCreate() {
  input_ = object->Get<InputField>();
  if (!input_) return;
  // The field keeps this function, so it holds a Ref instead of a bare pointer. Once the component
  // is gone, characters pass unchanged.
  input_->validate = [self = Ref(this)](const std::string& text, int place, char32_t character) {
    return self ? self->ValidateInput(text, place, character) : character;
  };
  ListenForLife<&DateInputValidator::OnValueChanged>(input_->OnValueChanged);
  ListenForLife<&DateInputValidator::OnTextSelectionListener>(input_->OnTextSelected);
}

// Digits of other scripts are written as ours, so that the date can be read again.
char32_t DateInputValidator::ValidateInput(const std::string&, int, char32_t addedChar) {
  const auto character = static_cast<UChar32>(addedChar);
  // A typed dash only triggers the formatting and is then refused as a non-digit. The dashes in
  // the text are put there by format().
  if (addedChar == '-') format();
  if (!u_isdigit(character)) return 0;
  // Kept for Overwrite, which may have to write the digit again in another place.
  addedChar_ = static_cast<char>('0' + u_charDigitValue(character));
  return static_cast<char32_t>(addedChar_);
}

// Tells three cases apart: a change after a selection, a deletion and a typed digit. The previous
// lengths start at -1, so the first change can't be taken for a deletion.
void DateInputValidator::OnValueChanged(const std::string& text) {
  if (!active || !listenForValueChanges_) return;
  listenForValueChanges_ = false;  // what is written below doesn't come back here
  const auto length = static_cast<int>(text.size());
  const auto digits = static_cast<int>(ReplaceAll(text, "-", "").size());
  Log::Debug(std::string("char ") + addedChar_);
  if (std::exchange(selectionMade_, false)) {
    // After a selection many characters may have been replaced at once, so the lengths say nothing
    // about what was done.
    format();
  } else if (digits < previousDigitsOnlyLength_ || length < previousTextLength_) {
    Log::Debug("backspace");
    // Deleting the 0 of "2024-0" leaves "2024-", which becomes "2024". A deletion is not
    // formatted, or the dash would come straight back.
    if (text.ends_with('-')) input_->SetText(text.substr(0, text.size() - 1));
  } else {
    Log::Debug("ontyping");
    const int caret = input_->Caret();
    // The caret already stands behind the typed digit. Inside the text a digit is replaced, at the
    // end the date just grows. The upper bound also keeps text[caret] valid after Overwrite has
    // erased a character.
    caret > 0 && caret < length - 1 ? Overwrite(text, static_cast<size_t>(caret)) : format();
  }
  previousTextLength_ = static_cast<int>(input_->Text().size());
  previousDigitsOnlyLength_ = digits;
  // Each path above has to reach this line, or later changes would be ignored.
  listenForValueChanges_ = true;
}

// A digit typed inside the date takes the place of the next one, also beyond a dash.
void DateInputValidator::Overwrite(std::string text, size_t caret) {
  // A 9 typed into "2024-05-17" after the first 0 gives "2024-095-17" with the caret at 7. Erasing
  // the 5 there leaves "2024-09-17".
  if (text[caret] != '-') return input_->SetText(text.erase(caret, 1));
  // A 9 typed after "2024" gives "20249-05-17" with the caret on the dash. The 9 is taken out
  // again and written over the 0 behind the dash, which gives "2024-95-17". The caret then has to
  // go one further.
  text.erase(caret - 1, 1);
  text[caret] = addedChar_;
  input_->SetText(text);
  MoveCaret();
}

void DateInputValidator::format() {
  std::string date = ReplaceAll(input_->Text().substr(0, 10), "-", "");
  if (date.size() < 4) return;
  // The later dash goes in first, so that it doesn't shift the place of the earlier one:
  // "20240517" becomes "202405-17", then "2024-05-17". With four or six digits the text ends in a
  // dash, ready for the next part.
  if (date.size() >= 6) date.insert(6, "-");
  input_->SetText(date.insert(4, "-"));
  MoveCaret();
}

void DateInputValidator::MoveCaret() {
  input_->Activate();
  input_->SetCaret(input_->Caret() + 1);
}

void ScrollToTransform::OnStart() {
  if (!inputField) return;
  offsetMinX_ = inputField->object->GetRect()->OffsetMin().x;
  offsetMaxX_ = inputField->object->GetRect()->OffsetMax().x;
}

// Scrolls only when the caret has moved, so the user can scroll away from a resting caret.
void ScrollToTransform::OnLateFrame() {
  if (!inputField || !scrollRect || inputField->Caret() == prevCaretPosition_) return;
  prevCaretPosition_ = inputField->Caret();
  StartRoutine(focus());
}

Vec2 ScrollToTransform::GetCaretPosition() const {
  const auto layout = inputField->TextLabel().Layout();
  if (layout->carets.empty()) return Vec2(0);
  // The field gives its caret as a byte offset, which has to be looked up among the carets of the
  // layout.
  const auto& caret = layout->carets[layout->CaretBeforeByte(inputField->Caret())];
  return {caret.x, -layout->lines[caret.line].top};
}

// Scrolls by at most one line for each caret move, and only if the text is higher than the window.
// It waits for the end of the frame before it measures.
Routine ScrollToTransform::focus() {
  co_await EndOfFrame{};
  const AnyLabel& label = inputField->TextLabel();
  const float window = scrollRect->object->GetRect()->Height();
  const float overflow = label.GetRect().Height() - window;
  if (overflow > 0) {
    Vec2 position = scrollRect->NormalizedPosition();
    // How far the top of the caret's line lies above the window. With text 500 and window 200
    // high, the overflow is 300, and position 0.5 means 150 scrolled. A line at 120 gives 150 -
    // 120 = 30, so it is hidden above. One at 340 gives -190, and with a line height of 20 its
    // lower edge is at 210, below the window.
    const float above = overflow * std::abs(position.y - 1) + GetCaretPosition().y;
    const float line = label.PreferredHeight("A");
    if (above > 0) position.y += line / overflow;
    if (line - above > window) position.y -= line / overflow;
    scrollRect->SetNormalizedPosition(position);
  }
  RectTransform& rect = *inputField->object->GetRect();
  // Puts the left and right offsets back to those of the start and leaves the vertical ones alone.
  rect.SetOffsetMin({offsetMinX_, rect.OffsetMin().y});
  rect.SetOffsetMax({offsetMaxX_, rect.OffsetMax().y});
}

void ScrollableInputfield::OnBeginDrag(const PointerEvent& event) {
  // The field stays disabled for the length of the drag, until OnEndDrag enables it again.
  if (inputfield) inputfield->SetEnabled(false);
  if (scrollRect) scrollRect->OnBeginDrag(event);
}
void ScrollableInputfield::OnDrag(const PointerEvent& event) {
  if (scrollRect) scrollRect->OnDrag(event);
}
void ScrollableInputfield::OnEndDrag(const PointerEvent& event) {
  if (scrollRect) scrollRect->OnEndDrag(event);
  if (inputfield) inputfield->SetEnabled(true);
}
void ScrollableInputfield::OnPointerClick(const PointerEvent&) {
  if (inputfield) inputfield->Activate();
}

void SetInputFieldManually::Set() { UILabelUtilities::SetLabelText(inputfield.Get(), valueToSet); }

void ClearInputField::Clear() {
  inputField->SetText("");
  // The click went to the button, so the field is activated for typing to go on.
  inputField->Activate();
}

void SetRectHeightToPreferedInputfieldHeight::OnEnable() {
  if (!inputField) return;
  // Enabling only subscribes. The height first changes with the next edit or a direct call of
  // SetHeight.
  ListenWhileEnabled<&SetRectHeightToPreferedInputfieldHeight::SetHeight>(
      inputField->OnValueChanged);
}
void SetRectHeightToPreferedInputfieldHeight::SetHeight() {
  if (!inputField || !rectTransformToSet) return;
  rectTransformToSet->SetHeight(inputField->PreferredHeight() + static_cast<float>(padding));
}

void ShowOnInputfieldSelected::OnEnable() {
  // The field found here is kept, so later enablings don't search again.
  if (!inputfield) inputfield = object->Get<InputField>();
  if (!inputfield) return;
  ListenWhileEnabled<&ShowOnInputfieldSelected::SelectedInputfield>(inputfield->OnSelected);
  ListenWhileEnabled<&ShowOnInputfieldSelected::DeSelectedInputfield>(inputfield->OnDeselected);
}
void ShowOnInputfieldSelected::Show(bool shown) const {
  if (showOnSelected) showOnSelected->SetActive(shown);
}

using GuardedField = RichTextInputField_autoActivationDeactivationDisables;

// Sets both the flag that the handlers below check and the interactable state of the control, so
// the two agree after each call.
void GuardedField::EnableInteraction(bool enable) {
  allowInteraction = enable;
  SetInteractable(enable);
}
void GuardedField::OnPointerClick(const PointerEvent& event) {
  if (allowInteraction) InputField::OnPointerClick(event);
}
void GuardedField::OnBeginDrag(const PointerEvent& event) {
  if (allowInteraction) InputField::OnBeginDrag(event);
}
void GuardedField::OnDrag(const PointerEvent& event) {
  if (allowInteraction) InputField::OnDrag(event);
}
void GuardedField::OnEndDrag(const PointerEvent& event) {
  if (allowInteraction) InputField::OnEndDrag(event);
}
void GuardedField::OnSelect() {
  if (allowInteraction) InputField::OnSelect();
}
void GuardedField::OnDeselect() {
  if (allowInteraction) InputField::OnDeselect();
}
void GuardedField::OnSubmit() {
  if (allowInteraction) InputField::OnSubmit();
}
