/*
 * Exercises setter components that change the scene on Set and put it back on ResetNow: the
 * parents of objects, a canvas group's alpha, a toggle's state, a rectangle's layout and a scroll
 * position. The tests build their objects, point the setter's fields at them, then compare the
 * scene after direct calls. The order of those calls matters, because a setter restores what it
 * stored earlier and not a fixed default.
 */
#include "kit/actions/interface_setters.h"

#include "tests/support/kit_test.h"

namespace {

// Joins the names in sibling order, so one comparison checks both which children are there and
// where they stand.
std::string ChildrenOf(const SceneObject& parent) {
  std::string names;
  for (const auto& child : parent.Children()) names += child->name;
  return names;
}

}  // namespace

TEST_F(KitTest, MovedChildrenGoBackToTheirParents) {
  auto &home = SceneObject::CreateRect("Home"), &other = SceneObject::CreateRect("Other"),
       &away = SceneObject::CreateRect("Away");
  auto &a = SceneObject::CreateRect("a", &home), &b = SceneObject::CreateRect("b", &home),
       &c = SceneObject::CreateRect("c", &other);
  b.SetActive(false);
  a.GetTransform().SetPosition({3, 4, 0});

  auto& children = Add<ReparentChildren_SetterResetter>();
  children.reparentChildrenOfParent = &home;
  children.reparentTo = &away;
  children.includeInactive = false;
  children.Set();
  EXPECT_EQ(ChildrenOf(away), "a");
  EXPECT_EQ(a.GetTransform().Position(), Vec3(3, 4, 0));
  // Created after the first Set, this child stays at home, because a second Set doesn't collect
  // the children anew.
  SceneObject::CreateRect("late", &home);
  children.Set();
  EXPECT_EQ(ChildrenOf(away), "a");
  children.ResetNow();
  // The inactive b never left, late joined behind it, and a is appended when it returns: b, late,
  // a.
  EXPECT_EQ(ChildrenOf(home), "blatea");

  auto& list = Add<ReparentList_SetterResetter>();
  // The empty first entry has to be passed over.
  list.reparentThis = {{}, &a, &c};
  list.parentTo = &away;
  list.OnCreate();  // now that it has its list
  list.Set();
  EXPECT_EQ(ChildrenOf(away), "ac");
  list.ResetNow();
  EXPECT_EQ(ChildrenOf(home), "blatea");
  EXPECT_EQ(ChildrenOf(other), "c");
}

TEST_F(KitTest, SettersPutBackWhatTheyFoundLast) {
  auto& group = Add<CanvasGroup>();
  auto& alpha = Add<SetCanvasGroupAlpha>();
  alpha.canvasGroup = &group;
  alpha.Set();
  EXPECT_EQ(group.Alpha(), 0);
  alpha.ResetNow();
  EXPECT_EQ(group.Alpha(), 1);
  alpha.Set();
  // The second Set finds an alpha of 0 and stores that, so the reset gives 0 and not the 1 from
  // before.
  alpha.Set();
  alpha.ResetNow();
  EXPECT_EQ(group.Alpha(), 0);
  EXPECT_EQ(alpha.IsSet(), std::nullopt);

  auto& toggle = Add<Toggle>();
  int changes = 0;
  toggle.OnValueChanged.Connect(&toggle, [&](bool) { ++changes; });
  auto& state = Add<SetToggleState>();
  state.toggle = &toggle;
  state.silentlySet = true;
  state.Set();
  EXPECT_TRUE(toggle.IsOn());
  state.ResetNow();
  EXPECT_FALSE(toggle.IsOn());
  EXPECT_EQ(changes, 0);
  // Set silently, the toggle went on and off with changes still 0; this time the listener is told
  // once.
  state.silentlySet = false;
  state.Set();
  EXPECT_EQ(changes, 1);
}

TEST_F(KitTest, ARectangleTakesAnothersPlaceAndItsOwnAgain) {
  auto &rect = *SceneObject::CreateRect("Rect").GetRect(),
       &model = *SceneObject::CreateRect("Model").GetRect();
  rect.SetAnchoredPosition({1, 2});
  model.SetAnchorMin({0, 0});
  model.SetSizeDelta({30, 40});
  auto& setter = Add<SetToRect_SetterResetter>();
  setter.setThis = &rect;
  setter.toThis = &model;
  // Nothing is stored before the first Set, so the early ResetNow can only log.
  setter.getValueOnAwake = false;
  const LogRecorder log;
  setter.ResetNow();
  EXPECT_TRUE(log.Has("no original value gotten, cannot reset"));
  setter.Set();
  EXPECT_EQ(rect.AnchorMin(), Vec2(0));
  EXPECT_EQ(rect.SizeDelta(), Vec2(30, 40));
  setter.ResetNow();
  EXPECT_EQ(rect.AnchoredPosition(), Vec2(1, 2));
  EXPECT_EQ(rect.SizeDelta(), Vec2(100));
}

TEST_F(KitTest, AListScrollsToItsTopAndBack) {
  auto& window = SceneObject::CreateRect("Window");
  auto& scroll = window.Add<ScrollView>();
  scroll.content = SceneObject::CreateRect("Content", &window).GetRect();
  // At 500 the content is taller than the window, which leaves a range to scroll.
  scroll.content->SetHeight(500);
  scroll.SetNormalizedPosition({0, 0.25f});
  auto& setter = Add<SetScrollViewPosition_UISetterResetter>();
  setter.scrollRect = &scroll;
  setter.Set();
  EXPECT_FLOAT_EQ(scroll.NormalizedPosition().y, 1);
  setter.ResetNow();
  EXPECT_FLOAT_EQ(scroll.NormalizedPosition().y, 0.25f);
}
