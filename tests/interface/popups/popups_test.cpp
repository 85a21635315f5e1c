/*
 * Checks questions, notices, links and the quit dialog from the outside, with taps and keys on the
 * popups made from the shipped templates. Opening a popup gives a task, which is done once the
 * user has answered, the time is over or the popup's scene is gone. Most tests open one, run some
 * frames so that it has moved in, tap a button or press a key, and then read the answer. Each test
 * also cares for what stays behind: an open popup, the selected object or a key press that got
 * through. The fixture replaces the texts, so button labels are the keys themselves.
 */
#include "engine/core/errors.h"
#include "engine/engine.h"
#include "engine/system/application.h"
#include "interface/classes.h"
#include "interface/popups/key_events.h"
#include "interface/popups/popup_components.h"
#include "interface/popups/questions.h"
#include "interface/tables/tables.h"
#include "interface/texts/text_links.h"
#include "kit/classes.h"
#include "kit/core/app_state.h"
#include "kit/events/composite_events.h"
#include "kit/events/quillary_button.h"
#include "localization/classes.h"
#include "tests/support/interface_fixture.h"
#include "tests/support/on_screen.h"
#include "tests/support/places.h"
#include "utilities/text/rich_text.h"

namespace {

// The shipped templates, in an app without texts: a key stands for itself.
struct Popups : InterfaceTest {
  using Answer = Task<NotificationPopupResult>;

  // The classes are registered before the templates are looked up below. The manager for texts
  // stays empty, and that makes each key its own text.
  void SetUp() override {
    InterfaceTest::SetUp();
    Engine::Start();
    AddKitClasses();
    AddLocalizationClasses();
    AddInterfaceClasses();
    Assets::SetFolder(DataFolder() + "/assets");
    const auto catalogue = std::make_shared<SingletonAssetsCatelogue>();
    Assets::Put(SingletonAssetsCatelogue::address, catalogue);
    Assets::Put("manager:texts", std::make_shared<LocalizationManager>());
    catalogue->singletonAssets = {Assets::Find<LocalizationManager>("manager:texts")};
    canvas->Add<KeyEvents>();
    manager = &canvas->Add<NotificationManager>();
    manager->defaultStringNotification = Template<StringNotificationPopup>("question");
    manager->quickNotification = Template<QuickNotificationPopup>("notice");
  }

  template <class T>
  static T* Template(const std::string& name) {
    return Assets::Find<SceneObject>("template:" + name)->Get<T>();
  }
  // The task is returned after 20 frames, when the popup can be tapped; it must still be open
  // then.
  Answer Open(const std::vector<std::string>& buttons) const {
    auto answer =
        manager->defaultStringNotification->OpenAsync("Really? It will be gone.", buttons);
    Steps();
    return answer;
  }
  void AddQuitApp() {
    auto& quit = canvas->Add<QuitApp>();
    quit.SureWantToQuitQuestionMessage = TextOfKey("ExitAppMessage");
    quit.question = Template<StringNotificationPopup>("quit-question");
    Step();
  }
  static void Steps(int count = 20) {
    for (int i = 0; i < count; ++i) Step();
  }
  static void TapButton(const std::string& label) {
    for (const auto* button : world.GetAll<PopupUIButton>(false)) {
      if (button->buttonLabel->Get<Label>()->Text() != label) continue;
      const auto corners = button->object->GetRect()->WorldCorners();
      const Vec2 center(corners[0] + corners[2]);
      // Taps count from the top of the screen, which is 800 high, and world corners from the
      // bottom, hence the flip.
      Tap({center.x / 2, 800 - center.y / 2});
      return Steps();
    }
    // This ends only the helper. The test goes on, and its own checks may fail after it.
    FAIL() << "there is no button " << label;
  }
  static void Escape() {
    Press(Key::Escape);
    Steps();
  }

  NotificationManager* manager = nullptr;
};

}  // namespace

