/*
 * Checks how objects are listed, filtered, switched and copied in a small tree. The fixture builds
 * the same four objects for each test and clears the shared world afterwards, so that counts over
 * the whole scene see only this tree.
 */
#include "utilities/scene/scene_objects.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/log.h"

using namespace SceneObjectUtilities;
using testing::ElementsAre;

namespace {

class SceneObjectsTest : public testing::Test {
 protected:
  void TearDown() override { world.Clear(); }

  // The root holds "first" and "second", and "inner" lies below "first". Each parent must be
  // declared before its children, as members are built in that order.
  SceneObject& root = SceneObject::Create("root");
  SceneObject& first = SceneObject::Create("first", &root);
  SceneObject& inner = SceneObject::Create("inner", &first);
  SceneObject& second = SceneObject::Create("second", &root);
};

}  // namespace

TEST_F(SceneObjectsTest, ListsWhatStandsAboveAndBelow) {
  using namespace TransformUtilities;
  // Parents run from the nearest upwards and leave out the object itself, while the list of all
  // children starts with it and finishes one branch before the next.
  EXPECT_THAT(GetParents(&inner), ElementsAre(&first, &root));
  EXPECT_TRUE(GetParents(&root).empty() && GetParents(nullptr).empty());
  EXPECT_THAT(GetAllChildren(&root, true), ElementsAre(&root, &first, &inner, &second));
  // Given several roots, null is skipped but a repeated root is listed again with its children.
  EXPECT_THAT(GetAllChildren({&first, nullptr, &first}, true),
              ElementsAre(&first, &inner, &first, &inner));
  // Switching off "first" hides "inner" too, though its own switch is still on. Only the root and
  // "second" remain.
  first.SetActive(false);
  EXPECT_THAT(GetAllChildren(&root, false), ElementsAre(&root, &second));
  EXPECT_THAT(GetDirectChildren(&root, false), ElementsAre(&second));
  EXPECT_EQ(GetDirectChildren<Transform>(&root, true).size(), 2u);
  EXPECT_EQ(SceneUtilities::GetAllObjectsInActiveScene<Transform>(false).size(), 2u);
}

TEST_F(SceneObjectsTest, FiltersByTagListEachObjectOnce) {
  first.tag = "A";
  inner.tag = "B";
  // The result keeps the order of the objects, not that of the tags: "inner" with B comes before
  // "first" with A.
  EXPECT_THAT(FilterByTag({&inner, &second, nullptr, &first}, std::vector<std::string>{"A", "B"}),
              ElementsAre(&inner, &first));
  EXPECT_THAT(TransformUtilities::GetAllChildren(&root, true, std::vector<std::string>{"", "B"}),
              ElementsAre(&inner));
  // Names are compared with their case, so "Second" does not find "second".
  EXPECT_THAT(FilterByName({&first, &second}, "Second"), ElementsAre());
  EXPECT_THAT(TransformUtilities::GetDirectChildren(&root, true, "A"), ElementsAre(&first));
  first.SetActive(false);
  // An inactive parent makes "inner" invisible, so it is the one found when asking for what is not
  // visible.
  EXPECT_THAT(FilterByVisibility({&inner, &second}, false), ElementsAre(&inner));
}

TEST_F(SceneObjectsTest, SwitchesThePresentObjects) {
  std::vector<Ref<SceneObject>> list{&first, nullptr, &second};
  SetActive(list, false);
  EXPECT_FALSE(first.IsActiveSelf() || second.IsActiveSelf());
  second.tag = "A";
  // With a tag given, only the objects that carry it are switched. The null entry in the list is
  // skipped in both calls.
  SetActive(list, true, "A");
  EXPECT_FALSE(first.IsActiveSelf());
  EXPECT_TRUE(second.IsActiveSelf());
}

TEST_F(SceneObjectsTest, ACopyWaitsInactive) {
  inner.GetTransform().SetLocalPosition({1, 2, 3});
  auto& copy = CreateIstance(inner, &second, "copy");
  EXPECT_EQ(copy.Parent(), &second);
  EXPECT_EQ(copy.name, "copy");
  EXPECT_FALSE(copy.IsActiveSelf());
  // The local position is kept as it was, relative to the new parent.
  EXPECT_EQ(copy.GetTransform().LocalPosition(), Vec3(1, 2, 3));
}
