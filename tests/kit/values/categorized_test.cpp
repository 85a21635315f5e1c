/*
 * Checks lists that keep values under named categories, first with plain strings, then with
 * searchable items and last with components of a scene. A Counter attached to OnDataChanged counts
 * the notifications, and Show flattens the visible list into one string, so order, empty
 * categories, null items and search marks are compared together. Most tests are one running story:
 * each step starts from the list that the step before left behind, so calls can't be reordered
 * alone.
 */
#include "kit/values/categorized.h"

#include "tests/support/kit_test.h"
#include "utilities/data/json.h"

namespace {

// An item with just what the list asks of it: a text to search, a heading flag, an id and an
// order. The mark set by a search isn't among the RECORD fields.
struct Entry : ISearchable, ISearchableCategories, IIDable {
  Entry() = default;
  Entry(std::string entryId, std::string entryText, bool isHeading = false)
      : id(std::move(entryId)), text(std::move(entryText)) {
    // The call gives back a reference, so the heading flag is set by assigning to it.
    isSubCategoryItem() = isHeading;
  }
  std::string GetID() const override { return id; }
  std::string ToString() const { return isMarked ? "*" + id : id; }
  bool IsMatch(const SearchCriteria& criteria) override {
    // The search is case-sensitive, and an empty keyword would match every entry because find
    // returns 0.
    return text.find(criteria.keyword) != std::string::npos;
  }
  void HighlightMatches(const SearchCriteria&) override { isMarked = true; }
  void ClearHighlight() override { isMarked = false; }
  friend bool operator<(const Entry& a, const Entry& b) { return a.id < b.id; }

  std::string id, text;
  bool isMarked = false;
  RECORD(Entry, id, text)
};
using EntryPointer = std::shared_ptr<Entry>;
using Entries = SearchableCategorizedList<EntryPointer>;

EntryPointer Item(const std::string& id, const std::string& text = "") {
  return std::make_shared<Entry>(id, text);
}
EntryPointer Heading(const std::string& id, const std::string& text = "") {
  return std::make_shared<Entry>(id, text, true);
}

// "Category: a b; Other: *c", marked items with a star.
template <class List>
std::string Show(const List& list) {
  std::string text;
  for (const auto& entry : list.GetAllCategoriesRaw()) {
    // The separator goes in front of every category but the first, so an empty list gives an empty
    // string and a category without items ends in its colon.
    text += (text.empty() ? "" : "; ") + entry.category + ":";
    for (const auto& item : entry.item) text += " " + (item ? item->ToString() : "-");
  }
  return text;
}

}  // namespace

TEST(Categorized, EachChangeIsToldOnceAndARefusedOneNever) {
  CategorizedString texts;
  Counter changes(texts.OnDataChanged);
  // Reads the count and sets it back to 0, so each expectation sees just the changes since the one
  // before.
  const auto changed = [&] { return std::exchange(changes.count, 0); };
  // An empty name is refused even when overwriting is allowed.
  texts.AddCategory("", "nothing", true);
  EXPECT_EQ(changed(), 0);
  texts.AddCategory("a", "one", false);
  EXPECT_EQ(changed(), 1);
  texts.AddCategory("a", "two", false);
  EXPECT_EQ(changed(), 0);
  texts.AddCategory("a", "three", true);
  EXPECT_EQ(changed(), 1);

  CategorizedString others;
  texts.Combine(others, true);
  EXPECT_EQ(changed(), 0);
  others.AddCategory("a", "other", false);
  others.AddCategory("b", "new", false);
  // The name "a" is taken and may not be overwritten, so it keeps "three" and only "b" comes over,
  // yet two notifications are expected.
  texts.Combine(others, false);
  EXPECT_EQ(changed(), 2);
  EXPECT_EQ(WriteJson(texts),
            R"({"items":[{"category":"a","item":"three"},{"category":"b","item":"new"}]})");
  // Unlike a refused add, removing an unknown name still notifies.
  texts.RemoveCategory("unknown");
  EXPECT_EQ(changed(), 1);
  texts.Clear();
  EXPECT_EQ(changed(), 1);
  EXPECT_TRUE(texts.IsEmpty());
}

TEST(Categorized, WhatIsMissingIsReportedInTheWayOfEachLookup) {
  CategorizedString texts;
  texts.AddCategory("a", "one", false);
  const LogRecorder log;
  EXPECT_EQ(texts.GetCategory(5), nullptr);
  // An index out of range logs and gives a null or default value, while an unknown name throws.
  // Names are case-sensitive, so "A" doesn't find "a".
  EXPECT_EQ(texts.GetAssociatedCategoryItem(-1), "");
  EXPECT_TRUE(log.Has("could not find index in categorizedlist: 5"));
  EXPECT_TRUE(log.Has("could not find index in categorizedlist: -1"));
  EXPECT_EQ(texts.GetAssociatedCategoryItem("a"), "one");
  try {
    texts.GetAssociatedCategoryItem("A");
    FAIL();
  } catch (const CategoryNotFoundException& failure) {
    EXPECT_STREQ(failure.what(), "could not find category: A");
  }
}

