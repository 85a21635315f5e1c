/*
 * Registers the account's component classes with the scene system in one call. Classes entered
 * with CLASS and those entered with OFFERED differ only in the macro used here. The order follows
 * the subject: managers, backups, forms, profile, support, display and events.
 */
#include "account/classes.h"

#include "account/api/avatar.h"
#include "account/cloud/backup_actions.h"
#include "account/cloud/backup_list.h"
#include "account/pages/account_actions.h"
#include "account/pages/account_events.h"
#include "account/pages/account_menu.h"
#include "account/pages/profile_page.h"
#include "account/pages/support_page.h"
#include "account/user/user_manager.h"
#include "engine/scene/classes.h"

void AddAccountClasses() {
  CLASS(SessionValidityChecker);
  CLASS(UserAuthenticationManager);
  CLASS(UserCloudStorageManager);
  CLASS(UserContributionsManager);
  CLASS(UserManager);
  CLASS(UserProfileManager);
  CLASS(UserStorageManager);

  // The rows of DisplayUserCloudData only raise shared events. The edit, download and delete
  // components listen for them, so rows without these three have buttons that do nothing.
  CLASS(DeleteCloudDataItem);
  CLASS(DisplayUserCloudData);
  CLASS(DownloadAndSetCloudData);
  CLASS(EditCloudDataItem);
  CLASS(GetUserCloudDataList);
  CLASS(UploadAppDataForUser);

  CLASS(DeleteUser);
  CLASS(LoginUser);
  CLASS(LogoutUserWithPopup);
  CLASS(RegisterUser);
  CLASS(ResetUserPassword);
  CLASS(UpdateUser);
  CLASS(UpdateUserEmail);
  // An empty class, entered for its name alone.
  CLASS(UpdateUserEmailPage);

  CLASS(AvatarDownloadSetup);
  CLASS(DisplayBasicUserData);
  CLASS(PickAndSetImage);

  CLASS(SupportPage);

  CLASS(ShowIfThereAreAccounts);
  CLASS(UserPageTweeningManager);

  CLASS(OnUserLoggedInEvent);
  CLASS(OnUserLoggedOutEvent);
  CLASS(OnUserRegistredEvent);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(DispalyUserEmailAdres);
  OFFERED(FeedbackEmailForm);
  OFFERED(IfCloudDataUpdated);
  OFFERED(MoreAccountOptionsTweeningManager);
  OFFERED(OnUserCloudStorageChangesEvent);
  OFFERED(OnUserUpdatedEvent);
  OFFERED(ProfilePage);
  OFFERED(ShowBasedOnUserLoggedInState);
  OFFERED(UserLogout);
  OFFERED(ifUserLoggedIn);
  OFFERED(ifUserLoggedInStateChanged);
}
