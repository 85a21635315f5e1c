/*
 * Selects a meridian and then a point in the selection scene, and checks that the switcher
 * activates the matching menu object and hands its rect to the scroll view as content.
 */
#include "body/widgets/point_access.h"

#include "tests/body/selection/selection_scene.h"

TEST_F(SelectionScene, TheMenuFollowsTheKindOfTheSelection) {
  SelectionObject& point = AddPart("ST_36_L_");
  SelectionObject& meridian = AddPart("ST_L_");
  meridian.visibilityTag = "meridian";
  Start();
  SceneObject& forPoints = SceneObject::CreateRect("Points");
  SceneObject& forMeridians = SceneObject::CreateRect("Meridians");
  auto& scroll = Add<ScrollView>();
  auto& menu = Add<PointMeridianSelectionSwitcher>();
  menu.showOnPointSelection = {&forPoints};
  menu.showOnMeridianSelection = {&forMeridians};
  menu.pointMenuContent = forPoints.GetRect();
  menu.meridianMenuContent = forMeridians.GetRect();
  menu.scrollrect = &scroll;

  // The point comes second, so it is the last selection and its menu is the one expected to
  // outlive the deselection.
  for (SelectionObject* part : {&meridian, &point}) {
    selection.Select(part, true);
    EXPECT_EQ(forMeridians.IsActive(), part == &meridian);
    EXPECT_EQ(forPoints.IsActive(), part == &point);
    EXPECT_EQ(scroll.content.Get(), (part == &point ? forPoints : forMeridians).GetRect());
  }
  selection.DeselectCurrentSelection();
  EXPECT_TRUE(forPoints.IsActive());  // the last menu stays
}
