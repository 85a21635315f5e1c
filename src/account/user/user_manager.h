#pragma once
#include <string>
#include <utility>
#include <vector>

#include "account/user/session_validity_checker.h"
#include "account/user/user_authentication_manager.h"
#include "account/user/user_cloud_storage_manager.h"
#include "account/user/user_contributions_manager.h"
#include "account/user/user_profile_manager.h"
#include "account/user/user_storage_manager.h"
#include "kit/core/singleton_asset.h"

// The one way to the account: who is logged in, and all that can be done as that user. Nothing here
// throws. What fails has been told in a popup by the time that the answer is false.
class UserManager : public SingletonAsset<UserManager> {
 public:
  FIELDS(SingletonAsset<>, userStorageManager, userAuthenticationManager, userProfileManager,
         userCloudStorageManager, userContributionsManager, sessionValidityChecker,
         noInternetConnectionException, networkException, unknownException, invalidTokenException,
         loginNotKept)
  Ref<UserStorageManager> userStorageManager;
  Ref<UserAuthenticationManager> userAuthenticationManager;
  Ref<UserProfileManager> userProfileManager;
  Ref<UserCloudStorageManager> userCloudStorageManager;
  Ref<UserContributionsManager> userContributionsManager;
  Ref<SessionValidityChecker> sessionValidityChecker;
  LocalizeableStringValue noInternetConnectionException, networkException, unknownException,
      invalidTokenException;
  LocalizeableStringValue loginNotKept;

  UserData userData;     // empty while nobody is logged in
  Event<> OnUserLogin;   // not for a login that the start has restored
  Event<> OnUserLogout;  // for whatever reason
  Event<> OnUserUpdated, OnUserRegisterd, OnCloudStorageChanges;
  Event<> OnContributionsOutdated, OnCommentsOutdated;  // a refusal tells that a list isn't true
  Event<>& OnCloudItemRestored = appEvents.onCloudItemRestored;
  inline static Event<>& OnOpenSigninPage = appEvents.onOpenSigninPage;
  inline static Event<> OnOpenLoginPage;

  Task<> Initialize() override;
  void DeInitialize() override;
  void OnUnload() override { login_.Cancel(); }

  static bool HasServer();
  static std::string AccessToken() { return Get().userData.jwtToken; }
  bool IsUserLoggedIn() const { return userData.id >= 2 && !userData.email.empty(); }
  CancellationToken PresentLogin() const { return login_.GetToken(); }  // cancelled when it ends

  Task<bool> LoginUser(std::string emailOrUsername, std::string password);
  // If the device can't keep the login, the user is told, and it holds for this run.
  void AcceptLogin(const std::string& payload);
  Task<bool> RegisterUser(std::string email, std::string password, bool subscribeToNewsletter);
  void LogoutUser() { Logout().Forget(); }
  void LogoutUserLocally();

  Task<bool> UpdateEmail(const std::string& email);
  Task<bool> ResetPassword(const std::string& email);
  Task<bool> UpdateUserDataServer(UserData userdataToUpdateWith);
  // A profile can change elsewhere: a new address waits for the link in a mail.
  void TakeNewerProfile(const std::string& payload);
  Task<bool> DeleteAccount();

  Task<bool> UploadUserFoldersToCloud(const std::string& title,
                                      const std::vector<std::string>& createZipFromFolders);
  Task<bool> EditCloudDataItem(const std::string& id, const std::string& title);
  Task<bool> DeleteUserCloudItem(const std::string& id);
  Task<bool> DownloadCloudDataItem(const std::string& fileUrl);
  // Tells nothing but the end of the login.
  Task<std::pair<bool, std::vector<UserCloudData>>> GetCloudItems(bool showLoadingScreen);

  Task<bool> UploadUserContribution(const Contribution& contributionData);
  Task<bool> EditUserContribution(const Contribution& contributionData);
  Task<bool> DeleteContribution(int contributionID);
  Task<bool> ReportContribution(int contributionID, ContributionReportReason reason);
  Task<bool> UploadUserContributionFeedback(const Contribution& contributionData,
                                            int likeDislikeValue);
  Task<bool> UploadUserContributionComment(int contributionID,
                                           const ContributionComment& commentData);
  Task<bool> EditComment(const ContributionComment& commentData);
  Task<bool> DeleteComment(int commentID);
  Task<bool> ReportComment(int commentID, ContributionReportReason reason);
  // Needs no login and tells nothing.
  Task<std::optional<ContributionCounts>> GetContributionTypeCount(std::string selectionID);

  Task<> HandleDefaultExceptions(std::exception_ptr failure);
  Task<std::string> OpenLoginSignupPopup(std::string message) const;  // the label that was pressed
  static void OpenSignInPage() { OnOpenSigninPage(); }
  static void OpenLogInPage() { OnOpenLoginPage(); }

 private:
  // Runs a request with the renewal of its token, then what follows its reply, and answers whether
  // it succeeded. The second one first wants a user, who else "cannot" do the deed.
  using AfterReply = std::function<void(const PHPRequestResult&)>;
  Task<bool> Forward(ApiRequest request, AfterReply after = {});
  Task<bool> ForwardAsUser(std::string deed, ApiRequest request, AfterReply after = {});
  static AfterReply Raise(const Event<>& event);
  static AfterReply RaiseOnSuccess(const Event<>& event);
  static AfterReply RaiseIfOutdated(const Event<>& event);

  Task<> Logout();
  void ReplaceUser(UserData next);
  void TakeProfile(const std::string& payload);

  CancellationSource login_;
};
