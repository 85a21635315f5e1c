#include "collections/notes/note_editor.h"

#include "body/selection/selection_manager.h"
#include "collections/notes/note_manager.h"
#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/system/application.h"
#include "engine/system/screen.h"
#include "shell/information_tweening_manager.h"

void SaveLoadNotes::OnEnable() {
  using This = SaveLoadNotes;
  LoadNote();
  ListenWhileEnabled<&This::OnSelection>(SelectionManager::Get().OnEachSelection);
  ListenWhileEnabled<&This::OnNoteChanges>(NoteManager::OnNoteChanges);
  ListenWhileEnabled<&This::SetDisplay>(inputField->OnValueChanged);
  ListenWhileEnabled<&This::SaveNote>(inputField->OnEndEdit);
  ListenWhileEnabled<&This::SaveNote>(Application::onSave);
  ListenWhileEnabled<&This::BeforeWriting>(inputField->OnSelected);
}

void SaveLoadNotes::LoadNote() {
  SaveNote();
  SelectionObject* const point = SelectionManager::Get().GetSingleSelection();
  if (!point) return;  // the panel is on its way out
  selection_ = point;
  ShowStoredNote();
}

void SaveLoadNotes::ShowStoredNote() {
  const auto former = std::exchange(note_, std::make_shared<Note>(*selection_, "", category));
  if (const auto stored = Note::Load(*selection_, category)) {
    note_ = stored;
  } else if (former && former->id == note_->id && WaitsToBeRead(note_->GetFullFilePath())) {
    note_ = former;  // it may be readable again in a moment
  }
  inputField->SetTextSilently(note_->note);
  if (layoutSetter) layoutSetter->Set();
}

void SaveLoadNotes::SaveNote() {
  if (!selection_ || !isChanged_) return;
  note_ = std::make_shared<Note>(*note_);  // the list of all notes has the former one
  note_->UpdateNote(inputField->Text());
  NoteManager::Get().Store(note_, *selection_);
  isChanged_ = false;
}

void SaveLoadNotes::OnSelection() {
  inputField->Deactivate();
  LoadNote();
}

// A backup may have brought another text.
void SaveLoadNotes::OnNoteChanges() {
  if (selection_ && !isChanged_) ShowStoredNote();
}

void SaveLoadNotes::BeforeWriting() {
  if (selection_ && WaitsToBeRead(note_->GetFullFilePath())) ShowStoredNote();
}

void SaveLoadNotes::SetDisplay() {
  if (!std::exchange(isChanged_, true)) StartRoutine(SaveLater());
  StartRoutine(SetDisplayRoutine());
}

// However fast the keys follow each other: the app may be killed at any moment.
Routine SaveLoadNotes::SaveLater() {
  constexpr double pause = 1;  // seconds
  for (const double end = now.real + pause; now.real < end;) co_await NextFrame{};
  SaveNote();
}

// The end of a note stays in view, unless the user writes further up in a long one.
Routine SaveLoadNotes::SetDisplayRoutine() {
  if (layoutSetter) layoutSetter->Set();
  co_await EndOfFrame{};
  if (!scrollRect) co_return;
  Layout::Run(*scrollRect->content->object);
  const bool isAtEnd = inputField->Caret() == std::ssize(inputField->Text());
  if (isAtEnd || object->GetRect()->Height() < scrollRect->object->GetRect()->Height()) {
    scrollRect->SetNormalizedPosition({0, 0});
  }
}

void KeepNoteAboveKeyboard::OnLateFrame() {
  constexpr float spare = 10;  // of the page's own margin
  ScrollView& page = *editor->scrollRect;
  float room = 0;
  if (screen.keyboardIsVisible && editor->inputField->IsTyping()) {
    const float covered = screen.keyboardHeight - page.object->GetRect()->WorldCorners()[0].y;
    room = std::max(0.f, covered / Canvas::Of(*object)->ScaleFactor() - spare);
  }
  const float former = std::exchange(section->padding.y, room);
  if (former != room) RequestDraw();
  if (room == 0) return;
  const auto panel = InformationTweeningManager::Instance();
  const bool isBelowBody = screen.height > screen.width;
  if (former == 0 && isBelowBody && appState.informationLevel == 1) panel->OnCLicked();
  if (former == room && !panel->tweenerLevel02->IsCurrentlyTweeningIn()) return;
  Layout::Run(*page.content->object);
  page.SetNormalizedPosition({0, 0});
}
