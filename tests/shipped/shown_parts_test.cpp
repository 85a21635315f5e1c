/*
 * Taps through the menus of the running app and then reads from the body what they did: which
 * sample points are active, which colour a material has, and whether toggles and signs agree.
 * Shown and ColorOf give these readings, and Undo takes back the last command, so that a test can
 * compare with what it saw before. The taps of a test build on the ones before them, so their
 * order matters.
 */
#include "body/selection/selection_manager.h"
#include "body/widgets/quick_selection.h"
#include "engine/ui/toggle.h"
#include "settings/tag_settings.h"
#include "tests/support/running_app.h"

namespace {

struct WhatIsShown : RunningApp {
  static bool IsOn(const std::string& path) { return Find(path).Get<Toggle>()->IsOn(); }
  static SelectionObject& Part(const std::string& name) {
    return *Ref(SelectionManager::Get().GetSelectionObjectFromIdentifier(name));
  }
  // The order is that of the list, and each name loses its side and gains a space, so a body with
  // just ST_36_L_ of the four active gives "ST_36 ".
  static std::string Shown() {  // of one point in each of four regions
    std::string shown;
    for (const std::string name : {"REN_12", "BL_23_L_", "ST_36_L_", "ST_44_L_"}) {
      if (Part(name).object->IsActive()) shown += Part(name).completeCleanName + " ";
    }
    return shown;
  }
  static Color ColorOf(const std::string& name) {
    return Part(name).objRenderer->GetMaterial()->GetColor("_Color");
  }
  static void Undo() {
    CommandManager::Get().UndoLastCommand("global");
    Settle();
  }

  const std::string all = "REN_12 BL_23 ST_36 ST_44 ";
  const std::string regions = "Interface/RegionMenu/Area/Card/",
                    filter = "Interface/FilterMenu/Area/Card/";
};

}  // namespace

TEST_F(WhatIsShown, NamesAndTheirToggleStayInStepThroughAQuiz) {
  const std::string toggle = "Interface/VisibilityBar/Names";
  const SceneObject& names = Find("Labels/PointNames/Names");
  Tap(toggle);
  EXPECT_TRUE(IsOn(toggle) && names.IsActive());
  TagSettingManager::Get().SaveTagSettings();
  // Set in code and not tapped, so the toggle has to follow by itself; loading then restores what
  // was saved.
  TagSettingManager::Get().SetAllTags(false);
  EXPECT_FALSE(IsOn(toggle) || names.IsActive());
  TagSettingManager::Get().LoadTagSettings();
  EXPECT_TRUE(IsOn(toggle) && names.IsActive());
  Tap(toggle);
  EXPECT_FALSE(IsOn(toggle) || names.IsActive());
}

TEST_F(WhatIsShown, OneRegionIsShownAloneUntilAllComeBack) {
  const std::string opener = "Interface/ViewPill/Buttons/Regions";
  Tap(opener);
  Tap(regions + "Only");  // waits for a choice
  EXPECT_EQ(Shown(), all);
  Tap(regions + "Rows/Content/Belly");
  EXPECT_EQ(Shown(), "REN_12 ");
  Tap(opener);
  // The same row leads to another part of the body once the side is changed: BL_23 now, REN_12
  // before.
  Tap(regions + "Sides/Back");
  Tap(regions + "Rows/Content/Belly");
  EXPECT_EQ(Shown(), "BL_23 ");
  Tap(opener);
  Tap(regions + "Only");
  EXPECT_EQ(Shown(), all);
  Undo();
  EXPECT_EQ(Shown(), "BL_23 ");
  EXPECT_TRUE(IsOn(regions + "Only"));
  Tap(regions + "Rows/Content/Leg");
  Tap("Interface/ViewPill/Buttons/Whole");
  EXPECT_EQ(Shown(), all);
  Undo();
  EXPECT_EQ(Shown(), "ST_36 ");

  Part("ST_41_L_").SingleTabbed();  // the last one of the leg
  Settle();
  // The next point lies outside the shown region, so it has to be brought in; one undo must leave
  // the region alone again.
  Tap("Interface/SelectionBar/Strip/Next");
  EXPECT_TRUE(Part("ST_42_L_").isSelected && Part("ST_42_L_").object->IsActive());
  Undo();
  EXPECT_EQ(Shown(), "ST_36 ");
}

TEST_F(WhatIsShown, MeridiansTakeTheColoursOfTheirPhases) {
  const Color spleen = ColorOf("SP_6_L_"), conception = ColorOf("REN_12");
  Tap("Interface/VisibilityBar/Filter");
  Tap(filter + "Phases");
  // Each part is paired with the meridian of its phase whose colour it must take, so SJ and P both
  // take that of HT. REN belongs to none of the five phases and keeps its own.
  for (const auto& [part, lender] : std::map<std::string, std::string>{{"GB_34_L_", "LIV"},
                                                                       {"SJ_5_R_", "HT"},
                                                                       {"P_L_", "HT"},
                                                                       {"SP_6_L_", "ST"},
                                                                       {"LI_4_L_", "LU"},
                                                                       {"KID_3_L_", "BL"}}) {
    EXPECT_EQ(ColorOf(part), Assets::Find<ColorAsset>("value:" + lender)->color) << part;
  }
  EXPECT_EQ(ColorOf("REN_12"), conception);
  EXPECT_TRUE(IsVisible(filter + "Legend"));
  Undo();
  EXPECT_EQ(ColorOf("SP_6_L_"), spleen);
  EXPECT_FALSE(IsOn(filter + "Phases") || IsVisible(filter + "Legend"));
}

TEST_F(WhatIsShown, AllInTheFilterBringsHiddenPointsBack) {
  const std::string sign = "Interface/VisibilityBar/Filter/Icon/Sign";
  Select("ST_36");
  Tap("Interface/SelectionOptions/Options/Hide");
  Tap("Interface/SelectionBar/Title/Close");
  EXPECT_TRUE(IsVisible(sign));
  Tap("Interface/VisibilityBar/Filter");
  Tap(filter + "Head/All");
  EXPECT_EQ(Shown(), all);
  EXPECT_FALSE(IsVisible(sign));
  // All counts as one command, so a single undo hides ST_36 again.
  Undo();
  EXPECT_EQ(Shown(), "REN_12 BL_23 ST_44 ");
}

TEST_F(WhatIsShown, AStripWithoutButtonsSaysSo) {
  mayLogErrors = true;
  Select("ST_36");
  // Emptied only after a first selection, so that the second has to fill the strip without a
  // button.
  Find<QuickSelectionNavigationManager>().setSelectionObjectButtons.clear();
  Select("LI_4");
  EXPECT_TRUE(log.Has("need more buttons"));
}
