/*
 * Holds the content of a group of points and turns it into what tables, lists, searches and files
 * need. The raw texts stay as they are; methods that serve labels escape or mark them and add the
 * cautions on the way out. A search leaves its marked titles in the highlight fields, which the
 * display methods prefer until ClearHighlight. Table cells are cached together with the language
 * and link colour that they were made for.
 */
#include "collections/groups/selection_group.h"

#include <algorithm>

#include "body/selection/selection_manager.h"
#include "interface/screen/color_themes.h"
#include "interface/texts/text_links.h"
#include "localization/localization_manager.h"
#include "utilities/data/json.h"
#include "utilities/text/plain_letters.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"
#include "utilities/text/translation.h"

using enum selectionObjectLocalizationFiles;

std::shared_ptr<SelectionGroupData> SelectionGroupData::Clone() const {
  // The copy constructor leaves the id out, so the new object first gets a random one. The next
  // line puts the original id in its place.
  auto clone = std::make_shared<SelectionGroupData>(*this);
  clone->id = id;
  return clone;
}

// The copy constructor relies on this list, so a new content field has to be added here or copies
// and clones lose it. Cached cells stay as they are: after copying other points into a group that
// has been shown, its column cache has to be reset.
void SelectionGroupData::Copy(const SelectionGroupData& copy) {
  category = copy.category;
  subcategory = copy.subcategory;
  title = copy.title;
  description = copy.description;
  source = copy.source;
  selection = copy.selection;
  isCombination = copy.isCombination;
  caution = copy.caution;
  otherTitles = copy.otherTitles;
}

// Takes the last bracket, and only if it ends the title; otherwise nothing changes. In "Chest pain
// (emergency if new)", 29 characters long, the bracket is found at 10, so the caution is the 29 -
// 10 - 3 = 16 characters from 12 on, and the title shrinks to the first 10.
void SelectionGroupData::TakeCautionFromTitle() {
  const size_t bracket = title.rfind(" (");
  if (bracket == std::string::npos || !title.ends_with(')')) return;
  caution = title.substr(bracket + 2, title.size() - bracket - 3);
  title.resize(bracket);
}

std::string SelectionGroupData::GetCautions() const {
  Texts cautions;
  if (!caution.empty()) cautions.push_back(StringUtilities::FirstCharToUpper(caution));
  // In a combination the points are used together, so one that is to be avoided is enough for the
  // warning. Where any one of them serves, another can be chosen, and no warning is added.
  if (isCombination && std::ranges::any_of(selection, isAvoidedInPregnancy)) {
    cautions.push_back(Translate("notInPregnancy"));
  }
  return cautions.empty() ? "" : ColorCaution(Join(cautions, "\n"));
}
std::string SelectionGroupData::WithCautions(const std::string& shownTitle) const {
  const std::string cautions = GetCautions();
  return shownTitle + (cautions.empty() ? "" : "\n" + cautions);
}

int SelectionGroupData::CompareTo(const SelectionGroupData* other) const {
  // A missing group sorts before any real one.
  return other ? CompareInLanguageOrder(title, other->title) : 1;
}

SelectionObjectReferences SelectionGroupData::GetSelectionObjectReferences() const {
  SelectionObjectReferences references;
  for (const auto& point : selection) {
    references.push_back(std::make_shared<SelectionObjectReference>(point));
  }
  return references;
}

namespace {

std::string LinkColor() {
  auto* colors = UIColorManager::Instance();
  return colors ? colors->GetHyperlinkColorCode() : "blue";
}
// The key for cached cells, such as "enblue" for language "en" and the fallback colour. If either
// part changes, the key differs and GetColumns builds the cells again.
std::string PresentLook() { return LocalizationManager::Get().currentLanguage + LinkColor(); }

}  // namespace

std::vector<ITableData<>::Texts> SelectionGroupData::GetColumns() {
  if (cachedColumns_.empty() || cachedFor_ != PresentLook()) CreateCachedColumnData();
  return cachedColumns_;
}

