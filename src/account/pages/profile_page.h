#pragma once
#include <optional>
#include <string>
#include <tuple>

#include "account/api/user_data.h"
#include "engine/ui/toggle.h"
#include "interface/media/download_setups.h"
#include "interface/pages/pages.h"
#include "kit/commands/show_hide.h"
#include "localization/type_localizers.h"

// Shows who is logged in. Any of its labels may be missing, or be an input field.
class DisplayBasicUserData : public PageDisplayer {
 public:
  FIELDS(PageDisplayer, emailLabel, usernameLabel, memberSinceLabel, lastLoginLabel, helloUserLabel,
         introLabel, newsLetterSubscriptionToggle, avatarDownloader, defaultAvatar, helloString,
         memberSinceString, lastLoginString)
  Ref<SceneObject> emailLabel, usernameLabel, memberSinceLabel, lastLoginLabel;
  Ref<SceneObject> helloUserLabel, introLabel;
  Ref<Toggle> newsLetterSubscriptionToggle;
  Ref<ImageDownloadSetup> avatarDownloader;
  Ref<SceneObject> defaultAvatar;
  LocalizeableStringValue helloString, memberSinceString, lastLoginString;

  std::optional<DateTime> lastDisplayed;  // when the cached avatar was last dropped
  bool gottenSuccesfully = false;
  int gottenForUserID = 0;

  void OnCreate() override;
  void OnEnable() override;

 protected:
  bool IsAlreadyGottenSuccesfully() override;
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  void OnUserUpdated();
  void ForgetUser();
  void ShowTexts(const UserData& user) const;
  void ShowChoices(const UserData& user);
  void ShowAvatar(const UserData& user);
  std::string Intro(const UserData& user) const;

  std::optional<std::tuple<int, std::string, bool>> shownChoices_;  // id, name, newsletter
};

class ProfilePage : public Component {
 public:
  FIELDS(Component, displayUserData)
  OPERATIONS(Component, DisplayPage)
  Ref<DisplayBasicUserData> displayUserData;

  void DisplayPage() { displayUserData->Display(); }
};

class DispalyUserEmailAdres : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, stringDisplayer)
  IDisplayableContainer<std::string> stringDisplayer;

  void OnEventTriggered() override;
};

// Lets the user pick a picture and shows it, until it is reset or the user logs out.
class PickAndSetImage : public Component {
 public:
  FIELDS(Component, PickImageEvent, ResetImagePickedEvent, maxSize, imageUI,
         failedToLoadImageFromDevice, loadingImageNotSupportedOnCurrentPlatform, showHideOnPicked)
  Ref<MonoEvent> PickImageEvent, ResetImagePickedEvent;
  int maxSize = 1024;  // of its longer side
  Ref<RawImage> imageUI;
  LocalizeableStringValue failedToLoadImageFromDevice, loadingImageNotSupportedOnCurrentPlatform;
  Ref<ShowHideSceneObjects_SetableResetableReversable> showHideOnPicked;

  void PickImage() { PickImageAsync().Forget(); }
  void ResetPickedImage();
  void OnCreate() override;
  void OnEnable() override;

 private:
  Task<> PickImageAsync();
  void Show(const Texture& picture);
};
