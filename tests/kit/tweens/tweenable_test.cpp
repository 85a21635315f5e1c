/*
 * Checks how tweens move a value between out and in, and which state and events that leaves
 * behind. A simple float tween serves to try moves, snaps, cancelling and switching off, then
 * lists and a reverse that pass their calls on to it. The last tests run the tweens of real
 * properties, such as colours, rectangles and cameras. A move spreads over frames, so the tests
 * count steps and look at it halfway; a snap is done within its call.
 */
#include "kit/tweens/tweenable.h"

#include "engine/system/screen.h"
#include "kit/tweens/property_tweens.h"
#include "kit/tweens/tweenable_list.h"
#include "tests/support/kit_test.h"

namespace {

// The start of the way in (0) and the end of the way out (0.2) differ, so a value shows whether it
// was reset or moved out. The first value, -1, is neither of these nor the target.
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
  // The first half of the move is done within the call, before any frame has passed.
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
  // The snap also settles the object tied to the state, not just the value.
  EXPECT_FALSE(slider.showOnTweenInHideOnTweenedOut->IsActive());
  EXPECT_FLOAT_EQ(slider.value, 0.2f);

  const Counter ends(slider.OnTweenOutEnd);
  // A snap to the state it is already in tells nothing.
  slider.HardSetTweenOut();
  EXPECT_EQ(ends.count, 0);
}

TEST_F(Tweens, ASnapEndsTheRunningMove) {
  auto& slider = AddSlider();
  slider.TweenInVoid();
  slider.HardSetTweenOut();
  // A move that was still running would carry the value on to 1 in these frames.
  Step(4);
  EXPECT_TRUE(slider.IsTweenedOut());
  EXPECT_FLOAT_EQ(slider.value, 0.2f);
}

TEST_F(Tweens, AMoveReplacedWhileItTellsItsEndSetsNoState) {
  auto& slider = AddSlider();
  // This starts a move out while the move in is still telling its end. When the handler returns,
  // the old move must not mark the tween as in, or the new one would lose its state.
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
  // The second round starts from a tween that is already in: unlike a repeated snap, a repeated
  // move on an inactive object still tells its end.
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
  // No frames come for an inactive object, so the move jumps to its end and isn't left halfway.
  slider.object->SetActive(false);
  EXPECT_TRUE(slider.IsTweenedIn());
  EXPECT_FLOAT_EQ(slider.value, 1);
}

TEST_F(Tweens, ACancelledWaitStopsTheMoveWhereItIs) {
  // Five times slower than the default here, so the move is far from its end when it is cancelled.
  auto& slider = AddSlider(1);
  const Counter ends(slider.OnTweenInEnd);
  CancellationSource source;
  const auto wait = slider.TweenInAsync(source.GetToken());
  source.Cancel();
  Step();
  // The state is settled as in although the value stopped on the way, and the end is not told.
  EXPECT_TRUE(wait.IsDone() && slider.IsTweenedIn());
  EXPECT_LT(slider.value, 0.5f);
  EXPECT_EQ(ends.count, 0);
}

TEST_F(Tweens, AListArrivesWithItsLastItem) {
  auto& list = Add<TweenTweenableList>();
  // The second takes twice as long as the first: four frames, not two.
  auto &quick = AddSlider(), &slow = AddSlider(2.5f);
  list.tweenList = {&quick, {}, &slow};
  const Counter ends(list.OnTweenInEnd);
  list.TweenInVoid();
  Step(4);
  // The list is still moving although one of its items has arrived. The empty entry is skipped.
  EXPECT_TRUE(quick.IsTweenedIn() && list.IsCurrentlyTweeningIn());
  Step(3);
  EXPECT_TRUE(list.IsTweenedIn());
  EXPECT_EQ(ends.count, 1);

  list.oneAfterAnother = true;
  list.TweenOutAsync().Forget();
  // One after another, the way out begins with the last item, and the first waits for its turn.
  EXPECT_TRUE(slow.IsCurrentlyTweeningOut() && quick.IsTweenedIn());

  // The snap has to drop the turns that are still waiting too, not just the move that is running.
  list.HardSetTweenIn();
  Step(10);
  EXPECT_TRUE(quick.IsTweenedIn()) << "its turn to leave doesn't come any more";
}

TEST_F(Tweens, AListOfWhichNothingMovesArrivesAtOnce) {
  auto& list = Add<TweenTweenableList>();
  auto& slider = AddSlider();
  // The item is already in and skips the move, so the list gets no arrival to wait for and has to
  // finish by itself.
  slider.skipIfAlreadyTweening = true;
  slider.HardSetTweenIn();
  list.tweenList = {&slider};
  const Counter ends(list.OnTweenInEnd);
  list.TweenInVoid();
  EXPECT_TRUE(list.IsTweenedIn());
  EXPECT_EQ(ends.count, 1);
}

