/*
 * Checks the account pages as a user works them, by taps and keys, and the components that react
 * to signing in and out. Page tests sign in on the server, open the profile and judge by popups
 * and recorded requests. Component tests build single objects with Add and count their events.
 * Signing in or out during a test is what drives the changes they look for.
 */
#include "account/pages/account_actions.h"
#include "account/pages/account_events.h"
#include "account/pages/account_menu.h"
#include "account/pages/profile_page.h"
#include "engine/core/errors.h"
#include "engine/media/gallery.h"
#include "engine/media/pictures.h"
#include "kit/displays/displayables.h"
#include "kit/tweens/property_tweens.h"
#include "tests/account/account_test.h"
#include "tests/support/kit_test.h"

namespace {

struct AccountPages : AccountTest {
  // It is enabled once its fields are set.
  template <class T>
  static T& Add(const std::type_identity_t<std::function<void(T&)>>& setUp = [](T&) {}) {
    // The object is inactive while the component is added and set up, so enabling it finds its
    // fields filled. T has to be named by the caller, because type_identity_t keeps it from being
    // deduced; that lets a plain lambda be passed.
    auto& object = SceneObject::CreateRect("Test");
    object.SetActive(false);
    T& component = object.Add<T>();
    setUp(component);
    object.SetActive(true);
    return component;
  }
  std::string SentSize(const std::string& name) const {
    // Looks at the latest update. An empty field means that no picture went along.
    const auto bytes = LocalServer::FieldOf(server.CallsOf("update").back(), name);
    if (bytes.empty()) return "none";
    Texture picture(1, 1);
    Pictures::Decode(bytes, picture);
    return std::to_string(picture.Width()) + "x" + std::to_string(picture.Height());
  }
  static void Save() {
    Tap(profile + "Save");
    Answer();
  }
};

}  // namespace

TEST_F(AccountPages, APickedPictureIsSentInTwoSizesAndGoesWithItsUser) {
  server.SignIn(mei);
  OpenProfile();
  Surroundings::PickPicture(300, 200);
  Tap(profile + "Head/Avatar");
  Save();
  // 300x200 is small enough to be sent as it is. The thumbnail's longer side becomes 128, and 200
  // * 128 / 300 gives 85.
  EXPECT_EQ(SentSize("avatar") + " " + SentSize("avatarThumbnail"), "300x200 128x85");
  Surroundings::PickPicture(2000, 1000);
  Tap(profile + "Head/Avatar");
  Save();
  // The larger picture is reduced to 512 on its longer side, with its proportions kept.
  EXPECT_EQ(SentSize("avatar") + " " + SentSize("avatarThumbnail"), "512x256 128x64");
  Save();
  EXPECT_EQ(SentSize("avatar"), "none");  // it has arrived
  Tap(profile + "Head/Avatar");
  // The picture just picked is dropped before saving, so it must not be sent.
  Tap(profile + "Head/Avatar/Drop");
  Save();
  EXPECT_EQ(SentSize("avatar"), "none");
  const auto cached = [] {
    return Files::ListFiles(Own("data/users/v1"), Files::Depth::AllLevels);
  };
  EXPECT_EQ(cached().size(), 2u) << "the login and the newer thumbnail";

  Press(Key::Escape);
  Users().LogoutUserLocally();
  EXPECT_THAT(cached(), IsEmpty());
  server.SignIn(lin);
  OpenProfile();
  EXPECT_EQ(Text(profile + "Name/Field"), "lin");
  Save();
  // The form has no picture fields, so nothing of the former user's choice goes out with the new
  // one.
  EXPECT_THAT(FieldNames("update"), ElementsAre("action", "hash", "userDataJson"));
}

