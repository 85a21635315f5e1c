/*
 * Keeps the present user, passes requests on to the managers for login, profile, backups and
 * contributions, and decides what a failure means for the login. A request that needs a user goes
 * from ForwardAsUser to Forward, which lets the token be renewed, runs the follow-up with the
 * reply and gives exceptions to HandleDefaultExceptions. ReplaceUser ends the old login's token
 * and its periodic check whenever a login is accepted or ended locally. Events come after userData
 * has changed, so listeners find the new state.
 */
#include "account/user/user_manager.h"

#include "account/api/api_dialog.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "kit/values/path_manager.h"
#include "utilities/data/exceptions.h"
#include "utilities/data/json.h"
#include "utilities/text/text.h"

namespace {

// Rethrows the failure to find out its type, as an exception_ptr can't be asked directly.
// NotPacked, for example, gives its own text; null and other types give an empty one, which the
// caller takes as "no text of its own".
std::string OwnTextOf(const std::exception_ptr& failure) {
  try {
    if (failure) std::rethrow_exception(failure);
  } catch (const ILocalizeableException& exception) {
    return exception.GetLocalizedErrorMessage();
  } catch (...) {
  }
  return "";
}

std::vector<UserCloudData> ReadCloudItems(const std::string& payload) {
  // An empty payload counts as a list without items, so GetCloudItems still reports success for
  // it.
  if (payload.empty()) return {};
  return JsonUtilities::FromJson<UserCloudData>(JsonUtilities::FixJsonArray(payload));
}

// Lets methods that aren't coroutines answer false as a finished task. The reason is logged and no
// message is shown.
Task<bool> Refuse(std::string reason) {
  Log::Error(reason);
  co_return false;
}

}  // namespace

Task<> UserManager::Initialize() {
  Log::Debug("initialize user manager");
  Log::Debug("try to load user from locally stored previous session");
  try {
    userData = userStorageManager->LoadUserData();
  } catch (const std::exception& error) {
    Log::Info(std::string("failed to load user data on initializing: ") + error.what());
    // A failed load throws before the assignment, and userData could still hold a user from an
    // earlier run of this method. Clearing it makes the failure mean "not logged in".
    userData = {};
  }
  // The check outlives a scene that is loaded anew.
  if (IsUserLoggedIn() && !sessionValidityChecker->IsChecking()) {
    Log::Debug("user was restored and logged in from previous locally found userdata file");
    sessionValidityChecker->StartPeriodicCheck();
  }
  // Set last, so whoever waits for this flag finds the stored user already loaded.
  IsInitialized() = true;
  co_return;
}

// Lowers the flag and nothing else. The user, the login and the periodic check go on.
void UserManager::DeInitialize() {
  Log::Debug("De-initialize user manager");
  IsInitialized() = false;
}

// An empty address for the user API means that there is no server to talk to.
bool UserManager::HasServer() { return !PathManager::Get().userApi_full.empty(); }

Task<bool> UserManager::LoginUser(std::string emailOrUsername, std::string password) {
  // A wait isn't allowed inside a catch block. The failure is kept here and handled after it; the
  // methods below do the same.
  std::exception_ptr failure;
  try {
    const auto reply =
        co_await userAuthenticationManager->Login(emailOrUsername, password, "unknown");
    // A success without a payload is no login, since there would be no user to read from it.
    if (!reply.succes || reply.payload.empty()) co_return false;
    AcceptLogin(reply.payload);
    // The payload may be readable and still not give a logged-in user, so the state is asked and
    // not assumed.
    co_return IsUserLoggedIn();
  } catch (...) {
    failure = std::current_exception();
  }
  co_await HandleDefaultExceptions(failure);
  co_return false;
}

