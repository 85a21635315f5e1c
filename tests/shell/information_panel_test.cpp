/*
 * Checks the information panel, which has three levels: closed, open and enlarged. The fixture
 * gives the panel simple tweens whose share runs from 0 to 1, so a test can read what is visible
 * after Settle(). Level changes come from calls, clicks and drags, and the selection, the main
 * menu, drawing and a quiz each limit what may be shown. The current level and the app state are
 * static or global, so tests set or reset them themselves.
 */
#include "body/selection/selection_manager.h"
#include "engine/system/screen.h"
#include "kit/tweens/tweenable_list.h"
#include "shell/information_events.h"
#include "shell/screen_frame.h"
#include "shell/side_menu_tweening_manager.h"
#include "tests/support/kit_test.h"

namespace {

// The panel with a move for each of its tweeners, and a part that can be selected.
struct InformationPanel : KitTest {
  void SetUp() override {
    selection = &AddManager<SelectionManager>();
    part = &Add<SelectionObject>();
    panel = &Add<InformationTweeningManager>();
    // One move serves for opening and for closing without a selection. Leaving the enlarged level
    // uses the list below, because both moves have to go back.
    panel->tweenerLevel01 = panel->tweenerLevel01_out_noselection = &opened;
    panel->tweenerLevel02 = &enlarged;
    auto& closed = Add<TweenTweenableList>();
    closed.tweenList = {&opened, &enlarged};
    panel->tweenerLevel02_out_noselection = panel->tweenerLevel02_out_selection = &closed;
    // One shared move stands for the whole interface being present. It starts fully in, since
    // otherwise Out() would report nothing.
    panel->tweenerLevel01_inout_modeswitch = panel->tweenerLevel02_inout_modeswitch = &present;
    panel->selectionBarTweenerDefault = &selectionBar;
    panel->selectionOptionsTweenerDefault = &options;
    panel->visibilityBarTweenerDefault = &visibilityBar;
    panel->topBarTweenerDefault = &topBar;
    panel->horizontalDragResizeUIWithTweenable = &handle;
    present.HardSetTweenIn();
    Step();
  }
  void TearDown() override {
    // Global, so a drawing mode or quiz left on would reach the next test.
    appState = {};
    KitTest::TearDown();
  }

  void Select() { selection->Select(part); }
  // Enough steps for the tweens of these tests to come to rest.
  static void Settle() { Step(30); }
  int Level() const { return InformationTweeningManager::currentLevelTweened; }
  std::string Out() const {  // what can be seen
    std::string out;
    for (const auto& [name, move] : {std::pair{"top ", &topBar},
                                     {"visibility ", &visibilityBar},
                                     {"selection ", &selectionBar},
                                     {"options ", &options},
                                     {"panel ", &opened}})
      if (move->Share() == 1 && present.Share() == 1) out += name;
    return out;
  }

  SelectionManager* selection = nullptr;
  SelectionObject* part = nullptr;
  InformationTweeningManager* panel = nullptr;
  TweenShare &opened = Add<TweenShare>(), &enlarged = Add<TweenShare>(),
             &present = Add<TweenShare>(), &selectionBar = Add<TweenShare>(),
             &options = Add<TweenShare>(), &visibilityBar = Add<TweenShare>(),
             &topBar = Add<TweenShare>();
  HorizontalDragResizeUIWithTweenables& handle = Add<HorizontalDragResizeUIWithTweenables>();
};

}  // namespace