TEST_F(AccountPages, AnAvatarsNameNeverLeadsToAnotherFile) {
  mayLogErrors = true;
  const auto screenshot = Own("data/gamestates/v1/view.png");
  Files::Write(screenshot, "mine");
  // The names stand for no file at all, the file of the login, and a path that leads out of the
  // users' folder to the screenshot.
  for (const char* name : {"", "userData.dat", "../../gamestates/v1/view.png"}) {
    server.SignIn(mei);
    UserData& user = Users().userData;
    user.avatarImageUrl = "a.jpg";
    user.avatarThumbnailImageUrl = name;
    user.lastUpdatedDateTime = {DateTime::Now().milliseconds + 1000};
    OpenProfile();
    Users().OnUserUpdated();
    Settle();
    // Deleting goes by the same name as saving, so the login and the screenshot have to outlast
    // both.
    Users().userStorageManager->DeleteAvatar();
    EXPECT_EQ(Users().userStorageManager->LoadUserData().email, mei) << name;
    EXPECT_EQ(Files::ReadBytes(screenshot), "mine");
  }
}

TEST_F(AccountPages, ADesktopWithoutAPickerSaysSo) {
  server.SignIn(mei);
  OpenProfile();
  // The lambda is no coroutine, so it throws at the call itself and not when the task is awaited.
  // The return type is spelled out because there is no return to deduce it from.
  Gallery::picker = [](std::string, std::string) -> Task<std::string> { throw NotSupported(); };
  Tap(profile + "Head/Avatar");
  EXPECT_THAT(Answer(), HasSubstr("No picture can be chosen"));
}

TEST_F(AccountPages, TheKeyboardCannotSendAFormTwice) {
  server.SignIn(mei);
  OpenProfile();
  // The slow answer keeps the first request under way while the keys are pressed.
  server.seconds = 3;
  Tap(profile + "Save");
  // Neither Return may send again, directly or after Tab has moved on, and Escape must not close
  // the page.
  for (const Key key : {Key::Return, Key::Tab, Key::Return, Key::Escape}) Press(key);
  EXPECT_THAT(Answer(), HasSubstr("is saved"));
  EXPECT_EQ(server.CallsOf("update").size(), 1u);
  EXPECT_TRUE(IsVisible(profile + "Save"));
}

TEST_F(AccountPages, ThePopupThatAnswersReturnTakesTheNextOneButNotTheSameOneHeld) {
  server.SignIn(mei);
  OpenProfile();
  Tap(profile + "Name/Field");
  // Return sends the form from its field, which leads to the popup.
  Press(Key::Return);
  for (int frame = 0; frame < 120; ++frame) {
    // The key counts as held and repeating but not as newly pressed, so the popup has to stay for
    // these 120 frames.
    input.keysHeld = input.keysRepeated = {Key::Return};
    StepFrames(1);
  }
  input.keysHeld = input.keysRepeated = {};
  EXPECT_TRUE(IsPopupOpen());
  // A new press closes the popup, and the count below shows that it didn't reach the form as well.
  Press(Key::Return);
  Settle();
  EXPECT_FALSE(IsPopupOpen());
  EXPECT_EQ(server.CallsOf("update").size(), 1u);
}

TEST_F(AccountPages, WhoeverNeedsAnAccountIsLedToItsPage) {
  // Kept in a variable, so the task lives on while its popup is answered.
  const auto asking = Users().OpenLoginSignupPopup("Sign in to vote");
  Answer("Sign up/Sign in");
  EXPECT_TRUE(IsVisible("Interface/SideMenu/Pages/Account/SignedOut/SignIn"));
}

TEST_F(AccountPages, OnlyOneOfTheTwoLogoutsTakesEscapeForYes) {
  server.SignIn(mei);
  OpenProfile();
  Tap(profile + "SignOut");
  // On the profile page Escape declines, and the user stays signed in.
  Press(Key::Escape);
  EXPECT_TRUE(Users().IsUserLoggedIn());

  auto& logout = Add<UserLogout>([](auto& made) {
    made.sureLogoutMessage = TextOfKey("sureSignOut");
    made.onSucces = &Add<PlainEvent>();
  });
  const Counter successes(logout.onSucces->Notify());
  logout.OnEventTriggered();
  // Declining must not raise the success event, so the count at the end is 1 and not 2.
  Answer("No");
  logout.OnEventTriggered();
  Settle();
  // For this component Escape confirms, unlike on the profile page.
  Press(Key::Escape);
  EXPECT_THAT(Answer(), HasSubstr("You are signed out"));
  EXPECT_EQ(successes.count, 1);
}