void UserManager::AcceptLogin(const std::string& payload) {
  // Read into a local object, so an exception while reading leaves the present user and login
  // untouched.
  UserData user;
  user.FromResponseJson(payload);
  // Has to come before the move below, which leaves user without usable contents. A failed save
  // doesn't stop the login; the user is told of it further down.
  const bool isKept = userStorageManager->SaveuserData(user);
  ReplaceUser(std::move(user));
  // The former login has ended by now even if the new data gives no user.
  if (!IsUserLoggedIn()) return;
  if (!isKept) Tell(loginNotKept.Value());
  // ReplaceUser has just stopped the check of the former login, so it is started again for this
  // one.
  sessionValidityChecker->StartPeriodicCheck();
  OnUserLogin();
}

void UserManager::ReplaceUser(UserData next) {
  // A new source is in place before the old one is cancelled, so code that runs because of the
  // cancelling already finds the new one. Work begun under the old login can tell by its token
  // that it is over.
  std::exchange(login_, {}).Cancel();
  userData = std::move(next);
  sessionValidityChecker->StopPeriodicCheck();
}

Task<bool> UserManager::RegisterUser(std::string email, std::string password,
                                     bool subscribeToNewsletter) {
  std::exception_ptr failure;
  try {
    const bool isAccepted =
        co_await userAuthenticationManager->Register(email, password, subscribeToNewsletter);
    // An accepted registration raises its event but logs nobody in; userData stays as it was.
    if (isAccepted) OnUserRegisterd();
    co_return isAccepted;
  } catch (...) {
    failure = std::current_exception();
  }
  co_await HandleDefaultExceptions(failure);
  co_return false;
}

Task<> UserManager::Logout() {
  if (!IsUserLoggedIn()) co_return Log::Error("not logged in, could not logout locally");
  // Copied to a local so that the request's lambda holds this manager and not the UserManager
  // itself. The texts for the last message are read from it as well.
  const auto authentication = userAuthenticationManager;
  bool isConfirmed = false;
  try {
    const auto reply = co_await authentication->HandleRequestWithTokenRefresh(
        [=] { return authentication->Logout(); }, true);
    isConfirmed = reply.succes;
  } catch (const std::exception&) {  // the popup below tells that the server doesn't know of it
  }
  // The wait may have outlasted this object, and what follows uses its members. Without the check
  // they would be touched after their end.
  if (!IsAlive()) co_return;
  // Done whatever the server answered: a lost connection must not keep the user logged in on this
  // device. Only the message differs.
  LogoutUserLocally();
  co_await TellAsync(isConfirmed ? authentication->logoutSucceeded.Value()
                                 : authentication->logoutSucceededFailedOnline.Value());
}

// Serves a normal logout, a deleted account and a refused token. The files go before ReplaceUser
// empties userData, which knows the names of the pictures. The event is last, when nobody is
// logged in any more.
void UserManager::LogoutUserLocally() {
  userStorageManager->DeleteUserData();
  userStorageManager->DeleteUserFiles();
  ReplaceUser({});
  OnUserLogout();
}

Task<bool> UserManager::UpdateEmail(const std::string& email) {
  // Forward doesn't check for a login. The address is copied into the lambda, since the request
  // may run after the caller's string is gone, and may run twice.
  return Forward([=, this] { return userProfileManager->UpdateEmailAddress(email); },
                 RaiseOnSuccess(OnUserUpdated));
}

Task<bool> UserManager::ResetPassword(const std::string& email) {
  Log::Debug("0reset password for: " + email);
  // Goes through Forward too, so a reset can be requested without being logged in.
  return Forward([=, this] { return userProfileManager->ResetPassword(email); },
                 RaiseOnSuccess(OnUserUpdated));
}

Task<bool> UserManager::UpdateUserDataServer(UserData userdataToUpdateWith) {
  return ForwardAsUser(
      "update account",
      [this, wanted = std::move(userdataToUpdateWith)] {
        // Passed on as it is and not moved out, because the request may be repeated after a token
        // renewal and needs the data again.
        return userProfileManager->UpdateUserdataServer(wanted);
      },
      [this, login = PresentLogin()](const PHPRequestResult& reply) {
        // The token was taken when the update began. If another login has replaced it since, the
        // reply belongs to the former user and must not be written over the present one.
        if (login.IsCancelled()) return;
        if (reply.succes && !reply.payload.empty()) TakeProfile(reply.payload);
        OnUserUpdated();
      });
}

