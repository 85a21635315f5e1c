/*
 * Loads small scenes from JSON, one for each test, and checks widgets for layout, dragging,
 * scrolling, popups and animation. Load writes the scene into a scratch folder and starts the
 * engine on it; the test then reaches its objects by path through At, acts by taps, drags,
 * hovering or direct calls, and lets frames pass with Wait. Positions and sizes are compared with
 * values that follow from the numbers in the scene. An error in the log makes a test fail when it
 * is torn down.
 */
#include <filesystem>

#include "engine/engine.h"
#include "engine/render/material.h"
#include "engine/render/texture.h"
#include "engine/scene/scenes.h"
#include "engine/system/files.h"
#include "interface/classes.h"
#include "interface/layout/layout_elements.h"
#include "interface/layout/strip_centering.h"
#include "interface/popups/popups.h"
#include "interface/texts/bullet_lists.h"
#include "interface/widgets/animation_effects.h"
#include "interface/widgets/drag_resize_panel.h"
#include "interface/widgets/drag_resizers.h"
#include "interface/widgets/grid_layouts.h"
#include "interface/widgets/input_fields.h"
#include "kit/classes.h"
#include "tests/support/interface_fixture.h"
#include "tests/support/kit_test.h"
#include "tests/support/places.h"
#include "tests/support/scratch_folder.h"

namespace {

// Widgets that no screen of the app uses, in small scenes of their own.
struct WidgetScene : InterfaceTest {
  // Takes the children of the canvas as JSON text without the outer braces. The classes have to be
  // registered and the asset folder set before the scene is loaded, since the loader needs both.
  // The fonts are linked into the scratch folder because the assets are now looked up there. The
  // frames at the end let the first layout settle, and they also count as time for anything that
  // moves.
  void Load(const std::string& children) {
    Engine::Start();
    AddKitClasses();
    AddInterfaceClasses();
    Assets::SetFolder(folder.path);
    std::filesystem::create_symlink(DataFolder() + "/assets/fonts", folder.path + "/fonts");
    Files::Write(folder.path + "/scenes/widgets.json",
                 R"({"Camera": {"Camera": {}},
                     "Canvas": {"rect": {}, "Canvas": {}, "EventSystem": {}, "children": {)" +
                     children + "}}}");
    Scenes::Load("widgets");
    Scenes::Step();
    canvas = world.Find("Canvas");
    Wait(0.1);
  }
  void TearDown() override {
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
    InterfaceTest::TearDown();
  }
  // The path starts below the canvas and has to exist with a component of that type, because the
  // result is dereferenced without a check.
  template <class T = RectTransform>
  T& At(const std::string& path) const {
    return *canvas->Child(path).Get<T>();
  }
  void AddCells(int count) {
    for (int i = 0; i < count; ++i) Add("Cell", {0, 0, 10, 10}, canvas->FindChild("Grid"));
  }
  // A step counts as 0.02 seconds, and a remainder takes a whole one: 0.05 gives three steps.
  static void Wait(double seconds) {
    for (; seconds > 0; seconds -= 0.02) Step();
  }
  static void Hover(Vec2 place) {
    input.hasMouse = true;
    // The mouse position is counted from the bottom while the tests count from the top, hence the
    // turn around the screen height of 800.
    input.mousePosition = {place.x, 800 - place.y};
    Wait(0.3);
  }
  ScratchFolder folder;
  LogRecorder log;
};

TEST_F(WidgetScene, ADynamicGridChoosesItsColumnsAndItsHeight) {
  Load(R"("Grid": {"rect": {"size": [330, 50]}, "GridLayout": {"spacing": [10, 10]},
                   "DynamicGridLayout": {}})");
  auto& dynamic = At<DynamicGridLayout>("Grid");
  // Without cells the grid has no rows and so no height, whatever its scene gave it.
  dynamic.SetSize();
  EXPECT_EQ(At("Grid").Height(), 0);
  AddCells(7);
  const struct {
    bool fillsRows;
    float target, gap;
    int columns;
    // Seven square cells share a width of 330, with rows 10 apart. To fill all rows the columns
    // must divide seven, so it is 7, (330 - 60) / 7 = 38.57, or 1 when the gaps of 400 leave no
    // room. Otherwise the target width decides: 100 gives 3 columns of (330 - 20) / 3 = 103.33 and
    // three rows, 310 + 20 = 330. A target of 400 keeps one column of that width, 7 * 400 + 60 =
    // 2860 high. Small targets stop at seven columns, as there are no more cells.
    float cell, height;
  } cases[] = {{true, 100, 10, 7, 38.57f, 38.57f}, {true, 100, 400, 1, 330, 2370},
               {false, 100, 10, 3, 103.33f, 330},  {false, 400, 10, 1, 400, 2860},
               {false, 20, 10, 7, 38.57f, 38.57f}, {false, 0, 0, 7, 47.14f, 47.14f}};
  for (const auto& wanted : cases) {
    dynamic.fillAllRows = wanted.fillsRows;
    dynamic.targetWidth = wanted.target;
    dynamic.gridLayout->spacing.x = wanted.gap;
    dynamic.SetSize();
    Step();
    EXPECT_EQ(dynamic.gridLayout->columns, wanted.columns);
    EXPECT_NEAR(At("Grid/Cell").Width(), wanted.cell, 0.01);
    EXPECT_NEAR(At("Grid").Height(), wanted.height, 0.01);
  }
}

TEST_F(WidgetScene, GridsWithGivenColumnsShareTheirRoom) {
  Load(R"("Grid": {"rect": {"size": [330, 210]}, "children": {"First": {}},
    "GridLayout": {"spacing": [10, 10], "cellSize": [100, 50]}, "EmptyMonoEvent": {},
    "HorizontalSetGridLayout": {"trigger": ".", "itemsPerRow": 2, "maxRowWidth": 250},
    "GridLayout_SetNrOfColumns": {"gridLayoutGroup": ".", "adjustHeightToFitArea": true},
    "GridLayout_SeHeight": {"gridLayoutGroup": ".", "Height": 30}})");
  const auto& grid = At<GridLayout>("Grid");
  At<MonoEvent>("Grid").NotifyNow();
  // Two items in 250 with a gap of 10 are 120 wide each. The height follows in the same ratio,
  // from 100 by 50 to 120 by 60.
  EXPECT_EQ(grid.cellSize, Vec2(120, 60));
  AddCells(2);
  canvas->Child("Grid/First").SetActive(false);
  auto& columns = At<GridLayout_SetNrOfColumns>("Grid");
  // Two columns in 330 are (330 - 10) / 2 = 160 wide, and two rows in 210 are (210 - 10) / 2 = 100
  // high. A count of zero must leave the same cells instead of dividing by it.
  for (const int count : {2, 0}) {
    columns.Setup(count);
    EXPECT_EQ(columns.GetSize(), Vec2(330, 210));
    EXPECT_EQ(grid.cellSize, Vec2(160, 100));
  }
  // Only the height is replaced; the width of 160 stays from the columns.
  At<GridLayout_SeHeight>("Grid").Set();
  EXPECT_EQ(grid.cellSize, Vec2(160, 30));
}

