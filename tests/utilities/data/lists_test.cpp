/*
 * Exercises the list helpers on small lists whose results can be checked by eye: what counts as
 * empty, what gets removed, where a moved entry lands and which indexes are valid. The helpers for
 * removing, moving and shuffling change the list they are given, so the tests look at that list
 * afterwards.
 */
#include "utilities/data/lists.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <optional>

#include "engine/core/object.h"

using testing::ElementsAre;
using Texts = std::vector<std::string>;

TEST(ListExtensions, SingleValuesAreEmptyByTheirKind) {
  using ListExtensions::isNullOrEmpty;
  auto target = std::make_shared<Object>();
  const Ref<Object> reference(target.get());
  EXPECT_FALSE(isNullOrEmpty(reference));
  // The shared pointer still owns the object here. Being marked dead is enough to make the
  // reference count as empty.
  target->MarkDead();
  EXPECT_TRUE(isNullOrEmpty(reference));
  EXPECT_TRUE(isNullOrEmpty(std::string()) && isNullOrEmpty(0) && isNullOrEmpty(false));
  // Only the outer value is judged: a blank is a character, and a list holding one empty text has
  // an entry.
  EXPECT_FALSE(isNullOrEmpty(std::string(" ")) || isNullOrEmpty(1) || isNullOrEmpty(Texts{""}));
  EXPECT_TRUE(isNullOrEmpty(Texts{}) && isNullOrEmpty(std::optional<int>()));
}

TEST(ListExtensions, TrimAndRemoveDifferInWhatTheyTake) {
  Texts texts{"", "a", "", "b", ""};
  // RemoveEmptyIndexes drops entries without a value, such as nullopt, but keeps empty texts and
  // zeros. Trim drops empty texts at both ends and leaves those in between.
  ListExtensions::RemoveEmptyIndexes(texts);
  EXPECT_EQ(texts.size(), 5u);
  ListExtensions::Trim(texts);
  EXPECT_THAT(texts, ElementsAre("a", "", "b"));
  Texts nothing{"", ""};
  ListExtensions::Trim(nothing);
  EXPECT_TRUE(nothing.empty());
  std::vector<std::optional<int>> numbers{0, std::nullopt, 1};
  ListExtensions::RemoveEmptyIndexes(numbers);
  EXPECT_THAT(numbers, ElementsAre(0, 1));
}

TEST(ListExtensions, MovePutsAnEntryInFrontOfAnother) {
  const struct {
    int from, to;
    // The target index refers to the list before the move. From 1 to 3 puts b in front of d,
    // giving "acbde". Index 5, one past the end, appends, and moving an entry in front of its
    // successor changes nothing.
    const char* expected;
  } cases[] = {{1, 3, "acbde"}, {3, 1, "adbce"}, {1, 5, "acdeb"}, {2, 2, "abcde"}, {2, 3, "abcde"}};
  for (const auto& [from, to, expected] : cases) {
    std::vector<char> list{'a', 'b', 'c', 'd', 'e'};
    ListExtensions::Move(list, from, to);
    EXPECT_EQ(std::string(list.begin(), list.end()), expected);
    EXPECT_THROW(ListExtensions::Move(list, 5, 0), std::out_of_range);
    EXPECT_THROW(ListExtensions::Move(list, 0, 6), std::out_of_range);
  }
}

TEST(ListExtensions, TellsAboutItsTexts) {
  EXPECT_FALSE(ListExtensions::ContainsText({"  ", ""}));
  EXPECT_TRUE(ListExtensions::ContainsText({"  ", " x "}));
  EXPECT_TRUE(ListExtensions::ContainsDoubles(Texts{"a", "b", "a"}));
  EXPECT_FALSE(ListExtensions::ContainsDoubles(Texts{"a", "b"}));
  EXPECT_EQ(ListExtensions::AsString(std::vector{1, 2}), "\n1\n2");
  EXPECT_FALSE(ListExtensions::IsIndexWithinBounds(Texts{"a"}, 1));
  // A negative index must be refused, not turned into a huge unsigned one.
  EXPECT_FALSE(ListExtensions::IsIndexWithinBounds(Texts{"a"}, -1));
}

TEST(ListUtilities, ShuffleKeepsEveryEntryAndTracksOne) {
  std::vector<int> list(50);
  // Values equal their indexes, so the entry that started at index 7 can be recognised by its
  // value.
  for (int i = 0; i < 50; ++i) list[static_cast<size_t>(i)] = i;
  const auto before = list;
  const int place = ListUtilities::ShuffleReturnNewIndexPosition(list, 7);
  EXPECT_EQ(list[static_cast<size_t>(place)], 7);
  EXPECT_NE(list, before);
  EXPECT_THAT(list, testing::UnorderedElementsAreArray(before));
  std::vector<int> one{1};
  // An index outside the list is handed back unchanged.
  EXPECT_EQ(ListUtilities::ShuffleReturnNewIndexPosition(one, 9), 9);
}
