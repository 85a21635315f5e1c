/*
 * Follows a login through its whole life against a local test server: signing in, renewal of the
 * access token, the stored user file, the repeated session checks, and the ways in which it ends.
 * Time is stepped by the tests, so that tokens age and checks fall due without real waiting, and
 * Restart shows what has been kept on the disk. Operations are started first, their popups
 * answered next and their tasks awaited last. The last test replaces the simulated connection with
 * a real socket.
 */
#include <filesystem>

#include "app/start.h"
#include "engine/engine.h"
#include "engine/system/preferences.h"
#include "server/listener.h"
#include "tests/account/account_test.h"
#include "utilities/system/deployment.h"

namespace {

struct Login : AccountTest {
  // Steps a single frame of 5 * 60 + 1 = 301 seconds, just past five minutes, so that one check
  // falls due and not several. The 0.3 seconds after it give the answer time to arrive.
  static void WaitForNextCheck() {
    StepFrames(1, 5 * 60 + 1);
    StepFor(0.3);
  }
};

}  // namespace

TEST_F(Login, OutlastsARestartAndItsAccessTokenAndLeavesNoSecretToRead) {
  server.AddAccount(mei);
  const auto login = Users().LoginUser("mei", LocalServer::password);
  EXPECT_THAT(Answer(), HasSubstr("You are signed in"));
  EXPECT_TRUE(Await(login));
  // A copy, since the restart below replaces the user and the old token is needed for comparison.
  const UserData first = Users().userData;

  // Long enough for the access token to run out. The restarted app must then fetch a new one with
  // the refresh token, without asking the user, and store it in the file.
  Surroundings::SkipMinutes(20);
  Restart();
  StepFor(2);
  const UserData& user = Users().userData;
  EXPECT_EQ(user.email, mei);
  EXPECT_NE(user.jwtToken, first.jwtToken);
  EXPECT_EQ(Users().userStorageManager->LoadUserData().jwtToken, user.jwtToken);
  EXPECT_FALSE(IsPopupOpen());

  const auto update = Users().UpdateUserDataServer(user);  // its form holds both tokens
  Answer();
  // Looks for the replaced token, the current one, the refresh token and the password. The log and
  // the raw bytes of the user file may hold none of them in readable form.
  for (const std::string& secret :
       {first.jwtToken, user.jwtToken, user.refreshToken, std::string(LocalServer::password)}) {
    EXPECT_FALSE(log.Has(secret));
    EXPECT_EQ(Files::ReadBytes(UserFile()).find(secret), std::string::npos);
  }
  using std::filesystem::perms;
  // Compares for equality, so any right for the group or for others fails the test, just as a
  // missing right of the owner does.
  EXPECT_EQ(std::filesystem::status(UserFile()).permissions(),
            perms::owner_read | perms::owner_write);

  // The names are compared in their order. A field that is added to the login or the renewal has
  // to be added here as well.
  EXPECT_THAT(FieldNames("login"), ElementsAre("action", "hash", "emailOrUsername", "password",
                                               "deviceID", "appID", "sessionChoice", "metadata"));
  EXPECT_THAT(FieldNames("refreshJWTToken"),
              ElementsAre("action", "hash", "refreshToken", "userID", "appID", "deviceID"));
}

