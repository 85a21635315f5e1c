/*
 * Checks what sizes, positions and visibility interface elements end up with after layout passes,
 * events and drags. A layout setter gathers elements below a parent, sizes them all and then
 * spaces them. Some of the work is put off: a call only asks for it and later frames carry it out,
 * so such tests step before they compare. Where a component should start with its fields already
 * set, it is built on an inactive object that is then copied.
 */
#include "engine/render/texture.h"
#include "engine/ui/toggle.h"
#include "interface/layout/layout_elements.h"
#include "interface/layout/panel_handle.h"
#include "interface/layout/strip_centering.h"
#include "interface/screen/gui_scale.h"
#include "interface/screen/safe_area.h"
#include "interface/screen/screen_events.h"
#include "kit/events/composite_events.h"
#include "kit/tweens/property_tweens.h"
#include "tests/support/interface_fixture.h"
#include "tests/support/on_screen.h"

namespace {

std::string order;  // of the elements that ran

// Notes its calls in the shared order: the bare name when it is sized, the name in brackets when
// it is spaced.
struct Named : Component, virtual ILayoutSizeSetter, virtual ILayoutSpacer {
  void SetSize() override { order += object->name + " "; }
  void SpaceLayout() override { order += "(" + object->name + ") "; }
};

struct PassTest : InterfaceTest {
  SceneObject& AddNamed(const std::string& name, SceneObject* parent) {
    SceneObject& element = Add(name, {0, 0, 10, 10}, parent);
    element.Add<Named>();
    return element;
  }
};

}  // namespace

TEST_F(PassTest, SmallerSubtreesComeFirstAndSpacersLast) {
  SceneObject& root = AddNamed("root", canvas);
  SceneObject& branch = AddNamed("branch", &root);
  AddNamed("leaf", &branch).SetActive(false);
  AddNamed("bud", &root);
  auto& setter = root.Add<LayoutSetter>();
  setter.parent = &root;
  order.clear();
  setter.SetNow();
  // The subtrees count 1 for leaf and bud, 2 for branch and 4 for root. The inactive leaf takes
  // part too, and all are sized before the first is spaced.
  EXPECT_EQ(order, "leaf bud branch root (leaf) (bud) (branch) (root) ");

  auto& listener = root.Add<SetLayout>();
  listener.parent = &root;
  listener.layoutElementsTouse = GetListDynamicallyTypeEnum::GetDynamicallyFromDirectChildren;
  order.clear();
  listener.SetNow();
  // The leaf is missing because it is a child of the branch, not of the root. The root itself
  // still runs.
  EXPECT_EQ(order, "bud branch root (bud) (branch) (root) ");
}

// A panel is transparent while it waits for its layout. Hidden meanwhile, it must not stay so.
TEST_F(PassTest, WhatWaitsForItsLayoutComesBack) {
  SceneObject& panel = Add("Panel", {0, 0, 100, 100});
  auto& group = panel.Add<CanvasGroup>();
  auto& setter = panel.Add<LayoutSetter>();
  setter.hideTillEndOfFrame = &group;
  // The round that hides the panel comes last, since it leaves the panel inactive.
  for (const bool hides : {false, true}) {
    setter.Set();
    EXPECT_EQ(group.Alpha(), 0);
    if (hides) panel.SetActive(false);
    Step();
    Step();
    EXPECT_EQ(group.Alpha(), 1) << hides;
  }
  panel.SetActive(true);
  SceneObject& picture = Add("Picture", {0, 0, 50, 50}, &panel);
  Texture texture(200, 100);
  auto& image = picture.Add<RawImage>();
  image.SetTexture(&texture);
  auto& fit = picture.Add<FitRawImageInParentWithAspect>();
  fit.rawImage = &image;
  fit.FitInto = panel.GetRect();
  fit.SetSize();
  // The picture is invisible from SetSize until it has its size. Hiding the panel before a frame
  // has run must end that as well.
  EXPECT_EQ(image.GetColor().Get().a, 0);
  panel.SetActive(false);
  EXPECT_EQ(image.GetColor().Get().a, 1);
}

