#pragma once
#include <string>

#include "kit/commands/show_hide.h"
#include "localization/type_localizers.h"
#include "utilities/media/textures.h"

// Takes a picture of the screen without the tools, saves it to the gallery or writes it out for
// sharing, and tells the user how that went.
class SaveScreenshotWithPopup : public Component {
 public:
  FIELDS(Component, saveOrShareEvent, saveEvent, shareEvent, saveShareQuestion,
         savingNotSupportedOnPlatform, failedToSaveMessage, succesfullySavedMessage,
         succesfullySavedMessageOsx, succesfullySavedMessageCameraRoll,
         sharingNotSupportedOnPlatform, failedToShareMessage, showHideWhileTakingScreenshot,
         sharingTitle, sharingMessage)
  Ref<MonoEvent> saveOrShareEvent;  // asks which
  Ref<MonoEvent> saveEvent, shareEvent;
  LocalizeableStringValue saveShareQuestion;
  LocalizeableStringValue savingNotSupportedOnPlatform, failedToSaveMessage;
  LocalizeableStringValue succesfullySavedMessage, succesfullySavedMessageOsx;
  LocalizeableStringValue succesfullySavedMessageCameraRoll;
  LocalizeableStringValue sharingNotSupportedOnPlatform, failedToShareMessage;
  Ref<ShowHideSceneObjects_SetableResetableReversable> showHideWhileTakingScreenshot;
  LocalizeableStringValue sharingTitle, sharingMessage;

  void ShowPopup() { AskAndAct().Forget(); }
  void SaveScreenshot() { SaveScreenshotAsync().Forget(); }
  void ShareScreenshot() { ShareScreenshotAsync().Forget(); }
  Task<> SaveScreenshotAsync();
  Task<> ShareScreenshotAsync();
  Task<TexturePointer> TakeScreenshot();

  void OnEnable() override;

 private:
  Task<> AskAndAct();
  Task<> OnSaved(bool success, std::string path);
  void OnShared(bool success);
  std::string SavedMessage(const std::string& path);

  bool running_ = false;  // a picture is being handed over
};