TEST_F(WidgetScene, RowsOfAVariableGridTakeTheirTallestChildAndFollowChanges) {
  Load(R"("Grid": {"rect": {"size": [222, 10]}, "VariableGridWithSizeGetter": {}, "children": {
    "A": {"rect": {"size": [10, 20]}}, "B": {"rect": {"size": [10, 50]}},
    "C": {"rect": {"size": [10, 30]}}}})");
  // The width of 222 is 8 + 100 + 6 + 100 + 8: margins of 8, a gap of 6 and two columns. A is
  // stretched to the 50 of B, the tallest in its row. C starts the second row at 8 + 50 + 6 = 64,
  // and the whole is 64 + 30 + 8 = 102 high.
  EXPECT_EQ(At("Grid/A").Size(), Vec2(100, 50));
  EXPECT_EQ(At("Grid/B").AnchoredPosition(), Vec2(114, -8));
  EXPECT_EQ(At("Grid/C").AnchoredPosition(), Vec2(8, -64));
  EXPECT_EQ(At("Grid").Height(), 102);
  // Without A the other two move into one row, which leaves 8 + 50 + 8 = 66.
  canvas->Child("Grid/A").SetActive(false);
  Step();
  EXPECT_EQ(At("Grid").Height(), 66);
  At("Grid").SetWidth(0);
  Step();
  // With no room at all the width must stop at zero and not turn negative because of margins and
  // gap.
  EXPECT_EQ(At("Grid/C").Width(), 0);
}