// Pairs an action and a refusal key with words that the user must read. The operations are kept in
// a map by action, so that several cases can share one; a case whose action has no entry there
// makes at() throw.
TEST_F(Login, EachRefusalIsToldInItsOwnWords) {
  mayLogErrors = true;
  server.SignIn(mei);
  Files::CreateFolders(Own("data/notes/v1"));
  const std::map<std::string, std::function<Task<bool>()>> operations{
      {"login", [] { return Users().LoginUser("a", "b"); }},
      {"register", [] { return Users().RegisterUser("a", "b", true); }},
      {"update", [] { return Users().UpdateUserDataServer(Users().userData); }},
      {"updateEmail", [] { return Users().UpdateEmail("a"); }},
      {"deleteAccount", [] { return Users().DeleteAccount(); }},
      {"initiatePasswordReset", [] { return Users().ResetPassword("a"); }},
      {"uploadFileToCloud", [] { return Users().UploadUserFoldersToCloud("a", {}); }},
      {"editCloudFile", [] { return Users().EditCloudDataItem("1", "a"); }},
      {"deleteCloudFile", [] { return Users().DeleteUserCloudItem("1"); }},
      {"checkDownloadPermission", [] { return Users().DownloadCloudDataItem("a"); }}};
  // The same key can need different words by action: syncLimitReached speaks of saving too often
  // for update and of too many transfers for checkDownloadPermission. Blanks around a key are
  // ignored for login, but the upload takes " FileTooLarge" with its leading blank for an unknown
  // key and falls back to "was not saved".
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"login", " incorrectPassword\n", "password is not right"},
      {"login", "userNotFound", "no such account"},
      {"login", "missingCredentials", "Something is missing"},
      {"login", "tooManyAttempts", "Too many tries"},
      {"login", "failedHash", "Try again later"},
      {"register", "invalidPassword", "8 characters"},
      {"register", "invalidEmailAdres", "Check your e-mail address"},
      {"register", "emailAlreadyExists", "has an account already"},
      {"register", "emailSendFailed", "could not be sent"},
      {"update", "usernameAlreadyExists", "is taken"},
      {"update", "syncLimitReached", "too often"},
      {"updateEmail", "emailAlreadyExists", "has an account already"},
      {"deleteAccount", "userNotFound", "no longer exists"},
      {"initiatePasswordReset", "emailAvailable", "No account has"},
      {"uploadFileToCloud", "storageLimitReached", "storage is full"},
      {"uploadFileToCloud", "uploadLimitReached", "no room for another"},
      {"uploadFileToCloud", "FileTooLarge", "too large"},
      {"uploadFileToCloud", " FileTooLarge", "was not saved"},
      {"editCloudFile", "", "not renamed"},
      {"deleteCloudFile", "other", "not deleted"},
      {"checkDownloadPermission", "syncLimitReached", "Too many transfers"},
      {"checkDownloadPermission", "other", "not restored"}};
  for (const auto& [action, key, words] : cases) {
    SCOPED_TRACE(std::string(action) + " " + key);
    server.Refuse(action, key);
    const auto operation = operations.at(action)();
    EXPECT_THAT(Answer(), HasSubstr(words));
    EXPECT_FALSE(Await(operation));
    // No refusal may sign the user out or change the user, not even a failed login under another
    // name or a deletion that finds no account.
    EXPECT_EQ(Users().userData.email, mei);
  }
}

// The server goes on refusing the token, even the renewed one. The expected path is a first call,
// a renewal, a second call and then the end of the login; without a limit this would go round for
// ever.
TEST_F(Login, ARejectedTokenIsRenewedOnlyOnce) {
  server.SignIn(mei);
  server.Refuse("updateEmail", "invalidJWTToken");
  const auto change = Users().UpdateEmail(lin);
  EXPECT_THAT(Answer(), HasSubstr("no longer valid"));
  EXPECT_FALSE(Await(change));
  const auto calls = server.CallsOf("updateEmail");
  // Must stop the test on failure, because the next check indexes both calls.
  ASSERT_EQ(calls.size(), 2u);
  // The access token travels in the headers, so different headers show that the second call used
  // the renewed one.
  EXPECT_NE(calls[0].headers, calls[1].headers);
  EXPECT_FALSE(Files::Exists(UserFile()));
  EXPECT_FALSE(IsPopupOpen());
}

