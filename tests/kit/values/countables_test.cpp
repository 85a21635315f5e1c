/*
 * Checks that one counter drives a listener for additions, another for subtractions and a
 * condition on its value.
 */
#include "kit/values/countables.h"

#include "tests/support/kit_test.h"

TEST_F(KitTest, ACounterTellsWhatIsAddedAndWhatIsTakenAway) {
  auto& count = Add<CountableIntMono>();
  auto& added = Add<OnCountableValueAdded>();
  auto& subtracted = Add<OnCountableValueSubtracted>();
  auto& isAbove = Add<ConditionalCountable>();
  // Without a counter the condition holds.
  EXPECT_TRUE(isAbove.GetConditionalState());
  added.countableContainer = subtracted.countableContainer = isAbove.countable = &count;
  // The limit itself doesn't count as above: 2 fails, 3 passes.
  isAbove.validAboveCount = 2;
  Enable(added);
  Enable(subtracted);
  const Counter additions(added.Notify()), subtractions(subtracted.Notify());

  count.Add(2);
  EXPECT_FALSE(isAbove.GetConditionalState());
  count.Add(1);
  EXPECT_TRUE(isAbove.GetConditionalState());
  count.Subtract(5);
  EXPECT_EQ(count.GetCurrentCount(), -2);
  count.ResetNow();
  EXPECT_EQ(count.GetCurrentCount(), 0);
  // Two of three additions are heard, and the reset from -2 to 0 counts as neither kind.
  added.SetEnabled(false);
  count.Add(1);
  EXPECT_EQ(additions.count, 2);
  EXPECT_EQ(subtractions.count, 1);
}
