/*
 * Exercises the menus that lead to a view of the body: a body part item whose toggle flies the
 * camera, a strip of chips for points, stepping to the next or previous point, and a menu of
 * meridians. Both fixtures stand on CameraScene and wire their components by hand. PointStrip
 * registers its managers and categories first, adds the parts, initializes the selection manager
 * and builds the strip last. Its tests select a part, let frames pass where the strip has to
 * scroll, and read the outcome from the chips and the selection. The "global" command list shows
 * how many undo steps an action took.
 */
#include "body/widgets/region_menu.h"

#include "body/selection/region.h"
#include "body/selection/selection_manager.h"
#include "body/widgets/quick_selection.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "interface/classes.h"
#include "kit/core/app_state.h"
#include "localization/localization_manager.h"
#include "tests/body/camera/camera_scene.h"

namespace {

CamView ViewFrom(float yaw) {
  return std::make_shared<CamNavigationData>(CamNavigationData{{0, 100, 0}, {0, yaw, 0}, {40, 40}});
}

// One item with a front view and no back view. The missing back view is what the end of the test
// below relies on.
struct RegionMenu : CameraScene {
  void SetUp() override {
    CameraScene::SetUp();
    menu = &Add<QuickNavigationManager>();
    leg = &Add<QuickNavigationBodypartItem>();
    auto& front = Add<SceneObjectCamNavigationData>();
    front.camNavigationData = ViewFrom(0);
    leg->camNavigationData_front = &front;
    leg->toggle = &Add<Toggle>();
    menu->quickNavBodyPartItems = {leg};
    Frame();
  }
  QuickNavigationManager* menu = nullptr;
  QuickNavigationBodypartItem* leg = nullptr;
};

// Points of two meridians, and a strip of chips for them.
struct PointStrip : CameraScene {
  void SetUp() override {
    CameraScene::SetUp();
    AddInterfaceClasses();
    selection = &AddManager<SelectionManager>();
    AddManager<BodypartCategoriesManager>();
    AddManager<LocalizationManager>();
    auto& categories = AddManager<SelectionCategoryManager>();
    for (auto* category : {stomach.get(), middle.get()}) {
      category->startWithTagsActive = {"acupoint"};
      categories.selectionCategories.emplace_back(category);
    }
    // Stomach gets 20 left and 20 right parts, middle gets 20 without a side. A strip that keeps
    // to one side therefore has 20 chips for either meridian.
    for (int number = 1; number <= 20; ++number) {
      AddPart("ST_" + std::to_string(number) + "_L_", *stomach, SelectionObjectSide::left);
      AddPart("ST_" + std::to_string(number) + "_R_", *stomach, SelectionObjectSide::right);
      AddPart("REN_" + std::to_string(number), *middle, SelectionObjectSide::none);
    }
    selection->Initialize().Forget();
    MakeStrip();
  }
  // The state is global and one test raises its informationLevel, so it is reset here before the
  // next test can see it.
  void TearDown() override {
    appState = {};
    CameraScene::TearDown();
  }

  static void AddPart(const std::string& name, SelectionCategory& category,
                      SelectionObjectSide side) {
    auto& part = SceneObject::Create(name).Add<SelectionObject>();
    part.uniqueID = name;
    part.completeCleanName = name;
    part.side = side;
    part.activateType = ActivateType::tagBased;
    part.visibilityTag = "acupoint";
    part.selectionCategories = {&category};
    // The yaw is the length of the name, so ST_8_L_ looks from yaw 7 and ST_10_L_ from yaw 8.
    // Names of equal length share a view.
    part.camNavigationData = ViewFrom(static_cast<float>(name.size()));
  }