TEST_F(WidgetScene, ADraggedHandleSettlesAtAnEndAlsoWhenItIsHiddenOnItsWay) {
  Load(R"("Panel": {"rect": {"anchors": "bottom", "height": 100}},
    "Handle": {"rect": {"anchors": "bottom", "height": 40, "at": [0, 100]}, "Image": {},
               "DraggableResizeUI": {"linkedRectTransform": "../Panel", "lerpSpeed": 4}})");
  const auto y = [this] { return At("Handle").AnchoredPosition().y; };
  // The handle stands 100 above the bottom and is 40 high, so its middle is at 800 - 120 = 680
  // from the top. A drag of 18 is too short and the handle goes back.
  Drag({200, 680}, {200, 662});
  EXPECT_EQ(y(), 100);
  Drag({200, 680}, {200, 500});
  Wait(0.5);
  // At the upper end the handle touches the top of the screen: 800 - 40 = 760.
  EXPECT_EQ(y(), 760);
  EXPECT_EQ(At("Panel").Height(), 620);
  Drag({200, 20}, {200, 200});
  // No time has passed since the drag, so the handle is still on its way down. Hiding it stops its
  // frames, and it must therefore be found at its end as soon as it is shown again.
  canvas->SetActive(false);
  canvas->SetActive(true);
  EXPECT_EQ(y(), 100);
  Drag({200, 680}, {200, 500});
  // The state is set when the drag is released, before the handle has arrived.
  EXPECT_TRUE(At<DraggableResizeUI>("Handle").isExpanded);
  Wait(0.5);
  At<DraggableResizeUI>("Handle").SetToStartPosition();
  EXPECT_LT(y(), 101);
  EXPECT_LT(At("Panel").Height(), 1);
}

TEST_F(WidgetScene, AResizerKeepsToItsAxisAndArrivesExactly) {
  Load(R"("Normal": {"rect": {"size": [100, 100]}}, "Expanded": {"rect": {"size": [340, 540]}},
    "Frame": {"rect": {"size": [100, 100]}, "children": {"Panel": {"rect": {"anchors": "fill"}}}},
    "Handle": {"rect": {"size": [40, 40]}, "VerticalDragableResizer": {"lerpSpeed": 7,
      "linkedRectTransform": "../Frame/Panel", "normalRectTransform": "../Normal",
      "expandedRectTransform": "../Expanded"}})");
  auto& resizer = At<VerticalDragableResizer>("Handle");
  // Drags from the middle of the screen and waits until the panel has arrived. Up is negative, as
  // places are counted from the top.
  const auto sizeAfter = [this](Vec2 way) {
    Drag({200, 400}, Vec2(200, 400) + way);
    Wait(0.4);
    return At("Frame/Panel").Size();
  };
  EXPECT_EQ(sizeAfter({0, -15}), Vec2(100, 100));
  // The panel ends at the expanded size less the 40 of the handle: 540 - 40 = 500 in height and,
  // further down, 340 - 40 = 300 in width. Pulling on when it is already expanded changes nothing.
  EXPECT_EQ(sizeAfter({0, -60}), Vec2(100, 500));
  EXPECT_EQ(sizeAfter({0, -300}), Vec2(100, 500));
  EXPECT_EQ(sizeAfter({0, 60}), Vec2(100, 100));
  // From here on only the width may change. The height has to stay at 100, which the sizes below
  // check together.
  resizer.orienation = DragableResizerOrienation::width;
  EXPECT_EQ(sizeAfter({60, 0}), Vec2(300, 100));
  EXPECT_EQ(sizeAfter({-60, 0}), Vec2(100, 100));
}

TEST_F(WidgetScene, ARectangleFillsTheGapBetweenTwoOthers) {
  Load(R"("Top": {"rect": {"size": [9, 9], "at": [0, 200]}},
    "Bottom": {"rect": {"size": [9, 9], "at": [0, -100]}},
    "Gap": {"rect": {"size": [9, 9]}, "EmptyMonoEvent": {}, "SetWidth": {"triggerEvent": ".", "width": 70},
            "FitBetweenRects": {"topRect": "../Top", "bottomRect": "../Bottom", "targetRect": "."}})");
  At<MonoEvent>("Gap").NotifyNow();
  // The height is the distance between the two places, 200 - (-100) = 300, and the middle lies at
  // 50. The width of 70 comes from the other component on the same event.
  EXPECT_EQ(At("Gap").Size(), Vec2(70, 300));
  EXPECT_EQ(At("Gap").AnchoredPosition(), Vec2(0, 50));
}