TEST_F(Popups, QuestionsAnswerHoweverTheyEnd) {
  const struct {
    const char* name;
    std::function<void()> end;
    std::string answer;
  } cases[] = {
      {"first button", [] { TapButton("yes"); }, "yes"},
      {"second button", [] { TapButton("no"); }, "no"},
      {"escape", [] { Escape(); }, "cancel"},
      {"beside it", [] { Tap({200, 100}), Steps(); }, "cancel"},
      {"from inside", [] { world.GetFirst<Popup>()->Close(), Steps(); }, "cancel"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    const Answer answer = Open({PopupButtons::Yes(), PopupButtons::No()});
    EXPECT_TRUE(NotificationManager::IsPopupActive() && !answer.IsDone());
    each.end();
    ASSERT_TRUE(answer.IsDone());
    // The answer is the label's text, not the position of the button.
    EXPECT_EQ(answer.Value().buttonPressed, each.answer);
    EXPECT_FALSE(NotificationManager::IsPopupActive() || Popup::IsAnyOpen());
  }
}

TEST_F(Popups, OnesThatGoByThemselvesIgnoreTheUser) {
  const auto answer =
      manager->defaultStringNotification->OpenAutoCloseAsync("Saved", 1000, {"ok", "", "more"});
  Steps();
  TapButton("ok");
  Escape();
  // The tap and the key press each took 20 frames beyond the first 20, and the popup is still
  // open: neither closed it.
  EXPECT_FALSE(answer.IsDone());
  Steps(20);
  // The time is over by now. The answer is neither a button nor "cancel", which tells the caller
  // that nobody decided.
  EXPECT_EQ(answer.Value().buttonPressed, "None");
}

// Whoever waits for the answer goes on, and nobody takes a popup for open that is gone.
TEST_F(Popups, AFailureLeavesNothingOpen) {
  auto& broken = SceneObject::CreateRect("Broken").Add<StringNotificationPopup>();
  // A missing button makes opening fail midway. The failure must come out of the task, and the
  // popup must not stay counted as open.
  broken.popupUIButtons = {nullptr};
  const auto failed = broken.OpenAsync("", {});
  broken.object->DestroyNow();
  EXPECT_TRUE(failed.HasFailed());
  EXPECT_THROW(failed.Value(), MissingReference);
  Step();
  EXPECT_FALSE(NotificationManager::IsPopupActive() || Popup::IsAnyOpen());

  const Answer left = Open({"ok"});
  canvas->DestroyNow();  // as when another scene comes
  Step();
  ASSERT_TRUE(left.IsDone());
  // The task ends as cancelled. Without that, whoever awaits the answer would wait forever.
  EXPECT_THROW(left.Value(), OperationCancelled);
  EXPECT_FALSE(NotificationManager::IsPopupActive());
}

TEST_F(Popups, OneThatLosesItsSceneBeforeItsFirstFrameAnswers) {
  const auto answer = manager->defaultStringNotification->OpenAsync("", {"ok"});
  // No frame runs between opening and this, so the popup goes before it could start its own work.
  canvas->DestroyNow();
  Steps(2);
  EXPECT_TRUE(answer.IsDone());
  EXPECT_FALSE(NotificationManager::IsPopupActive());
}

TEST_F(Popups, ThereIsPlaceForSixButtons) {
  const Answer answer = Open({"1", "2", "3", "4", "5", "6"});
  TapButton("6");
  ASSERT_TRUE(answer.IsDone());
  EXPECT_EQ(answer.Value().buttonPressed, "6");
}

TEST_F(Popups, EscapeClosesWhatIsOnTopAndNothingBehindIt) {
  int back = 0;
  const auto disconnect = KeyEvents::OnReturnKeyPressed.Connect(manager, [&] { ++back; });
  // The form serves as a template and is switched off, so its copy below the canvas is switched on
  // by hand.
  auto& form = SceneObject::CreateRect("Form").Add<stringCustomPopup>();
  form.object->SetActive(false);
  const auto written = form.OpenAsync();
  auto& open = *canvas->GetBelow<stringCustomPopup>();
  open.object->SetActive(true);
  // What was written before the popup is cancelled still comes with the result, so the caller can
  // keep it.
  open.SetResultPayload("Tired legs");
  Steps();
  const Answer question = Open({"ok"});
  Escape();
  EXPECT_TRUE(question.IsDone() && !written.IsDone());
  Escape();
  ASSERT_TRUE(written.IsDone());
  EXPECT_EQ(written.Value().popupState, PopupState::cancelled);
  EXPECT_EQ(written.Value().payload, "Tired legs");
  // Both key presses were used up by popups; only the third, with nothing open, reaches the
  // handler.
  EXPECT_EQ(back, 0);
  Escape();
  EXPECT_EQ(back, 1);
  // The handler refers to a local variable and must be gone before the test returns.
  disconnect();
}

TEST_F(Popups, ADisplayerOpensItsPopupIfItHasOne) {
  struct Spy : Component, virtual IPopup {
    void Open() override { ++openings; }
    Task<> OpenAync(CancellationToken) override { co_return; }
    Task<> OpenAsync() override { co_return; }
    Task<> CloseAsync() override { co_return; }
    void Close() override {}
    int openings = 0;
  };
  auto& displayer = canvas->Add<DisplayPopup>();
  auto& popup = canvas->Add<Spy>();
  // No popup is set yet, so this must do nothing; the count of one below comes from the second
  // call.
  displayer.Display();
  displayer.popup = &popup;
  displayer.Display();
  EXPECT_EQ(popup.openings, 1);
}

TEST_F(Popups, AButtonOfATableOpensItsDescription) {
  struct Data : ITableData<> {
    std::vector<Texts> GetColumns() override { return {{"a"}}; }
    std::vector<Texts> GetRows() override { return {{"a"}}; }
    Texts GetHeaders() override { return {}; }
    std::string GetTitle() override { return ""; }
    std::string GetDescription() override { return "Where the qi gathers"; }
    std::string GetSource() override { return ""; }
  };
  const auto check = [this](auto& table) {
    auto& button = Add("Description", {0, 0, 44, 44}).template Add<QuillaryButton>();
    // The table connects to its button when it is enabled, so the button has to be set while it is
    // disabled.
    table.SetEnabled(false);
    table.bottom.descriptionButton = &button;
    table.SetEnabled(true);
    table.Setup(std::make_shared<Data>());
    button.OnClick();
    Steps();
    EXPECT_NO_THROW(OnScreen::FindText("Where the qi gathers"));
    TapButton(PopupButtons::Ok());
    // A disabled table must let go of the button; the click after it opens nothing.
    table.SetEnabled(false);
    button.OnClick();
    EXPECT_FALSE(NotificationManager::IsPopupActive());
  };
  check(Add("Columns", {0, 0, 400, 100}).Add<TableDisplayer>());
  check(Add("Simple", {0, 0, 400, 100}).Add<SimpleTableDisplayerWithBottom>());
}

TEST_F(Popups, TheKeyboardAnswersAndThenGoesBack) {
  SceneObject& before = Add("Button", {10, 10, 100, 44});
  before.Add<Button>();
  Press(Key::Tab);
  ASSERT_EQ(events->Selected(), &before);
  const Answer answer = Open({"yes", "no"});
  Press(Key::Tab);  // from the first button to the second
  Press(Key::Return);
  Steps();
  ASSERT_TRUE(answer.IsDone());
  EXPECT_EQ(answer.Value().buttonPressed, "no");
  // The selection returns to the object that had it before the popup took it.
  EXPECT_EQ(events->Selected(), &before);
}

TEST_F(Popups, OnlyAMarkEndsTheTitle) {
  // 93 characters with several full stops but no line break: all of it must become the message,
  // and none the title.
  const std::string longText = "Use it, e.g. for pain. " + std::string(70, 'o');
  // The break divides title and message. A full stop at the end of the title is dropped, in
  // Chinese as well, while a question mark stays. A short text without a break is all title.
  const std::tuple<std::string, std::string, std::string> cases[] = {
      {"Delete this?<br>It will be gone.", "Delete this?", "It will be gone."},
      {"It did not load.<br>Try again.", "It did not load", "Try again."},
      {"页面加载失败。<br>请检查网络后重试。", "页面加载失败", "请检查网络后重试。"},
      {"Ask Dr. Li?", "Ask Dr. Li?", ""},
      {longText, "", longText},
  };
  for (const auto& [text, title, rest] : cases) {
    const auto answer = manager->defaultStringNotification->OpenAsync(text, {"ok"});
    const auto& popup = *world.GetFirst<StringNotificationPopup>();
    // A label that is switched off counts as empty, whatever text it still holds.
    EXPECT_EQ(popup.titleLabel->IsActive() ? popup.titleLabel->Get<Label>()->Text() : "", title);
    EXPECT_EQ(popup.messageLabel->IsActive() ? popup.messageLabel->Get<Label>()->Text() : "", rest);
    Steps();
    TapButton("ok");
  }
}

TEST_F(Popups, NoticesComeAndGoByThemselvesOrWithATap) {
  manager->quickNotification->Open("Added");
  manager->quickNotification->Open("Saved", "Done");
  const auto notices = world.GetAll<QuickNotificationPopup>(false);
  ASSERT_EQ(notices.size(), 2u);
  EXPECT_EQ(notices[1]->notificationLabel->Get<Label>()->Text(), "Saved");
  // The newer notice is drawn above the older one, also while they move past each other.
  EXPECT_GT(notices[1]->object->Get<Canvas>()->sortingOrder,
            notices[0]->object->Get<Canvas>()->sortingOrder);
  Steps();
  const auto corners = [&](int i) { return notices[i]->plate->WorldCorners(); };
  EXPECT_LT(corners(0)[1].y, corners(1)[0].y) << "the older one makes room";
  // Taps the older notice, which by now stands below the newer one.
  const Vec3 middle = (corners(0)[0] + corners(0)[2]) / 2.f;
  Tap({middle.x, 800 - middle.y});
  Steps();
  EXPECT_EQ(world.GetAll<QuickNotificationPopup>().size(), 1u);
  // Nobody taps the remaining notice; it goes when its time is over.
  Steps(130);
  EXPECT_TRUE(world.GetAll<QuickNotificationPopup>().empty());
}

TEST_F(Popups, OnlyTwoNoticesStandBelowEachOther) {
  for (const char* text : {"Added", "Removed", "Added again"}) {
    manager->quickNotification->Open(text);
    Steps();
  }
  const auto notices = world.GetAll<QuickNotificationPopup>();
  ASSERT_EQ(notices.size(), 2u);
  // The third notice pushed out the oldest, so "Removed" is now the first of the two.
  EXPECT_EQ(notices[0]->notificationLabel->Get<Label>()->Text(), "Removed");
}

TEST_F(Popups, NoticesLieBelowTheTopBarWhenTheMenuCloses) {
  appState.mainMenuIsOpen = true;
  manager->quickNotification->Open("View saved");
  Steps();
  manager->quickNotification->Open("View loaded");
  appState.mainMenuIsOpen = false;
  Steps();
  const auto notices = world.GetAll<QuickNotificationPopup>();
  ASSERT_EQ(notices.size(), 2u);
  const auto corners = [&](int i) { return notices[i]->plate->WorldCorners(); };
  // The upper edge of the newer notice is 68 below the top of the screen, even though the older
  // one was opened while the menu was open.
  EXPECT_NEAR(corners(1)[1].y, 800 - 68, 0.5);
  EXPECT_LT(corners(0)[1].y, corners(1)[0].y);
}

TEST_F(Popups, ANoticeStaysUntilItCanHaveBeenRead) {
  manager->quickNotification->Open(std::string(60, 'x'), std::string(40, 'y'));
  // 100 characters keep the notice up for at least 300 frames, far longer than the short ones
  // above. It must still be gone by 420.
  Steps(300);
  EXPECT_EQ(world.GetAll<QuickNotificationPopup>(false).size(), 1u);
  Steps(120);
  EXPECT_TRUE(world.GetAll<QuickNotificationPopup>().empty());
}

TEST_F(Popups, LinksOpenOnlyAfterAYes) {
  std::vector<std::string> opened;
  // Takes the place of the system's opener, so the addresses are only recorded.
  application.open = [&](const std::string& url) {
    opened.push_back(url);
    return Ready(true);
  };
  for (const std::string answer : {"no", "yes"}) {
    manager->OpenUrlWithPopup("https://example.org", true);
    Steps();
    TapButton(answer);
  }
  EXPECT_EQ(opened, std::vector<std::string>{"https://example.org"});
  // The recorder has to exist before the call whose message it is to catch.
  const LogRecorder log;
  manager->OpenUrlWithPopup("", true);
  EXPECT_TRUE(log.Has("empty url") && !Popup::IsAnyOpen());
}

TEST_F(Popups, ALinkThatNothingOpensCanBeCopied) {
  // Reports that nothing could open the address, which brings up the popup with the copy button.
  application.open = [](const std::string&) { return Ready(false); };
  const std::string address = "https://example.org/?a=<b>";
  const auto opening = OpenLink(address);
  Steps();
  const auto* popup = world.GetAll<StringNotificationPopup>(false).back();
  // The address contains "<b>", which the label could take for markup, so it must appear there in
  // its escaped form.
  EXPECT_NE(popup->messageLabel->Get<Label>()->Text().find(AsTyped(address)), std::string::npos);
  TapButton("copyLink");
  EXPECT_TRUE(opening.IsDone());
  // The clipboard gets the address itself, without the escapes made for the label.
  EXPECT_EQ(Clipboard::Get(), address);
}

TEST_F(Popups, TheAppEndsOnlyAfterAYes) {
  AddQuitApp();
  canvas->Get<QuitApp>()->question = nullptr;  // the usual popup asks
  Escape();
  EXPECT_TRUE(Popup::IsAnyOpen());
  Escape();  // answers the question, and asks no second one
  EXPECT_FALSE(Popup::IsAnyOpen());
  Escape();
  Press(Key::Return);  // "No" has the focus, for who pressed Escape once too often
  Steps();
  EXPECT_FALSE(Popup::IsAnyOpen());
  Escape();
  // So far the question was opened three times and never answered with yes, and Escape alone does
  // not quit.
  EXPECT_FALSE(application.isQuitting);
  TapButton("yes");
  EXPECT_TRUE(application.isQuitting);
}

TEST_F(Popups, AClosedWindowAsksOnlyIfSomethingWouldBeLost) {
  AddQuitApp();
  SceneObject& field = Add("Field", {10, 10, 100, 44});
  field.Add<Button>();
  events->Select(&field);
  Escape();  // asks whether to quit
  // A text returned here names what would be lost, and that is the reason to ask.
  application.writeTheRest = [] { return "Your notes"; };
  application.Close();
  application.Close();
  Steps();
  // One question is already open from Escape. Closing the window twice must not put more on top of
  // it.
  EXPECT_EQ(world.GetAll<Popup>(false).size(), 1u);
  TapButton("no");
  EXPECT_FALSE(application.isQuitting || Popup::IsAnyOpen());
  // The field was selected before the first question, and no later step may have replaced it as
  // the place to return to.
  EXPECT_EQ(events->Selected(), &field);
  application.writeTheRest = [] { return ""; };
  Escape();
  application.Close();
  // With nothing to lose the window closes at once, although the question from Escape is still
  // open.
  EXPECT_TRUE(application.isQuitting);
}

TEST_F(Popups, EachButtonHasItsOwnAction) {
  auto& question = canvas->Add<DisplayNotificationPopupWithCustomButtons>();
  auto& save = canvas->Add<EmptyMonoEvent>();
  auto& share = canvas->Add<EmptyMonoEvent>();
  question.message = TextOfKey("What now?");
  question.buttonString1 = TextOfKey("save");
  question.notifyEvent1 = &save;
  // The second place stays unused, so this checks that an action belongs to its number and not to
  // the order of the buttons shown.
  question.buttonString3 = TextOfKey("share");
  question.notifyEvent3 = &share;
  int saved = 0, shared = 0;
  save.Notify().Connect(canvas, [&] { ++saved; });
  share.Notify().Connect(canvas, [&] { ++shared; });
  question.Display();
  Steps();
  TapButton("share");
  EXPECT_EQ(saved, 0);
  EXPECT_EQ(shared, 1);
}