TEST_F(AccountPages, EventsAndConditionalsFollowTheLogin) {
  auto& loggedIn = Add<OnUserLoggedInEvent>([](auto& made) { made.runOnEnable = true; });
  auto& loggedOut = Add<OnUserLoggedOutEvent>([](auto& made) { made.runOnEnable = true; });
  auto& updated =
      Add<OnUserUpdatedEvent>([](auto& made) { made.RunOnEnableIfDifferentUser = true; });
  auto& isChanged = Add<ifUserLoggedInStateChanged>();
  auto& isLoggedIn = Add<ifUserLoggedIn>();
  // The counters are made after the components were first enabled, so those first notifications
  // aren't counted.
  const Counter logins(loggedIn.Notify()), logouts(loggedOut.Notify()), updates(updated.Notify());
  const Counter changes(Add<OnUserCloudStorageChangesEvent>().Notify());
  const auto enableAll = [&] {
    // The type is spelled out because the three pointers differ in type and would not be deduced
    // as Component.
    for (Component* each : std::array<Component*, 3>{&loggedIn, &loggedOut, &updated}) {
      KitTest::Enable(*each);
    }
    return std::array{logins.count, logouts.count, updates.count};
  };
  EXPECT_TRUE(isChanged.GetConditionalState());
  EXPECT_FALSE(isChanged.GetConditionalState());
  EXPECT_FALSE(isLoggedIn.GetConditionalState());
  // While signed out, enabling raises the logout event and neither of the others.
  EXPECT_THAT(enableAll(), ElementsAre(0, 1, 0));

  server.SignIn(mei);
  EXPECT_TRUE(isChanged.GetConditionalState());
  EXPECT_TRUE(isLoggedIn.GetConditionalState());
  // Signing in raised the login event once and enabling raised it again, hence 2. Enabling once
  // more makes it 3, but the update stays at 1 because the user is the same.
  EXPECT_THAT(enableAll(), ElementsAre(2, 1, 1));
  EXPECT_THAT(enableAll(), ElementsAre(3, 1, 1));
  Users().DeleteUserCloudItem("1").Forget();
  Answer();
  EXPECT_EQ(changes.count, 1);

  Users().LogoutUserLocally();
  // The logout itself adds the second one, without anything being enabled.
  EXPECT_EQ(logouts.count, 2);
  EXPECT_TRUE(isChanged.GetConditionalState());
}

TEST_F(AccountPages, SmallDisplaysFollowTheLogin) {
  auto& shown = Add<ShowBasedOnUserLoggedInState>([](auto& made) {
    made.showOnLoggedIn = &SceneObject::Create("In");
    made.showOnLoggedOut = &SceneObject::Create("Out");
  });
  auto& options = Add<MoreAccountOptionsTweeningManager>([](auto& made) {
    made.OpenMoreOptionsEvent = &Add<PlainEvent>();
    made.CloseMoreOptionsEvent = &Add<PlainEvent>();
    made.moreOptionsTweener = &Add<TweenCanvasGroupAlpha>();
  });
  auto& label = Add<PlainLabel>();
  auto& address = Add<DispalyUserEmailAdres>([&](auto& made) {
    made.stringDisplayer =
        &Add<DisplayableString_RichText>([&](auto& text) { text.label = &label; });
  });
  const auto state = [&] {
    address.OnEventTriggered();
    // Gives the tween time to finish before its state is read.
    StepFor(1.1);
    return std::tuple(shown.showOnLoggedIn->IsActive(), shown.showOnLoggedOut->IsActive(),
                      options.moreOptionsTweener->IsTweenedIn(), label.Text());
  };
  server.SignIn(mei);
  options.OpenMoreOptionsEvent->NotifyNow();
  EXPECT_EQ(state(), std::tuple(true, false, true, mei));
  Users().LogoutUserLocally();
  // The options close with the logout although their closing event isn't raised.
  EXPECT_EQ(state(), std::tuple(false, true, false, ""));
}
