/*
 * Checks that loading screens appear, report progress and go away again, also when the work behind
 * them fails. One screen serves as the template; showing it puts a copy below the manager's
 * object, and the tests count and read the copies there. Showing and hiding take frames because
 * the screens move, so the tests step before they look.
 */
#include "interface/popups/loading_screens.h"

#include "engine/core/errors.h"
#include "engine/ui/label.h"
#include "interface/media/request_handlers.h"
#include "kit/tweens/property_tweens.h"
#include "tests/support/kit_test.h"

namespace {

struct LoadingScreens : KitTest {
  void SetUp() override {
    auto& manager = Add<LoadingScreenManager>();
    area = &*manager.object;
    screen = &Add<StringLoadingScreen>();
    screen->loadingTextLabel = &*Add<Label>(&*screen->object).object;
    screen->LoadingPercentageLabel = &*Add<Label>(&*screen->object).object;
    screen->tweener = &screen->object->Add<TweenInOutRectTransformScale>();
    screen->tweener->speed = 5;
    manager.defaultStringLoadingScreen = screen;
  }
  // The copies come in the order they were shown, the newest last. The template is not among them.
  std::vector<StringLoadingScreen*> Shown() const {
    return area->GetAllBelow<StringLoadingScreen>();
  }
  SceneObject* area = nullptr;
  StringLoadingScreen* screen = nullptr;
};

}  // namespace

TEST_F(LoadingScreens, TellWhatHappensAndHowFarItIs) {
  const auto first = screen->ShowAsync("first");
  const auto second = screen->ShowAsync("second");
  EXPECT_FALSE(first.IsDone());
  Step(4);
  ASSERT_TRUE(first.IsDone() && second.IsDone());
  EXPECT_EQ(Shown().back(), second.Value().Get());  // the newest is on top
  second.Value()->Report(0.456f);
  // The share is rounded to whole percent: 0.456 gives 46.
  EXPECT_EQ(Shown()[1]->LoadingPercentageLabel->Get<Label>()->Text(), "46%");
  EXPECT_EQ(Shown()[0]->loadingTextLabel->Get<Label>()->Text(), "first");
  first.Value()->HideAsync().Forget();
  Step(4);
  ASSERT_EQ(Shown().size(), 1u);
  EXPECT_EQ(Shown()[0]->loadingTextLabel->Get<Label>()->Text(), "second");
}

TEST_F(LoadingScreens, AreGoneWhenTheWorkHasFailed) {
  // The lambda is gone as soon as the call returns, while its coroutine goes on, so it must
  // capture nothing.
  const auto work = []() -> Task<> {
    // The cover is a local of the coroutine: when the exception leaves it, the cover is destroyed
    // and the screen goes.
    const auto cover = co_await LoadingScreenManager::Cover("working");
    co_await NextFrame{};
    throw TimedOut("too slow");
  }();
  Step(3);
  EXPECT_EQ(Shown().size(), 1u);
  Step(8);
  EXPECT_THROW(work.Value(), TimedOut);
  EXPECT_TRUE(Shown().empty());

  struct Broken : LoadingScreen<int> {
    void Setup(const int&) override { throw InvalidData("broken"); }
  };
  EXPECT_THROW(Add<Broken>().ShowAsync(1).Value(), InvalidData);
  Step();
  // The copy was already made when Setup threw, so it has to be removed again.
  EXPECT_TRUE(area->Children().empty());
}

TEST_F(LoadingScreens, OfARequestGoWithItsEnd) {
  auto& handler = Add<SimpleFullScreenLoadingHandler_Mono>();
  // A start, an end, or a wait until the screen has moved.
  for (const std::string steps : {"s.e", "s.s.e", "ss.e", "se", "ses.e", "s.ese"}) {
    for (const char step : steps) {
      if (step == 's') handler.OnStartLoading({}).Forget();
      if (step == 'e') handler.OnEndLoading({}).Forget();
      if (step != '.') continue;
      Step(4);
      EXPECT_EQ(Shown().size(), 1u) << steps;
    }
    Step(10);
    // Stops at once, as a screen left over would spoil the counts of the sequences that follow.
    ASSERT_TRUE(Shown().empty()) << steps;
  }
}
