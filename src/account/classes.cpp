#include "account/classes.h"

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

  CLASS(DeleteCloudDataItem);
  CLASS(DisplayUserCloudData);
  CLASS(DownloadAndSetCloudData);
  CLASS(EditCloudDataItem);
  CLASS(GetUserCloudDataList);
  CLASS(IfCloudDataUpdated);
  CLASS(UploadAppDataForUser);

  CLASS(DeleteUser);
  CLASS(LoginUser);
  CLASS(LogoutUserWithPopup);
  CLASS(RegisterUser);
  CLASS(ResetUserPassword);
  CLASS(UpdateUser);
  CLASS(UpdateUserEmail);
  CLASS(UpdateUserEmailPage);
  CLASS(UserLogout);

  CLASS(DispalyUserEmailAdres);
  CLASS(DisplayBasicUserData);
  CLASS(PickAndSetImage);
  CLASS(ProfilePage);

  CLASS(FeedbackEmailForm);
  CLASS(SupportPage);

  CLASS(MoreAccountOptionsTweeningManager);
  CLASS(ShowBasedOnUserLoggedInState);
  CLASS(ShowIfThereAreAccounts);
  CLASS(UserPageTweeningManager);

  CLASS(OnUserCloudStorageChangesEvent);
  CLASS(OnUserLoggedInEvent);
  CLASS(OnUserLoggedOutEvent);
  CLASS(OnUserRegistredEvent);
  CLASS(OnUserUpdatedEvent);
  CLASS(ifUserLoggedIn);
  CLASS(ifUserLoggedInStateChanged);
}
