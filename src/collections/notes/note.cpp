/*
 * Ties a note to one point and one page, which together give both its id and its file, so a pair
 * has a single stored note. Loading, saving and deleting go through the stored records, so Load
 * also finds a text that still waits to be written. The display texts mark the keyword that
 * HighlightMatches has left in keyword_, and a search looks at the text first and then at the
 * names of the point.
 */
#include "collections/notes/note.h"

#include <unordered_map>

#include "body/selection/selection_category.h"
#include "body/selection/selection_reference.h"
#include "engine/system/files.h"
#include "interface/texts/point_links.h"
#include "utilities/text/plain_letters.h"
#include "utilities/text/text.h"

namespace {

std::string IdOf(const SelectionObject& point, NoteCategory page) {
  return point.completeCleanName + "_" +
         std::string(enumerators<NoteCategory>[static_cast<size_t>(page)]);
}

// What searches know of a point, for all notes about it.
SelectionObjectReference& Named(const std::string& point) {
  // try_emplace builds the reference at the first request for a name and returns the same one
  // afterwards. References into an unordered_map stay valid while it grows, so returning one is
  // fine.
  static std::unordered_map<std::string, SelectionObjectReference> points;
  return points.try_emplace(point, point).first->second;
}

}  // namespace

// updatedAt copies createdAt instead of asking the clock twice, which needs createdAt to be
// declared first.
Note::Note(const SelectionObject& point, std::string text, NoteCategory page)
    : note(std::move(text)), createdAt(DateTime::Now()), updatedAt(createdAt) {
  BelongTo(point, page);
}

void Note::BelongTo(const SelectionObject& point, NoteCategory page) {
  id = IdOf(point, page);
  relativeFilePath = GetRelativePath(point, page);
  associatedSelectionObjectCompleteCleanName = point.completeCleanName;
  category = page;
}

std::string Note::GetFolder() {
  const PathManager& paths = PathManager::Get();
  return paths.GetFullPath(&paths.userNotesFolder_relative, PathLocation::Local, "");
}

// With the category id "A", the clean name "P" and the page function this gives
// "A/P_function.json". NoteManager finds the category again by that folder's name, so the two must
// stay in step.
std::string Note::GetRelativePath(const SelectionObject& point, NoteCategory page) {
  const SelectionCategory* main = point.GetMainSelectionCategory();
  return (main ? main->uniqueID + "/" : "") + IdOf(point, page) + ".json";
}

std::string Note::GetFullFilePath() const {
  const std::string folder = GetFolder(), path = Files::JoinInside(folder, relativeFilePath);
  return path.ends_with(".json") ? path : "";
}

// Whatever the file says of its own place, it is written back to where it was found.
std::shared_ptr<Note> Note::Load(const SelectionObject& point, NoteCategory page) {
  const UserFile file = Note(point, "", page).File();
  std::shared_ptr<Note> stored;
  try {
    ReadStoredText(file, [&](const std::string& text) { stored = FromJson(text); });
  } catch (const Error& error) {
    Log::Error("Error loading note file " + file.path + ": " + error.what());
  }
  // stored is still null if there was no text or if reading it threw.
  if (stored) stored->BelongTo(point, page);
  return stored;
}

bool Note::Save() const { return WriteStoredRecords(File(), ToJson()); }
bool Note::Delete() const { return DeleteStoredRecords(File()); }

std::string Note::ToJson() const { return WriteJson(*this, JsonStyle::Indented); }

std::shared_ptr<Note> Note::FromJson(const std::string& text) {
  return text.empty() ? nullptr : ReadJson<std::shared_ptr<Note>>(text);
}

void Note::UpdateNote(std::string text) {
  note = std::move(text);
  updatedAt = DateTime::Now();
}

int Note::Compare(const Note* x, const Note* y) {
  // A missing note goes last, and two missing ones are equal.
  if (!x || !y) return x ? -1 : y ? 1 : 0;
  const auto order = std::tie(y->updatedAt, y->createdAt) <=> std::tie(x->updatedAt, x->createdAt);
  return (order > 0) - (order < 0);
}

// Kept after the first request. A new language needs no reset here, since NoteManager then reads
// its notes anew.
const std::string& Note::GetSelectionObjectLocalizedName() {
  if (selectionObjectLocalizedName_.empty()) {
    selectionObjectLocalizedName_ = PointTitle(associatedSelectionObjectCompleteCleanName);
  }
  return selectionObjectLocalizedName_;
}

bool Note::HasChineseName(const PlainLetters& keyword) const {
  return keyword.Count() > 0 &&
         IsFoundIn(PointCharacters(associatedSelectionObjectCompleteCleanName), keyword);
}

std::string Note::GetDisplayPoint() {
  std::string name = GetSelectionObjectLocalizedName();
  // Appended to a copy, so the kept name stays without the characters.
  if (HasChineseName(PlainLetters(keyword_)))
    name += " " + PointCharacters(associatedSelectionObjectCompleteCleanName);
  return AsTyped(name, keyword_);
}

std::string Note::GetDisplayNote() const {
  constexpr int characters = 80, lines = 2;
  return AsTyped(
      StringUtilities::GetNumberOfCharactersSurroundingKeyword(note, keyword_, characters, lines),
      keyword_);
}

// An empty keyword matches nothing, rather than every note.
bool Note::IsMatch(const SearchCriteria& criteria) {
  return !criteria.keyword.empty() &&
         (IsFoundIn(note, criteria.letters) ||
          Named(associatedSelectionObjectCompleteCleanName).IsNamed(criteria));
}
