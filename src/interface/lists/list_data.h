#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "kit/values/categorized.h"

// An item that its row can switch on and off.
struct IToggleable : virtual Interface {
  virtual void SetToggleState(bool stateToSet) = 0;
  virtual bool GetCurrentToggleState() = 0;
};

// What a list shows. T points to records, as in std::shared_ptr<SearchableString>.
template <class T>
class ListData {
 public:
  using List = std::vector<T>;
  explicit ListData(List list) : ListData(std::make_shared<List>(std::move(list))) {}
  // Shares the list of its owner, with all later changes.
  explicit ListData(std::shared_ptr<const List> list) : data_(std::move(list)) {}
  virtual ~ListData() = default;

  virtual int GetListCount() const { return data_ ? static_cast<int>(data_->size()) : 0; }
  virtual T GetListItem(int index) const { return data_->at(static_cast<size_t>(index)); }

  Event<> OnDataChanged;

 protected:
  void DataChanged() { OnDataChanged(); }

  std::shared_ptr<const List> data_;
};

// Can show only what a keyword finds, with the matches marked. The items are ISearchable; those
// that are headings (ISearchableCategories) are shown with what is found below them.
template <class T>
class SearchableListData : public ListData<T> {
 public:
  explicit SearchableListData(std::vector<T> list, bool includeCategoriesInSearch = false)
      : ListData<T>(std::move(list)), includeCategoriesInSearch_(includeCategoriesInSearch) {}
  explicit SearchableListData(std::shared_ptr<const std::vector<T>> list,
                              bool includeCategoriesInSearch = false)
      : ListData<T>(std::move(list)), includeCategoriesInSearch_(includeCategoriesInSearch) {}

  std::string keyword;  // empty: everything is shown

  int GetListCount() const override {
    return IsFiltered() ? static_cast<int>(filteredData_->size()) : ListData<T>::GetListCount();
  }
  T GetListItem(int index) const override {
    return IsFiltered() ? filteredData_->at(static_cast<size_t>(index))
                        : ListData<T>::GetListItem(index);
  }
  virtual void FilterByKeyword(const std::string& filterKeywordToSet) {
    Log::Debug("filter by keyword: " + filterKeywordToSet);
    if (ListData<T>::GetListCount() == 0) return Log::Info("no data to filter");
    keyword = KeywordIn(filterKeywordToSet);
    if (keyword.empty()) {
      CleanList();
    } else {
      const SearchCriteria criteria{keyword, ""};
      std::map<int, std::vector<T>> found;
      for (const T& item : FindMatches(*this->data_, criteria, includeCategoriesInSearch_)) {
        found[item->FoundPlace(criteria)].push_back(item);
      }
      filteredData_.emplace();
      for (const auto& [place, items] : found) {
        std::ranges::copy(items, std::back_inserter(*filteredData_));
      }
    }
    this->DataChanged();
  }
  // Forgets what was found and its marks; the keyword stays.
  void CleanList() {
    if (filteredData_) {
      for (const T& item : *filteredData_) item->ClearHighlight();
    }
    filteredData_.reset();
  }

 private:
  bool IsFiltered() const { return !keyword.empty() && filteredData_; }

  std::optional<std::vector<T>> filteredData_;
  bool includeCategoriesInSearch_;
};
