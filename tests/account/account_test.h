/*
 * Gives the account tests a common fixture on top of the running app and its local server. A test
 * prepares the server's answers by action, works the pages through paths below profile, and then
 * looks at the requests the server has recorded or at the user's files.
 */
#pragma once
#include <gmock/gmock.h>

#include "account/user/user_manager.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "interface/popups/notifications.h"
#include "tests/support/running_app_with_server.h"
#include "utilities/data/json.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct AccountTest : RunningAppWithServer {
  static constexpr const char* mei = "mei@example.org";
  static constexpr const char* lin = "lin@example.org";
  inline static const std::string profile =
      "Interface/SideMenu/Pages/Account/SignedIn/Profile/List/Content/";

  static UserManager& Users() { return UserManager::Get(); }
  static std::string UserFile() { return Own("data/users/v1/userData.dat"); }
  static std::string Own(const std::string& path) { return folders.persistent + "/" + path; }
  static bool IsPopupOpen() { return NotificationManager::IsPopupActive(); }
  static void OpenProfile() {
    UserManager::OpenSignInPage();
    Settle();
  }

  /* Stored under the action, so a second call for the same one replaces the answer given before. */
  void Succeed(const std::string& action, const std::string& payload, double seconds = 0) {
    PHPRequestResult reply;
    reply.succes = true;
    reply.payload = payload;
    server.canned[action] = {.body = WriteJson(reply), .seconds = seconds};
  }
  std::vector<std::string> FieldNames(const std::string& action) const {
    std::vector<std::string> names;
    const auto calls = server.CallsOf(action);
    /* Reads the latest call. Without one, size() - 1 wraps to the largest number and at() throws,
       so the test fails instead of reading beyond the list. */
    for (const auto& part : calls.at(calls.size() - 1).form.parts) names.push_back(part.name);
    return names;
  }
};