TEST_F(Tweens, AListHandsSpeedsAndSnapsToItsItems) {
  auto& list = Add<TweenTweenableList>();
  auto& slider = AddSlider(1);
  list.tweenList = {&slider};
  list.OverrideSpeed(2.f);
  EXPECT_EQ(slider.speed.Value(), 1) << "a plain number only with overrideSpeed";
  // A FloatValue is handed on without overrideSpeed, unlike the plain number above.
  list.OverrideSpeed(FloatValue(3));
  EXPECT_EQ(slider.speed.Value(), 3);
  list.overrideSpeed = true;
  list.OverrideSpeed(2.f);
  EXPECT_EQ(slider.speed.Value(), 2);

  list.TweenInVoid();
  list.HardSet();
  EXPECT_EQ(slider.value, 1);
  // A reset goes back to where the way in starts, 0, and not to 0.2, where the way out ends. The
  // state is out all the same.
  list.HardReset();
  EXPECT_EQ(slider.value, 0);
  EXPECT_TRUE(list.IsTweenedOut());
}

TEST_F(Tweens, AReverseMovesTheOtherWay) {
  auto& slider = AddSlider();
  auto& reverse = Add<ReverseTweenable>();
  reverse.tweenableToReverse = &slider;
  Await(reverse.TweenInAsync());
  EXPECT_TRUE(slider.IsTweenedOut());
  reverse.TweenOutVoid();
  // The reset of a reverse is the set of its tween and the other way round: here the slider snaps
  // to its target, 1, and then to 0. The snap also takes over from the move just started.
  reverse.HardReset();
  EXPECT_EQ(slider.value, 1);
  reverse.HardSet();
  EXPECT_EQ(slider.value, 0);
}

TEST_F(Tweens, EachKindMovesItsOwnPropertyFromWhereItStands) {
  // The property is 0 while it is out, and `in` at its target.
  const auto check = [](TweenableBase& tween, float in, const std::function<float()>& property) {
    SCOPED_TRACE(ClassName(typeid(tween)));
    tween.speed = 5;
    // Moves begin where the property stands. For a target of 80 it is put at 40, the first part
    // covers half of the rest and reaches 60, then it arrives at 80. A move from the start would
    // be at 40 after its first part.
    tween.alwayTweenFromCurrentValue = true;
    tween.SetNormalizedTweenValue(0.5f);
    EXPECT_NEAR(property(), in / 2, 0.01f);
    tween.TweenInVoid();
    EXPECT_NEAR(property(), in * 0.75f, 0.01f);
    Step(3);
    EXPECT_NEAR(property(), in, 0.01f);
    tween.HardSetTweenOut();
    EXPECT_NEAR(property(), 0, 0.01f);
  };
  Step();

  auto& color = Add<TweenImageColor>();
  auto& words = Add<RichTextTweenableColor>();
  color.image = &Add<Image>();
  words.label = &Add<Label>();
  // From black to red, the red part alone runs from 0 to 1, so it can stand for the whole colour.
  color.tweenOutToColor = words.tweenOutToColor = black;
  color.targetColor = words.targetColor = Color{1, 0, 0, 1};
  check(color, 1, [&] { return color.image->GetColor().Get().r; });
  check(words, 1, [&] { return words.label->GetColor().Get().r; });

  auto& alpha = Add<TweenImageAlpha>();
  auto& fill = Add<TweenImageFillAmount>();
  alpha.image = fill.image = &Add<Image>();
  alpha.image->SetColor(Color{1, 0, 0, 0.3f});
  check(alpha, 1, [&] { return alpha.image->GetColor().Get().a; });
  // The alpha went to 0, but the red that was set before is untouched.
  EXPECT_EQ(alpha.image->GetColor().Get(), (Color{1, 0, 0, 0}));
  check(fill, 1, [&] { return fill.image->FillAmount(); });

  const auto material = std::make_shared<Material>("blur", white);
  auto& blur = Add<TweenInOutBlurMaterial>();
  blur.UIBlurMaterial = material.get();
  check(blur, 1, [&] { return material->GetNumber("_Radius"); });

  auto& view = Add<TweenCameraRectManual>();
  view.camera = &Add<Camera>();
  view.outTo = {0, 0, 1, 1};
  view.target = {0.4f, 0, 0.6f, 1};
  check(view, 0.4f, [&] { return Rect(view.camera->viewport).x; });

  RectTransform& rect = *SceneObject::CreateRect("Moved").GetRect();
  auto& turn = Add<TweenInOutRectTransformRotation>();
  auto& grow = Add<TweenInOutRectTransformScale>();
  // Both tweens share one rectangle, and each check reads its own property, z of the angles or z
  // of the scale.
  turn.rectTransform = grow.rectTransform = &rect;
  turn.target = grow.target = {0, 0, 80};
  check(turn, 80, [&] { return rect.Angles().z; });
  check(grow, 80, [&] { return rect.LocalScale().z; });

  auto& move = Add<TweenInOutTransformReferenced>();
  move.transformToTween = &SceneObject::Create("Moved").GetTransform();
  move.InFrom = move.OutTo = &SceneObject::Create("Out").GetTransform();
  move.target = &SceneObject::Create("In").GetTransform();
  move.target->SetLocalPosition({8, 0, 0});
  move.target->SetLocalScale(Vec3(2));
  // The target is twice as large, but with scaling off the size stays 1. That is checked at each
  // reading of the position.
  move.scale = false;
  check(move, 8, [&] {
    EXPECT_EQ(move.transformToTween->LocalScale(), Vec3(1));
    return move.transformToTween->LocalPosition().x;
  });
}

