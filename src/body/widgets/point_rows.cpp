#include "body/widgets/point_rows.h"

#include "interface/texts/point_links.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

using enum selectionObjectLocalizationFiles;

void SearchableSelectionObject::GetAndStoreNaming() {
  if (isSubCategoryItem() || !selectionObject_) return;
  const std::string& language = LocalizationManager::Get().currentLanguage;
  if (std::exchange(namedIn_, language) == language && !searchedName_.empty()) return;
  const auto names = LocalizationManager::Get().LocalizeSelectionObject(
      selectionObject_->completeCleanName,
      {acupoints_pinyin_tone, acupoints_point_code, acupoints_translated_name});
  searchedName_ = Join(names, " ");
  localizedName_ = "<b><size=110%>" + names.at(0) + "</size></b> " + names.at(1) + "\n<size=80%>" +
                   names.at(2) + "</size>";
}

const std::string& SearchableSelectionObject::LocalizedName() {
  GetAndStoreNaming();
  return localizedName_.Shown();
}

bool SearchableSelectionObject::IsMatch(const SearchCriteria& criteria) {
  if (isSubCategoryItem()) return categoryName.Contains(criteria.letters);
  GetAndStoreNaming();
  return SearchableText(searchedName_).Contains(criteria.letters);
}

void SearchableSelectionObject::HighlightMatches(const SearchCriteria& criteria) {
  GetAndStoreNaming();
  (isSubCategoryItem() ? categoryName : localizedName_).Highlight(criteria.keyword);
}

void SearchableSelectionObject::ClearHighlight() {
  localizedName_.Clear();
  categoryName.Clear();
}

void PointNameLabels::Show(SelectionObjectReference& point) const {
  if (displayLabel) displayLabel->SetText(ColorMatches(point.GetDisplayName()));
  if (!codeLabel && !pinyinLabel && !translationLabel && !charactersLabel) return;
  auto names = LocalizationManager::Get().LocalizeSelectionObject(
      point.completeCleanName, {acupoints_point_code, acupoints_pinyin_tone,
                                acupoints_translated_name, acupoints_chinese_characters});
  // In Chinese the characters are the translation. They stand once, above the pinyin.
  if (pinyinLabel && translationLabel && names.at(2) == names.at(3))
    names = {names[0], names[3], names[1], ""};
  const Ref<Label> labels[] = {codeLabel, pinyinLabel, translationLabel, charactersLabel};
  for (size_t i = 0; i < names.size(); ++i) {
    if (labels[i]) labels[i]->SetText(ColorMatches(AsTyped(names[i], point.HighlightedKeyword())));
  }
}

void DisplaySelectionObjectReferenceElement::SetItemData(
    const std::shared_ptr<SelectionObjectReference>& item) {
  DisplayListElement::SetItemData(item);
  labels.Show(*item);
  FitTo(labels.displayLabel);
}

void DisplaySearchableSelectionObjectStringListElement::BindRowEvents() {
  DisplayListElement::BindRowEvents();
  AddClickEvent(deleteEvent, "delete");
}
void DisplaySearchableSelectionObjectStringListElement::SetItemData(
    const std::shared_ptr<SearchableSelectionObjectString>& item) {
  DisplayListElement::SetItemData(item);
  ShowText(displayLabel, item->GetDisplayName());
  FitTo(displayLabel);
}

void DisplaySearchableSelectionObjectListElement::SetItemData(
    const std::shared_ptr<SearchableSelectionObject>& item) {
  DisplayListElement::SetItemData(item);
  ShowText(localizedName, item->LocalizedName());
  FitTo(localizedName);
}

void TreeviewParentItem_SelectionCategoryID::Setup(const std::string& category) {
  const auto* manager = SelectionCategoryManager::Instance();
  const auto* found = manager ? manager->GetFromIdentifier(category) : nullptr;
  label->SetText(found ? found->longName.Value() : "-");
}

void MeridianHeader::Setup(const std::string& category) {
  TreeviewParentItem_String::Setup(category);
  static const Pattern markup("<[^>]+>");
  const std::string name = markup.RemoveFrom(category);
  Tint color = transparent;
  if (const auto* manager = SelectionCategoryManager::Instance()) {
    for (const auto& each : manager->selectionCategories) {
      if (each && each->longName.Value() == name) color = MeridianColor(each->uniqueID);
    }
  }
  dot->object->SetActive(color.Get() != transparent);
  dot->SetColor(color);
}