TEST_F(WidgetScene, APassSharesTheRoomThatItsGettersMeasure) {
  Load(R"("Page": {"rect": {"size": [300, 500]}, "RectSizeGetter": {}, "EmptyMonoEvent": {},
    "SetLayout": {"triggerEvent": "."}, "children": {
    "Grid": {"rect": {"size": [210, 1]}, "GridLayoutSizeGetter": {"padding": 4},
             "GridLayout": {"spacing": [10, 10], "cellSize": [100, 50]}},
    "Notch": {"UnsafeScreenAreaSizeGetter": {"top": true}},
    "Rest": {"rect": {"size": [70, 1]}, "LeftOverRectSizeSetter": {"setType": "height",
             "totalRectSizeGetter": "..", "dynamicRectSizeGetters": ["../Grid", "../Notch"]}},
    "Below": {"rect": {"anchors": "fill"}, "RectTopSizeSetter": {"rectToUseForTopValueContainer": "../Grid"},
              "SetLeftRightOffsetRectTransform": {"triggerEvent": "..", "rectTransform": ".", "left": 5, "right": 15}},
    "Row": {"rect": {"size": [99, 9]}, "HorizontalLayoutSpacer": {"Spacing": 3, "alignFromRight": true},
            "children": {"A": {"rect": {"size": [20, 9]}}, "B": {"rect": {"size": [20, 9]}}}}}},
    "Field": {"rect": {"size": [200, 40]}, "InputField": {"multiLine": true}, "RichTextInputSizeGetter": {}},
    "Copy": {"rect": {"size": [1, 1]}, "OverlayRectTransform": {"to": "../Page/Below"}})");
  // The safe area starts 20 above the bottom and is 750 high, so 800 - 770 = 30 are lost at the
  // top. It has to be set before the pass measures the notch.
  screen.safeArea = {0, 20, 400, 750};
  for (int i = 0; i < 3; ++i) Add("Cell", {0, 0, 10, 10}, canvas->FindChild("Page/Grid"));
  At<MonoEvent>("Page").NotifyNow();
  world.StepEndOfFrame();
  // Three cells of 100 by 50 in a width of 210 make two columns and two rows: 50 + 10 + 50 and a
  // padding of 4 are 114. Rest gets what the grid and the notch leave of 500.
  EXPECT_EQ(At("Page/Rest").Size(), Vec2(70, 500 - 114 - 30));
  // Below loses 5 on the left and 15 on the right of 300, and the height of the grid at its top.
  EXPECT_EQ(At("Page/Below").Size(), Vec2(280, 500 - 114));
  // Aligned from the right, A stands at the edge and B follows after its 20 and the spacing of 3.
  EXPECT_EQ(At("Page/Row/B").AnchoredPosition().x, -23);
  At<OverlayRectTransform>("Copy").Overlay();
  EXPECT_LT(glm::distance(At("Copy").WorldCorners()[2], At("Page/Below").WorldCorners()[2]), 0.01);

  const auto heightOf = [this](const std::string& text) {
    At<InputField>("Field").SetText(text);
    return At<ILayoutSizeGetter>("Field").GetSize().y;
  };
  // Empty lines at the end must count, or the field would not grow until something is typed in
  // them.
  EXPECT_NEAR(heightOf("a\n\n"), heightOf("a\nb\nc"), 0.01);
}

TEST_F(WidgetScene, AStripFollowsOnlyTheTogglesThatItWasGivenLast) {
  Load(R"("Strip": {"rect": {"size": [100, 40]},
    "ScrollView": {"content": "Row", "horizontal": true, "vertical": false}, "children": {
    "Row": {"rect": {"anchors": "left", "width": 300}, "CenterToggledChildItem": {"scrollRect": ".."},
      "SetCenterToggledChildTogglesUsed": {}, "children": {
      "A": {"rect": {"size": [100, 40], "at": [-100, 0]}, "Toggle": {}},
      "B": {"rect": {"size": [100, 40], "at": [100, 0]}, "Toggle": {}}}}}})");
  auto& choice = At<SetCenterToggledChildTogglesUsed>("Strip/Row");
  // Turns a toggle on, gives the strip time to glide and returns its place, from 0 at the left end
  // to 1 at the right.
  const auto placeAfter = [this](const std::string& name) {
    At<Toggle>("Strip/Row/" + name).SetOn(true);
    Wait(0.4);
    return At<ScrollView>("Strip").NormalizedPosition().x;
  };
  choice.Set();
  // The row is 300 wide in a window of 100, with A at its left end and B at its right, so
  // centering them gives 0 and 1.
  EXPECT_NEAR(placeAfter("B"), 1, 0.001);
  // The manual list is empty, so after Set the strip must no longer follow A and stays at 1.
  choice.getTogglesFrom = SetUsedTogglesFrom::GetFromManualList;
  choice.Set();
  EXPECT_NEAR(placeAfter("A"), 1, 0.001);
  choice.centerToggledChildItem->Setup({&At<Toggle>("Strip/Row/A")});
  // Unlike a change of a toggle, this moves the strip at once, without any frame in between.
  choice.centerToggledChildItem->HardSetCenterToggledItem();
  EXPECT_NEAR(At<ScrollView>("Strip").NormalizedPosition().x, 0, 0.001);
}

