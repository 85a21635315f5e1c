#pragma once
#include <vector>

#include "collections/notes/note.h"
#include "engine/ui/toggle.h"

// Opens the page on which a listed note stands, with the note in sight. A scene has one.
class NoteOpener : public Component {
 public:
  FIELDS(Component, tabs)
  std::vector<Ref<Toggle>> tabs;  // by the numbers of the notes' categories

  static Ref<NoteOpener> Instance() { return instance_; }
  void Open(NoteCategory page);  // of the selected point, as soon as the side menu has closed
  void OnCreate() override { instance_ = this; }

 private:
  Routine Show(NoteCategory page);

  inline static Ref<NoteOpener> instance_;
  RoutineRun showing_;
};
