/*
 * Keeps named categories with their items, as a scene component (CategorizedMono) or as a record
 * that can be stored (Categorized and what derives from it). Both change their entries through the
 * functions in the namespace categorized, which hold the rules for names, unset items and
 * overwriting. From Categorized on, reading goes through the virtual GetAllCategoriesRaw and
 * changes go to items, so a derived list can show a filtered view without touching the data. The
 * derived lists add several items per category, lookup by ID and search, in that order.
 */
#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "kit/values/searchable.h"
#include "utilities/data/exceptions.h"
#include "utilities/data/lists.h"
#include "utilities/data/record.h"
#include "utilities/text/plain_letters.h"
#include "utilities/text/rich_text.h"

// Items by category, in the order in which the categories came. Records that several lists share
// are items of the type std::shared_ptr<Record>. Names are compared exactly.

template <class T>
struct ICategorized : virtual Interface {
  virtual std::vector<std::string> GetAllCategories() const = 0;
  // For an unknown category the implementations differ: CategorizedMono gives an empty T,
  // Categorized throws.
  virtual T GetAssociatedCategoryItem(const std::string& category) const = 0;
  virtual std::vector<T> GetAllCategoryItems() const = 0;
  // Without overwrite, a category that exists keeps its item.
  virtual void AddCategory(const std::string& categoryName, T item, bool overwrite) = 0;
  virtual void RemoveCategory(const std::string& categoryName) = 0;
};
struct ICategorizedUrls : virtual ICategorized<std::string> {};
struct IGotCategorizedUrls : virtual Interface {
  virtual ICategorizedUrls* GetCategorizedUrls() = 0;
};
struct IIDable : virtual Interface {
  virtual std::string GetID() const = 0;
};
template <class T>
using ICategorizedContainer = Ref<ICategorized<T>>;
using ICategorizedUrlsContainer = Ref<ICategorizedUrls>;
using IGotCategorizedUrlsContainer = Ref<IGotCategorizedUrls>;

template <class T>
struct ICategorizedItem : virtual Interface {
  // Both give references, so a caller can rename the entry or replace its item in place.
  virtual std::string& categoryName() = 0;
  virtual T& categoryItem() = 0;
};
template <class T>
struct CategorizedItem : virtual ICategorizedItem<T> {
  // Has to be spelled out, because the constructor below would otherwise suppress it.
  CategorizedItem() = default;
  CategorizedItem(std::string name, T data) : category(std::move(name)), item(std::move(data)) {}
  std::string& categoryName() override { return category; }
  T& categoryItem() override { return item; }

  std::string category;
  T item{};
  AUTHORED_RECORD(CategorizedItem, category, item)
};
template <class T>
using CategorizedItems = std::vector<CategorizedItem<T>>;

namespace categorized {

// Gives the first entry of that name, or end(). It takes constant and changeable lists alike.
template <class T>
auto Find(T& items, const std::string& name) {
  return std::ranges::find_if(items, [&](const auto& entry) { return entry.category == name; });
}
// Whether anything changed.
template <class T>
bool Add(CategorizedItems<T>& items, const std::string& name, T item, bool overwrite) {
  if (name.empty()) {
    Log::Debug("cannot add empty category");
    return false;
  }
  if (GenericUtilities::IsAbsent(item)) {
    Log::Error("cannot add empty item");
    return false;
  }
  const auto found = Find(items, name);
  if (found != items.end() && !overwrite) return false;
  if (found == items.end()) {
    items.emplace_back(name, std::move(item));
  } else {
    // Replaced in place, so the category keeps its position. If the name occurs twice, only the
    // first entry changes.
    found->item = std::move(item);
  }
  return true;
}
template <class T>
void Remove(CategorizedItems<T>& items, std::string name) {  // a copy: it may stand in the list
  // All entries of that name go; with none there, nothing happens.
  std::erase_if(items, [&](const auto& entry) { return entry.category == name; });
}
template <class T>
std::vector<T> ItemsOf(const CategorizedItems<T>& items) {
  // Unset items are included, so the result lines up with the entries by index.
  std::vector<T> all;
  for (const auto& entry : items) all.push_back(entry.item);
  return all;
}
template <class T>
std::string Show(const T& item) {
  // Checked first, so that an unset pointer is not followed below.
  if (GenericUtilities::IsAbsent(item)) return "";
  // An item that has a text of its own uses it; otherwise what it points to is tried, and a type
  // with neither shows as nothing.
  if constexpr (requires { TextOf(item); }) {
    return TextOf(item);
  } else if constexpr (requires { TextOf(*item); }) {
    return TextOf(*item);
  } else {
    return "";
  }
}

}  // namespace categorized

