#include "account/pages/profile_page.h"

#include "account/user/user_manager.h"
#include "engine/core/errors.h"
#include "engine/system/files.h"
#include "interface/layout/layout_elements.h"
#include "interface/popups/questions.h"
#include "utilities/media/screen.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/translation.h"

using UILabelUtilities::SetLabelText;
using UILabelUtilities::SetTypedText;

namespace {

std::string DayOf(DateTime date) { return FormatDate(date, Translate("profileDatePattern")); }
std::string TextIfSet(const LocalizeableStringValue& text) { return text ? text.Value() : ""; }

void DropCachedAvatar(const std::string& path) {
  if (!Files::Exists(path)) return;
  Log::Debug("delete locally stored avatar, updated profile recently");
  try {
    Files::Delete(path);
  } catch (const std::exception& error) {
    Log::Debug(std::string("Failed to delete avatar thumbnail: ") + error.what());
  }
}

}  // namespace

void DisplayBasicUserData::OnCreate() {
  PageDisplayer::OnCreate();
  ListenForLife<&DisplayBasicUserData::ForgetUser>(UserManager::Get().OnUserLogout);
}

void DisplayBasicUserData::OnEnable() {
  PageDisplayer::OnEnable();
  ListenWhileEnabled<&DisplayBasicUserData::OnUserUpdated>(UserManager::Get().OnUserUpdated);
}

void DisplayBasicUserData::OnUserUpdated() {
  gottenSuccesfully = false;
  Display();
}

// The same user may come back with another address. An avatar on its way must not be cached now.
void DisplayBasicUserData::ForgetUser() {
  gottenSuccesfully = false;
  shownChoices_.reset();
  if (avatarDownloader) avatarDownloader->Cancel();
}

bool DisplayBasicUserData::IsAlreadyGottenSuccesfully() {
  return gottenSuccesfully && gottenForUserID == UserManager::Get().userData.id;
}

Task<PageDataRequestStatus> DisplayBasicUserData::LoadAndDisplayPageData(CancellationToken) {
  const auto& users = UserManager::Get();
  if (!users.IsUserLoggedIn()) {
    Log::Info("user nog logged in");
    co_return PageDataRequestStatus::Error;
  }
  ShowTexts(users.userData);
  ShowChoices(users.userData);
  if (avatarDownloader) ShowAvatar(users.userData);
  gottenSuccesfully = true;
  gottenForUserID = users.userData.id;
  co_return PageDataRequestStatus::Success;
}

void DisplayBasicUserData::ShowTexts(const UserData& user) const {
  SetTypedText(emailLabel.Get(), user.email);
  SetLabelText(memberSinceLabel.Get(), DayOf(user.registrationDateTime));
  SetLabelText(lastLoginLabel.Get(), DayOf(user.lastLoginDateTime));
  SetLabelText(introLabel.Get(), Intro(user));
  if (const auto hello = TextIfSet(helloString); !hello.empty()) {
    SetTypedText(helloUserLabel.Get(),
                 hello + (user.username.empty() ? ", " : " " + user.username));
  }
}

std::string DisplayBasicUserData::Intro(const UserData& user) const {
  std::string text;
  if (const auto since = TextIfSet(memberSinceString); !since.empty()) {
    text = "<b>" + since + "</b>: " + DayOf(user.registrationDateTime);
  }
  if (const auto last = TextIfSet(lastLoginString); !last.empty()) {
    text +=
        "\n<b>" + last + "</b>: " + DateTimeUtilities::GetTimeSinceString(user.lastLoginDateTime);
  }
  return text;
}

// These are inputs too. While the account's own stay the same, as after a refused change, they
// keep what the user has entered.
void DisplayBasicUserData::ShowChoices(const UserData& user) {
  const std::tuple choices(user.id, user.username, user.subscribedToNewsletter);
  if (std::exchange(shownChoices_, choices) == choices) return;
  SetTypedText(usernameLabel.Get(), user.username);
  if (newsLetterSubscriptionToggle)
    newsLetterSubscriptionToggle->SetOn(user.subscribedToNewsletter);
}

void DisplayBasicUserData::ShowAvatar(const UserData& user) {
  const bool hasAvatar = !user.avatarImageUrl.empty();
  if (defaultAvatar) defaultAvatar->SetActive(!hasAvatar);
  avatarDownloader->object->SetActive(hasAvatar);
  if (!hasAvatar) return;
  const auto& name = user.avatarThumbnailImageUrl;
  const auto cached = UserStorageManager::CachedAvatarPath(name);
  if (!lastDisplayed || user.lastUpdatedDateTime > *lastDisplayed) {
    DropCachedAvatar(cached);
    lastDisplayed = DateTime::Now();
  }
  const auto& paths = PathManager::Get();
  avatarDownloader->SetupImage(
      paths.GetFullPath(&paths.userProfileFolder_relative, PathLocation::server, name), cached, "");
  avatarDownloader->DownloadImage();
}

void DispalyUserEmailAdres::OnEventTriggered() {
  const auto& users = UserManager::Get();
  stringDisplayer->Display(users.IsUserLoggedIn() ? users.userData.email : "");
}

// A login can also end while the page is hidden; the next user must not send this one's picture.
void PickAndSetImage::OnCreate() {
  ListenForLife<&PickAndSetImage::ResetPickedImage>(UserManager::Get().OnUserLogout);
}

void PickAndSetImage::OnEnable() {
  ListenWhileEnabled<&PickAndSetImage::PickImage>(PickImageEvent->Notify());
  if (!ResetImagePickedEvent) return;
  ListenWhileEnabled<&PickAndSetImage::ResetPickedImage>(ResetImagePickedEvent->Notify());
}

Task<> PickAndSetImage::PickImageAsync() {
  const auto login = UserManager::Get().PresentLogin();
  try {
    co_await NativeUtilities::LoadImageFromDevice([=, this](bool success, TexturePointer picture) {
      if (!IsAlive() || login.IsCancelled()) return;
      success&& picture ? Show(*picture) : Tell(failedToLoadImageFromDevice.Value());
    });
  } catch (const NotSupported&) {
    Tell(loadingImageNotSupportedOnCurrentPlatform.Value());
  } catch (const std::exception&) {
    Tell(failedToLoadImageFromDevice.Value());
  }
}

void PickAndSetImage::Show(const Texture& picture) {
  const auto scaled = Texture2DUtilities::ResizeImage(picture, maxSize);
  scaled->withMipmaps = true;  // it is shown far smaller than it is
  imageUI->SetTexture(scaled.get());
  if (auto* fitter = imageUI->object->Get<FitRawImageInParentWithAspect>()) fitter->SetSize();
  showHideOnPicked->Set();
}

void PickAndSetImage::ResetPickedImage() {
  showHideOnPicked->Reverse();
  imageUI->SetTexture(nullptr);
}
