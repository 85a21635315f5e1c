#pragma once
#include <string>

#include "kit/interfaces.h"

struct SearchCriteria {
  std::string keyword, category;
};

// An item that a keyword can find, and that marks in its own texts what matched.
struct ISearchable : virtual Interface {
  virtual bool IsMatch(const SearchCriteria& criteria) = 0;
  virtual void HighlightMatches(const SearchCriteria& criteria) = 0;
  virtual void ClearHighlight() = 0;
};

// An item that may be the heading of those that follow it.
struct ISearchableCategories : virtual Interface {
  bool& isSubCategoryItem() { return isSubCategoryItem_; }

 private:
  bool isSubCategoryItem_ = false;
};
