/*
 * Opens the debug console in the running app and tries its code, its option buttons and its log
 * page. Open raises the event that asks for the console, while OpenWithCode first deploys a code
 * and then enters the given one. What the console shows is read as text, so an empty string means
 * that it is closed. The last test needs no app and checks where recordings go.
 */
#include "developer/debug_console.h"

#include <gmock/gmock.h>

#include "account/user/user_manager.h"
#include "developer/captions.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "engine/system/screen.h"
#include "engine/ui/dropdown.h"
#include "services/logs/logs_manager.h"
#include "services/review/app_review_manager.h"
#include "tests/support/running_app_with_server.h"
#include "utilities/system/deployment.h"

namespace {

using testing::HasSubstr;

struct Console : RunningAppWithServer {
  static void Open() {
    Find<OpenDebugConsole>().OnEventTriggered();
    Settle();
  }
  void OpenWithCode(const std::string& entered) {
    deploymentFile = scratch / "with-code.json";
    // Swaps the opening brace for a brace with the code entry behind it, so the server's other
    // settings stay: {"a":1} becomes {"debugConsoleCode": "4711","a":1}.
    Files::Write(deploymentFile, Files::ReadText(server.server.DeploymentFile())
                                     .replace(0, 1, R"({"debugConsoleCode": "4711",)"));
    Open();
    Type(entered);
    TapText("OK");
  }
  static std::string Shown() { return Text("Interface/Console"); }
};

TEST_F(Console, WithoutACodeOnlyADebugBuildHasOne) {
  auto& opener = Find<OpenDebugConsole>();
  EXPECT_EQ(opener.opensWithoutCode, IsDebugBuild());
  opener.opensWithoutCode = false;
  Open();
  // Neither the console nor a form asking for a code may appear, so both texts are joined and must
  // be empty.
  EXPECT_EQ(Shown() + Text("Interface/TextForms"), "");
  opener.opensWithoutCode = true;
  Open();
  EXPECT_THAT(Shown(), HasSubstr("ForcePortrait"));
}

TEST_F(Console, WantsItsCodeOnce) {
  OpenWithCode("1234");
  EXPECT_THAT(Answer(), HasSubstr("not the code"));
  EXPECT_EQ(Shown(), "");
  OpenWithCode("4711");
  Press(Key::Escape);
  EXPECT_EQ(Shown(), "");
  // No code is typed this time: having been accepted once, it isn't asked for again.
  Open();
  EXPECT_THAT(Shown(), HasSubstr("ForcePortrait"));
}

TEST_F(Console, ItsButtonsRunTheOptions) {
  OpenWithCode("4711");
  std::string heard;
  auto& listener = SceneObject::Create("Listener");
  listener.Add<OnShowDevVideoOptions>().Notify().Connect(&listener, [&] { heard += "in "; });
  listener.Add<OnExitDevVideoOptions>().Notify().Connect(&listener, [&] { heard += "out"; });
  TapText("SetVideoMode");
  TapText("ExitVideoMode");
  EXPECT_EQ(heard, "in out");
  TapText("ForcePortrait");
  EXPECT_EQ(screen.wantedOrientation, ScreenOrientation::Portrait);
  TapText("SetAutoRotation");
  EXPECT_TRUE(screen.mayTurnToLandscapeLeft);
  TapText("ClearReviewDataSequencFile");
  EXPECT_FALSE(AppReviewManager::LoadData());
}

TEST_F(Console, TheAppGoesOnWithoutItsData) {
  server.SignIn("mei@example.org");
  Preferences::SetInt("kept", 1);
  OpenWithCode("4711");
  TapText("DeleteLocalData");
  // Files and preferences are both emptied while the app runs. What follows shows that it can
  // still select a point, sign in and find that new user after a restart.
  EXPECT_THAT(Files::ListFiles(folders.persistent, Files::Depth::AllLevels), testing::IsEmpty());
  EXPECT_FALSE(Preferences::Has("kept"));
  Press(Key::Escape);
  Select("ST_36");
  EXPECT_THAT(Text("Interface/SelectionBar"), HasSubstr("ST 36"));
  server.SignIn("lin@example.org");
  Restart();
  EXPECT_EQ(UserManager::Get().userData.email, "lin@example.org");
}

TEST_F(Console, TheLogIsShownAsWrittenFilteredAndCleared) {
  Await(LogsManager::Get().AddLog("error", "<size=90>Loud", "It broke", ""));
  // The markup in the details must come out as typed. The entry before has no details and gets a
  // text that says so.
  Await(LogsManager::Get().AddLog("user", "Quiet", "Fine", "a<br><b>b"));
  OpenWithCode("4711");
  TapText("Logs");
  EXPECT_THAT(Shown(), HasSubstr("<size=90>Loud"));
  TapText("Quiet");
  EXPECT_THAT(Answer("ok"), HasSubstr("a<br><b>b"));
  TapText("It broke");
  EXPECT_THAT(Answer("ok"), HasSubstr("no details"));

  const std::string filters = "Interface/Console/debug-console/Area/Card/Body/Logs/Filters/";
  Find(filters + "Category").Get<Dropdown>()->SetIndex(1);
  Settle();
  EXPECT_THAT(Shown(), testing::AllOf(HasSubstr("Loud"), testing::Not(HasSubstr("Quiet"))));
  Tap(filters + "Delete");
  EXPECT_THAT(Answer("ok"), testing::StartsWith("removed app logs older then 90 days"));
  // Refused before the filter changes, because that change is what loads the entries again.
  server.Refuse("getLogs", "notAllowed");
  Find(filters + "Category").Get<Dropdown>()->SetIndex(0);
  Settle();
  EXPECT_THAT(Shown(), HasSubstr("This page did not load"));
}

TEST(Recordings, LieInAFolderOfTheirOwnOnTheDesktop) {
  // The folder is shared by the whole test program, so it is put back at the end. A failed
  // EXPECT_EQ doesn't leave the test, and the last line is still reached.
  const auto before = std::exchange(folders.desktop, "/home/mei/Desktop");
  EXPECT_EQ(RecordVideos::RecordingFolderPath("ST 36"), "/home/mei/Desktop/Recordings/ST 36");
  folders.desktop = before;
}

}  // namespace
