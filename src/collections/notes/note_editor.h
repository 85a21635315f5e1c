#pragma once
#include "body/selection/selection_object.h"
#include "collections/notes/note.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "interface/layout/layout_pass.h"

// Binds a field at the end of a page to the selected point's note of that page. What was typed is
// saved a second later, and whenever it could get lost.
class SaveLoadNotes : public Component {
 public:
  FIELDS(Component, category, inputField, scrollRect, layoutSetter)
  NoteCategory category = NoteCategory::main;
  Ref<AnyInputField> inputField;
  Ref<ScrollView> scrollRect;
  Ref<LayoutSetter> layoutSetter;

  void LoadNote();  // of the selected point, after saving what has been typed so far
  void SaveNote();  // to the point that it was loaded for, and only if it has been changed

  void OnEnable() override;
  void OnDisable() override { SaveNote(); }

 private:
  void ShowStoredNote();
  void OnSelection();
  void OnNoteChanges();
  void BeforeWriting();
  void SetDisplay();  // after each key
  Routine SaveLater();
  Routine SetDisplayRoutine();

  std::shared_ptr<Note> note_;
  Ref<SelectionObject> selection_;
  bool isChanged_ = false;  // since it was saved
};

// While a note is written with an on-screen keyboard, makes as much room below it as the keyboard
// covers of its page, and enlarges the panel.
class KeepNoteAboveKeyboard : public Component {
 public:
  FIELDS(Component, editor, section)
  OwnRef<SaveLoadNotes> editor;
  OwnRef<Stack> section;
  void OnLateFrame() override;
};
