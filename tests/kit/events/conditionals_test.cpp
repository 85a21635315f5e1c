/*
 * Checks conditions that answer yes or no: how a list joins several answers, which children it
 * takes in, and how long a condition that says yes once remembers that. Asking such a condition
 * changes it, so the order of the calls in these tests matters.
 */
#include "kit/events/conditionals.h"

#include "engine/system/application.h"
#include "tests/support/kit_test.h"

namespace {

ConditionalBoolean& AddAnswer(bool answer, SceneObject* parent = nullptr) {
  auto& conditional = KitTest::Add<ConditionalBoolean>(parent);
  conditional.condition = answer;
  return conditional;
}

}  // namespace

TEST_F(KitTest, ListsCombineTheirAnswersAndAskAllOfThem) {
  auto& list = Add<ConditionalList>();
  auto& once = Add<OnlyOnceEachRunConditional>();
  using enum ConditionalListCondition;
  list.conditionalCheckType = AnyFalse;
  // An empty list says yes, even when it looks for a false answer.
  EXPECT_TRUE(list.GetConditionalState());
  // The empty entry is skipped. The first answer already settles AnyFalse, but the list goes on to
  // ask the last one: that is why `once` says no when asked again.
  list.conditionals = {&AddAnswer(false), {}, &once};
  EXPECT_TRUE(list.GetConditionalState());
  EXPECT_FALSE(once.GetConditionalState());

  auto& mixed = Add<ConditionalList>();
  mixed.conditionals = {&AddAnswer(true), &AddAnswer(false)};
  std::string answers;
  for (const auto check : {AllTrue, AllFalse, AnyTrue, AnyFalse}) {
    mixed.conditionalCheckType = check;
    answers += mixed.GetConditionalState() ? '1' : '0';
  }
  // One yes and one no fail both "all" checks and pass both "any" checks, in the order of the
  // loop.
  EXPECT_EQ(answers, "0011");
}

TEST_F(KitTest, ChildrenThatWereInactiveAtFirstStayOut) {
  auto& list = Add<ConditionalList>();
  list.getFromDirectChildren = true;
  AddAnswer(true, &*list.object);
  auto& late = AddAnswer(false, &*list.object);
  late.object->SetActive(false);
  EXPECT_TRUE(list.GetConditionalState());
  // The list was first asked while this child was off. Switching it on later doesn't bring its
  // answer in.
  late.object->SetActive(true);
  EXPECT_TRUE(list.GetConditionalState());
}

TEST_F(KitTest, OnceInEachVersionIsOnceForAllWhoShareTheKey) {
  auto &first = Add<ConditionalOnlyRunOnceEachVersion>(),
       &second = Add<ConditionalOnlyRunOnceEachVersion>();
  // Neither gets a key of its own, so they share one, and the yes of the first uses up that of the
  // second.
  first.rerunOnNextVersion = second.rerunOnNextVersion = true;
  EXPECT_TRUE(first.GetConditionalState());
  EXPECT_FALSE(second.GetConditionalState());
  // Any other version text counts as a new version, and the same condition says yes again.
  application.version += "1";
  EXPECT_TRUE(second.GetConditionalState());
  ResetSystem();
}
