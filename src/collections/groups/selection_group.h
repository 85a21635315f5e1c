#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "body/selection/selection_reference.h"
#include "interface/tables/table_data.h"
#include "utilities/data/random.h"

inline std::function<bool(const std::string& point)> isAvoidedInPregnancy =  // point groups plug in
    [](const auto&) { return false; };

// A named group of points: all that have one function or indication, a combination, or a group of
// the user's own. It is shown as a table with one column of links. Its texts are plain; what it
// hands out for labels shows them as typed.
class SelectionGroupData : public virtual ITableData<SelectionGroupData>,
                           public virtual ISearchable,
                           public virtual ISearchableCategories,
                           public virtual IIDable {
 public:
  using Names = std::vector<std::string>;

  std::string category, subcategory, title, description, source;
  Names selection;  // the points' complete clean names
  std::string id = Random::Id();
  RECORD(SelectionGroupData, category, subcategory, title, description, source, selection, id)
  bool isCombination = true;  // else any one of the points serves, as for a function
  std::string caution;        // of a shipped one, stands below its title
  Names otherTitles;          // of a shipped one: searches find them, too, and then show them

  SelectionGroupData() = default;
  explicit SelectionGroupData(Names points) : selection(std::move(points)) {}
  SelectionGroupData(const std::string& name, Names points, const std::string& origin)
      : title(name), source(origin), selection(std::move(points)) {}
  SelectionGroupData(const std::string& name, const std::string& about, Names points,
                     const std::string& origin)
      : SelectionGroupData(name, std::move(points), origin) {
    description = about;
  }
  SelectionGroupData(const std::string& lesserCategory, const std::string& name,
                     const std::string& about, Names points, const std::string& origin)
      : SelectionGroupData(name, about, std::move(points), origin) {
    subcategory = lesserCategory;
  }
  SelectionGroupData(const std::string& mainCategory, const std::string& lesserCategory,
                     const std::string& name, const std::string& about, Names points,
                     const std::string& origin)
      : SelectionGroupData(lesserCategory, name, about, std::move(points), origin) {
    category = mainCategory;
  }
  // Another group with the same content; a clone is the same group.
  SelectionGroupData(const SelectionGroupData& copy) { Copy(copy); }
  SelectionGroupData& operator=(const SelectionGroupData&) = delete;
  std::shared_ptr<SelectionGroupData> Clone() const;
  void Copy(const SelectionGroupData& copy);  // all but the id

  std::string GetID() const override { return id; }
  void TakeCautionFromTitle();  // "Chest pain (emergency if new)"; searches pass over it
  void SetRandomID() { id = Random::Id(); }
  int CompareTo(const SelectionGroupData* other) const;  // by title; below 0 if it comes first
  bool operator<(const SelectionGroupData& other) const { return CompareTo(&other) < 0; }

  SelectionObjectReferences GetSelectionObjectReferences() const;

  SelectionGroupData& GetTableData() override { return *this; }
  std::vector<Texts> GetColumns() override;
  std::vector<Texts> GetRows() override { return {selection}; }
  Texts GetHeaders() override { return {}; }
  std::string GetTitle() override { return WithCautions(AsTyped(title)); }
  std::string GetDescription() override { return AsTyped(description); }
  std::string GetSource() override { return AsTyped(source); }
  void CreateCachedColumnData();  // after a change of the points
  void ResetColumnCache() { cachedColumns_.clear(); }

  // By its titles or, as a heading, by its subcategory.
  bool IsMatch(const SearchCriteria& criteria) override;
  void HighlightMatches(const SearchCriteria& criteria) override;
  void ClearHighlight() override;
  std::string GetDisplayTitle() const;
  std::string GetDisplaySubcategory() const;

  std::string GetCautions() const;  // what stands below the title, or nothing
  std::string GetBulletPointString() const { return WithCautions(AsTyped(title)); }
  std::string GetFullBulletPointString() const;  // with points and source

  std::string ToJson() const;
  static std::shared_ptr<SelectionGroupData> FromJson(const std::string& json);  // or nothing

 private:
  std::string WithCautions(const std::string& shownTitle) const;

  std::vector<Texts> cachedColumns_;
  std::string cachedFor_;  // the language and the colour of links
  std::string highlightedTitle_, highlightedSubcategory_;
};
using SelectionGroup = std::shared_ptr<SelectionGroupData>;
using SelectionGroups = SearchableCategorizedList<SelectionGroup>;