  void MakeStrip() {
    auto& canvas = SceneObject::CreateRect("Canvas");
    canvas.Add<Canvas>();
    SceneObject& area =
        SceneObject::Copy(*Assets::Find<SceneObject>("template:scroll-area"), &canvas);
    area.GetRect()->SetSizeDelta({300, 44});
    view = area.Get<ScrollView>();
    view->horizontal = true;
    view->vertical = false;
    SceneObject& content = *view->content->object;
    // Anchors and pivot sit at the middle of the left edge, so the content grows to the right as
    // the stack fits itself to its chips.
    content.GetRect()->SetAnchorMin({0, 0.5f});
    content.GetRect()->SetAnchorMax({0, 0.5f});
    content.GetRect()->SetPivot({0, 0.5f});
    content.Add<Stack>().SetFit(Fit::Both);
    content.Add<ToggleGroup>();
    // A single chip is built and handed over. The tests expect 20 after a selection, so the
    // manager has to supply the others.
    SceneObject& chip =
        SceneObject::Copy(*Assets::Find<SceneObject>("template:point-chip"), &content);
    auto& item = chip.Add<QuickNavigationItemSelectionObject>();
    item.button = chip.Get<Toggle>();
    item.label = chip.GetBelow<Label>();
    item.centerOnChildItem = &area.Add<CenterOnChildItem>();
    item.centerOnChildItem->scrollRect = view;
    item.centerOnChildItem->speed = 5;
    auto& manager = SceneObject::Create("Strip").Add<QuickSelectionNavigationManager>();
    manager.setSelectionObjectButtons = {&item};
    manager.content = content.GetRect();
    strip = &manager;
  }

  SelectionObject& Part(const std::string& name) const {
    return *selection->GetSelectionObjectFromIdentifier(name);
  }
  std::vector<QuickNavigationItemSelectionObject*> Chips() const {
    return view->object->GetAllBelow<QuickNavigationItemSelectionObject>(false);
  }
  // The one that is on, if it is the only one and stands in the middle.
  std::string ChosenChip() const {
    std::string chosen;
    // Names of all chips that are on are joined, and one that is more than 1 away from x 200 gets
    // its center appended. Two chosen chips, none, or one out of place thus all fail a comparison
    // with a single name.
    for (const auto* chip : Chips()) {
      if (!chip->GetCurrentToggleState()) continue;
      // Corners 0 and 2 lie opposite each other, so the mean of their x is the center.
      const auto corners = chip->object->GetRect()->WorldCorners();
      const float center = (corners[0].x + corners[2].x) / 2;
      chosen += chip->GetSelectionObject()->object->name;
      if (std::abs(center - 200) > 1) chosen += " at " + std::to_string(center);
    }
    return chosen;
  }

  std::shared_ptr<SelectionCategory> stomach = std::make_shared<SelectionCategory>(),
                                     middle = std::make_shared<SelectionCategory>();
  SelectionManager* selection = nullptr;
  ScrollView* view = nullptr;
  QuickSelectionNavigationManager* strip = nullptr;
};

}  // namespace

TEST_F(RegionMenu, FliesToTheChosenSideAsOneStep) {
  leg->toggle->SetOn(true);
  Frames(1);
  // On its way the camera backs off to about half of the largest zoom distance. The frames after
  // this bring it to the view itself.
  EXPECT_NEAR(navigation->targetDistance, navigation->maxZoom / 2, 1);
  Frames(1.5);
  EXPECT_FALSE(navigation->CurrentView()->IsDifferent(ViewFrom(0).get()));
  EXPECT_EQ(commands->GetNrOfCommands("global"), 1);

  // To open the menu again chooses nothing.
  const Counter steps(commands->OnCommandAdded);
  // The camera is turned away first, so that a flight started by the reactivation would have
  // somewhere to go and would add a command.
  navigation->targetRotation.y = 90;
  leg->object->SetActive(false);
  leg->object->SetActive(true);
  EXPECT_EQ(steps.count, 0);

  const LogRecorder log;
  // The item has no data for the back, so the click must end in this message, matched in the
  // spelling that the code logs.
  menu->locateMode = QuickNavigationLocateMode::back;
  leg->OnClickButton();
  EXPECT_TRUE(log.Has("no cam nav data fournd"));
}

TEST_F(PointStrip, ShowsThePointsBesideTheSelectedOne) {
  Part("ST_10_L_").SingleTabbed();
  EXPECT_EQ(Chips().size(), 20);
  EXPECT_EQ(Chips().front()->label->Text(), "ST_1_L_");
  EXPECT_EQ(ChosenChip(), "ST_10_L_");
  Part("ST_12_L_").SingleTabbed();
  // Within the same list the strip scrolls to the new chip, which takes frames. The first list and
  // the change to REN are checked at once, so they must be in place without a scroll.
  Frames(0.5);
  EXPECT_EQ(ChosenChip(), "ST_12_L_");
  Part("REN_9").SingleTabbed();
  EXPECT_EQ(ChosenChip(), "REN_9");
}