// One category with items of its own, outside of any list.
template <class T>
struct CategorizedListItem {
  std::string category;
  std::vector<T> childData;

  int ChildCount() const { return static_cast<int>(childData.size()); }
  void AddChild(T data) { childData.push_back(std::move(data)); }
  // With two children, the indices -1 and 2 both give an empty T.
  T GetChild(int index) const {  // or nothing
    const bool isThere = ListExtensions::IsIndexWithinBounds(childData, index);
    return isThere ? childData[static_cast<size_t>(index)] : T{};
  }
};

// The entries of a scene, named in its data. It tells nobody of changes.
template <class T>
class CategorizedMono : public Component, public virtual ICategorized<T> {
 public:
  FIELDS(Component, items)
  CategorizedItems<T> items;

  std::vector<std::string> GetAllCategories() const override {  // each once
    // Scene data may name a category more than once: A, B, A gives A, B.
    std::vector<std::string> names;
    for (const auto& entry : items) {
      if (std::ranges::find(names, entry.category) == names.end()) names.push_back(entry.category);
    }
    return names;
  }
  // The first one of this name that is set, or nothing.
  T GetAssociatedCategoryItem(const std::string& category) const override {
    for (const auto& entry : items) {
      if (entry.category == category && !GenericUtilities::IsAbsent(entry.item)) return entry.item;
    }
    return {};
  }
  // One for each entry, repeated categories included, so this can be longer than GetAllCategories
  // and must not be matched with it by index.
  std::vector<T> GetAllCategoryItems() const override { return categorized::ItemsOf(items); }
  void AddCategory(const std::string& categoryName, T item, bool overwrite) final {
    categorized::Add(items, categoryName, std::move(item), overwrite);
  }
  void RemoveCategory(const std::string& categoryName) final {
    categorized::Remove(items, categoryName);
  }
};

// One item for each category. It can be stored as JSON.
template <class T>
class Categorized : public virtual ICategorized<T> {
 public:
  // Open to direct changes, but these raise no event; AddCategory, RemoveCategory and Clear do it
  // themselves.
  CategorizedItems<T> items;
  RECORD(Categorized, items)

  Event<> OnDataChanged;

  // What is shown: all reading below goes through it.
  virtual const CategorizedItems<T>& GetAllCategoriesRaw() const { return items; }
  int GetCategoryCount() const { return static_cast<int>(GetAllCategoriesRaw().size()); }
  std::vector<std::string> GetAllCategories() const override {
    return NamesOf(GetAllCategoriesRaw());
  }
  std::vector<T> GetAllCategoryItems() const override {
    return categorized::ItemsOf(GetAllCategoriesRaw());
  }
  const CategorizedItem<T>* GetCategory(int index) const {  // nothing outside of the list
    const auto& shown = GetAllCategoriesRaw();
    if (ListExtensions::IsIndexWithinBounds(shown, index)) {
      // Points into the list, so it holds only until entries are added or removed or the view
      // changes.
      return &shown[static_cast<size_t>(index)];
    }
    Log::Error("could not find index in categorizedlist: " + std::to_string(index));
    return nullptr;
  }
  T GetAssociatedCategoryItem(int itemIndex) const {
    const auto* entry = GetCategory(itemIndex);
    // An index outside of the list is logged and gives an empty T, whereas an unknown name throws
    // below.
    return entry ? entry->item : T{};
  }
  // Throws CategoryNotFoundException.
  T GetAssociatedCategoryItem(const std::string& category) const override {
    const auto& shown = GetAllCategoriesRaw();
    const auto found = categorized::Find(shown, category);
    if (found != shown.end()) return found->item;
    throw CategoryNotFoundException("could not find category: " + category);
  }

