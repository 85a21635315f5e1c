/*
 * Checks the support page in the running app: which message follows which mistake, that a mail
 * goes out once, and how the address field follows the login. The tests fill the labels directly
 * and read the popup or the server's outbox.
 */
#include "account/pages/support_page.h"

#include <gmock/gmock.h>

#include "account/user/user_manager.h"
#include "tests/support/running_app_with_server.h"

namespace {

using Support = RunningAppWithServer;

TEST_F(Support, AMessageStaysUntilItHasBeenSent) {
  mayLogErrors = true;
  Tap("Interface/TopBar/Menu/Button");
  Tap("Interface/SideMenu/Tabs/Help");
  auto& page = Find<SupportPage>();
  const auto send = [&](const std::string& address) {
    page.emailLabel->SetText(address);
    // The second call comes while the first is still being dealt with and must do nothing, which
    // the single mail in the outbox confirms.
    page.SendSupportMail();
    page.SendSupportMail();
    return Answer();
  };
  // Set once for the whole test, so the mail at the end also shows that the failures before it
  // left the message in place.
  page.contentLabel->SetText("Hello");
  EXPECT_THAT(send(""), testing::HasSubstr("Something is missing"));
  EXPECT_THAT(send("mei"), testing::HasSubstr("Check your e-mail address"));
  SetOnline(false);
  EXPECT_THAT(send("mei@example.org"), testing::HasSubstr("Check your connection"));
  SetOnline(true);
  server.Refuse("sendSupportEmail", "emailSendFailed");
  EXPECT_THAT(send("mei@example.org"), testing::HasSubstr("Try again later"));
  // Without the prepared refusal the server handles the request itself, and the mail reaches its
  // outbox.
  server.canned.clear();
  EXPECT_THAT(send("mei@example.org"), testing::HasSubstr("was sent"));
  ASSERT_EQ(server.server.Outbox().size(), 1u);
  EXPECT_THAT(server.LastMail().body, testing::HasSubstr("Hello"));
  // Both fields are emptied once the mail has gone.
  EXPECT_EQ(page.emailLabel->Text() + page.contentLabel->Text(), "");
}

TEST_F(Support, TheUsersAddressGoesWithTheLoginButATypedOneStays) {
  Tap("Interface/TopBar/Menu/Button");
  const auto addressOnOpening = [] {
    // Changing to another tab and back makes the page open anew, which is when the address is
    // filled in.
    Tap("Interface/SideMenu/Tabs/Search");
    Tap("Interface/SideMenu/Tabs/Help");
    return Find<SupportPage>().emailLabel->Text();
  };
  server.SignIn("mei@example.org");
  EXPECT_EQ(addressOnOpening(), "mei@example.org");
  UserManager::Get().LogoutUserLocally();
  EXPECT_EQ(addressOnOpening(), "");
  // This address doesn't come from a login, so opening the page while signed out must not clear
  // it.
  Find<SupportPage>().emailLabel->SetText("lin@example.org");
  EXPECT_EQ(addressOnOpening(), "lin@example.org");
}

}  // namespace