TEST_F(PointStrip, AChipSelectsAndFliesAsOneStep) {
  Part("ST_10_R_").SingleTabbed();
  // The index counts from 0, so this is the eighth chip, ST_8_R_.
  Chips()[7]->OnSubmit();
  Frames(1.5);
  EXPECT_EQ(selection->GetSingleSelection(), &Part("ST_8_R_"));
  EXPECT_EQ(ChosenChip(), "ST_8_R_");
  // One command is the first selection, the other the chip's selection together with its flight. A
  // single undo therefore leads back to ST_10_R_.
  EXPECT_EQ(commands->GetNrOfCommands("global"), 2);
  commands->UndoLastCommand("global");
  Frames(0.5);
  EXPECT_EQ(ChosenChip(), "ST_10_R_");
}

TEST_F(PointStrip, StepsGoAroundOnOneSide) {
  auto& steps = SceneObject::Create("Steps").Add<SelectNextPreviousSelectionObject>();
  Part("ST_20_L_").SingleTabbed();
  // ST_20 is the last point of its side, so the next is ST_1. From there two steps back pass ST_20
  // and end at ST_19.
  steps.SelectNext();
  EXPECT_EQ(selection->GetSingleSelection(), &Part("ST_1_L_"));
  steps.SelectPrevious();
  steps.SelectPrevious();
  EXPECT_EQ(selection->GetSingleSelection(), &Part("ST_19_L_"));

  // With the tag off the points of the meridian are hidden, and the step from ST_19 must show its
  // target again as well as select it.
  stomach->SetActiveStateTagBased("acupoint", false);
  steps.SelectNext();
  EXPECT_TRUE(Part("ST_20_L_").isSelected && Part("ST_20_L_").IsVisible());
}

TEST_F(PointStrip, TheMeridianMenuKeepsTheSide) {
  auto& menu = SceneObject::CreateRect("Menu");
  menu.Add<ToggleGroup>();
  auto& manager = SceneObject::Create("Manager").Add<QuickSelectionCategoryManager>();
  manager.menu = &menu;
  manager.selectionCategories = {stomach.get(), middle.get()};
  for (int i = 0; i < 2; ++i) {
    auto& entry = SceneObject::CreateRect("Entry" + std::to_string(i), &menu);
    auto& toggle = entry.Add<Toggle>();
    auto& item = entry.Add<QuickNavigationItemSelectionCategory>();
    item.button = &toggle;
    manager.selectionCategoryButton.emplace_back(&item);
  }
  // The buttons and categories are matched by index, so both lists are complete before the setup.
  // The menu is then closed to let OpenMenu start from a hidden one.
  manager.Setup();
  manager.CloseMenu();

  Part("ST_10_L_").SingleTabbed();
  appState.informationLevel = 2;
  manager.OpenMenu();
  EXPECT_TRUE(menu.IsActive());
  EXPECT_TRUE(manager.selectionCategoryButton[0]->GetCurrentToggleState());
  // Entry1 was created second but is expected first, so the order of the children does not tell
  // which meridian an entry stands for. The test goes by the index in selectionCategoryButton
  // instead.
  EXPECT_EQ(menu.Children().front()->name, "Entry1");
  EXPECT_EQ(ChosenChip(), "ST_10_L_");  // each strip has its own one

  manager.selectionCategoryButton[1]->OnSubmit();
  EXPECT_FALSE(menu.IsActive());
  EXPECT_EQ(selection->GetSingleSelection(), &Part("REN_1"));

  // Hidden points are shown again, in the same step.
  stomach->SetActiveStateTagBased("acupoint", false);
  const int steps = commands->GetNrOfCommands("global");
  manager.selectionCategoryButton[0]->OnSubmit();
  // The current selection before this was REN_1, which has no side, so the left side cannot be
  // read from it.
  EXPECT_EQ(selection->GetSingleSelection(), &Part("ST_1_L_"));
  EXPECT_TRUE(Part("ST_1_L_").isActivated);
  EXPECT_EQ(commands->GetNrOfCommands("global"), steps + 1);
}
