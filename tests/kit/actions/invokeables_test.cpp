/*
 * Checks components that pass an invocation on: one behind a condition, one to a list of targets
 * and one that hands over a value. The fake targets append to a shared string, which CallsOf
 * empties before it invokes, so its result is the trace of that single call.
 */
#include "kit/actions/invokeables.h"

#include "kit/events/conditionals.h"
#include "tests/support/kit_test.h"

namespace {

std::string calls;

struct Letter : Component, virtual IInvokeable {
  void InvokeNow() override { calls += letter; }
  char letter = '?';
};
struct TextGetter : Component, virtual IGetableValue<std::string> {
  std::string GetValue() override { return text; }
  std::string text;
};
struct TextSetup : Component, virtual ISetupable<std::string> {
  void Setup(std::string text) override { calls += text; }
};

struct InvokeablesTest : KitTest {
  static Letter& AddLetter(char letter) {
    auto& added = Add<Letter>();
    added.letter = letter;
    return added;
  }
  static std::string CallsOf(IInvokeable& invokeable) {
    calls = "";
    invokeable.InvokeNow();
    return calls;
  }
};

}  // namespace

TEST_F(InvokeablesTest, AConditionIsAskedAtEachCall) {
  auto& choice = Add<InvokeConditionally>();
  choice.invokeOnTrue = &AddLetter('t');
  // Without a conditional nothing is invoked, even though a target is there.
  EXPECT_EQ(CallsOf(choice), "");
  auto& condition = Add<ConditionalBoolean>();
  choice.conditional = &condition;
  EXPECT_EQ(CallsOf(choice), "");
  condition.condition = true;
  EXPECT_EQ(CallsOf(choice), "t");
}

TEST_F(InvokeablesTest, AListKeepsTheTargetsThatItFoundFirst) {
  auto& list = Add<InvokeInvokeableList>();
  // A list with only an empty entry doesn't count as found, so the next list is still taken up.
  list.invokeables = std::vector<IInvokeableContainer>{{}};
  EXPECT_EQ(CallsOf(list), "");
  list.invokeables = std::vector<IInvokeableContainer>{&AddLetter('a'), {}, &AddLetter('b')};
  EXPECT_EQ(CallsOf(list), "ab");
  // The targets a and b are kept from the call before, so c is never reached.
  list.invokeables = std::vector<IInvokeableContainer>{&AddLetter('c')};
  EXPECT_EQ(CallsOf(list), "ab");
}

TEST_F(InvokeablesTest, ASetupGetsTheValueOfTheMoment) {
  auto& setup = Add<InvokeSetupable<std::string>>();
  setup.setupable = &Add<TextSetup>();
  const LogRecorder log;
  // The target is there but the value is missing, which is logged and doesn't throw.
  setup.InvokeNow();
  EXPECT_TRUE(log.Has("could not set setupable!"));
  auto& value = Add<TextGetter>();
  setup.value = &value;
  value.text = "first";
  EXPECT_EQ(CallsOf(setup), "first");
  value.text = "second";
  EXPECT_EQ(CallsOf(setup), "second");
}
