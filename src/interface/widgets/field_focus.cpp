/*
 * Moves the keyboard between input fields: by Tab, by an event, or back from controls that had
 * borrowed it. TabInputFieldManager looks for Tab each frame, finds the selected object in its
 * list and searches from there for a field that can take input. MoveToNextInputField walks a list
 * of its own and hands over through the same Focus. LendKeyboard compares the state of its field
 * and controls late in each frame and keeps two flags between frames.
 */
#include "interface/widgets/field_focus.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/system/input.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_system.h"

namespace {

bool IsEitherHeld(Key left, Key right) { return input.IsHeld(left) || input.IsHeld(right); }

}  // namespace

void ActivateInputfield::ActivateInputfieldNow() {
  if (!inputfield) return;
  if (!inputfield->IsTyping()) return inputfield->Activate();
  if (reverseIfAlreadyActivated) inputfield->Deactivate();
}

// The loan starts while the field is typed in and is judged once typing stops. Selecting something
// outside the list ends it, and a used control ends it by activating the field. A control that is
// selected but not yet used keeps it.
void LendKeyboard::OnLateFrame() {
  if (field->IsTyping()) {
    isLent_ = true;
    isUsed_ = false;
  }
  const auto* events = EventSystem::Current();
  if (!isLent_ || field->IsTyping() || !events) return;
  const auto isInUse = [](const Ref<Control>& control) {
    const auto* menu = dynamic_cast<const AnyDropdown*>(control.Get());
    return control->IsPressed() || (menu && menu->IsSelected());
  };
  if (std::ranges::any_of(to, isInUse)) {
    // The field isn't activated while a control is pressed or a menu is selected, only in a later
    // frame when that is over.
    isUsed_ = true;
    return;
  }
  const bool isWithThem = std::ranges::any_of(
      to, [&](const auto& control) { return control->object.Get() == events->Selected(); });
  isLent_ = isWithThem && !isUsed_;
  if (isWithThem && isUsed_) field->Activate();
}

void MoveToNextInputField::MoveToNextInputFieldNow() {
  Log::Debug("move to next inputfield");
  auto field = std::ranges::find_if(
      inputFields, [](const auto& each) { return each && (each->IsTyping() || each->HasFocus()); });
  if (field == inputFields.end()) return;
  if (++field == inputFields.end()) field = inputFields.begin();
  TabInputFieldManager::Focus(field->Get());
}

void TabInputFieldManager::OnFrame() {
  const auto* events = EventSystem::Current();
  if (!events) return;
  // The flag is cleared even if nothing gets the focus, so this is tried once per enabling. It
  // stays set while there is no event system.
  if (std::exchange(isNew_, false) && selectFirstOnEnable && !events->Selected()) FocusFirst();
  if (!input.WentDown(Key::Tab)) return;
  const bool isModified = IsEitherHeld(Key::LeftControl, Key::RightControl) ||
                          IsEitherHeld(Key::LeftAlt, Key::RightAlt);
  if (ignoreWhenModifierHeld && isModified) return;
  HandleTab(IsEitherHeld(Key::LeftShift, Key::RightShift));
}

void TabInputFieldManager::HandleTab(bool reverse) {
  const auto* events = EventSystem::Current();
  const int index = IndexOf(events ? events->Selected() : nullptr);
  if (index < 0) {
    if (!requireFocusFromList) reverse ? FocusLast() : FocusFirst();
    return;
  }
  InputField* next = NextValid(index, reverse ? -1 : 1);
  // With three valid fields, Tab on index 2 finds nothing beyond it and wraps to index 0.
  if (!next && wrap) next = reverse ? GetLastValid() : GetFirstValid();
  // A focus that stays would otherwise be moved on by the event system.
  if (!next || next == SafeGet(index)) input.Use(Key::Tab);
  Focus(next);
}

void TabInputFieldManager::Focus(InputField* field) {
  if (!field) return;
  if (auto* events = EventSystem::Current()) events->Select(&*field->object);
  field->SetCaret(static_cast<int>(field->Text().size()));
  field->Activate();
}

// The start index itself is not tested, so -1 with step 1 begins at the first field and Count()
// with step -1 at the last.
InputField* TabInputFieldManager::NextValid(int index, int step) const {
  for (index += step; index >= 0 && index < Count(); index += step) {
    if (IsValid(SafeGet(index))) return SafeGet(index);
  }
  return nullptr;
}

InputField* TabInputFieldManager::SafeGet(int index) const {
  return index >= 0 && index < Count() ? fields[static_cast<size_t>(index)].Get() : nullptr;
}

int TabInputFieldManager::IndexOf(const SceneObject* sceneObject) const {
  const auto found = std::ranges::find_if(
      fields, [&](const auto& field) { return field && field->object.Get() == sceneObject; });
  return found == fields.end() ? -1 : static_cast<int>(found - fields.begin());
}

bool TabInputFieldManager::IsValid(const InputField* field) {
  return field && field->IsInteractable() && field->object->IsActive();
}