TEST_F(PassTest, APictureCoversOrFits) {
  struct Case {
    int width, height;
    bool fits;
    Vec2 size;
  };
  SceneObject& frame = Add("Frame", {0, 0, 100, 100});
  // In a frame of 100 by 100 the first picture covers it at scale max(0.5, 1) = 1 and keeps 200 by
  // 100. Made to fit, it takes min(0.5, 1) = 0.5, so 100 by 50. The last would reach 100 by 40 at
  // scale 2, but fitting does not enlarge.
  for (const auto& [width, height, fits, size] : std::vector<Case>{
           {200, 100, false, {200, 100}}, {200, 100, true, {100, 50}}, {50, 20, true, {50, 20}}}) {
    SceneObject& picture = Add("Picture", {0, 0, 50, 50}, &frame);
    Texture texture(width, height);
    auto& image = picture.Add<RawImage>();
    image.SetTexture(&texture);
    auto& fit = picture.Add<FitRawImageInParentWithAspect>();
    fit.rawImage = &image;
    fit.FitInto = frame.GetRect();
    fit.alwaysFit = fits;
    fit.SetSize();
    Step();
    world.StepEndOfFrame();
    EXPECT_EQ(picture.GetRect()->Size(), size);
  }
}

TEST_F(PassTest, ARectangleIsAsLargeAsItsContent) {
  SceneObject& box = Add("Box", {0, 0, 0, 0});
  for (const Vec2 size : {Vec2(10, 50), Vec2(40, 20)}) {
    SceneObject& part = Add("Part", {0, 0, size.x, size.y}, &box);
    part.Add<RectSizeGetter>().rect = part.GetRect();
  }
  Add("Hidden", {0, 0, 99, 99}, &box).SetActive(false);
  auto& setter = box.Add<RectSizeSetter>();
  setter.rectToSet = box.GetRect();
  setter.setType = SetWidthHeightTypeEnum::both;
  setter.SetSize();
  // The two parts add up in both directions, 10 + 40 = 50 and 50 + 20 = 70. The inactive object of
  // 99, which has no getter, adds nothing.
  EXPECT_EQ(box.GetRect()->Size(), Vec2(50, 70));
  setter.onlyUseBiggest = true;
  // The biggest width is 40 and the biggest height 50. The minimum lifts the width to 60 and the
  // maximum cuts the height to 30. A 0 in the maximum means no limit, or the width would vanish.
  setter.minSize = {60, 0};
  setter.maxSize = {0, 30};
  setter.SetSize();
  EXPECT_EQ(box.GetRect()->Size(), Vec2(60, 30));

  auto& spacer = box.Add<VerticalLayoutSpacer>();
  spacer.Spacing = 5;
  spacer.SpaceLayout();
  // The second part starts below the first one's height of 50 and the spacing of 5; down is
  // negative.
  EXPECT_EQ(box.Children()[1]->GetRect()->AnchoredPosition(), Vec2(0, -55));
}

TEST_F(PassTest, EventsLimitASizeAndAskForThePass) {
  SceneObject& box = Add("Box", {0, 0, 0, 10});
  SceneObject& part = Add("Part", {0, 0, 90, 10}, &box);
  part.Add<RectSizeGetter>().rect = part.GetRect();
  auto& limit = box.Add<SetRectSizeSetterMaxValue>();
  limit.rectSizeSetter = &box.Add<RectSizeSetter>();
  limit.rectSizeSetter->rectToSet = box.GetRect();
  limit.maxSize = {60, 0};
  auto& event = box.Add<EmptyMonoEvent>();
  SceneObject& source = Add("Trigger", {0, 0, 10, 10});
  source.SetActive(false);
  auto& trigger = source.Add<TriggerLayoutSetter>();
  trigger.SetEvent = &event;
  trigger.layoutSetter = &box.Add<LayoutSetter>();
  trigger.layoutSetter->parent = &box;
  SceneObject::Copy(source, canvas).SetActive(true);  // it hears from its creation on
  // The first pass gives the part's full 90. The limit is set only at the end of that round, so
  // the second pass gives 60.
  for (const float width : {90.f, 60.f}) {
    event.NotifyNow();
    Step();
    Step();
    EXPECT_EQ(box.GetRect()->Width(), width);
    limit.OnEventTriggered();
  }
}

