#pragma once
#include <vector>

#include "server/call.h"

// All that the server can be asked, as tables.
namespace server {

enum class Access { Anybody, User, LogReader };

// One value of a form's field "action". Every copy of the app can sign, so a signature gives no
// right: only `access` does.
struct Operation {
  std::string action;
  Answer (*run)(Call&);
  Access access;
  std::vector<const char*> signedFields;  // in their order; none if it needs no signature
  std::string secret = action + "Secret";

  // Such a call waits for no other, and its connection can't write.
  bool OnlyReads() const { return action.starts_with("get") || action.starts_with("check"); }
};
using Operations = std::vector<Operation>;

Operations AccountOperations();
Operations BackupOperations();
Operations ContributionOperations();
Operations CatalogueOperations();
Operations LogOperations();
Operations AnalyticsOperations();
Operations SupportOperations();

// What answers with a page or a file in place of a reply record.
constexpr const char* activationPage = "/account/activate";
constexpr const char* newAddressPage = "/account/address";
constexpr const char* newPasswordPage = "/account/password";
constexpr const char* backupPage = "/apps/php/users/v2/pages/downloadCloudFile.php";
constexpr std::string_view picturesFolder = "/apps/data/users/v1/";
Reply AskToActivate(Call& call);
Reply Activate(Call& call);
Reply AskToConfirmAddress(Call& call);
Reply ConfirmAddress(Call& call);
Reply AskForPassword(Call& call);
Reply SetPassword(Call& call);
Reply ReadPicture(Call& call);
Reply DownloadBackup(Call& call);

}  // namespace server