void SelectionGroupData::CreateCachedColumnData() {
  // A group without points gets no column at all, rather than one with no cells.
  if (selection.empty()) return;
  const auto names = LocalizationManager::Get().LocalizeSelectionObjectBatch(
      selection, {acupoints_point_code, acupoints_pinyin_plain});
  const std::string color = LinkColor();
  Texts cells;
  for (const auto& point : selection) {
    cells.push_back("<link=" + point + "><color=" + color + "><u>" + Join(names.at(point), " ") +
                    "</u></color></link>");
  }
  cachedColumns_ = {std::move(cells)};
  cachedFor_ = PresentLook();
}

bool SelectionGroupData::IsMatch(const SearchCriteria& criteria) {
  const auto fits = [&](const std::string& text) { return IsFoundIn(text, criteria.letters); };
  // A heading is found by its subcategory alone, so its title doesn't bring it up.
  if (isSubCategoryItem()) return fits(subcategory);
  return fits(title) || std::ranges::any_of(otherTitles, fits);
}
void SelectionGroupData::HighlightMatches(const SearchCriteria& criteria) {
  const bool isHeading = isSubCategoryItem() && !subcategory.empty();
  const std::string& text = isHeading ? subcategory : title;
  if (text.empty()) return;
  std::string& highlighted = isHeading ? highlightedSubcategory_ : highlightedTitle_;
  highlighted = AsTyped(text, criteria.keyword);
  // If the title itself doesn't fit, the first other title that does is added, so that the user
  // sees why the group was found. A search that fits only the other title "Cephalalgia" shows
  // "Headache (Cephalalgia)".
  if (isHeading || IsFoundIn(title, criteria.letters)) return;
  const auto found = std::ranges::find_if(
      otherTitles, [&](const auto& other) { return IsFoundIn(other, criteria.letters); });
  if (found != otherTitles.end()) highlighted += " (" + AsTyped(*found, criteria.keyword) + ")";
}
void SelectionGroupData::ClearHighlight() {
  highlightedTitle_.clear();
  highlightedSubcategory_.clear();
}
std::string SelectionGroupData::GetDisplayTitle() const {
  // The highlighted title went through AsTyped when it was made, so only the plain one still has
  // to.
  return WithCautions(highlightedTitle_.empty() ? AsTyped(title) : highlightedTitle_);
}
std::string SelectionGroupData::GetDisplaySubcategory() const {
  return highlightedSubcategory_.empty() ? AsTyped(subcategory) : highlightedSubcategory_;
}

std::string SelectionGroupData::GetFullBulletPointString() const {
  const auto* body = SelectionManager::Instance();
  Texts entries;
  for (const auto& point : selection) {
    if (point.empty()) continue;
    std::string entry = Join(LocalizationManager::Get().LocalizeSelectionObject(
                                 point, {acupoints_pinyin_tone, acupoints_point_code}),
                             " ");
    // A point becomes a link only if the body is there and knows it; otherwise its name stands as
    // plain text.
    if (const auto* part =
            body ? body->GetSelectionObjectFromCompleteCleanName(point, true) : nullptr) {
      entry = "<link=\"" + part->uniqueID + "\">" + entry + "</link>";
    }
    entries.push_back(std::move(entry));
  }
  return GetBulletPointString() + (entries.empty() ? "" : "\n" + Join(entries, ", ")) +
         "\n<size=66%><i>" + AsTyped(source) + "</size></i>";
}

std::string SelectionGroupData::ToJson() const { return WriteJson(*this); }

// Empty or unreadable input is logged and gives null instead of an exception, so the caller has to
// test the result.
std::shared_ptr<SelectionGroupData> SelectionGroupData::FromJson(const std::string& json) {
  if (json.empty()) {
    Log::Error("Cannot deserialize null or empty JSON string");
    return nullptr;
  }
  try {
    auto group = std::make_shared<SelectionGroupData>();
    AddFromJson(json, *group);
    return group;
  } catch (const std::exception& error) {
    Log::Error(std::string("Error deserializing SelectionGroupData: ") + error.what());
    return nullptr;
  }
}
