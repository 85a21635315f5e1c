/*
 * One function hands the list row, the keyboard helper, the manager, the opener and the editor to
 * CLASS.
 */
#include "collections/classes.h"

#include "collections/notes/note_editor.h"
#include "collections/notes/note_manager.h"
#include "collections/notes/note_opener.h"
#include "collections/notes/note_row.h"
#include "engine/scene/classes.h"

void AddCollectionsNotesClasses() {
  CLASS(DisplayNoteListElement);
  CLASS(KeepNoteAboveKeyboard);
  CLASS(NoteManager);
  CLASS(NoteOpener);
  CLASS(SaveLoadNotes);
}
