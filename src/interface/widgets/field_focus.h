#pragma once
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/ui/input_field.h"
#include "kit/core/event_kit.h"

// Components that give the keyboard to an input field.

// Return was pressed in the field of its object.
class OnInputFieldEnteredEvent : public MonoEvent {
 protected:
  void SubscribeToEvents() override { Hear(Ref(object->Get<AnyInputField>())->OnEntered); }
};

class ActivateInputfield : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, inputfield, reverseIfAlreadyActivated)
  OPERATIONS(MonoEventListener, ActivateInputfieldNow)
  Ref<InputField> inputfield;
  bool reverseIfAlreadyActivated = false;

  void ActivateInputfieldNow();
  void OnEventTriggered() override { ActivateInputfieldNow(); }
};

// Switches and menus that belong to a field borrow the keyboard from it: once they have been used,
// the field goes on with it. Those that Tab has reached keep it until then.
class LendKeyboard : public Component {
 public:
  FIELDS(Component, field, to)
  OwnRef<AnyInputField> field;
  std::vector<Ref<Control>> to;
  void OnDisable() override { isLent_ = false; }
  void OnLateFrame() override;

 private:
  bool isLent_ = false, isUsed_ = false;
};

// After the last comes the first.
class MoveToNextInputField : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, inputFields)
  OPERATIONS(MonoEventListener, MoveToNextInputFieldNow)
  std::vector<Ref<InputField>> inputFields;

  void MoveToNextInputFieldNow();
  void OnEventTriggered() override { MoveToNextInputFieldNow(); }
};

// Lets Tab and Shift+Tab go through these fields alone, in place of all controls on the screen.
class TabInputFieldManager : public Component {
 public:
  FIELDS(Component, fields, wrap, selectFirstOnEnable, requireFocusFromList, ignoreWhenModifierHeld)
  OPERATIONS(Component, FocusFirst, FocusLast)
  std::vector<Ref<InputField>> fields;
  bool wrap = true;
  bool selectFirstOnEnable = true;  // if nothing else has the keyboard
  bool requireFocusFromList = false;
  bool ignoreWhenModifierHeld = true;  // Control or Alt

  void HandleTab(bool reverse);
  static void Focus(InputField* field);  // with the caret at its end
  void FocusFirst() { Focus(GetFirstValid()); }
  void FocusLast() { Focus(GetLastValid()); }

  InputField* GetFirstValid() const { return NextValid(-1, 1); }
  InputField* GetLastValid() const { return NextValid(Count(), -1); }
  InputField* SafeGet(int index) const;
  int IndexOf(const SceneObject* sceneObject) const;  // -1 if it isn't listed
  bool IsInList(const SceneObject* sceneObject) const { return IndexOf(sceneObject) >= 0; }
  static bool IsValid(const InputField* field);

  void OnEnable() override { isNew_ = true; }
  void OnFrame() override;

 private:
  int Count() const { return static_cast<int>(fields.size()); }
  InputField* NextValid(int index, int step) const;

  bool isNew_ = false;  // its fields may be enabled after it, so the first focus waits for a frame
};