void UserManager::TakeProfile(const std::string& payload) {
  // The reply is read into a copy, so an exception while reading leaves userData whole.
  UserData next = userData;
  next.FromResponseJson(payload);
  // Later nobody would know the former pictures' names, and they would outlast the logout.
  if (next.avatarImageUrl != userData.avatarImageUrl) userStorageManager->DeleteAvatar();
  // Comes after the comparison above, which needs the old picture's name.
  userData = std::move(next);
  userStorageManager->SaveuserData(userData);
}

void UserManager::TakeNewerProfile(const std::string& payload) {
  if (payload.empty()) return;  // as former servers answer
  // Read into an empty record just to compare the times; TakeProfile reads the payload again over
  // the present data.
  UserData told;
  told.FromResponseJson(payload);
  // An equal time counts as known: nothing is written and no event is raised. Only a later time
  // gets through.
  if (told.lastUpdatedDateTime <= userData.lastUpdatedDateTime) return;
  TakeProfile(payload);
  OnUserUpdated();
}

Task<bool> UserManager::DeleteAccount() {
  return ForwardAsUser(
      "delete account", [this] { return userProfileManager->DeleteAccount(); },
      [this](const PHPRequestResult& reply) {
        // An account that the server has deleted needs no logout call, so the local part is
        // enough. A refusal leaves the user logged in.
        if (reply.succes) LogoutUserLocally();
      });
}

Task<bool> UserManager::UploadUserFoldersToCloud(
    const std::string& title, const std::vector<std::string>& createZipFromFolders) {
  // Raise fires after a refusal as well, so views of the backups load anew in either case. After
  // an exception it isn't reached.
  return ForwardAsUser(
      "upload anything",
      [=, this] {
        return userCloudStorageManager->UploadUserCloudFolder(title, createZipFromFolders);
      },
      Raise(OnCloudStorageChanges));
}

Task<bool> UserManager::EditCloudDataItem(const std::string& id, const std::string& title) {
  return ForwardAsUser(
      "edit anything", [=, this] { return userCloudStorageManager->EditCloudDataItem(id, title); },
      Raise(OnCloudStorageChanges));
}

Task<bool> UserManager::DeleteUserCloudItem(const std::string& id) {
  return ForwardAsUser(
      "delete anything", [=, this] { return userCloudStorageManager->DeleteCloudDataItem(id); },
      Raise(OnCloudStorageChanges));
}

Task<bool> UserManager::DownloadCloudDataItem(const std::string& fileUrl) {
  // This event waits for a success. The storage manager has raised its own event for the restored
  // files before this one.
  return ForwardAsUser(
      "download anything",
      [=, this] { return userCloudStorageManager->DownloadAndRestoreCloudData(fileUrl); },
      RaiseOnSuccess(OnCloudItemRestored));
}

Task<std::pair<bool, std::vector<UserCloudData>>> UserManager::GetCloudItems(
    bool showLoadingScreen) {
  // The first value tells whether the list is known: true with no items means no backups, while
  // false means that they couldn't be fetched.
  const std::pair<bool, std::vector<UserCloudData>> none;
  if (!IsUserLoggedIn()) {
    Log::Error("no user logged in, could not get cloud data items");
    co_return none;
  }
  std::exception_ptr failure;
  try {
    const auto reply = co_await userAuthenticationManager->HandleRequestWithTokenRefresh(
        [this] { return userCloudStorageManager->DownloadCloudDataList(); }, showLoadingScreen);
    co_return reply.succes ? std::pair(true, ReadCloudItems(reply.payload)) : none;
  } catch (...) {
    failure = std::current_exception();
  }
  // Only a refused token is handled here, since it has to end the login. Other failures show no
  // message from here and just give the empty answer.
  if (Is<InvalidJWTTokenException>(failure)) co_await HandleDefaultExceptions(failure);
  co_return none;
}