  // Everything else is about its own entries, whatever is shown.
  bool IsEmpty() const { return items.empty(); }
  void AddCategory(const std::string& categoryName, T item, bool overwrite) final {
    // An addition that is refused, or an existing category without overwrite, tells nobody.
    if (categorized::Add(items, categoryName, std::move(item), overwrite)) DataChanged();
  }
  void RemoveCategory(const std::string& categoryName) final {
    categorized::Remove(items, categoryName);
    // Told even if there was no such category.
    DataChanged();
  }
  void Clear() {
    items.clear();
    DataChanged();
  }
  void Combine(const Categorized& combineWith, bool overwriteConflictingCategories) {
    if (combineWith.IsEmpty()) return;
    // The loop runs over a copy, since combineWith may be this very object, and handlers of the
    // event may change it meanwhile.
    for (const auto& entry : CategorizedItems<T>(combineWith.items)) {
      // Entries are taken whole: in a CategorizedList, overwriting replaces all items of a
      // category and does not merge the two lists.
      AddCategory(entry.category, entry.item, overwriteConflictingCategories);
    }
    // Comes on top of the event for each addition, so two new categories make three events.
    DataChanged();
  }
  void Log() const {
    if (IsEmpty()) return ::Log::Info("categorized items are Null or Empty");
    std::string text = "Categorized items log:\n";
    for (const auto& entry : items) text += ShowEntry(entry);
    ::Log::Info(text);
  }

 protected:
  static std::vector<std::string> NamesOf(const CategorizedItems<T>& entries) {
    std::vector<std::string> names;
    for (const auto& entry : entries) names.push_back(entry.category);
    return names;
  }
  void DataChanged() { OnDataChanged(); }

 private:
  // Derived lists change how one entry is written here, while Log keeps the loop.
  virtual std::string ShowEntry(const CategorizedItem<T>& entry) const {
    return "category: " + entry.category + "\nitem: " + categorized::Show(entry.item) + "\n";
  }
};

class CategorizedString : public Categorized<std::string> {};
class CategorizedText : public Categorized<std::string> {
 public:
  using categorizedTextItem = CategorizedItem<std::string>;
};

// Several items for each category.
template <class T>
class CategorizedList : public Categorized<std::vector<T>> {
 public:
  using Categorized<std::vector<T>>::items;

  std::vector<T> GetAllItems() const {
    std::vector<T> all;
    // Reads the list's own entries, so a filter that is on makes no difference.
    for (const auto& entry : items) all.insert(all.end(), entry.item.begin(), entry.item.end());
    return all;
  }
  // Throws std::out_of_range.
  std::vector<T>& GetCategorizedListItem(int index) {
    // A negative index turns into a huge one by the cast, so at() throws for it, too. Changes
    // through the reference raise no event.
    return items.at(static_cast<size_t>(index)).item;
  }