TEST_F(Tweens, APanelWaitsOneScreenAwayHoweverThatIsTurned) {
  SceneObject& panel = SceneObject::CreateRect("Panel");
  panel.GetRect()->SetAnchoredPosition({0, 20});
  auto& slide = panel.Add<TweenInOutRectTransformScreenPercentage>();
  slide.screenPercentageToTweenTo = {0, -100};
  // The screen is 1080 by 1920, then 1920 by 1080. The way out follows the current height, to
  // -1900 and then -1060, and the way in ends at 20 both times.
  for (const int height : {1920, 1080}) {
    screen.Resize(3000 - height, height);
    slide.HardSetTweenOut();
    EXPECT_EQ(panel.GetRect()->AnchoredPosition(), Vec2(0, 20 - height));
    slide.HardSetTweenIn();
    EXPECT_EQ(panel.GetRect()->AnchoredPosition(), Vec2(0, 20));
  }
}

TEST_F(Tweens, APositionIsMeasuredFromWhereItStoodUnlessThatIsIgnored) {
  // The using declaration lets the test call SetValue directly, without a move.
  struct Position : TweenInOutRectTransformPosition {
    using TweenInOutRectTransformPosition::SetValue;
  };
  auto& object = SceneObject::CreateRect("Panel");
  object.GetRect()->SetAnchoredPosition({100, 20});
  auto& position = object.Add<Position>();
  position.rectTransform = object.GetRect();
  // The start position is taken here, so the rectangle has to be set and placed before.
  position.OnCreate();
  const auto placeAfter = [&](bool ignoreX, bool ignoreStartvalue) {
    position.ignoreX = ignoreX;
    position.ignoreStartvalue = ignoreStartvalue;
    position.SetValue({10, -50, 0});
    return object.GetRect()->AnchoredPosition();
  };
  // Measured from the start, x is 100 + 10 and y is 20 - 50; without the start, the value is the
  // position itself. With x ignored it returns to 100, though the call before left it at 10.
  EXPECT_EQ(placeAfter(false, false), Vec2(110, -30));
  EXPECT_EQ(placeAfter(false, true), Vec2(10, -50));
  EXPECT_EQ(placeAfter(true, false), Vec2(100, -30));
}

TEST_F(Tweens, ACameraTakesThePlaceOfARectangle) {
  screen.Resize(1000, 500);
  auto& rect = *SceneObject::CreateRect("Right").GetRect();
  rect.SetSizeDelta({500, 500});
  rect.SetPosition({750, 250, 0});
  auto& whole = *SceneObject::CreateRect("Whole").GetRect();
  whole.SetSizeDelta({1000, 500});
  whole.SetPosition({500, 250, 0});
  auto& tween = Add<TweenCameraRect>();
  tween.camera = &Add<Camera>();
  tween.inFrom = tween.outTo = &whole;
  tween.target = &rect;
  tween.HardSetTweenIn();
  // The rectangle is 500 wide around 750, so it covers 500 to 1000 of a screen of 1000: the right
  // half.
  EXPECT_EQ(tween.camera->viewport.Get(), (Rect{0.5f, 0, 0.5f, 1}));
  // On the wider screen, the 1000 pixels of the whole rectangle are just the left half.
  screen.Resize(2000, 500);  // the rectangles are measured anew for each move
  Await(tween.TweenOutAsync());
  EXPECT_EQ(tween.camera->viewport.Get(), (Rect{0, 0, 0.5f, 1}));
  // The screen is global, so the changed size would reach other tests.
  screen = {};
}