TEST_F(WidgetScene, AStripGlidesToAChoiceAndKeepsItInSightAsItGrows) {
  Load(R"("Strip": {"rect": {"size": [100, 40]}, "CenterToggledChildItem": {"toggles": ["Row/A"]},
    "ScrollView": {"content": "Row", "horizontal": true, "vertical": false}, "children": {
    "Row": {"rect": {"anchors": "left", "width": 300}, "children": {
      "A": {"rect": {"size": [100, 40]}, "Toggle": {}}}}}})");
  // Widening the row stands for texts that become longer while the strip is in use.
  const auto placeAfter = [this](float width, double seconds) {
    At("Strip/Row").SetWidth(width);
    Wait(seconds);
    return At<ScrollView>("Strip").NormalizedPosition().x;
  };
  At<Toggle>("Strip/Row/A").SetOn(true);
  // After three frames the strip has to be on its way still; a jump to the middle would read 0.5
  // already.
  EXPECT_LT(placeAfter(302, 0.05), 0.4) << "the chosen one is bold, and so wider";
  EXPECT_NEAR(placeAfter(302, 0.4), 0.5, 0.001);
  // A toggle that is already centered is followed at once. If the strip kept its old offset of
  // 101, it would read 101 / 300, about 0.34, and the choice would drift out of sight.
  EXPECT_NEAR(placeAfter(400, 0.05), 0.5, 0.001) << "in another language";
}

TEST_F(WidgetScene, PresetBulletsColourTheirLinksAndTellOfEachClickOnce) {
  Load(R"("List": {"rect": {"anchors": "top"}, "LinkeableBulletPointListDisplayer": {
      "displayMode": "preset", "bulletpointsParent": "Points", "presetBulletpoints": ["Points/One"],
      "hyperlinkColor": "#0000FFFF"},
    "children": {"Points": {"children": {"One": {"Label": {}, "RichTextLinkClickHandler": {},
      "LinkeableBulletPointDisplayer": {"label": ".", "linkClickHandler": "."}}}}}},
    "Terms": {"Label": {"text": "<u>a</u> and <u>b\nc</u>", "raycastTarget": false},
              "UnderlineColorizer": {"color": "#FF000080"}})");
  auto& list = At<LinkeableBulletPointListDisplayer>("List");
  std::string clicked;
  list.OnLinkClicked.Connect(
      &list, [&](const std::string& id, const std::string&, int) { clicked += id; });
  // There is one preset bullet for two texts; the second text is dropped without an error.
  list.Setup({"<link=\"x\">First</link>", "no place for it"});
  list.Display();
  // Displaying twice must neither wrap the text in a second color nor connect the click twice,
  // which would give "xx" below.
  list.Display();
  list.SetSize();
  const Label& label = At<Label>("List/Points/One");
  EXPECT_EQ(label.Text(), "<color=#0000FFFF><u><link=\"x\">First</link></u></color>");
  EXPECT_EQ(list.GetSize().y, label.PreferredHeight());
  Tap({10, 8});
  EXPECT_EQ(clicked, "x");

  At<UnderlineColorizer>("Terms").ColorUnderlinedText();
  // The tag takes the color without its alpha, so #FF000080 becomes #FF0000. An underlined part
  // may run across a line feed.
  EXPECT_EQ(At<Label>("Terms").Text(),
            "<color=#FF0000><u>a</u></color> and <color=#FF0000><u>b\nc</u></color>");
}

TEST_F(WidgetScene, APopupIsSetUpOnItsCopyAndAnswersWithItsPayload) {
  Load(R"("Mail": {"SupportEmailCustomPopup": {"messageField": "Text"},
                   "children": {"Text": {"Label": {"text": "empty"}}}})");
  const auto answer =
      At<SupportEmailCustomPopup>("Mail").SetupAndOpenAync({"mei@example.org", "Hello"});
  // The popup that opens is a copy, added as the last child of the canvas. The original keeps its
  // text, and the answer is given through the copy.
  SceneObject& copy = *canvas->Children().back();
  EXPECT_EQ(copy.GetBelow<Label>()->Text(), "Hello");
  EXPECT_EQ(At<Label>("Mail/Text").Text(), "empty");
  // The payload must be set before closing, since closing completes the answer. It arrives even
  // though the popup was cancelled.
  copy.Get<SupportEmailCustomPopup>()->SetResultPayload({true, "sent", {}});
  copy.Get<SupportEmailCustomPopup>()->CancelAndClose();
  EXPECT_EQ(Await(answer).popupState, PopupState::cancelled);
  EXPECT_EQ(answer.Value().payload.phpMessage, "sent");
  // The closed copy is removed with the next frame, which leaves only the original.
  Step();
  EXPECT_EQ(canvas->Children().size(), 1u);
}