  // An item that is there already goes to the end if it may be overwritten, else it stays. It is
  // told only if the category is new.
  void AddItemToCategory(const std::string& categoryName, T item, bool overwrite) {
    if (categoryName.empty()) return Log::Debug("Cannot add item to an empty category");
    if (GenericUtilities::IsAbsent(item)) return Log::Error("Cannot add an empty item");
    if (categorized::Find(items, categoryName) == items.end()) {
      this->AddCategory(categoryName, {}, false);
    }
    // Looked up again after the addition, since a growing vector moves its entries and makes older
    // iterators invalid.
    const auto category = categorized::Find(items, categoryName);
    if (category == items.end()) return Log::Error("Invalid category index");
    auto& list = category->item;
    // Compared with ==, which for shared pointers means the same record, not equal contents.
    const auto found = std::ranges::find(list, item);
    if (found != list.end()) {
      if (!overwrite) {
        return Log::Debug("List already contains the item. Chosen not to overwrite, nothing done.");
      }
      // Adding a to a, b, c thus gives b, c, a.
      list.erase(found);
    }
    list.push_back(std::move(item));
  }
  // From all categories. Unset items go with it.
  // The item is a copy, since the caller's may be one of those that move in the list.
  void RemoveItemFromCategory(const T item, bool removeCategoryIfEmpty) {
    // The names are copied because removing a category shifts the entries, which would break a
    // loop over the list itself.
    const auto names = this->NamesOf(items);
    for (auto name = names.rbegin(); name != names.rend(); ++name) {
      const auto category = categorized::Find(items, *name);
      // Gone already if the name occurred twice, or if a handler of the event removed it.
      if (category == items.end()) continue;
      std::erase_if(category->item, [&](const T& entry) {
        return GenericUtilities::IsAbsent(entry) || entry == item;
      });
      // This also takes a category that was empty before. Without such a removal, no event comes.
      if (category->item.empty() && removeCategoryIfEmpty) this->RemoveCategory(*name);
    }
  }

  void SortCategories() {
    // Names are compared by character code, so Zebra comes before apple. Entries of equal names
    // keep their order, and nobody is told.
    std::ranges::stable_sort(items,
                             [](const auto& a, const auto& b) { return a.category < b.category; });
  }
  void SortItems() {  // by the items' own order, unset ones first
    for (auto& entry : items) std::ranges::stable_sort(entry.item, IsBefore);
  }

 private:
  static bool IsBefore(const T& a, const T& b) {
    using GenericUtilities::IsAbsent;
    // Two unset items count as equal. Calling either one smaller would break the strict order that
    // the sort relies on.
    if (IsAbsent(a) || IsAbsent(b)) return IsAbsent(a) && !IsAbsent(b);
    // Pointers are compared by what they point to; by address, the order would change from run to
    // run.
    if constexpr (requires { *a; }) {
      return *a < *b;
    } else {
      return a < b;
    }
  }
  std::string ShowEntry(const CategorizedItem<std::vector<T>>& entry) const override {
    std::string text = std::string(34, '-') + "\nCategory: " + entry.category + "\n";
    for (const T& item : entry.item) text += "  -item: " + categorized::Show(item) + "\n";
    return text;
  }
};

// T points to records that are IIDable.
template <class T>
class IDableCategorizedList : public CategorizedList<T> {
 public:
  using CategorizedList<T>::items;

  bool RemoveItemWithID(const std::string& id, bool removeCategoryIfEmpty) {  // the first one
    for (auto& entry : items) {
      const auto found = Find(entry.item, id);
      if (found == entry.item.end()) continue;
      entry.item.erase(found);
      // The removal destroys or moves what entry refers to, so the loop must not go on after it.
      if (removeCategoryIfEmpty && entry.item.empty()) this->RemoveCategory(entry.category);
      return true;
    }
    return false;
  }
  // An ID counts as present in whichever category it stands: a record filed here under A is not
  // added again under B. Records are shared with the other list, not copied, and of two new ones
  // with the same ID the first is taken.
  void AddMissing(const IDableCategorizedList& others) {
    for (const auto& entry : others.items) {
      for (const T& item : entry.item) {
        if (item && !GetItemWithID(item->GetID())) {
          this->AddItemToCategory(entry.category, item, true);
        }
      }
    }
  }
  T GetItemWithID(const std::string& id) const {
    for (const auto& entry : items) {
      const auto found = Find(entry.item, id);
      if (found != entry.item.end()) return *found;
    }
    // An empty T if no item has the ID.
    return {};
  }
  std::optional<std::string> GetCategoryForID(const std::string& id) const {
    for (const auto& entry : items) {
      if (Find(entry.item, id) != entry.item.end()) return entry.category;
    }
    // No value at all, which differs from a category whose name is empty.
    return {};
  }

