/*
 * Sends requests to the account server as the app and a browser would, and checks the reply keys,
 * the page statuses, the mails and what a later request finds. Time stands still unless a test
 * adds to the clock, so limits and lifetimes are tried exactly at their edge and one tick before.
 * Links are read from the newest mail, so a test that needs an earlier one must copy it before the
 * next mail goes out. A user holds an access token, a refresh token and a device, and most
 * refusals turn on one of these.
 */
#include <ctime>
#include <future>

#include "server/database.h"
#include "tests/server/server_fixture.h"

namespace server {
namespace {

class Accounts : public ServerTest {
 protected:
  Result CheckSession(const User& user) {
    return Post("checkSession", {{"deviceID", user.device}}, user);
  }
  std::string Check(const User& user) { return CheckSession(user).key; }
  // Sent without a user, since the access token may have run out by then; the refresh token, the
  // user's id and the device must do.
  Result Refresh(const User& user) {
    return Post("refreshJWTToken", {{"refreshToken", user.refreshToken},
                                    {"userID", user.id},
                                    {"appID", "app"},
                                    {"deviceID", user.device}});
  }
  std::string AskForReset(const std::string& email) {
    return Post("initiatePasswordReset", {{"email", email}}).key;
  }
  // Posts to the page behind the link and gives the HTTP status, since a page has no reply key.
  int SetPassword(const std::string& link, const std::string& secret) {
    auto request = Request::To("POST", link);
    request.fields["password"] = secret;
    return server->Handle(request).status;
  }
};

TEST_F(Accounts, AnAccountWaitsForItsLinkAndLoginSendsTheWholeProfile) {
  EXPECT_EQ(Post("register", {{"email", "ann@example.org"},
                              {"password", password},
                              {"subscribeToNewsletter", "True"}})
                .key,
            "ok");
  EXPECT_EQ(server->Outbox().back().to, "ann@example.org");
  EXPECT_EQ(TryLogin("ann@example.org"), "accountNotActivated");
  now += minutes;
  // Opening the link, however often, just shows a button. Only pressing it activates the account,
  // so a program that opens links in mails changes nothing.
  for (int i = 0; i < 2; ++i) EXPECT_THAT(Get(LastLink()).body, HasSubstr("<button>"));
  EXPECT_EQ(TryLogin("ann@example.org"), "accountNotActivated");
  EXPECT_EQ(Press(LastLink()).status, 200);
  EXPECT_EQ(Press(LastLink()).status, 410);
  EXPECT_THAT(Get(LastLink()).body, HasSubstr("just sign in"));

  Json reply = Post("login", LoginFields("ANN@example.org")).Data();
  // Tokens differ from run to run, so they are taken out before the comparison; the sum of 2 shows
  // that both were there.
  EXPECT_EQ(reply["userData"].erase("jwtToken") + reply["userData"].erase("refreshToken"), 2u);
  // The login came a minute after the registration, and it moves lastLoginDate but not
  // lastUpdated.
  EXPECT_EQ(reply, Json::parse(R"({
    "userData": {"id": 2, "username": "", "email": "ann@example.org",
      "registrationDate": "2024-03-05 14:07:00", "lastLoginDate": "2024-03-05 14:08:00",
      "lastUpdated": "2024-03-05 14:07:00", "avatarImageUrl": "", "avatarThumbnailImageUrl": "",
      "sessionLimit": "1", "cloudStorageLimit": "100", "subscribedToNewsletter": true},
    "activeFields": ["user_id", "username", "email", "registration_date", "last_login_date",
      "last_updated", "avatar_image_url", "avatar_thumbnail_image_url", "session_limit",
      "cloud_storage_limit", "subscribed_to_newsletter"]})"));
}

TEST_F(Accounts, RefusalsHaveTheKeysThatTheAppTellsApart) {
  NewUser("ann@example.org");
  // Line breaks and commas matter most: in a mail's header they could add further receivers.
  for (const char* email : {"", "ann", "@example.org", "a@b@example.org", "a b@example.org",
                            "a@example.org\n", "a@example.org\r\nBcc: b", "a@example.org,b"}) {
    EXPECT_EQ(Register(email), "invalidEmailAdres") << email;
  }
  // Seven characters, but eleven bytes in UTF-8; counting bytes would take it for longer than it
  // is.
  EXPECT_EQ(Register("bob@example.org", "ääää567"), "invalidPassword");
  EXPECT_EQ(Register("Ann@Example.org"), "emailAlreadyExists");
  EXPECT_EQ(TryLogin("ann@example.org", ""), "missingCredentials");
  EXPECT_EQ(TryLogin("ann@example.org", "wrong horse"), "incorrectPassword");
  // Quotes in a name are plain text to the query, so this is just an unknown user.
  EXPECT_EQ(TryLogin("' OR 1=1 --"), "userNotFound");
  EXPECT_EQ(AskForReset("bob@example.org"), "emailAvailable");
  // The one mail is from NewUser; no refusal has sent another.
  EXPECT_EQ(server->Outbox().size(), 1u);
}

TEST_F(Accounts, RegisteringAgainReplacesAnAccountThatWasNotActivated) {
  Register("ann@example.org", "a stranger's");
  // Copied now, because LastLink will give the second registration's link.
  const auto strangersLink = LastLink();
  Register("ann@example.org");
  EXPECT_EQ(Press(strangersLink).status, 410);
  EXPECT_EQ(Press(LastLink()).status, 200);
  EXPECT_EQ(TryLogin("ann@example.org", "a stranger's"), "incorrectPassword");
  EXPECT_EQ(TryLogin("ann@example.org"), "ok");
}

TEST_F(Accounts, AnAccountThatIsNeverActivatedKeepsItsNameForADay) {
  Post("register", {{"email", "nobody@example.org"}, {"password", password}, {"username", "Ann"}});
  // One tick before the day is over the name is still taken; with the next tick the name is free
  // and the account gone.
  now += days - 1;
  const User ann = NewUser("ann@example.org");
  EXPECT_EQ(Update(ann, {{"username", "Ann"}}).key, "usernameAlreadyExists");
  now += 1;
  EXPECT_EQ(Update(ann, {{"username", "Ann"}}).key, "ok");
  EXPECT_EQ(TryLogin("nobody@example.org"), "userNotFound");
}

TEST_F(Accounts, MailsToNewAddressesAreLimitedAllTogetherButResetsGoOn) {
  Register("1@example.org");
  // Turns the one mail so far into 2498. NewUser makes it 2499 and the next registration 2500, the
  // last that is allowed.
  MultiplyUses(2498);
  const User ann = NewUser("ann@example.org");
  EXPECT_EQ(Register("2@example.org"), "ok");
  EXPECT_EQ(log, "");
  // Two refusals, but one line in the log, so a flood can't fill it.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(Register("3@example.org"), "emailSendFailed");
  EXPECT_EQ(log, "a limit refuses somebody: mail to a new address, 2500 an hour\n");
  // A changed address counts as a new one too, while a reset goes to a known address and is still
  // sent.
  EXPECT_EQ(Post("updateEmail", {{"pendingEmail", "bob@example.org"}}, ann).key, "emailSendFailed");
  EXPECT_EQ(Post("initiatePasswordReset", {{"email", "ann@example.org"}}).key, "ok");
  now += hours;
  EXPECT_EQ(Register("bob@example.org"), "ok");
}

TEST_F(Accounts, AWholeClassButNoFloodOfMailsReachesOneMailbox) {
  EXPECT_EQ(Register("class+1@example.org"), "ok");
  // One use becomes 49, and the next address makes it 50. Case and whatever follows the plus sign
  // don't matter, so all these share one count.
  MultiplyUses(49);
  EXPECT_EQ(Register("Class+2+b@Example.org"), "ok");
  EXPECT_EQ(Register("class+3@example.org"), "emailSendFailed");
  // The address without a plus, another domain and another name aren't held up by that count.
  for (const char* other : {"class@example.org", "class+1@example.com", "class2+1@example.org"}) {
    EXPECT_EQ(Register(other), "ok") << other;
  }
}

TEST_F(Accounts, AnHourWithoutAMailHostShutsNobodyOutOfTheNext) {
  StartWith({{"smtpHost", "localhost:1"}});
  // Twice as many tries as one address is allowed in an hour. Mails that couldn't be sent must not
  // count, or the registration after the restart would be refused in the same hour.
  for (int i = 0; i < 10; ++i) EXPECT_EQ(Register("ann@example.org"), "emailSendFailed");
  EXPECT_EQ(server->Outbox().size(), 0u);
  // A registration whose mail fails leaves no account behind.
  EXPECT_EQ(TryLogin("ann@example.org"), "userNotFound");
  StartWith(Json::object());
  EXPECT_EQ(Register("ann@example.org"), "ok");
}

TEST_F(Accounts, LinksExpireAndOpenOnlyTheirOwnPage) {
  Register("ann@example.org");
  const auto link = LastLink();
  // The token for activation, put on the address of the password page, is refused there.
  EXPECT_EQ(SetPassword("/account/password" + link.substr(link.find('?')), "another one"), 410);
  now += days;
  EXPECT_EQ(Press(link).status, 410);
  NewUser("bob@example.org");
  AskForReset("bob@example.org");
  // A reset link lives for an hour, an activation link for a day.
  now += hours;
  EXPECT_EQ(SetPassword(LastLink(), "another one"), 410);
}

TEST_F(Accounts, TokensExpireAndAreRefreshedForThirtyDays) {
  User ann = NewUser("ann@example.org");
  // Counted from the login; the refreshes on the way don't move it.
  const Time end = now + 30 * days;
  now += 15 * minutes - 1;
  EXPECT_EQ(Check(ann), "ok");
  now += 1;
  EXPECT_EQ(Check(ann), "invalidJWTToken");
  ann.token = Refresh(ann).payload;
  Refresh(ann);  // a second one at the same time spoils nothing
  EXPECT_EQ(Check(ann), "ok");
  // Neither token can stand in for the other: first the refresh token as an access token, then the
  // reverse. After that the right token comes from the wrong device.
  EXPECT_EQ(Check({.token = ann.refreshToken, .device = "phone"}), "invalidJWTToken");
  EXPECT_EQ(Refresh({ann.id, "", ann.token, "phone"}).key, "sessionEnded");
  EXPECT_EQ(Refresh({ann.id, "", ann.refreshToken, "tablet"}).key, "sessionEnded");

  now = end - 1;
  EXPECT_EQ(Refresh(ann).key, "ok");
  now = end;
  // The phone's login has just run out, so it no longer takes up the only place, and the tablet
  // needs not end it.
  EXPECT_EQ(TryLogin("ann@example.org", password, "tablet"), "ok");
  // Its login ended by age, so the key is "expired" and not "sessionEnded", even with the tablet
  // logged in.
  EXPECT_EQ(Refresh(ann).key, "expired");
}

TEST_F(Accounts, ADeletionWhoseAnswerGotLostSucceedsAgainForAQuarterOfAnHour) {
  const User ann = NewUser("ann@example.org");
  // Sends the same old access token each time, as an app would that never got the answer.
  const auto remove = [&] { return Post("deleteAccount", {}, ann).key; };
  EXPECT_EQ(remove(), "ok");
  EXPECT_EQ(Refresh(ann).key, "userNotFound");
  NewUser("ann@example.org");
  now += 15 * minutes - 1;
  // The repeated deletion is answered with "ok" but must not touch the new account of the same
  // address, whose login still works below.
  EXPECT_EQ(remove(), "ok");
  EXPECT_EQ(Check(ann), "invalidJWTToken");
  EXPECT_EQ(TryLogin("ann@example.org"), "ok");
  now += 1;
  EXPECT_EQ(remove(), "invalidJWTToken");
}

TEST_F(Accounts, ASecondDeviceMustEndTheFirstOnesLogin) {
  NewUser("ann@example.org");
  EXPECT_EQ(TryLogin("ann@example.org"), "ok");  // the same device again
  const User phone = LogIn("ann@example.org"), bob = NewUser("bob@example.org");
  // A plain login is refused while the phone holds the only place, and the refusal leaves the
  // phone's login alone.
  EXPECT_EQ(TryLogin("ann@example.org", password, "tablet"), "sessionLimitReached");
  EXPECT_EQ(Check(phone), "ok");

  // This login takes the place, and both tokens of the phone stop working at once.
  const User tablet = LogIn("ann@example.org", "tablet");
  EXPECT_EQ(Check(phone), "invalidJWTToken");
  EXPECT_EQ(Refresh(phone).key, "sessionEnded");
  EXPECT_EQ(Check(tablet), "ok");

  // Logging out frees the place, so the phone gets in without ending anything.
  EXPECT_EQ(Post("logout", {{"deviceID", "tablet"}}, tablet).key, "ok");
  EXPECT_EQ(Refresh(tablet).key, "sessionEnded");
  EXPECT_EQ(TryLogin("ann@example.org"), "ok");
  EXPECT_EQ(Check(bob), "ok");
}

TEST_F(Accounts, WithRoomForTwoLoginsTheOldestEnds) {
  const User first = NewUser("ann@example.org");
  // Written straight into the database and without a condition, so it holds for all users.
  Database(folder / "database.sqlite").Execute("UPDATE users SET login_limit = 2");
  const User second = LogIn("ann@example.org", "tablet");
  EXPECT_EQ(Check(first), "ok");
  // A third login ends just the oldest one; the second stays.
  LogIn("ann@example.org", "desktop");
  EXPECT_EQ(Check(first), "invalidJWTToken");
  EXPECT_EQ(Check(second), "ok");
}

TEST_F(Accounts, AResetWaitsForItsLinkAndEndsAllThatTheOldPasswordBegan) {
  const User ann = NewUser("ann@example.org");
  // Whoever knew the old password could have asked for this change of address. The reset has to
  // stop it, or its link would still carry the account away.
  Post("updateEmail", {{"pendingEmail", "thief@example.org"}}, ann);
  const auto thiefsLink = LastLink();
  EXPECT_EQ(AskForReset("ann@example.org"), "ok");
  EXPECT_THAT(Get(LastLink()).body, HasSubstr("name=\"password\""));
  // A refused password doesn't use up the link, which works a few lines below.
  EXPECT_EQ(SetPassword(LastLink(), "short"), 400);
  // Asking for a reset changes nothing yet, since anyone who knows the address can ask.
  EXPECT_EQ(Check(ann), "ok");
  // Enough wrong guesses to block the login; the new password must lift the block, as the last
  // line shows.
  for (int i = 0; i < 10; ++i) TryLogin("ann@example.org", "a guess");

  EXPECT_EQ(SetPassword(LastLink(), "another one"), 200);
  EXPECT_EQ(SetPassword(LastLink(), "yet another"), 410);
  EXPECT_EQ(Press(thiefsLink).status, 410);
  EXPECT_EQ(Refresh(ann).key, "sessionEnded");
  EXPECT_EQ(TryLogin("ann@example.org"), "incorrectPassword");
  EXPECT_EQ(TryLogin("ann@example.org", "another one"), "ok");
}

TEST_F(Accounts, ANewAddressWaitsForItsLinkAndTakesNobodyElses) {
  const User ann = NewUser("ann@example.org"), bob = NewUser("bob@example.org");
  const auto change = [&](const User& user, const char* email) {
    return Post("updateEmail", {{"pendingEmail", email}}, user).key;
  };
  EXPECT_EQ(change(ann, "bob@example.org"), "emailAlreadyExists");
  EXPECT_EQ(change(ann, "new@"), "invalidEmailAdres");
  // Bob has asked for the address and a stranger has registered with it, but neither has confirmed
  // it, so both must leave it free for Ann.
  change(bob, "new@example.org");
  const auto bobsLink = LastLink();
  Register("new@example.org", "a stranger's");
  EXPECT_EQ(change(ann, "new@example.org"), "ok");
  EXPECT_EQ(server->Outbox().back().to, "new@example.org");
  // Until the link is pressed the old address still serves for the login.
  const User stillAnn = LogIn("ann@example.org");

  EXPECT_EQ(Press(LastLink()).status, 200);
  EXPECT_EQ(server->Outbox().back().to, "ann@example.org");  // a thief may have asked for it
  // The link itself is still good, but the address has been taken meanwhile: a conflict, not an
  // expired link.
  EXPECT_EQ(Press(bobsLink).status, 409);
  EXPECT_EQ(TryLogin("ann@example.org"), "userNotFound");
  // The session goes on through the change and shows the new address; the user's id stays the same
  // as well.
  EXPECT_EQ(Json::parse(CheckSession(stillAnn).payload)["userData"]["email"], "new@example.org");
  EXPECT_EQ(LogIn("new@example.org").id, ann.id);
}

TEST_F(Accounts, AnUpdateTakesOnlyNameNewsletterAndPicturesForTheTokensUser) {
  const User ann = NewUser("ann@example.org"), bob = NewUser("bob@example.org");
  const Json before = Update(ann, {{"username", "Ann"}}).Data()["userData"];
  Json expected = Update(bob, Json::object()).Data()["userData"];
  // Ann's whole profile, id and address included, sent with Bob's token. Only his name, newsletter
  // and time of update may change.
  Json forged = before;
  forged.update({{"username", "Bob"},
                 {"subscribedToNewsletter", true},
                 {"sessionLimit", "9"},
                 {"avatarImageUrl", "userData.dat"}});
  // Moves the clock so that lastUpdated can be told from the time of registration.
  now += minutes;
  expected.update({{"username", "Bob"},
                   {"subscribedToNewsletter", true},
                   {"lastUpdated", "2024-03-05 14:08:00"}});
  EXPECT_EQ(Update(bob, forged).Data()["userData"], expected);
  EXPECT_EQ(LogIn("ann").id, ann.id);

  // A name has more than 2 and fewer than 21 characters, and no @, so it can't be mistaken for an
  // address at login. "ANN" is taken whatever the case, and one's own name isn't. The nine Chinese
  // characters take 27 bytes, so characters are counted. An empty name is allowed.
  const std::pair<std::string, const char*> names[] = {
      {"ab", "invalidUsername"},        {std::string(21, 'a'), "invalidUsername"},
      {"a@b", "invalidUsername"},       {"a\nb", "invalidUsername"},
      {"ANN", "usernameAlreadyExists"}, {"Bob", "ok"},
      {"足三里足三里足三里", "ok"},     {"", "ok"}};
  for (const auto& [name, key] : names)
    EXPECT_EQ(Update(bob, {{"username", name}}).key, key) << name;
}

TEST_F(Accounts, EachAvatarGetsANewNameAndTheFormerOneGoes) {
  const User ann = NewUser("ann@example.org");
  // The profile holds just the picture's name, so the folder is put before it here.
  const auto picture = [&](const Json& profile, const char* name = "avatarThumbnailImageUrl") {
    return Get("/apps/data/users/v1/" + profile["userData"][name].get<std::string>());
  };
  const Json first = Update(ann, Json::object(), true).Data();
  EXPECT_EQ(picture(first, "avatarImageUrl").body, Jpeg(512, 320));
  // An update without pictures keeps the present ones.
  EXPECT_EQ(picture(Update(ann, Json::object()).Data()).body, jpeg);
  EXPECT_EQ(picture(Update(ann, Json::object(), true).Data()).body, jpeg);
  // The second upload has removed the first file, so its old name leads nowhere.
  EXPECT_EQ(picture(first).status, 404);
}

// Others can cost whoever opens a list of texts seconds and hundreds of megabytes.
TEST_F(Accounts, PicturesAreSmallJpegsOfOneScan) {
  const User ann = NewUser("ann@example.org");
  const auto send = [&](const std::string& avatar, const std::string& thumbnail) {
    return Post("update", {{"userDataJson", "{}"}}, ann,
                {{"avatar", avatar}, {"avatarThumbnail", thumbnail}})
        .key;
  };
  EXPECT_EQ(send(Jpeg(512, 512), Jpeg(128, 128)), "ok");
  // FF 00 is how a JPEG writes the byte FF within its pixels, so it must not be taken for a
  // marker. The length 2 is needed, or the string would end before the zero.
  EXPECT_EQ(send(Jpeg(1, 512, std::string("\xFF\0", 2)), jpeg), "ok");
  EXPECT_EQ(send(jpeg, Jpeg(128, 129)), "invalidImage");
  std::string progressive = jpeg, ofThreeColors = jpeg, damaged = jpeg;
  // The low byte of the frame's marker: C2 stands for a progressive picture, which comes in many
  // scans.
  progressive[3] = '\xC2';
  ofThreeColors[11] = 3;  // so two more scans would have to follow
  // Takes away half of the marker that ends the picture.
  damaged.pop_back();
  // Leaves out the 15 bytes before the scan's header and the end marker of 2 bytes. Put behind
  // other pixels, it makes a second scan in one picture.
  const auto scan = jpeg.substr(15, jpeg.size() - 17);
  for (const auto& avatar :
       {std::string(), std::string("<script>"), Jpeg(513, 1), Jpeg(1, 7000), Jpeg(0, 100),
        progressive, ofThreeColors, damaged, jpeg + jpeg, Jpeg(100, 100, "pixels" + scan)}) {
    EXPECT_EQ(send(avatar, jpeg), "invalidImage");
  }
}

TEST_F(Accounts, WrongPasswordsAreLimitedAlsoWhenTheyComeAtOnce) {
  Update(NewUser("ann@example.org"), {{"username", "Ann"}});
  NewUser("bob@example.org");
  // More than the ten wrong tries that are allowed. These have the right password and fail only
  // because the phone is logged in, so they must not count.
  for (int i = 0; i < 12; ++i) TryLogin("Ann", password, "tablet");  // refused, but not wrong
  std::vector<std::future<std::string>> guesses;
  for (int i = 0; i < 16; ++i) {
    // Real threads, so that the guesses overlap. If the count were checked first and raised later,
    // more than ten could slip through. Name and address lead to the same account and share its
    // count.
    guesses.push_back(std::async(std::launch::async, [this, i] {
      return TryLogin(i % 2 ? "Ann" : "ANN@example.org", "a guess");
    }));
  }
  std::map<std::string, int> keys;
  for (auto& guess : guesses) ++keys[guess.get()];
  EXPECT_EQ(keys, (std::map<std::string, int>{{"incorrectPassword", 10}, {"tooManyAttempts", 6}}));
  // Even the right password is refused now, but only for this account and only for an hour.
  EXPECT_EQ(TryLogin("Ann"), "tooManyAttempts");
  EXPECT_EQ(TryLogin("bob@example.org"), "ok");
  now += hours;
  EXPECT_EQ(TryLogin("Ann"), "ok");
}

TEST_F(Accounts, GuessesElsewhereDontLockOutTheUsersOwnDevices) {
  const User ann = NewUser("ann@example.org");
  // Logged out, yet the phone remains known as a device of this user.
  Post("logout", {{"deviceID", "phone"}}, ann);
  const auto guess = [&](const char* device) {
    for (int i = 0; i < 10; ++i) TryLogin("ann@example.org", "a guess", device);
  };
  // Thirty guesses from unknown devices shut out another unknown one, but not the phone.
  for (const char* device : {"a", "b", "c"}) guess(device);
  EXPECT_EQ(TryLogin("ann@example.org", password, "new"), "tooManyAttempts");
  EXPECT_EQ(TryLogin("ann@example.org"), "ok");

  // The phone has a count of its own, and ten guesses on it use that up as well.
  guess("phone");
  EXPECT_EQ(TryLogin("ann@example.org"), "tooManyAttempts");
  AskForReset("ann@example.org");
  // A reset through the mailbox clears the block without waiting for the hour to pass.
  SetPassword(LastLink(), "another one");
  EXPECT_EQ(TryLogin("ann@example.org", "another one"), "ok");
}

TEST_F(Accounts, RightPasswordsAreLimitedToo) {
  NewUser("ann@example.org");
  // Starts at 1 for the login within NewUser. The bound of 300 ends the loop if no limit steps in.
  int count = 1;
  while (count < 300 && TryLogin("ann@example.org") == "ok") ++count;
  EXPECT_EQ(count, 200);
}

TEST_F(Accounts, NobodyWaitsForTheHashOfATakenAddress) {
  NewUser("ann@example.org");
  // Takes processor time instead of the time of day, so waiting for other programs doesn't count.
  const auto timeOf = [](const std::function<void()>& work) {
    const auto start = std::clock();
    work();
    return std::clock() - start;
  };
  Options options = TestOptions();
  // With cheap hashes the two sides would hardly differ, so the server is built anew with the real
  // ones.
  options.cheapPasswordHashes = false;
  server.emplace(options);
  // Ten registrations of a taken address must cost less than a single hash, which they can't if
  // even one of them computes it.
  EXPECT_LT(timeOf([&] {
              for (int i = 0; i < 10; ++i) Register("ann@example.org");
            }),
            timeOf([] { HashPassword(password, false); }));
}

TEST_F(Accounts, MailsToOneAddressAreLimitedAndTheLastLinkStaysGood) {
  for (int i = 0; i < 5; ++i) EXPECT_EQ(Register("ann@example.org"), "ok");
  // Five mails an hour go to one address, whatever its case. The refused sixth must not replace
  // the link that was sent last.
  EXPECT_EQ(Register("ANN@example.org"), "emailSendFailed");
  EXPECT_EQ(Press(LastLink()).status, 200);
  // Resets and registrations share this count.
  EXPECT_EQ(AskForReset("ann@example.org"), "emailSendFailed");
  EXPECT_EQ(server->Outbox().size(), 5u);
  now += hours;
  EXPECT_EQ(AskForReset("ann@example.org"), "ok");
}

TEST_F(Accounts, NoPasswordOrTokenIsStoredOrLoggedNotEvenWhenTheServerFails) {
  const User ann = NewUser("ann@example.org");
  AskForReset("ann@example.org");
  const auto link = LastLink();
  // Renaming a table makes the requests fail inside the server, where an error text could carry
  // their contents into the log.
  Database(folder / "database.sqlite").Execute("ALTER TABLE access_tokens RENAME TO broken");
  EXPECT_EQ(server->Handle(Form("checkSession", {}, ann)).status, 500);
  EXPECT_EQ(TryLogin("ann@example.org"), "serverError");
  EXPECT_EQ(Refresh(ann).key, "serverError");
  EXPECT_THAT(log, HasSubstr("a request failed"));

  // Gathers the log and all files next to the database, raw bytes included, to search them in one
  // go.
  std::string kept = log;
  for (const auto& file : std::filesystem::directory_iterator(folder.path)) {
    if (file.is_regular_file()) kept += ReadFile(file);
  }
  // Proves that the search sees what is stored; with unreadable or empty files the checks below
  // would pass for nothing.
  ASSERT_TRUE(kept.find("ann@example.org") != kept.npos);
  // The last one is the token from the reset link, everything behind its first equals sign.
  for (const auto& secret :
       {std::string(password), ann.token, ann.refreshToken, link.substr(link.find('=') + 1)}) {
    EXPECT_EQ(kept.find(secret), kept.npos) << secret;
  }
}

}  // namespace
}  // namespace server