TEST_F(WidgetScene, APortraitPanelExpandsSharesThatAndFreesRoomForTheCamera) {
  Load(R"("Gone": {"rect": {"anchors": "bottom", "height": 0}},
    "Normal": {"rect": {"anchors": "bottom", "height": 200}},
    "Expanded": {"rect": {"anchors": "bottom", "height": 600}},
    "Panel": {"rect": {"anchors": "bottom", "height": 200},
      "TweenInOutRectTransformReferenced":
        {"InFrom": "../Gone", "OutTo": "../Gone", "target": "../Normal", "startTweenState": true},
      "TweenInOutRectTransformReferenced~2":
        {"InFrom": "../Expanded", "OutTo": "../Expanded", "target": "../Normal",
         "startTweenState": true, "skipIfAlreadyTweening": true}},
    "Above": {"rect": {"anchors": "fill", "margins": [0, 0, 0, 200]},
              "children": {"View": {"rect": {"anchors": "fill"}}, "Rest": {"rect": {"anchors": "fill"}}}},
    "Twin": {"HorizontalDragResizeUI": {}, "ifDragResizeUIExpanded": {"dragResizeUI": "."},
             "OnExpandedDragResizeUI": {"draggableResizeUI": "../Handle"},
             "HardSetDragResizeUITweenValue": {"dragResizeUI": "../Handle"}},
    "Back": {"OnCollapsedDragResizeUI": {"draggableResizeUI": "../Handle"}},
    "Moved": {"OnDragResizing": {"draggableResizeUI": "../Handle"}},
    "Handle": {"rect": {}, "Image": {}, "VerticalDragResizeUI": {"sharedWith": ["../Twin"],
      "linkedRectTransform": "../Panel", "camAreaRectTransform": "../Above/View", "camera": "/Camera",
      "verticalCamRectReference": "../Above/Rest", "lerpSpeed": 5,
      "normalRectTransform": "../Normal", "expandedRectTransform": "../Expanded"}})");
  auto& handle = At<DragResizeUI>("Handle");
  // Both tweens are of the same type on the same object, so a path cannot tell them apart. They
  // are taken in the order of the scene: the first leads between gone and normal, the second
  // between normal and expanded.
  const auto tweens = canvas->Child("Panel").GetAll<TweenableBase>();
  handle.tweenerLevel01 = tweens[0];
  handle.tweenerLevel02 = tweens[1];
  const Counter expansions(At<MonoEvent>("Twin").Notify());
  const Counter returns(At<MonoEvent>("Back").Notify()), moves(At<MonoEvent>("Moved").Notify());
  // Drags the handle up by the given amount, or down if it is negative, and returns the height
  // after the tween has ended, rounded to hide the last fraction.
  const auto heightAfter = [this](float up) {
    Drag({200, 400}, {200, 400 - up});
    Wait(1.2);
    return std::round(At("Panel").Height());
  };
  handle.SetTweenValue(0.5f);
  // Halfway the handle only reports a movement; the collapsed event must wait until the value is
  // back at 0.
  EXPECT_EQ((std::array{moves.count, returns.count, expansions.count}), (std::array{1, 0, 0}));
  handle.SetTweenValue(0);
  EXPECT_EQ(returns.count, 1);
  // A short drag of 15 falls back to normal, while 100 is enough for the expanded height.
  EXPECT_EQ(heightAfter(15), 200);
  EXPECT_EQ(heightAfter(100), 600);
  EXPECT_EQ(expansions.count, 1);
  // Twin was never dragged itself. Its conditional asks its own component, so a true answer shows
  // that the handle shares its state.
  EXPECT_TRUE(At<MonoConditional>("Twin").GetConditionalState());
  EXPECT_EQ(heightAfter(-100), 200);
  EXPECT_EQ(heightAfter(100), 600);
  // The hard set acts on the handle, and Twin has to learn of the collapse as well.
  At<MonoEventListener>("Twin").OnEventTriggered();
  EXPECT_FALSE(At<MonoConditional>("Twin").GetConditionalState());
  // Below the normal height the panel stays where it is let go: 200 - 120 = 80. The camera's view
  // then starts at 80 / 800 = 0.1 of the screen.
  EXPECT_EQ(heightAfter(-120), 80);
  EXPECT_NEAR(Rect(handle.camera->viewport).y, 0.1, 0.001);
  // 80 + 110 = 190 is close enough to settle at the normal height, and 200 / 800 = 0.25.
  EXPECT_EQ(heightAfter(110), 200);
  EXPECT_NEAR(Rect(handle.camera->viewport).y, 0.25, 0.001);
}