// Goes through four combinations: the renewal is granted or refused, and lin has signed in
// meanwhile or nobody has. In none of them may the late answer change the current token, recreate
// or delete the user file, or repeat the call of the user who has left.
TEST_F(Login, ARenewalThatOutlastsItsLoginTouchesNeitherTheFileNorTheNextUser) {
  for (const bool isGranted : {true, false}) {
    for (const bool hasNextUser : {false, true}) {
      server.SignIn(mei);
      server.Refuse("updateEmail", "invalidJWTToken");
      isGranted ? Succeed("refreshJWTToken", "late") : server.Refuse("refreshJWTToken", "expired");
      // Holds the answer back for half a second, which leaves room to log out while the renewal is
      // still under way.
      server.canned["refreshJWTToken"].seconds = 0.5;
      // Without this, the renewal of an earlier round would end the wait below at once, and the
      // logout would come too early.
      server.calls.clear();
      const auto change = Users().UpdateEmail(lin);
      StepUntil([&] { return !server.CallsOf("refreshJWTToken").empty(); });
      Users().LogoutUserLocally();
      if (hasNextUser) server.SignIn(lin);
      // Taken after the change of users: it is lin's token or that of nobody. A late renewal that
      // is applied by mistake shows up as a difference from it.
      const auto token = Users().userData.jwtToken;

      EXPECT_FALSE(Await(change));
      EXPECT_EQ(Users().userData.jwtToken, token);
      EXPECT_EQ(Files::Exists(UserFile()), hasNextUser);
      // One call means that the change was not sent again after the renewal, which would have been
      // in the wrong user's name.
      EXPECT_EQ(server.CallsOf("updateEmail").size(), 1u);
    }
  }
}

TEST_F(Login, ThatTheDeviceCannotKeepHoldsForThisRun) {
  mayLogErrors = true;
  server.AddAccount(mei);
  // A plain file now has the name of the folder for users, so nothing can be written below it. The
  // login still succeeds, but a second popup warns that it lasts until the app is closed, and the
  // restart at the end confirms that.
  Files::Write(Own("data/users"), "a file in the place of the folder");
  const auto login = Users().LoginUser(mei, LocalServer::password);
  EXPECT_THAT(Answer(), HasSubstr("You are signed in"));
  EXPECT_THAT(Answer(), HasSubstr("until the app is closed"));
  EXPECT_TRUE(Await(login));

  Surroundings::SkipMinutes(20);  // the new access token can't be kept either
  const auto change = Users().UpdateUserDataServer(Users().userData);
  EXPECT_THAT(Answer(), HasSubstr("profile is saved"));
  EXPECT_TRUE(Await(change));
  Restart();
  EXPECT_FALSE(Users().IsUserLoggedIn());
}

TEST_F(Login, TheProfileShowsAConfirmedAddressFromTheNextCheckOn) {
  server.SignIn(mei);
  OpenProfile();
  // Nobody waits for this task, as the change is completed by the link in the mail. Until the link
  // is followed the page has to go on showing mei.
  Users().UpdateEmail(lin).Forget();
  Answer();
  const std::string page = "Interface/SideMenu/Pages/Account/SignedIn/Profile";
  EXPECT_THAT(Text(page), HasSubstr(mei));
  server.FollowLink();
  // The app learns of the confirmed address through the next check, which must update both the
  // open page and the stored user.
  WaitForNextCheck();
  EXPECT_THAT(Text(page), HasSubstr(lin));
  EXPECT_EQ(Users().userStorageManager->LoadUserData().email, lin);
}

TEST_F(Login, ADeletionWhoseAnswerGotLostIsToldWhenItIsTriedAgain) {
  server.SignIn(mei);
  // Deletes the account with a direct request that bypasses the app, which therefore still
  // believes in its login, as it would after a lost answer. The app's own attempt must then end as
  // a success.
  server.Call({.address = PathManager::Get().userApi_full,
               .fields = {{"action", "deleteAccount"}},
               .bearer = UserManager::AccessToken()});
  const auto deletion = Users().DeleteAccount();
  EXPECT_THAT(Answer(), HasSubstr("Your account is deleted"));
  EXPECT_TRUE(Await(deletion));
  EXPECT_FALSE(Users().IsUserLoggedIn());
  // Leaves time for a late session check, which might otherwise add a second popup about the login
  // that has ended.
  StepFor(2);
  EXPECT_FALSE(IsPopupOpen());
}

