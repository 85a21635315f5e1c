/*
 * Checks values that are computed from other values when asked: tagged, prefixed and joined texts,
 * step numbers and joined lists. Sources are linked by reference and read again on each GetValue,
 * so a later change shows in the next answer, except where a list has been told to keep its
 * result.
 */
#include "kit/values/getable_values.h"

#include "kit/displays/sequences.h"
#include "tests/support/kit_test.h"

namespace {

SetableGetableStringValue& AddText(const std::string& text) {
  auto& source = KitTest::Add<SetableGetableStringValue>();
  source.value = text;
  return source;
}

// Counts its reads, which shows whether a joined list asked its sources again.
struct Numbers : Component, virtual IGetableValue<std::vector<int>> {
  std::vector<int> GetValue() override {
    ++calls;
    return numbers;
  }
  std::vector<int> numbers;
  int calls = 0;
};

}  // namespace

TEST_F(KitTest, TextsAreMadeOfOtherTexts) {
  auto& color = Add<AddTagToGetableString>();
  color.tagname = "color";
  // An empty text gets no tags around it.
  EXPECT_EQ(color.GetValue(), "");
  color.getableStringValue = &AddText("one");
  EXPECT_EQ(color.GetValue(), "<color>one</color>");
  ColorAsset red;
  red.color = {1, 0, 0, 1};
  color.tageValueFromColor = &red;
  EXPECT_EQ(color.GetValue(), "<color=#FF0000FF>one</color>");
  // A written tag value wins over the color asset, which is still set.
  color.tagValue = "blue";
  EXPECT_EQ(color.GetValue(), "<color=blue>one</color>");

  auto& prefixed = Add<PrefixGetableStringWithManualValueMono>();
  prefixed.prefixValue = "No. ";
  EXPECT_EQ(prefixed.GetValue(), "No. ");
  prefixed.value = &AddText("2");
  EXPECT_EQ(prefixed.GetValue(), "No. 2");

  auto& lines = Add<CombineGetablesStringValues>();
  auto& last = AddText("three");
  lines.newLineEach = true;
  // The empty place adds no line break. Once the last source is destroyed, the break before it
  // remains.
  lines.values = {{&prefixed, {}, &AddText("two"), &last}};
  EXPECT_EQ(lines.GetValue(), "No. 2\ntwo\nthree");
  last.object->DestroyNow();
  EXPECT_EQ(lines.GetValue(), "No. 2\ntwo\n");
}

TEST_F(KitTest, StepsAreCountedForPeople) {
  auto& current = Add<CurrentStepStringGetableStringValue>();
  auto& total = Add<TotalStepsStringGetableStringValue>();
  EXPECT_EQ(current.GetValue() + total.GetValue(), "");
  auto& steps = Add<StepablePaths>();
  steps.Setup({"a", "b", "c"});
  current.stepablecontainer = &steps;
  total.stepablecontainer = &steps;
  // A new sequence is at index 0, shown as 1 unless startAtZero is set.
  EXPECT_EQ(current.GetValue() + "/" + total.GetValue(), "1/3");
  current.startAtZero = true;
  EXPECT_EQ(current.GetValue(), "0");
}

TEST_F(KitTest, AJoinedListIsKeptOnRequestOnceThereIsAny) {
  struct Joined : IGetableValueListMono<int> {};
  auto& joined = Add<Joined>();
  auto &first = Add<Numbers>(), &second = Add<Numbers>();
  joined.getableValueList = {&first, {}, &second};
  joined.cacheList = true;
  // An empty result isn't kept, so the second read asks again and keeps 1, 2, 2. The third is
  // answered from that, which leaves first.calls at 2.
  EXPECT_TRUE(joined.GetValue().empty());
  first.numbers = {1, 2};
  second.numbers = {2};
  EXPECT_EQ(joined.GetValue(), (std::vector{1, 2, 2}));
  second.numbers = {};
  EXPECT_EQ(joined.GetValue(), (std::vector{1, 2, 2}));
  EXPECT_EQ(first.calls, 2);
  joined.cacheList = false;
  EXPECT_EQ(joined.GetValue(), (std::vector{1, 2}));
}