 private:
  static auto Find(auto& list, const std::string& id) {
    // Unset items are passed over, so they can stay in the list without being asked for an ID.
    return std::ranges::find_if(list, [&](const T& item) { return item && item->GetID() == id; });
  }
};

// Can show only what a keyword finds, with the matches marked. The items are ISearchable; those
// that are headings (ISearchableCategories) are shown with what is found below them. After a change
// of the data somebody has to filter it again.
template <class T>
class SearchableCategorizedList : public IDableCategorizedList<T> {
 public:
  using List = CategorizedItems<std::vector<T>>;
  using IDableCategorizedList<T>::items;

  const List& GetAllCategoriesRaw() const override {
    // A filter that found nothing gives an empty list here, while no filter or an empty keyword
    // gives all entries.
    return filtered_ && !keyword_.empty() ? filtered_->items : items;
  }
  // While a filter is on, GetAllCategories gives the found names with their marks; these are the
  // plain ones.
  std::vector<std::string> GetAllCategoriesOriginal() const { return this->NamesOf(items); }

  // Headings inside of categories can match, too, if secundairy ones are included. What matches
  // brings all that it stands for.
  void FilterByKeyword(const std::string& typed, bool includeMainCategories,
                       bool includeSecundairyCategories) {
    const std::string keyword = KeywordIn(typed);
    // Starts from an empty result, so nothing that a former keyword found is carried over.
    filtered_.emplace();
    keyword_ = keyword;
    if (items.empty()) return;
    // By now the filter is set and its keyword empty, so the clearing walks over all of the list's
    // own items and not just the found ones.
    if (keyword.empty()) return ClearFilteredCategorizedList();
    const SearchCriteria criteria{keyword, ""};
    for (const auto& name : GetAllCategoriesOriginal()) {
      // Used without a check, as the name was just read from the same list. The reference stays
      // good because the additions below go to filtered_.
      const auto& list = categorized::Find(items, name)->item;
      if (includeMainCategories && IsFoundIn(name, criteria.letters)) {
        // The marked name becomes the category name in the result, so a lookup by the plain name
        // throws while the filter shows it.
        const auto marked = StringUtilities::WrapWithTagsPreservingCase(
            name, keyword, "<b><color=red>", "</color></b>");
        for (const T& item : list) {
          // Old marks go first, so that those of a former keyword neither stay nor get in the way
          // of the match. An item that doesn't match is still listed, unmarked, as its category
          // was found.
          if (item) item->ClearHighlight();
          if (item && item->IsMatch(criteria)) item->HighlightMatches(criteria);
          filtered_->AddItemToCategory(marked, item, true);
        }
      } else {
        for (const T& item : FindMatches(list, criteria, includeSecundairyCategories)) {
          // The category comes into being with its first item, so one without matches is absent
          // from the result.
          filtered_->AddItemToCategory(name, item, true);
        }
      }
    }
    // The additions above raised the event of filtered_, not this one, so listeners here hear of
    // the filter once, when it is complete.
    this->DataChanged();
  }
  void ClearFilteredCategorizedList() {
    if (filtered_) {
      // With a keyword set these are the found items, the ones that the filter marked.
      for (const auto& entry : GetAllCategoriesRaw()) {
        for (const T& item : entry.item) {
          if (item) item->ClearHighlight();
        }
      }
    }
    // Dropped before the event, so that listeners already read the full list. The keyword may
    // stay, as it has no effect without a result.
    filtered_.reset();
    this->DataChanged();
  }

 private:
  // Its items point to the same records as the list's own, so marks made for the filtered view are
  // in both until they are cleared.
  std::optional<CategorizedList<T>> filtered_;
  std::string keyword_;
};