TEST_F(WidgetScene, ALandscapePanelStopsAtItsEndsHoweverFarItIsDragged) {
  Load(R"("Gone": {"rect": {"anchors": "left", "width": 0}},
    "Normal": {"rect": {"anchors": "left", "width": 100}},
    "Expanded": {"rect": {"anchors": "left", "width": 200}},
    "Panel": {"rect": {"anchors": "left", "width": 100}},
    "First": {"TweenInOutRectTransformReferenced": {"rectTransformToTween": "../Panel", "speed": 5,
      "InFrom": "../Gone", "OutTo": "../Gone", "target": "../Normal", "startTweenState": true}},
    "Second": {"TweenInOutRectTransformReferenced": {"rectTransformToTween": "../Panel", "speed": 5,
      "InFrom": "../Normal", "OutTo": "../Normal", "target": "../Expanded"}},
    "Handle": {"rect": {}, "Image": {}, "HorizontalDragResizeUI": {"linkedRectTransform": "../Panel",
      "tweenerLevel01": "../First", "tweenerLevel02": "../Second",
      "normalRectTransform": "../Normal", "expandedRectTransform": "../Expanded"}})");
  // Each drag starts from the width that the one before left, and the panel settles at 0, 100 or
  // 200. From 100, a drag of 190 would lead to 290 but stops at 200, and one of -195 stops at 0.
  // From the expanded width, -50 leads to the normal one and only the next -50 to nothing.
  for (const auto& [way, width] : {std::pair(50.f, 200.f),
                                   {-50, 100},
                                   {190, 200},
                                   {-50, 100},
                                   {-50, 0},
                                   {95, 100},
                                   {-195, 0}}) {
    Drag({200, 400}, {200 + way, 400});
    Wait(0.4);
    EXPECT_NEAR(At("Panel").Width(), width, 0.01) << way;
  }
}

TEST_F(WidgetScene, DecorationsFallAroundAndScroll) {
  Load(R"("Leaf": {"rect": {"size": [9, 9], "at": [0, -350]}, "FallingUIElementData": {},
    "FallingUIElementManager": {"elements": ["."]}, "RawImage": {},
    "ScrollImageTexture": {"scrollSpeed": [2, 0]}})");
  const auto texture = std::make_shared<Texture>(2, 2);
  // The image gets a plain pointer, so the local texture has to live until the last wait is over.
  // The same holds for the material below.
  At<RawImage>("Leaf").SetTexture(texture.get());
  Wait(0.9);
  // The leaf starts near the bottom edge, falls out of the screen and must have come in again at
  // the top.
  EXPECT_NEAR(At("Leaf").AnchoredPosition().y, 350, 8);
  EXPECT_LE(std::abs(At("Leaf").AnchoredPosition().x), 11);
  // Load has already let 0.1 seconds pass, so a speed of 2 has moved the texture by about 2 * (0.1
  // + 0.9) = 2.
  EXPECT_NEAR(At<RawImage>("Leaf").TextureArea().x, 2, 0.1);

  const auto material = std::make_shared<Material>();
  SceneObject& band = Add("Band", {0, 0, 9, 9});
  band.Get<Image>()->material = material.get();
  // This object has an Image and no RawImage, so the scrolling shows in the offset of its
  // material: 4 * 0.5 = 2.
  band.Add<ScrollImageTexture>().scrollSpeed = {0, 4};
  Wait(0.5);
  EXPECT_NEAR(material->GetTextureOffset("_MainTex").y, 2, 0.1);
}