Task<bool> UserManager::UploadUserContribution(const Contribution& contributionData) {
  // Checked before the login, so missing data is what gets logged even if nobody is logged in.
  if (!contributionData) return Refuse("no contirbution data provided, cant upload!");
  // The lambda holds its own copy of the record handle, because the caller's reference may end
  // before the request runs. There is no follow-up; Forward skips an empty one.
  return ForwardAsUser("upload anything", [=, this] {
    return userContributionsManager->UploadContribution(contributionData);
  });
}

Task<bool> UserManager::EditUserContribution(const Contribution& contributionData) {
  if (!contributionData) return Refuse("no contirbution data provided, cant upload!");
  return ForwardAsUser(
      "edit anything",
      [=, this] { return userContributionsManager->EditContribution(contributionData); },
      RaiseIfOutdated(OnContributionsOutdated));
}

Task<bool> UserManager::DeleteContribution(int contributionID) {
  return ForwardAsUser("delete anything", [=, this] {
    return userContributionsManager->DeleteContribution(contributionID);
  });
}

Task<bool> UserManager::ReportContribution(int contributionID, ContributionReportReason reason) {
  return ForwardAsUser(
      "report anything",
      [=, this] { return userContributionsManager->ReportContribution(contributionID, reason); },
      RaiseIfOutdated(OnContributionsOutdated));
}

Task<bool> UserManager::UploadUserContributionFeedback(const Contribution& contributionData,
                                                       int likeDislikeValue) {
  if (!contributionData) return Refuse("no contirbution data provided, cant rate!");
  return ForwardAsUser(
      "rate anything",
      [=, this] {
        return userContributionsManager->UploadContributionFeedback(contributionData,
                                                                    likeDislikeValue);
      },
      [=, this](const PHPRequestResult& reply) {
        // Whoever presses the same thumb twice is refused, and looks at a list that is true.
        const auto& shown = contributionData->associatedFeedbackData;
        // If the list shows a like (1) and the user likes again, the refusal is expected and
        // nothing needs loading. If it shows no vote or the other one, the server knows a vote
        // that the list doesn't, and the event follows.
        const bool isShown = shown && shown->userVoteValue == likeDislikeValue;
        if (isShown && Trim(reply.errorCode) == "userAlreadyLikedDisliked") return;
        RaiseIfOutdated(OnContributionsOutdated)(reply);
      });
}

Task<bool> UserManager::UploadUserContributionComment(int contributionID,
                                                      const ContributionComment& commentData) {
  // Mirrors the checks of the contributions manager, but stops before the login is looked at and
  // before a loading screen.
  if (contributionID <= 0 || !commentData) {
    return Refuse("no contirbution data or comment data provided, cant add!");
  }
  return ForwardAsUser(
      "upload anything",
      [=, this] {
        return userContributionsManager->UploadContributionComment(contributionID, commentData);
      },
      RaiseIfOutdated(OnContributionsOutdated));
}

Task<bool> UserManager::EditComment(const ContributionComment& commentData) {
  if (!commentData) return Refuse("no comment data provided, cant upload!");
  return ForwardAsUser(
      "edit anything", [=, this] { return userContributionsManager->EditComment(commentData); },
      RaiseIfOutdated(OnCommentsOutdated));
}

Task<bool> UserManager::DeleteComment(int commentID) {
  return ForwardAsUser("delete anything",
                       [=, this] { return userContributionsManager->DeleteComment(commentID); });
}

Task<bool> UserManager::ReportComment(int commentID, ContributionReportReason reason) {
  return ForwardAsUser(
      "report anything",
      [=, this] { return userContributionsManager->ReportComment(commentID, reason); },
      RaiseIfOutdated(OnCommentsOutdated));
}

