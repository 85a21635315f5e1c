#pragma once
#include "collections/notes/note.h"
#include "kit/core/singleton_asset.h"

// Knows all stored notes, by the names of their meridians and in the order of their points.
class NoteManager : public SingletonAsset<NoteManager> {
 public:
  const std::shared_ptr<Notes> notes = std::make_shared<Notes>();
  inline static Event<> OnNoteChanges;

  Task<> Initialize() override;
  void DeInitialize() override;

  const std::shared_ptr<Notes>& GetNotes() const { return notes; }
  void CreateSearchableNotes();  // from the files
  void AddAsSearchableNote(const std::shared_ptr<Note>& note, const SelectionObject& point);
  void RemoveSearchableNote(const Note& note);
  void DeleteAllNotes();

  // Writes a note, or deletes an empty one.
  void Store(const std::shared_ptr<Note>& note, const SelectionObject& point);

 private:
  bool IndexFile(const std::string& path);
  void Sort();
};