TEST_F(InformationPanel, SettlesOnALevelAfterADrag) {
  Select();
  struct Case {
    int from;
    float opened, enlarged;
    int to;
  };
  // The level before the drag decides what a position means. An enlargement of 0.2 from level 1
  // goes on to 2, while 0.5 from level 2 falls back to 1. Tiny moves return: 0.05 from level 1
  // stays at 1 and 0.95 from level 2 stays at 2. An opening of 0.5 closes from any level.
  for (const Case& each : std::vector<Case>{{0, 0.5f, 0, 0},
                                            {0, 0.95f, 0, 1},
                                            {0, 1, 0.2f, 2},
                                            {1, 1, 0.05f, 1},
                                            {1, 1, 0.2f, 2},
                                            {1, 0.5f, 0, 0},
                                            {2, 1, 0.95f, 2},
                                            {2, 1, 0.5f, 1},
                                            {2, 0.95f, 0, 1},
                                            {2, 0.5f, 0, 0}}) {
    // The start level is set directly, so the cases do not depend on how the one before ended.
    InformationTweeningManager::currentLevelTweened = each.from;
    panel->level01NormalizedValue = each.opened;
    panel->level02NormalizedValue = each.enlarged;
    // An enlargement above 0 means the drag is in the second part of its way; otherwise it is
    // still opening. StopTracking() then chooses the level from these positions.
    each.enlarged > 0 ? panel->SetNormalizedValueLevel02(each.enlarged)
                      : panel->SetNormalizedValueLevel01(each.opened);
    panel->StopTracking();
    Settle();
    SCOPED_TRACE(testing::Message() << each.from << ": " << each.opened << " " << each.enlarged);
    EXPECT_EQ(Level(), each.to);
    // The comparison gives 0 or 1, the two ends of a move.
    EXPECT_EQ(opened.Share(), each.to > 0);
    EXPECT_EQ(enlarged.Share(), each.to > 1);
  }
}

TEST_F(InformationPanel, TellsEachLevelOnceAndNoneDuringADrag) {
  std::vector<int> told;
  panel->OnSetToLevel.Connect(panel, [&](int level) { told.push_back(level); });
  Select();
  panel->TweenFirstLevel(true);
  EXPECT_EQ(Level(), 1);
  // The level changes at once, but listeners are told after the move has had time to finish.
  EXPECT_TRUE(told.empty());
  Settle();
  panel->TweenFirstLevel(true);
  Settle();
  handle.isResizing = true;
  panel->SetNormalizedValueLevel02(1);
  handle.isResizing = false;
  panel->OnCLicked();
  Settle();
  // Neither the repeated opening nor the drag to the end adds an entry.
  EXPECT_EQ(told, (std::vector{1, 2}));
}

TEST_F(InformationPanel, SceneDataHearsOfItOnlyInAWideWindow) {
  auto& levels = Add<OnInformationTweeningLevelChanges>();
  auto& resizing = Add<OnInformationAreaResizing>();
  for (InformationEvent* event : std::initializer_list<InformationEvent*>{&levels, &resizing}) {
    // The panel is assigned before the event is enabled.
    event->informationTweeningManager = panel;
    Enable(*event);
  }
  const Counter changes(levels.Notify()), moves(resizing.Notify());
  Select();
  panel->TweenFirstLevel(true);
  for (const int width : {400, 1200}) {
    screen.Resize(width, 800);
    panel->OnCLicked();
    handle.OnResizing();
    Settle();
    // The counts are not reset between the rounds: 0 after the width of 400 and 1 after 1200, so
    // the narrow round has added nothing.
    EXPECT_EQ(changes.count, width > 800);
    EXPECT_EQ(moves.count, width > 800);
  }
}

TEST_F(InformationPanel, ShowsTheBarsThatFitTheSelection) {
  EXPECT_EQ(Out(), "top visibility ");
  Select();
  Settle();
  EXPECT_EQ(Out(), "top selection options ");
  panel->TweenFirstLevel(true);
  // The click enlarges the opened panel, so the deselection below has two levels to undo.
  panel->OnCLicked();
  Settle();
  EXPECT_EQ(Out(), "top selection options panel ");
  selection->DeselectCurrentSelection();
  Settle();
  EXPECT_EQ(Out(), "top visibility ");
  EXPECT_EQ(Level(), 0);
  EXPECT_EQ(enlarged.Share(), 0);
}

