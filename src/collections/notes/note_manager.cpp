#include "collections/notes/note_manager.h"

#include <algorithm>

#include "body/selection/selection_category.h"
#include "engine/system/files.h"
#include "kit/core/app_state.h"
#include "utilities/system/files.h"
#include "utilities/text/text.h"

namespace {

std::string NameOf(const SelectionCategory* category) {
  return category ? category->longName.Value() : "uncategorized";
}

std::shared_ptr<Note> Parse(const std::string& text) {
  try {
    return Note::FromJson(text);
  } catch (const InvalidData&) {
    return nullptr;
  }
}

bool Write(const Note& note, OnFailure onFailure) {
  return note.IsEmpty() ? note.Delete(onFailure) : note.Save(onFailure);
}

// The names of a meridian's points differ in their numbers alone, so a shorter one comes first.
bool ComesFirst(const std::shared_ptr<Note>& a, const std::shared_ptr<Note>& b) {
  const auto place = [](const Note& note) {
    const std::string& point = note.associatedSelectionObjectCompleteCleanName;
    return std::tuple(point.size(), std::string_view(point), note.category);
  };
  return place(*a) < place(*b);
}

}  // namespace

Task<> NoteManager::Initialize() {
  DeInitialize();
  CreateSearchableNotes();
  LocalizationManager::Get().OnNewLanguageLoaded.Add<&NoteManager::CreateSearchableNotes>(this);
  appEvents.onRestoredDataFromCloud.Add<&NoteManager::CreateSearchableNotes>(this);
  IsInitialized() = true;
  co_return;
}

void NoteManager::DeInitialize() {
  std::erase_if(unsaved_,
                [](const auto& entry) { return Write(*entry.second, OnFailure::OnlyLog); });
  LocalizationManager::Get().OnNewLanguageLoaded.Remove<&NoteManager::CreateSearchableNotes>(this);
  appEvents.onRestoredDataFromCloud.Remove<&NoteManager::CreateSearchableNotes>(this);
  IsInitialized() = false;
}

void NoteManager::CreateSearchableNotes() {
  notes->Clear();
  const std::string folder = Note::GetFolder();
  if (!Files::FolderExists(folder)) return Log::Info("Notes folder doesn't exist yet");
  int count = 0;
  try {
    for (const std::string& path : Files::ListFiles(folder, Files::Depth::AllLevels)) {
      if (path.ends_with(".json") && IndexFile(path)) ++count;
    }
  } catch (const Error& error) {
    Log::Error(std::string("Failed to create searchable notes: ") + error.what());
  }
  Sort();
  OnNoteChanges();
  Log::Info("Successfully loaded " + std::to_string(count) + " notes as searchable");
}

// A damaged file stays where it is until its page is opened.
bool NoteManager::IndexFile(const std::string& path) {
  try {
    const auto note = Parse(Files::ReadText(path));
    if (!note || note->IsEmpty()) {
      Log::Warning("Failed to parse note: " + path);
      return false;
    }
    const std::string id = IOUtilities::GetLastFolderNameForPath(path);
    notes->AddItemToCategory(NameOf(SelectionCategoryManager::Get().GetFromIdentifier(id)), note,
                             true);
    return true;
  } catch (const Error& error) {
    Log::Error("Error loading note file " + path + ": " + error.what());
    return false;
  }
}

void NoteManager::Sort() {
  std::vector<std::string> meridians;
  for (const auto& category : SelectionCategoryManager::Get().selectionCategories) {
    meridians.push_back(NameOf(category.Get()));
  }
  std::ranges::stable_sort(notes->items, {}, [&](const auto& entry) {
    return std::ranges::find(meridians, entry.category);
  });
  for (auto& entry : notes->items) std::ranges::stable_sort(entry.item, ComesFirst);
}

void NoteManager::AddAsSearchableNote(const std::shared_ptr<Note>& note,
                                      const SelectionObject& point) {
  notes->RemoveItemWithID(note->id, true);
  notes->AddItemToCategory(NameOf(point.GetMainSelectionCategory()), note, true);
  Sort();
  OnNoteChanges();
}

void NoteManager::RemoveSearchableNote(const Note& note) {
  notes->RemoveItemWithID(note.id, true);
  OnNoteChanges();
}

void NoteManager::DeleteAllNotes() {
  if (!DeleteStoredRecords(Note::GetFolder())) return CreateSearchableNotes();
  unsaved_.clear();
  notes->Clear();
  OnNoteChanges();
}

bool NoteManager::Store(const std::shared_ptr<Note>& note, const SelectionObject& point) {
  const auto onFailure = unsaved_.contains(note->id) ? OnFailure::OnlyLog : OnFailure::TellTheUser;
  if (!Write(*note, onFailure)) {
    unsaved_[note->id] = note;
    return false;
  }
  unsaved_.erase(note->id);
  note->IsEmpty() ? RemoveSearchableNote(*note) : AddAsSearchableNote(note, point);
  return true;
}

std::shared_ptr<Note> NoteManager::FindUnsaved(const std::string& id) const {
  const auto found = unsaved_.find(id);
  return found == unsaved_.end() ? nullptr : found->second;
}
