#include <gmock/gmock.h>

#include "account/user/user_manager.h"
#include "engine/system/files.h"
#include "interface/popups/notifications.h"
#include "tests/support/running_app_with_server.h"

using testing::HasSubstr;

namespace {

const std::string mei = "mei@example.org";

struct Login : RunningAppWithServer {
  static UserManager& Users() { return UserManager::Get(); }
  static std::string UserFile() {
    return Users().userStorageManager->GetLocalUserDataFileStoragePath();
  }
};

}  // namespace

TEST_F(Login, OutlastsARestartAndItsAccessToken) {
  server.AddAccount(mei);
  const auto login = Users().LoginUser("mei", LocalServer::password);
  EXPECT_THAT(Answer(), HasSubstr("You are signed in"));
  EXPECT_TRUE(Await(login));
  const auto first = Users().userData.jwtToken;

  Surroundings::SkipMinutes(20);
  Restart();
  StepFor(2);
  EXPECT_EQ(Users().userData.email, mei);
  EXPECT_NE(Users().userData.jwtToken, first);
  EXPECT_EQ(Users().userStorageManager->LoadUserData().jwtToken, Users().userData.jwtToken);
  EXPECT_EQ(server.CallsOf("refreshJWTToken").size(), 1u);
  EXPECT_FALSE(NotificationManager::IsPopupActive());
}