TEST_F(Login, OnlyTheConnectionIsBlamedForTheConnection) {
  mayLogErrors = true;
  using enum LocalServer::Failure;
  // A server that can't be reached is put down to the connection. One that is reached but broken
  // must not send the user looking for a fault at home.
  for (const auto& [failure, words] :
       {std::pair(Unreachable, "Check your connection"), std::pair(Broken, "Try again later")}) {
    server.failure = failure;
    const auto login = Users().LoginUser(mei, LocalServer::password);
    EXPECT_THAT(Answer(), HasSubstr(words));
    EXPECT_FALSE(Await(login));
  }
}

TEST_F(Login, ADamagedFileMeansSignedOut) {
  mayLogErrors = true;
  Files::Write(UserFile(), "damaged");
  Restart();
  EXPECT_FALSE(Users().IsUserLoggedIn());
  // A damaged file must not stand in the way of later logins: signing in replaces it, and the next
  // restart finds the user again.
  server.SignIn(mei);
  Restart();
  EXPECT_TRUE(Users().IsUserLoggedIn());
}

TEST_F(Login, EndsWithTheSeventhFailedCheckInARowAlsoAcrossARestart) {
  server.SignIn(mei);
  SetOnline(false);
  StepFor(2);
  SetOnline(true);
  WaitForNextCheck();
  // The default of -1 tells a stored 0 from a missing entry. The successful check has to set the
  // count back to 0 after the failure before it.
  EXPECT_EQ(Preferences::GetInt("failedAttempsSessionCheck", -1), 0);

  SetOnline(false);
  // Five failures here, a sixth from the check that follows the restart, and a seventh from the
  // wait after that: 5 + 1 + 1 = 7. The login must survive the sixth, which works only if the
  // count is stored across the restart.
  for (int check = 0; check < 5; ++check) WaitForNextCheck();
  Restart();
  StepFor(2);
  EXPECT_TRUE(Users().IsUserLoggedIn());
  WaitForNextCheck();
  EXPECT_THAT(Answer(), HasSubstr("could not be reached"));
  EXPECT_FALSE(Users().IsUserLoggedIn());
  EXPECT_FALSE(Preferences::Has("failedAttempsSessionCheck"));
}

TEST_F(Login, ARefusedCheckEndsItAndTellsWhy) {
  mayLogErrors = true;
  // The columns are the session limit, the key that refuses the check, the key that refuses the
  // renewal, and the expected words. The limit is a text and appears in the words, as in "on 3
  // devices". For deviceMismatch the words don't depend on the renewal's key.
  const std::tuple<const char*, const char*, const char*, const char*> cases[] = {
      {"1", "deviceMismatch", "", "used on another device"},
      {"3", "invalidJWTToken", "sessionEnded", "on 3 devices"},
      {"1", "invalidJWTToken", "expired", "no longer valid"},
      {"1", "invalidJWTToken", "userNotFound", "no longer exists"}};
  for (const auto& [limit, checkKey, refreshKey, words] : cases) {
    server.Refuse("checkSession", checkKey);
    server.Refuse("refreshJWTToken", refreshKey);
    server.SignIn(mei);
    // Set between the sign-in and the first steps, so that the check which ends the session
    // already finds this limit.
    Users().userData.sessionLimit = limit;
    EXPECT_THAT(Answer(), HasSubstr(words));
    EXPECT_FALSE(Users().IsUserLoggedIn());
  }
  // Once the login has ended, a further interval must not bring another check, so the count stays
  // the same.
  const auto checks = server.CallsOf("checkSession").size();
  WaitForNextCheck();
  EXPECT_EQ(server.CallsOf("checkSession").size(), checks);
}

