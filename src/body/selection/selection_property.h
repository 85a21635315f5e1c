/*
 * Ties a value to parts of the body by their clean names and offers it as a searchable table with
 * one column. Parts are looked up through SelectionManager when asked for, so the property holds
 * names and no references. The type of value is settled at compile time: a string is used
 * directly, anything else must offer Value() and a localizer with a key. ToJson and FromJson go
 * through the same small record, which leaves out the ID.
 */
#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "body/selection/selection_manager.h"
#include "interface/lists/searchable_items.h"
#include "interface/tables/table_data.h"
#include "utilities/data/random.h"

// A value that belongs to some parts of the body, as a table of one column that a search can find.
template <class T>
class SelectionObjectProperty : public virtual ITableData<>,
                                public virtual IIDable,
                                public virtual ISearchable {
 public:
  // Leaves ID empty, and so does FromJson, which starts from this one; only the other constructor
  // draws a random ID.
  SelectionObjectProperty() = default;
  explicit SelectionObjectProperty(T value, std::string id = Random::Id())
      : ID(std::move(id)), propertyItem(std::move(value)) {}

  std::string ID;  // isn't stored
  T propertyItem{};
  std::vector<std::string> associatedSelectionObjects;  // clean names, each once

  std::string GetID() const override { return ID; }
  // Both sides of a point share the clean name, so adding the left and the right one gives a
  // single entry.
  void AddSelectionObject(const SelectionObject& part) {
    AddSelectionObject(part.completeCleanName);
  }
  void AddSelectionObject(const std::string& name) {
    if (!std::ranges::count(associatedSelectionObjects, name))
      associatedSelectionObjects.push_back(name);
  }
  SelectionObjects GetAssociatedSelectionObjects() const {
    return SelectionManager::Get().GetSelectionObjectsFromCompleteCleanName(
        associatedSelectionObjects, true);
  }

  // ST_36 and LI_4 give one column with "*ST_36" and "*LI_4". Without names there is no column at
  // all, rather than an empty one.
  std::vector<Texts> GetColumns() override {
    Texts column;
    for (const auto& name : associatedSelectionObjects) column.push_back("*" + name);
    return column.empty() ? std::vector<Texts>() : std::vector<Texts>{column};
  }
  std::vector<Texts> GetRows() override { return {}; }
  Texts GetHeaders() override { return {}; }
  std::string GetTitle() override {
    if constexpr (std::is_same_v<T, std::string>) {
      return propertyItem;
    } else {
      return propertyItem.Value();
    }
  }
  std::string GetDescription() override { return ""; }
  std::string GetSource() override { return ""; }

  // An empty keyword matches nothing. Only the title is searched, not the names of the parts.
  bool IsMatch(const SearchCriteria& criteria) override {
    return !criteria.keyword.empty() && SearchableText(GetTitle()).Contains(criteria.letters);
  }
  void HighlightMatches(const SearchCriteria& criteria) override {
    // The title is set anew before each highlight, so marks of the last search are gone and a
    // changed translation is taken up.
    highlightedTitle_ = GetTitle();
    highlightedTitle_.Highlight(criteria.keyword);
  }
  void ClearHighlight() override { highlightedTitle_ = {}; }
  const std::string& HighlightedTitle() const { return highlightedTitle_.Shown(); }

  // A text that translates itself is stored as its key.
  std::string ToJson() const {
    if constexpr (std::is_same_v<T, std::string>) {
      return WriteJson(Stored{propertyItem, associatedSelectionObjects}, JsonStyle::Indented);
    } else {
      // A value that isn't set is written as an empty key.
      return WriteJson(
          Stored{propertyItem ? propertyItem.typeLocalizer->key : "", associatedSelectionObjects},
          JsonStyle::Indented);
    }
  }
  static std::optional<SelectionObjectProperty> FromJson(const std::string& json) {
    // An empty text gives no property, unlike a stored one whose value is empty.
    if (json.empty()) return {};
    auto stored = ReadJson<Stored>(json);
    SelectionObjectProperty property;
    if constexpr (std::is_same_v<T, std::string>) {
      property.propertyItem = stored.propertyItem;
    } else {
      property.propertyItem = TextOfKey(stored.propertyItem);
    }
    property.associatedSelectionObjects = std::move(stored.associatedSelectionObjects);
    return property;
  }

 private:
  // Holds the value as a string for either type, so the type of the property decides whether it is
  // read as text or as a key.
  struct Stored {
    std::string propertyItem;
    std::vector<std::string> associatedSelectionObjects;
    RECORD(Stored, propertyItem, associatedSelectionObjects)
  };
  SearchableText highlightedTitle_;
};

using SelectionObjectStringProperty = SelectionObjectProperty<std::string>;
using SelectionObjectLocalizeableStringProperty = SelectionObjectProperty<LocalizeableStringValue>;
