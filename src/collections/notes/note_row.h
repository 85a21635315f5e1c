#pragma once
#include "collections/notes/note.h"
#include "interface/lists/list_rows.h"
#include "localization/type_localizers.h"

// A note in a list: its point, its page and the beginning of its text, or what a search has found.
class DisplayNoteListElement : public DisplayListElement<std::shared_ptr<Note>> {
 public:
  FIELDS(DisplayListElement, displayLabelSelection, displayLabelNote, pageLabel, pageNames)
  Ref<Label> displayLabelSelection, displayLabelNote, pageLabel;
  std::vector<LocalizeableStringValue> pageNames;  // by the numbers of the notes' categories

  void SetItemData(const std::shared_ptr<Note>& note) override {
    DisplayListElement::SetItemData(note);
    ShowText(displayLabelSelection, note->GetDisplayPoint());
    ShowText(displayLabelNote, note->GetDisplayNote());
    const auto page = static_cast<size_t>(note->category);
    if (pageLabel) pageLabel->SetText(page < pageNames.size() ? pageNames[page].Value() : "");
    FitTo(displayLabelNote);
  }
};