TEST_F(PassTest, AnEventBringsAnItemToTheMiddleOfItsStrip) {
  SceneObject& strip = Add("Strip", {0, 0, 400, 40});
  auto& scroll = strip.Add<ScrollView>();
  scroll.horizontal = true;
  scroll.vertical = false;
  SceneObject& content = Add("Content", {0, 0, 1200, 40}, &strip);
  scroll.content = content.GetRect();
  SceneObject& item = Add("Item", {700, 0, 100, 40}, &content);
  auto& listener = item.Add<CenterOnChildItemNow>();
  listener.centerOnItem = item.GetRect();
  listener.centerOnChildItemManager = &strip.Add<CenterOnChildItem>();
  listener.centerOnChildItemManager->scrollRect = &scroll;
  listener.OnEventTriggered();
  StepFor(0.5);
  // The item's middle is at 750 in the content and the strip's at 200, so the content moves by
  // 550, within the 1200 - 400 = 800 it can scroll.
  EXPECT_NEAR(OnScreen::ScreenRect(item).Center().x, 200, 1);
}

TEST_F(PassTest, ThePanelCollapsesWhileItsToggleIsOff) {
  SceneObject& panel = Add("Panel", {0, 0, 400, 300});
  auto& collapse = panel.Add<TweenInOutRectTransformScale>();
  collapse.rectTransform = panel.GetRect();
  auto& toggle = panel.Add<Toggle>();
  toggle.SetOn(true);
  auto& manager = panel.Add<InformationAreaUIManager>();
  manager.informationToggle = &toggle;
  manager.tweenerFullyCollapse = &collapse;
  Step();
  for (const bool isOn : {false, true}) {
    toggle.SetOn(isOn);
    StepFor(2);
    EXPECT_EQ(collapse.IsTweenedIn(), !isOn);
  }
}

// The window is smaller than the display, and the margins are those of the window.
TEST_F(PassTest, MarginsComeOnTopOfTheOffsets) {
  // The y counts from the bottom: in a window 800 high this leaves 20 below and 800 - 20 - 740 =
  // 40 above.
  screen.safeArea = {0, 20, 400, 740};
  SceneObject& bar = Add("Bar", {0, 0, 10, 10});
  RectTransform& rect = *bar.GetRect();
  rect.SetAnchorMin({0, 0});
  rect.SetAnchorMax({1, 1});
  rect.SetOffsetMin({8, 8});
  rect.SetOffsetMax({-8, -8});
  bar.SetActive(false);
  auto& source = bar.Add<AddUnsafeAreaMargins>();
  source.rectTransformToSet = &rect;
  source.useTopMargin = source.useBottomMargin = true;
  SceneObject& copy = SceneObject::Copy(bar, canvas);
  auto& margins = *copy.Get<AddUnsafeAreaMargins>();
  margins.Set();
  EXPECT_EQ(copy.GetRect()->OffsetMin(), Vec2(8, -20));
  EXPECT_EQ(copy.GetRect()->OffsetMax(), Vec2(-8, 40));
  // Until here the margins replaced the vertical offsets. Now they are added to those the bar
  // began with, 8 - 20 = -12 and -8 + 40 = 32, and not to the ones set by the call before.
  margins.additive = true;
  margins.Set();
  EXPECT_EQ(copy.GetRect()->OffsetMin(), Vec2(8, -12));
  EXPECT_EQ(copy.GetRect()->OffsetMax(), Vec2(-8, 32));

  SceneObject& page = Add("Page", {10, 10, 50, 50});
  // Added while the page is still 50 by 50, the size it has to bring back.
  auto& reset = page.Add<ResetToOriginalRectSettings>();
  auto& resets = page.Add<ResetToOriginalRectSettingsList>();
  resets.entries = {&reset};
  page.Add<SetRectToSafeArea>().Set();
  EXPECT_NEAR(page.GetRect()->Height(), screen.safeArea.height, 0.01);
  resets.OnEventTriggered();
  EXPECT_EQ(page.GetRect()->Size(), Vec2(50));
}

