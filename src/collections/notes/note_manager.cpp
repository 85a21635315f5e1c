/*
 * Holds a searchable list of all notes that have text, grouped by the names of their categories.
 * It is built from the stored files and built again after a new language or a restored backup;
 * between those, Store keeps files and list in step. Changes to the list end with OnNoteChanges,
 * upon which open editors read their note again.
 */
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

// The names of a meridian's points differ in their numbers alone, so a shorter one comes first.
bool ComesFirst(const std::shared_ptr<Note>& a, const std::shared_ptr<Note>& b) {
  // "ST9" has three characters and "ST36" four, so ST9 comes first, although plain text order
  // would put the 3 before the 9. Pages of the same point follow in the order of NoteCategory.
  const auto place = [](const Note& note) {
    const std::string& point = note.associatedSelectionObjectCompleteCleanName;
    return std::tuple(point.size(), std::string_view(point), note.category);
  };
  return place(*a) < place(*b);
}

}  // namespace

Task<> NoteManager::Initialize() {
  // Removing the listeners first keeps a second call from adding them twice.
  DeInitialize();
  CreateSearchableNotes();
  LocalizationManager::Get().OnNewLanguageLoaded.Add<&NoteManager::CreateSearchableNotes>(this);
  appEvents.onRestoredDataFromCloud.Add<&NoteManager::CreateSearchableNotes>(this);
  IsInitialized() = true;
  co_return;
}

void NoteManager::DeInitialize() {
  LocalizationManager::Get().OnNewLanguageLoaded.Remove<&NoteManager::CreateSearchableNotes>(this);
  appEvents.onRestoredDataFromCloud.Remove<&NoteManager::CreateSearchableNotes>(this);
  IsInitialized() = false;
}

void NoteManager::CreateSearchableNotes() {
  notes->Clear();
  int count = 0;
  try {
    // The listing includes texts that aren't written yet. IndexFile catches its own errors, so one
    // broken file doesn't keep the others out.
    for (const std::string& path : ListStoredFiles({Note::GetFolder(), Note::contents})) {
      if (path.ends_with(".json") && IndexFile(path)) ++count;
    }
  } catch (const Error& error) {
    Log::Error(std::string("Failed to create searchable notes: ") + error.what());
  }
  Sort();
  OnNoteChanges();
  Log::Info("Successfully loaded " + std::to_string(count) + " notes as searchable");
}

bool NoteManager::IndexFile(const std::string& path) {
  try {
    std::shared_ptr<Note> note;
    ReadStoredText({path, Note::contents},
                   [&](const std::string& text) { note = Note::FromJson(text); });
    if (!note || note->IsEmpty()) return false;
    // The category comes from the folder in which the file lies, not from anything the file says.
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
  // The position in the list of names is the sort key. With the categories A, B and C, the group B
  // gets position 1, while a name that isn't found, such as "uncategorized", gets the end and
  // follows C.
  std::ranges::stable_sort(notes->items, {}, [&](const auto& entry) {
    return std::ranges::find(meridians, entry.category);
  });
  for (auto& entry : notes->items) std::ranges::stable_sort(entry.item, ComesFirst);
}

void NoteManager::AddAsSearchableNote(const std::shared_ptr<Note>& note,
                                      const SelectionObject& point) {
  // An edited note arrives as a new object with the same id, so the former one has to go first.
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
  std::vector<UserFile> files;
  for (const std::string& path : ListStoredFiles({Note::GetFolder(), Note::contents})) {
    if (path.ends_with(".json")) files.push_back({path, Note::contents});
  }
  // All go in one call, so a failure gives one message. Those that can't be deleted yet wait there
  // and are no longer listed.
  DeleteAllStored(files);
  notes->Clear();
  OnNoteChanges();
}

// The file comes before the list, because listeners of OnNoteChanges load the note from its file.
// The results can be ignored: a failed change is kept, tried again and found by Load meanwhile.
void NoteManager::Store(const std::shared_ptr<Note>& note, const SelectionObject& point) {
  if (note->IsEmpty()) {
    note->Delete();
    return RemoveSearchableNote(*note);
  }
  note->Save();
  AddAsSearchableNote(note, point);
}