TEST_F(InformationPanel, ComesBackWithWhatWasSelectedInTheMenu) {
  Select();
  panel->TweenFirstLevel(true);
  panel->OnCLicked();
  Settle();
  SideMenuTweeningManager::OnOpenMainMenu();
  SideMenuTweeningManager::mainMenuOpen = true;
  Settle();
  EXPECT_EQ(Out(), "");
  auto& other = Add<SelectionObject>();
  // Exchanges the selection while the menu covers everything. On the way back the bars appear for
  // the new part, but the panel stays closed.
  selection->SelectDeselect({&other}, selection->GetSelection());
  SideMenuTweeningManager::OnCloseMainMenu();
  SideMenuTweeningManager::mainMenuOpen = false;
  Settle();
  EXPECT_EQ(Out(), "top selection options ");
  EXPECT_EQ(enlarged.Share(), 0);  // else the panel would open enlarged
}

TEST_F(InformationPanel, WaitsForTheEndOfDrawingIfAHandOpensItMeanwhile) {
  const auto open = [&] { panel->TweenFirstLevel(true); };
  const auto drag = [&] {
    panel->SetNormalizedValueLevel01(1);
    panel->StopTracking();
  };
  Select();
  // Opening by call and by drag must behave alike: nothing shows while drawing, and the panel
  // appears once drawing has ended.
  for (const auto& way : std::vector<std::function<void()>>{open, drag}) {
    appState.drawingModeIsOn = true;
    appEvents.onEnterDrawMode();
    way();
    Settle();
    EXPECT_EQ(Out(), "");
    appState.drawingModeIsOn = false;
    appEvents.onExitDrawMode();
    Settle();
    EXPECT_EQ(Out(), "top selection options panel ");
    // Closes the panel, so that the second way does not begin with it open.
    panel->TweenFirstLevel(false);
    Settle();
  }
}

TEST_F(InformationPanel, ClosesWhileAFingerHoldsIt) {
  Select();
  // A size below 1 is a share of opening; above 1 the rest is the share of enlargement, so 1.5
  // means open and half enlarged.
  for (const auto& [from, size] : {std::pair(0, 0.5f), {1, 1.5f}, {2, 1.5f}}) {
    InformationTweeningManager::currentLevelTweened = from;
    handle.isResizing = true;
    size < 1 ? panel->SetNormalizedValueLevel01(size) : panel->SetNormalizedValueLevel02(size - 1);
    // Holds even for the drag from level 0 that is halfway open and has not been released.
    EXPECT_GT(Level(), 0) << "Escape closes what counts as open";
    // Has to end the drag as well as close both levels, or the finger would go on moving the
    // panel.
    panel->ToggleFirstLevel();
    EXPECT_FALSE(handle.isResizing);
    Settle();
    EXPECT_EQ(Out(), "top selection options ");
    EXPECT_EQ(opened.Share() + enlarged.Share(), 0);
  }
}

TEST_F(InformationPanel, LeavesTheScreenToAQuizAlsoOnItsWayBack) {
  Select();
  panel->TweenFirstLevel(true);
  SideMenuTweeningManager::OnOpenMainMenu();
  Settle();
  // No Settle() follows, so the quiz begins while the interface is still on its way back.
  SideMenuTweeningManager::OnCloseMainMenu();
  appState.quizIsRunning = true;
  appEvents.onQuizStart();
  panel->ToggleFirstLevel();  // its button can still be pressed
  Settle();
  EXPECT_EQ(Out(), "");
  EXPECT_EQ(Level(), 0);
}

TEST_F(InformationPanel, DoesNotOpenForASelectionThatHasEndedUnderTheFinger) {
  // The two ways a drag can end: by letting go, or by a call to open.
  const std::function<void()> releases[] = {[&] { panel->StopTracking(); },
                                            [&] { panel->TweenFirstLevel(true); }};
  for (const auto& release : releases) {
    Select();
    Settle();
    // Fully open and half enlarged would settle on an open level if the part were still selected.
    // The selection ends before the release, so both moves must go back to 0.
    panel->level01NormalizedValue = 1;
    panel->SetNormalizedValueLevel02(0.5f);
    selection->DeselectCurrentSelection();
    release();
    Settle();
    EXPECT_EQ(Out(), "top visibility ");
    EXPECT_EQ(Level(), 0);
    EXPECT_EQ(enlarged.Share(), 0);
  }
}