TEST_F(PassTest, TheScreenDecidesHowManyUnitsItHolds) {
  SceneObject& object = Add("Scale", {0, 0, 10, 10});
  auto& scaler = object.Add<CanvasScaler>();
  auto& scale = object.Add<DynamicGUIScale>();
  // With this exponent the reference resolution comes out as the window's own size, not as the
  // desired one, in both orientations.
  scale.exponent = 1;
  scale.desiredResolution_portrait = {358, 716};
  scale.desiredResolution_landscape = {673, 433};
  scale.canvasScalersToSet = {&scaler};
  for (const Vec2 size : {Vec2(400, 800), Vec2(1180, 760)}) {
    screen.Resize(static_cast<int>(size.x), static_cast<int>(size.y));
    ScreenEvents::OnWindowsSizeChange();
    EXPECT_NEAR(scaler.ReferenceResolution().x, size.x, 2);
    EXPECT_NEAR(scaler.ReferenceResolution().y, size.y, 2);
  }
  EXPECT_EQ(DynamicGUIScale::Instance(), &scale);
}

namespace {

// Records which calls the handle makes. The level setters do nothing, so the panel keeps its
// height of 268 until the test changes it, and the drags before that start from the same state.
struct Panel : Component, virtual IPanelWithLevels {
  RectTransform& LinkedRectTransform() override { return *linked; }
  RectTransform& TweenerLevel01TargetRect() override { return *first; }
  RectTransform& TweenerLevel02TargetRect() override { return *second; }
  void SetNormalizedValueLevel01(float) override {}
  void SetNormalizedValueLevel02(float) override {}
  void StopTracking() override { what += "settles "; }
  void TweenFirstLevel(bool) override { what += "opens "; }
  void OnCLicked() override { what += "clicked "; }
  RectTransform *linked = nullptr, *first = nullptr, *second = nullptr;
  std::string what;
};

}  // namespace

TEST_F(PassTest, TheHandleFollowsTheFinger) {
  SceneObject& object = Add("Panel", {0, 400, 400, 268});
  auto& panel = object.Add<Panel>();
  panel.linked = object.GetRect();
  panel.first = Add("First", {0, 0, 400, 268}).GetRect();
  panel.second = Add("Second", {0, 0, 400, 548}).GetRect();
  panel.first->object->SetActive(false);
  panel.second->object->SetActive(false);
  SceneObject& grip = Add("Grip", {0, 380, 400, 44});
  grip.Add<VerticalDragResizeUIWithTweenables>().Setup(&panel);

  Tap({200, 400});
  EXPECT_EQ(panel.what, "clicked ");
  panel.what.clear();
  Drag({200, 400}, {200, 260});
  // Up by 140 is half of the way from the first level's 268 to the second's 548: 140 / 280 = 0.5.
  // Below, down by 134 leaves 134 / 268 = 0.5 of the first level.
  EXPECT_FLOAT_EQ(panel.level02NormalizedValue, 0.5f);
  Drag({200, 400}, {200, 534});
  EXPECT_FLOAT_EQ(panel.level01NormalizedValue, 0.5f);
  Drag({200, 400}, {200, 340}, 60);  // a pixel at a time is still no tap
  EXPECT_EQ(panel.what, "settles settles settles ");
  panel.what.clear();
  object.GetRect()->SetHeight(0);
  Drag({200, 400}, {200, 300}, 60);  // slowly, and not far enough to open it
  // The same 100 units in 5 steps instead of 60: here the speed opens the panel where the distance
  // did not.
  Drag({200, 400}, {200, 300}, 5);
  EXPECT_EQ(panel.what, "settles opens ");
  panel.what.clear();
  Touch({200, 400}, TouchPhase::Began);
  Touch({200, 300}, TouchPhase::Moved);
  // Ends the drag under way and reports that there was one, so lifting the finger afterwards
  // neither settles nor opens the panel.
  EXPECT_TRUE(grip.Get<VerticalDragResizeUIWithTweenables>()->LetGo());
  Touch({200, 200}, TouchPhase::Ended);
  EXPECT_EQ(panel.what, "") << "it was taken out of the finger's hands";
}
