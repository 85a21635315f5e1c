#pragma once
#include <memory>
#include <string>
#include <vector>

#include "collections/store/stored_records.h"
#include "kit/values/categorized.h"

class SelectionObject;

// The page of a point that a note stands on. Files hold the number, their names the word.
enum class NoteCategory { main = 0, introduction, pointgroups, function, indication, technique };
ENUMERATORS(NoteCategory, "main", "introduction", "pointgroups", "function", "indication",
            "technique");

// What the user has written about one point on one of its pages. Each note has a file of its own.
class Note : public virtual ISearchable, public virtual IIDable {
 public:
  static constexpr const char* contents = "yourNotes";  // of its file, for messages about that

  std::string id, version = "1.0";
  std::string relativeFilePath;  // below the folder of all notes
  std::string title, note;
  std::string associatedSelectionObjectCompleteCleanName;
  NoteCategory category = NoteCategory::main;
  std::vector<std::string> keywords;
  RECORD(Note, id, version, relativeFilePath, title, note,
         associatedSelectionObjectCompleteCleanName, category, keywords)
  DateTime createdAt, updatedAt;

  Note() = default;
  Note(const SelectionObject& point, std::string text, NoteCategory page);

  static std::string GetFolder();
  static std::string GetRelativePath(const SelectionObject& point, NoteCategory page);
  std::string GetFullFilePath() const;  // empty if it would lie outside of the folder

  // Nothing if there is no file, or one that can't be read.
  static std::shared_ptr<Note> Load(const SelectionObject& point, NoteCategory page);
  bool Save() const;
  bool Delete() const;
  std::string ToJson() const;
  static std::shared_ptr<Note> FromJson(const std::string& text);  // throws InvalidData

  void UpdateNote(std::string text);
  bool IsEmpty() const { return title.empty() && note.empty(); }
  std::string GetID() const override { return id; }
  static int Compare(const Note* x, const Note* y);  // below 0 if x is the newer one

  const std::string& GetSelectionObjectLocalizedName();  // "ST 36 Zúsānlǐ"
  std::string GetDisplayPoint();  // the same as markup, with its Chinese name if that is sought
  // As markup: all of it, or while a search is on the piece around the first match.
  std::string GetDisplayNote() const;

  // By its text and the names of its point.
  bool IsMatch(const SearchCriteria& criteria) override;
  // Only the few rows that are shown need their marks, so the display texts make them.
  void HighlightMatches(const SearchCriteria& criteria) override { keyword_ = criteria.keyword; }
  void ClearHighlight() override { keyword_.clear(); }

 private:
  UserFile File() const { return {GetFullFilePath(), contents}; }
  void BelongTo(const SelectionObject& point, NoteCategory page);
  bool HasChineseName(const PlainLetters& keyword) const;

  std::string selectionObjectLocalizedName_, keyword_;
};
using Notes = SearchableCategorizedList<std::shared_ptr<Note>>;