TEST_F(WidgetScene, AFrameComesAndGoesWithTheKeyboard) {
  Load(R"("Field": {"rect": {"size": [200, 40]}, "Image": {}, "InputField": {},
    "SetInputFieldManually": {"inputfield": ".", "valueToSet": "qi"},
    "InputfieldAnimations": {"image": "Frame", "speed": 5},
    "children": {"Frame": {"rect": {"anchors": "fill"}, "Image": {}}}})");
  const SceneObject& frame = canvas->Child("Field/Frame");
  EXPECT_FALSE(frame.IsActive());
  Tap({200, 400});
  // Right after the tap the frame is still smaller than the field; it grows to the full 200 while
  // it fades in.
  EXPECT_LT(At("Field/Frame").Width(), 195);
  Wait(0.3);
  EXPECT_TRUE(frame.IsActive());
  EXPECT_EQ(At("Field/Frame").Width(), 200);
  // A tap beside the field takes the focus away, and the frame hides once its way back is done.
  Tap({10, 10});
  Wait(0.3);
  EXPECT_FALSE(frame.IsActive());
  At<SetInputFieldManually>("Field").Set();
  EXPECT_EQ(At<InputField>("Field").Text(), "qi");
}

TEST_F(WidgetScene, HoveringAnswersTheMouseAloneAndIsTakenBack) {
  Load(R"("Tile": {"rect": {"size": [100, 100]}, "Image": {"color": "#FF0000FF"},
    "OnHoverAnimation": {"hoverSpeed": 5, "useOnHoverColor": true, "hoverColorImage": ".",
      "onHoverColor": "#00FF00FF", "useAlpha": true, "alphaImage": "Glow", "useRect": true,
      "hoverRect": "Glow", "defaultRectTarget": true},
    "children": {"Glow": {"rect": {"anchors": "fill"}, "Image": {"color": "#FFFFFF80"}}}},
    "Key": {"rect": {"size": [50, 50], "at": [0, 200]}, "Image": {},
            "HoverScale": {"hoverScale": [2, 2, 1]}})");
  const auto& glow = At<Image>("Tile/Glow");
  // A drag by touch over the tile must not count as hovering.
  Drag({200, 400}, {210, 400}, 20);
  EXPECT_FALSE(glow.object->IsActive());
  // The second round shows that leaving the tile has really restored it, so that hovering does not
  // add to an earlier scale or color.
  for (int round = 0; round < 2; ++round) {
    Hover({200, 400});
    EXPECT_FLOAT_EQ(At("Tile").LocalScale().x, 1.2f);
    EXPECT_EQ(At<Image>("Tile").GetColor().Get(), (Color{0, 1, 0, 1}));
    // The glow fades in to the alpha it had in the scene, 0x80 / 255, and not to full strength.
    EXPECT_NEAR(glow.GetColor().Get().a, 0.5, 0.01);
    EXPECT_EQ(At("Tile/Glow").Width(), 88);
    // This place lies on the key, 200 above the middle, so the tile is left and the key is hovered
    // at the same time.
    Hover({200, 200});
    EXPECT_FLOAT_EQ(At("Tile").LocalScale().x, 1);
    EXPECT_FALSE(glow.object->IsActive());
    EXPECT_EQ(At("Key").LocalScale().x, 2);
  }
  // The mouse is still over the key; pressing shrinks it within one frame, whatever its hover
  // scale.
  input.buttonDown[0] = input.buttonHeld[0] = true;
  Step();
  EXPECT_EQ(At("Key").LocalScale().x, 0.9f);
  // A hidden object gets no more frames, so its scale has to be put back at once.
  canvas->Child("Key").SetActive(false);
  EXPECT_EQ(At("Key").LocalScale().x, 1);
}

TEST_F(WidgetScene, AToggleBouncesOnlyWhenItGoesOn) {
  Load(R"("Star": {"rect": {"size": [50, 50]}, "Image": {}, "Toggle": {},
                   "ButtonPressedAnimation": {"pressedSpeed": 5}})");
  const auto& bounce = At<ButtonPressedAnimation>("Star");
  Tap({200, 400});
  // Both start at the resting scale and are widened frame by frame, because the bounce can only be
  // seen while it runs. The limit of 100 frames ends the loop if the tween never stops.
  float least = 1, most = 1;
  for (int frame = 0; frame < 100 && bounce.IsTweening(); ++frame) {
    Step();
    least = std::min(least, At("Star").LocalScale().x);
    most = std::max(most, At("Star").LocalScale().x);
  }
  EXPECT_NEAR(least, 0.8, 0.001);
  EXPECT_NEAR(most, 1.066, 0.001);
  EXPECT_FLOAT_EQ(At("Star").LocalScale().x, 1);
  // The second tap turns the toggle off, which must not start a bounce.
  Tap({200, 400});
  EXPECT_FALSE(At<Toggle>("Star").IsOn());
  EXPECT_FALSE(bounce.IsTweening());
}

}  // namespace
