#include "kit/tweens/tweenable.h"

#include "engine/system/screen.h"
#include "kit/tweens/property_tweens.h"
#include "kit/tweens/tweenable_list.h"
#include "tests/support/kit_test.h"

namespace {

struct Slider : TweenableFloat {
  float value = -1;
  float GetInFrom() override { return 0; }
  float GetOutTo() override { return 0.2f; }
  float GetTarget() override { return 1; }
  float GetCurrent() override { return value; }
  void SetValue(const float& newValue) override { value = newValue; }
};

struct Tweens : KitTest {
  static Slider& AddSlider(float speed = 5) {  // two frames for a move
    auto& slider = Add<Slider>();
    slider.speed = speed;
    Step();
    return slider;
  }
};

}  // namespace

TEST_F(Tweens, AMoveRunsFromItsStartToItsEndAndTellsBoth) {
  auto& slider = AddSlider();
  const Counter starts(slider.OnTweenInStart), ends(slider.OnTweenInEnd);
  const auto wait = slider.TweenInAsync();
  EXPECT_TRUE(slider.IsCurrentlyTweeningIn());
  EXPECT_EQ(starts.count, 1);
  EXPECT_FLOAT_EQ(slider.value, 0.5f);
  Step(3);
  EXPECT_FLOAT_EQ(slider.value, 1);
  EXPECT_TRUE(slider.IsTweenedIn() && wait.IsDone());
  EXPECT_EQ(ends.count, 1);
}

// Moves don't change the position that snaps compare with.
TEST_F(Tweens, ASnapSettlesTheStateAfterMovesToo) {
  auto& slider = AddSlider();
  slider.showOnTweenInHideOnTweenedOut = &SceneObject::Create("Shadow");
  slider.TweenInVoid();
  Step(4);
  slider.HardSetTweenOut();
  EXPECT_TRUE(slider.IsTweenedOut());
  EXPECT_FALSE(slider.showOnTweenInHideOnTweenedOut->IsActive());
  EXPECT_FLOAT_EQ(slider.value, 0.2f);

  const Counter ends(slider.OnTweenOutEnd);
  slider.HardSetTweenOut();
  EXPECT_EQ(ends.count, 0);
}

TEST_F(Tweens, ASnapEndsTheRunningMove) {
  auto& slider = AddSlider();
  slider.TweenInVoid();
  slider.HardSetTweenOut();
  Step(4);
  EXPECT_TRUE(slider.IsTweenedOut());
  EXPECT_FLOAT_EQ(slider.value, 0.2f);
}

TEST_F(Tweens, AMoveReplacedWhileItTellsItsEndSetsNoState) {
  auto& slider = AddSlider();
  slider.OnTweenInEnd.Connect(&slider, [&] { slider.TweenOutVoid(); });
  slider.TweenInVoid();
  Step(3);
  EXPECT_TRUE(slider.IsCurrentlyTweeningOut());
  Step(4);
  EXPECT_TRUE(slider.IsTweenedOut());
}

TEST_F(Tweens, OnAnInactiveObjectAMoveIsASnap) {
  auto& slider = AddSlider();
  slider.object->SetActive(false);
  for (int i = 0; i < 2; ++i) {
    const Counter ends(slider.OnTweenInEnd);
    EXPECT_TRUE(slider.TweenInAsync().IsDone());
    EXPECT_TRUE(slider.IsTweenedIn());
    EXPECT_EQ(ends.count, 1);
  }
}

TEST_F(Tweens, SwitchingItOffFinishesTheMove) {
  auto& slider = AddSlider();
  slider.TweenInVoid();
  slider.object->SetActive(false);
  EXPECT_TRUE(slider.IsTweenedIn());
  EXPECT_FLOAT_EQ(slider.value, 1);
}

TEST_F(Tweens, ACancelledWaitStopsTheMoveWhereItIs) {
  auto& slider = AddSlider(1);
  const Counter ends(slider.OnTweenInEnd);
  CancellationSource source;
  const auto wait = slider.TweenInAsync(source.GetToken());
  source.Cancel();
  Step();
  EXPECT_TRUE(wait.IsDone() && slider.IsTweenedIn());
  EXPECT_LT(slider.value, 0.5f);
  EXPECT_EQ(ends.count, 0);
}

TEST_F(Tweens, AListArrivesWithItsLastItem) {
  auto& list = Add<TweenTweenableList>();
  auto &quick = AddSlider(), &slow = AddSlider(2.5f);
  list.tweenList = {&quick, {}, &slow};
  const Counter ends(list.OnTweenInEnd);
  list.TweenInVoid();
  Step(4);
  EXPECT_TRUE(quick.IsTweenedIn() && list.IsCurrentlyTweeningIn());
  Step(3);
  EXPECT_TRUE(list.IsTweenedIn());
  EXPECT_EQ(ends.count, 1);

  list.oneAfterAnother = true;
  list.TweenOutAsync().Forget();
  EXPECT_TRUE(slow.IsCurrentlyTweeningOut() && quick.IsTweenedIn());

  list.HardSetTweenIn();
  Step(10);
  EXPECT_TRUE(quick.IsTweenedIn()) << "its turn to leave doesn't come any more";
}

TEST_F(Tweens, AListOfWhichNothingMovesArrivesAtOnce) {
  auto& list = Add<TweenTweenableList>();
  auto& slider = AddSlider();
  slider.skipIfAlreadyTweening = true;
  slider.HardSetTweenIn();
  list.tweenList = {&slider};
  const Counter ends(list.OnTweenInEnd);
  list.TweenInVoid();
  EXPECT_TRUE(list.IsTweenedIn());
  EXPECT_EQ(ends.count, 1);
}

TEST_F(Tweens, APositionIsMeasuredFromWhereItStoodUnlessThatIsIgnored) {
  struct Position : TweenInOutRectTransformPosition {
    using TweenInOutRectTransformPosition::SetValue;
  };
  auto& object = SceneObject::CreateRect("Panel");
  object.GetRect()->SetAnchoredPosition({100, 20});
  auto& position = object.Add<Position>();
  position.rectTransform = object.GetRect();
  position.OnCreate();
  const auto placeAfter = [&](bool ignoreX, bool ignoreStartvalue) {
    position.ignoreX = ignoreX;
    position.ignoreStartvalue = ignoreStartvalue;
    position.SetValue({10, -50, 0});
    return object.GetRect()->AnchoredPosition();
  };
  EXPECT_EQ(placeAfter(false, false), Vec2(110, -30));
  EXPECT_EQ(placeAfter(false, true), Vec2(10, -50));
  EXPECT_EQ(placeAfter(true, false), Vec2(100, -30));
}

TEST_F(Tweens, ACameraTakesThePlaceOfARectangle) {
  screen.Resize(1000, 500);
  auto& rect = *SceneObject::CreateRect("Right").GetRect();
  rect.SetSizeDelta({500, 500});
  rect.SetPosition({750, 250, 0});
  EXPECT_EQ(GetNormalizedRect(rect), (Rect{0.5f, 0, 0.5f, 1}));
  screen = {};
}