TEST(Categorized, ItemsMoveToTheEndWhenTheyAreAddedAgain) {
  Entries list;
  const Counter changes(list.OnDataChanged);
  const auto a = Item("a"), b = Item("b");
  list.AddItemToCategory("One", a, false);
  EXPECT_EQ(changes.count, 1);
  list.AddItemToCategory("One", b, false);
  list.AddItemToCategory("One", a, false);
  // Neither the repeated a nor the null gets in. The count stays at 1 because just the first call,
  // which made the category, notified.
  list.AddItemToCategory("One", nullptr, false);
  EXPECT_EQ(Show(list), "One: a b");
  list.AddItemToCategory("One", a, true);
  EXPECT_EQ(Show(list), "One: b a");
  EXPECT_EQ(changes.count, 1);

  list.AddCategory("Empty", {}, false);
  // Whole categories keep their nulls, unlike items added singly. Sorting puts nulls first, and
  // upper case before lower case, so "Zeta" comes before "alpha".
  list.AddCategory("Zeta", {nullptr, a}, false);
  list.AddCategory("alpha", {b, nullptr, a}, false);
  list.SortItems();
  list.SortCategories();
  EXPECT_EQ(Show(list), "Empty:; One: a b; Zeta: - a; alpha: - a b");
  Entries stored;
  AddFromJson(WriteJson(list), stored);
  EXPECT_EQ(Show(stored), Show(list));

  // With true, nulls go along with the item, and so do categories that hold nothing afterwards:
  // Zeta had a null and a, Empty had nothing.
  list.RemoveItemFromCategory(a, true);
  EXPECT_EQ(Show(list), "One: b; alpha: b");
  EXPECT_EQ(list.GetCategoryForID("b"), "One");
  EXPECT_EQ(list.GetItemWithID("b"), b);
  // Takes b from the first category that has it, One, which is then dropped. The next call, with
  // false, leaves alpha standing empty.
  EXPECT_TRUE(list.RemoveItemWithID("b", true));
  EXPECT_EQ(Show(list), "alpha: b");
  EXPECT_TRUE(list.RemoveItemWithID("b", false));
  EXPECT_FALSE(list.RemoveItemWithID("b", true));
  EXPECT_EQ(Show(list), "alpha:");
  EXPECT_EQ(list.GetCategoryForID("b"), std::nullopt);
}

TEST(Categorized, AnItemIsRemovedByItsOwnEntry) {
  Entries list;
  list.AddCategory("One", {Item("a"), Item("b"), Item("c")}, false);
  // The argument is the list's own slot. Were it compared again after the erase, it would hold b,
  // and b would go too.
  list.RemoveItemFromCategory(list.items[0].item[0], true);
  EXPECT_EQ(Show(list), "One: b c");
}

TEST(Categorized, AKeywordShowsWhatItFindsWithItsHeadings) {
  Entries list;
  list.AddCategory("Lung points", {Item("1", "x"), Item("2")}, false);
  list.AddCategory("Other",
                   {Item("A"), Heading("H1"), Item("B", "lung"), Item("C", "lung"), nullptr,
                    Heading("H2", "lung"), Item("D"), Item("E"), Heading("H3"), Item("F")},
                   false);
  const std::string all = Show(list);
  const Counter changes(list.OnDataChanged);

  // A match in a category's name shows all its items unmarked. Elsewhere a heading stays if an
  // item below it matches, as H1 does, and a matching heading brings its items, as H2 brings D and
  // E. A, H3 and F have neither, and the null is dropped.
  list.FilterByKeyword("lung", true, true);
  const std::string marked = "<b><color=red>Lung</color></b> points: 1 2; ";
  EXPECT_EQ(Show(list), marked + "Other: H1 *B *C *H2 D E");
  EXPECT_EQ(list.GetAllCategoriesOriginal(), (std::vector<std::string>{"Lung points", "Other"}));
  EXPECT_EQ(list.GetCategoryCount(), 2);
  EXPECT_EQ(changes.count, 1);
  // Each search starts from the full list, not from the last result, and notifies once: five
  // calls, five changes.
  list.FilterByKeyword("lung", false, false);
  EXPECT_EQ(Show(list), "Other: H1 *B *C");
  EXPECT_THROW(list.GetAssociatedCategoryItem("Lung points"), CategoryNotFoundException);
  list.FilterByKeyword("nowhere", true, true);
  EXPECT_EQ(Show(list), "");

  list.FilterByKeyword("lung", true, true);
  list.FilterByKeyword("", true, true);
  EXPECT_EQ(Show(list), all);
  EXPECT_EQ(changes.count, 5);
}

TEST_F(KitTest, EntriesOfASceneAnswerWithTheFirstThatIsSet) {
  struct Members : CategorizedMono<Ref<Component>> {};
  auto &members = Add<Members>(), &other = Add<Members>();
  // Filled directly, so that "a" can occur twice. Its first entry is empty, so the lookup goes on
  // to the second, and RemoveCategory later takes both.
  members.items = {{"a", {}}, {"b", {}}, {"a", &other}};
  EXPECT_EQ(members.GetAllCategories(), (std::vector<std::string>{"a", "b"}));
  EXPECT_EQ(members.GetAssociatedCategoryItem("a").Get(), &other);
  EXPECT_FALSE(members.GetAssociatedCategoryItem("b"));
  members.AddCategory("b", &members, true);
  EXPECT_EQ(members.GetAssociatedCategoryItem("b").Get(), &members);
  members.RemoveCategory("a");
  EXPECT_EQ(members.GetAllCategoryItems().size(), 1u);
}
