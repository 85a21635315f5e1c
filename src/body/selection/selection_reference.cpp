#include "body/selection/selection_reference.h"

#include "body/selection/selection_manager.h"
#include "localization/localization_manager.h"
#include "utilities/text/colors.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"

bool SelectionObjectReference::Matches(const SelectionObjectReference& other) const {
  if (!id.empty() && !other.id.empty()) return id == other.id;
  return !completeCleanName.empty() && completeCleanName == other.completeCleanName;
}

SelectionObject* SelectionObjectReference::GetAssociatedSelectionObject() {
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
  if (namesMadeFor_ == madeFor) return;

  using enum selectionObjectLocalizationFiles;
  const auto names =
      language ? language->LocalizeSelectionObject(
                     completeCleanName,
                     {acupoints_point_code, acupoints_pinyin_plain, acupoints_chinese_characters})
               : LocalizationManager::Names();
  if (names.size() < 3) {
    displayName_ = completeCleanName;
    searchedLetters_ = PlainLetters(completeCleanName).letters;
    namesMadeFor_.clear();
    return;
  }
  displayName_ = "<b>" + names[0] + "</b> \n<size=80%>" + names[1] + "</size>";
  if (active) {
    displayName_ +=
        " <size=70%><b><color=#" + color + "><alpha=#66>" + names[2] + "</b></size></color>";
  }
  searchedLetters_ = PlainLetters(Join(names, "")).letters;
  namesMadeFor_ = madeFor;
}

std::string SelectionObjectReference::GetDisplayName() {
  SetLocalizedSelectionObjectName();
  return Trim(highlightedName_).empty() ? displayName_ : highlightedName_;
}

bool SelectionObjectReference::IsMatch(const SearchCriteria& criteria) {
  SetLocalizedSelectionObjectName();
  return searchedLetters_.find(PlainLetters(criteria.keyword).letters) != std::u32string::npos;
}
void SelectionObjectReference::HighlightMatches(const SearchCriteria& criteria) {
  SetLocalizedSelectionObjectName();
  keyword_ = criteria.keyword;
  highlightedName_ = StringUtilities::WrapWithTagsPreservingCase(displayName_, criteria.keyword,
                                                                 "<b><color=red>", "</color></b>");
}
void SelectionObjectReference::ClearHighlight() {
  keyword_.clear();
  highlightedName_.clear();
}