TEST_F(Login, ThatEndsWhileTheAppLoadsIsToldAfterwards) {
  server.SignIn(mei);
  Engine::Stop();
  StartApp({.dataFolder = folders.installed});
  StepUntil([] { return Users().IsInitialized(); });
  // Secures the premise of the test: the user is loaded, but nothing can show a message yet. The
  // reason for the end has to be kept until loading is done.
  ASSERT_FALSE(NotificationManager::Instance());
  Users().sessionValidityChecker->EndSession("Ended early");
  EXPECT_THAT(Answer(), HasSubstr("Ended early"));
}

TEST_F(Login, WithoutAServerIsKeptButNeverChecked) {
  server.SignIn(mei);
  deploymentFile.clear();
  server.calls.clear();
  Restart();
  // Nine intervals are more than the seven failed checks that would end a login, so a missing
  // server that was counted as a failure would show here.
  for (int check = 0; check < 9; ++check) WaitForNextCheck();
  EXPECT_TRUE(Users().IsUserLoggedIn());
  EXPECT_THAT(server.calls, IsEmpty());
  EXPECT_FALSE(Find("Interface/SideMenu/Tabs/Profile").IsActiveSelf());
}

TEST_F(Login, FormsAndArchivesCrossARealSocketOnAMachineWithoutANetwork) {
  // Port 0 lets the system pick a free one, so that the test can't collide with another program.
  server::Listener listener("127.0.0.1", 0,
                            {.folder = scratch / "real", .cheapPasswordHashes = true});
  // Takes away the function that answers requests inside the test, so that they go through the
  // real network code. The device still counts as offline, which must not block a server on the
  // same machine.
  answerHttp = nullptr;
  SetOnline(false);
  // The variable is set just while the deployment is read and removed right after, so that it
  // doesn't reach later tests.
  setenv("ACUPUNCTURE_VIEWER_DEPLOYMENT", listener.GetServer().DeploymentFile().c_str(), 1);
  UseDeploymentOfThisMachine();
  unsetenv("ACUPUNCTURE_VIEWER_DEPLOYMENT");
  Restart();
  // The operation is running already when it is passed in. The words of the popup are kept so that
  // a failure can print them.
  const auto confirm = [](const Task<bool>& operation) {
    const auto words = Answer();
    EXPECT_TRUE(Await(operation)) << words;
  };

  // Contains what forms and JSON have to escape: an ampersand, an equals sign, a plus, a percent
  // sign, a quote, a blank and letters outside ASCII. It serves as the title of the backup too,
  // where it can be compared after its way there and back.
  const std::string password = "足三里 &=+%20\"";
  confirm(Users().RegisterUser("mei+app@example.org", password, true));
  const auto link = listener.GetServer().Outbox().at(0).Link();
  listener.GetServer().Handle(server::Request::To("POST", link));
  confirm(Users().LoginUser("mei+app@example.org", password));
  EXPECT_TRUE(Users().userData.subscribedToNewsletter);

  // The length is given because a zero byte would otherwise end the text: z is 1 byte, ú is 2,
  // then come the zero, two for the line break and two hyphens, 8 in all. A zero, a line break or
  // hyphens could break an upload that treats files as text, and the blank in "a b" tests the
  // path.
  const std::string note("zú\0\r\n--", 8), file = Own("data/gamestates/v1/a b/picture");
  Files::Write(file, note);
  confirm(Users().UploadUserFoldersToCloud(password, {Own("data/gamestates/v1")}));
  // The file has to be gone, so that its later content can come only from the backup.
  Files::Delete(file);
  const auto backup = Await(Users().GetCloudItems(false)).second.at(0);
  EXPECT_EQ(backup.title, password);
  confirm(Users().DownloadCloudDataItem(backup.fileUrl));
  EXPECT_EQ(Files::ReadBytes(file), note);
}