Task<std::optional<ContributionCounts>> UserManager::GetContributionTypeCount(
    std::string selectionID) {
  if (selectionID.empty()) {
    Log::Error("no selecdtion id, cant get count!");
    co_return std::nullopt;
  }
  // Skips Forward: it needs no login, renews no token and shows no message. A failure comes back
  // as an empty result.
  co_return co_await userContributionsManager->GetContributionTypeCount(selectionID);
}

Task<bool> UserManager::Forward(ApiRequest request, AfterReply after) {
  std::exception_ptr failure;
  try {
    const auto reply =
        co_await userAuthenticationManager->HandleRequestWithTokenRefresh(std::move(request), true);
    // Runs inside the try, so an exception thrown by a follow-up or its listeners is handled like
    // one of the request. It sees refused replies too and has to look at succes itself if that
    // matters.
    if (after) after(reply);
    co_return reply.succes;
  } catch (...) {
    failure = std::current_exception();
  }
  co_await HandleDefaultExceptions(failure);
  co_return false;
}

// Being logged out is only logged; the caller gets false and decides whether to offer a login.
Task<bool> UserManager::ForwardAsUser(std::string deed, ApiRequest request, AfterReply after) {
  if (IsUserLoggedIn()) co_return co_await Forward(std::move(request), std::move(after));
  Log::Error("not logged in, cannot " + deed);
  co_return false;
}

UserManager::AfterReply UserManager::Raise(const Event<>& event) {
  // Holds the event by reference, so the event has to live at least as long as the returned
  // function. The same goes for the two below.
  return [&event](const PHPRequestResult&) { event(); };
}

UserManager::AfterReply UserManager::RaiseOnSuccess(const Event<>& event) {
  return [&event](const PHPRequestResult& reply) {
    if (reply.succes) event();
  };
}

// What the user looks at was removed meanwhile, or has the vote whose answer got lost.
UserManager::AfterReply UserManager::RaiseIfOutdated(const Event<>& event) {
  return [&event](const PHPRequestResult& reply) {
    // Trimmed before comparing, so a key with a line break after it, such as "notFound" and a
    // newline, still matches.
    const auto key = Trim(reply.errorCode);
    if (key == "notFound" || key == "noRowsUpdated" || key == "userAlreadyLikedDisliked") event();
  };
}

Task<> UserManager::HandleDefaultExceptions(std::exception_ptr failure) {
  // Asked first, because the branches below use members of this object, which may have ended
  // during the wait.
  if (!IsAlive() || Is<OperationCancelled>(failure)) co_return;  // its login or its scene has gone
  if (Is<InvalidJWTTokenException>(failure)) {
    // Logs out before the message is awaited, so the app is already in the logged-out state while
    // the popup is open.
    LogoutUserLocally();
    co_await TellAsync(invalidTokenException.Value());
  } else if (Is<NoInternetConnectionException>(failure)) {
    co_await TellAsync(noInternetConnectionException.Value());
  } else {
    if (failure) Log::Error("Unexpected error: " + MessageOf(failure));
    const std::string own = OwnTextOf(failure);
    // The failure's own text comes first, then the network text for a failed connection, then the
    // general one. A NotPacked error therefore names its own problem and not an unknown one.
    co_await TellAsync(!own.empty()              ? own
                       : IsOfConnection(failure) ? networkException.Value()
                                                 : unknownException.Value());
  }
}

Task<std::string> UserManager::OpenLoginSignupPopup(std::string message) const {
  const auto answer =
      co_await NotificationManager::Instance()->defaultStringNotification->OpenAsync(
          message, {PopupButtons::Signin() + "/" + PopupButtons::Signup(), PopupButtons::Cancel()});
  // The first button carries both captions joined by a slash and leads to one page. The comparison
  // uses the caption from PopupButtons and no fixed word, so it doesn't depend on how the button
  // is labelled.
  if (answer.buttonPressed != PopupButtons::Cancel()) OpenSignInPage();
  co_return answer.buttonPressed;
}
