#pragma once
#include <string>
#include <utility>
#include <vector>

#include "kit/core/interfaces.h"
#include "utilities/text/plain_letters.h"

struct SearchCriteria {
  std::string keyword, category;
  PlainLetters letters{keyword}, lettersWithAccents{keyword, PlainLetters::Accents::Kept};
};

// Blanks and punctuation alone are no keyword: everything stays in sight.
inline std::string KeywordIn(const std::string& typed) {
  return PlainLetters(typed).Count() > 0 ? typed : "";
}

// An item that a keyword can find, and that marks in its own texts what matched.
struct ISearchable : virtual Interface {
  virtual bool IsMatch(const SearchCriteria& criteria) = 0;
  virtual void HighlightMatches(const SearchCriteria& criteria) = 0;
  virtual void ClearHighlight() = 0;
  // Of what was found, the lowest stands first in a list without headings.
  virtual int FoundPlace(const SearchCriteria&) { return 0; }
};

// An item that may be the heading of those that follow it.
struct ISearchableCategories : virtual Interface {
  bool& isSubCategoryItem() { return isSubCategoryItem_; }

 private:
  bool isSubCategoryItem_ = false;
};

// What a keyword finds in a list, with the matches marked. A heading is shown with what is found
// below it; if headings may match, too, one that does brings all that it stands for. T points to
// records that are ISearchable.
template <class T>
std::vector<T> FindMatches(const std::vector<T>& items, const SearchCriteria& criteria,
                           bool headingsMatch) {
  std::vector<T> found;
  T heading{};  // of the present items, until it is shown
  bool headingMatched = false;
  for (const T& item : items) {
    if (!item) continue;
    item->ClearHighlight();
    auto* category = dynamic_cast<ISearchableCategories*>(&*item);
    const bool isHeading = category && category->isSubCategoryItem();
    const bool matches = (headingsMatch || !isHeading) && item->IsMatch(criteria);
    if (matches) item->HighlightMatches(criteria);
    if (isHeading) {
      headingMatched = matches;
      heading = matches ? T{} : item;
    }
    if (!matches && (isHeading || !headingMatched)) continue;
    if (heading) found.push_back(std::exchange(heading, {}));
    found.push_back(item);
  }
  return found;
}
