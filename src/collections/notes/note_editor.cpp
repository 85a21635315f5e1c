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
  isChanged_ = false;  // what couldn't be written is with the manager, who may know a newer text
  LoadNote();
  ListenWhileEnabled<&This::OnSelection>(SelectionManager::Get().OnEachSelection);
  ListenWhileEnabled<&This::OnNoteChanges>(NoteManager::OnNoteChanges);
  ListenWhileEnabled<&This::SetDisplay>(inputField->OnValueChanged);
  ListenWhileEnabled<&This::SaveNote>(inputField->OnEndEdit);
  ListenWhileEnabled<&This::SaveNote>(Application::onPauseChange);
  ListenWhileEnabled<&This::SaveNote>(Application::onFocusChange);
  ListenWhileEnabled<&This::SaveNote>(Application::onQuit);
}

void SaveLoadNotes::LoadNote() {
  SaveNote();
  SelectionObject* const point = SelectionManager::Get().GetSingleSelection();
  if (!point) return Log::Error("need a selection for notes to work!");
  selection_ = point;
  ShowStoredNote();
}

void SaveLoadNotes::ShowStoredNote() {
  note_ = std::make_shared<Note>(*selection_, "", category);
  const auto unsaved = NoteManager::Get().FindUnsaved(note_->id);
  if (const auto known = unsaved ? unsaved : Note::Load(*selection_, category)) note_ = known;
  isChanged_ = unsaved != nullptr;
  inputField->SetTextSilently(note_->note);
  if (layoutSetter) layoutSetter->Set();
}

void SaveLoadNotes::SaveNote() {
  if (!selection_ || (!isChanged_ && inputField->Text() == note_->note)) return;
  // The list of all notes keeps the former record until the new one is written.
  note_ = std::make_shared<Note>(*note_);
  note_->UpdateNote(inputField->Text());
  isChanged_ = true;
  if (NoteManager::Get().Store(note_, *selection_)) isChanged_ = false;
}

void SaveLoadNotes::OnSelection() {
  inputField->Deactivate();
  LoadNote();
}

// A backup may have brought another text.
void SaveLoadNotes::OnNoteChanges() {
  if (selection_ && !isChanged_) ShowStoredNote();
}

void SaveLoadNotes::SetDisplay() {
  isChanged_ = true;
  StopRoutine(saving_);
  saving_ = StartRoutine(SaveLater());
  StartRoutine(SetDisplayRoutine());
}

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
