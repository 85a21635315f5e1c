/*
 * Stands for a part by id and clean name, and finds and ranks it for a search by its localized
 * names. SetLocalizedSelectionObjectName fills those names and keeps them until language or colour
 * changes; the methods that read them call it first, directly or through IsNamed. IsMatch decides
 * whether a part is found, FoundPlace how closely. Names are held as plain letters, except for the
 * two that are compared with their accents.
 */
#include "body/selection/selection_reference.h"

#include <algorithm>

#include "body/selection/selection_manager.h"
#include "localization/localization_manager.h"
#include "utilities/text/colors.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"

namespace {

// The dots are a combining mark, so the pattern has to keep accents, and so must the letters
// passed in.
bool HasDots(const PlainLetters& typed) {
  static const PlainLetters dots("\u0308", PlainLetters::Accents::Kept);
  return typed.Contains(dots);
}

}  // namespace

// Ids decide if both sides have one, even if the names are equal. Otherwise the names do, and two
// empty names don't match.
bool SelectionObjectReference::Matches(const SelectionObjectReference& other) const {
  if (!id.empty() && !other.id.empty()) return id == other.id;
  return !completeCleanName.empty() && completeCleanName == other.completeCleanName;
}

SelectionObject* SelectionObjectReference::GetAssociatedSelectionObject() {
  // A lookup that finds nothing leaves the reference empty, so the next call tries again.
  if (!associatedSelectionObject_) {
    associatedSelectionObject_ =
        SelectionManager::Get().GetSelectionObjectFromCompleteCleanName(completeCleanName, true);
  }
  return associatedSelectionObject_.Get();
}

int SelectionObjectReference::CompareTo(const SelectionObjectReference* other) const {
  return other ? CompareInLanguageOrder(completeCleanName, other->completeCleanName) : 1;
}

void SelectionObjectReference::SetLocalizedSelectionObjectName() {
  LocalizationManager* const language = LocalizationManager::Instance();
  const auto* active = Assets::Find<ColorAsset>("value:Icon_toggleActive");
  const std::string color = active ? ToHex(active->color) : "";
  const std::string madeFor = (language ? language->currentLanguage : "") + "#" + color;
  // completeCleanName isn't part of this key, so it has to be set before the first call.
  if (namesMadeFor_ == madeFor) return;

  using enum selectionObjectLocalizationFiles;
  // The order of the files fixes the indices used below. Without a language, six copies of the
  // clean name keep them valid.
  const auto names =
      language ? language->LocalizeSelectionObject(
                     completeCleanName,
                     {acupoints_point_code, acupoints_pinyin_plain, acupoints_chinese_characters,
                      acupoints_pinyin_tone, acupoints_translated_name, acupoints_book_codes})
               : LocalizationManager::Names(6, completeCleanName);
  code_ = PlainLetters(names[0]);
  pinyin_ = PlainLetters(names[1]);
  characters_ = PlainLetters(names[2]);
  pinyinWithTones_ = PlainLetters(names[3], PlainLetters::Accents::Kept);
  translation_ = PlainLetters(names[4]);
  bookCodes_ = PlainLetters(names[5], PlainLetters::Accents::Kept);
  // Joined without a gap, so a keyword may run from one name into the next, such as "36zu" for a
  // code ending in 36 and the pinyin "zusanli".
  joined_ = PlainLetters(names[0] + names[1] + names[2]);
  if (!language) {
    displayName_ = completeCleanName;
    // The key always contains "#", so an empty one never matches and the names are made again once
    // there is a language.
    namesMadeFor_.clear();
    return;
  }
  displayName_ = "<b>" + names[0] + "</b> \n<size=80%>" + names[1] + "</size>";
  if (active) {
    displayName_ +=
        " <size=70%><b><color=#" + color + "><alpha=#66>" + names[2] + "</b></size></color>";
  }
  namesMadeFor_ = madeFor;
}

std::string SelectionObjectReference::GetDisplayName() {
  SetLocalizedSelectionObjectName();
  if (keyword_.empty()) return displayName_;
  // Marks a copy, so displayName_ stays free of the last keyword.
  return StringUtilities::WrapWithTagsPreservingCase(displayName_, keyword_, "<b><color=red>",
                                                     "</color></b>");
}

bool SelectionObjectReference::IsMatch(const SearchCriteria& criteria) {
  // IsNamed has to come first, since it brings translation_ up to date.
  return IsNamed(criteria) || translation_.HasWordWith(criteria.letters);
}

bool SelectionObjectReference::IsNamed(const SearchCriteria& criteria) {
  SetLocalizedSelectionObjectName();
  const PlainLetters& keyword = criteria.letters;
  // "Dü 3" is another point than DU 3.
  const bool isOtherCode =
      HasDots(criteria.lettersWithAccents) && code_.Contains(keyword) && !pinyin_.Contains(keyword);
  if (joined_.Contains(keyword) && !isOtherCode) return true;
  // No row shows these codes: one letter of them would bring points for no visible reason.
  return keyword.Count() > 1 && bookCodes_.HasWordWith(criteria.lettersWithAccents);
}

// Gives the index of the first test that holds, from 0 for the whole code to 7 for a keyword
// somewhere in the joined names, and 8 if none does. Plain pinyin typed in full gives 2 if the
// toned form differs, the mere start of a code 5. Moving a line changes the ranking.
int SelectionObjectReference::FoundPlace(const SearchCriteria& criteria) {
  SetLocalizedSelectionObjectName();
  const PlainLetters& keyword = criteria.letters;
  const bool isNamed[] = {code_ == keyword || bookCodes_.HasWord(criteria.lettersWithAccents),
                          pinyinWithTones_ == criteria.lettersWithAccents,
                          pinyin_ == keyword,
                          characters_ == keyword,
                          translation_ == keyword,
                          code_.StartsWith(keyword),
                          pinyin_.StartsWith(keyword) || characters_.StartsWith(keyword) ||
                              translation_.HasWordWith(keyword),
                          joined_.Contains(keyword)};
  return static_cast<int>(std::ranges::find(isNamed, true) - isNamed);
}
