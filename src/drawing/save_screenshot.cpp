/*
 * Takes a picture of the screen and hands it to the platform for saving or sharing. An event
 * either opens a question first or starts one of the two directly. Both ways go through
 * TakeScreenshot, which hides the tools for the moment of the picture. The platform reports back
 * through a callback, and the user is told of the outcome there, while exceptions thrown on the
 * way are turned into messages at once.
 */
#include "drawing/save_screenshot.h"

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "utilities/media/cameras.h"
#include "utilities/media/screen.h"
#include "utilities/system/platform.h"
#include "utilities/text/formats.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/translation.h"

void SaveScreenshotWithPopup::OnEnable() {
  using This = SaveScreenshotWithPopup;
  // Each of the three events is optional, so a scene may offer only some of the ways.
  if (saveOrShareEvent) ListenWhileEnabled<&This::ShowPopup>(saveOrShareEvent->Notify());
  if (saveEvent) ListenWhileEnabled<&This::SaveScreenshot>(saveEvent->Notify());
  if (shareEvent) ListenWhileEnabled<&This::ShareScreenshot>(shareEvent->Notify());
}

Task<> SaveScreenshotWithPopup::AskAndAct() {
  if (running_) co_return;
  const std::string share = Translate("shareScreenshot"), save = Translate("saveScreenshot");
  const auto answer =
      co_await NotificationManager::Instance()->defaultStringNotification->OpenAsync(
          saveShareQuestion.Value(), {share, save, PopupButtons::Cancel()});
  // The popup can stay open for long, and this component may be gone by the time it is answered.
  if (!IsAlive()) co_return;
  // The answer carries the label of the pressed button, so it is compared with the same translated
  // strings that were offered. Cancelling matches neither, and nothing happens.
  if (answer.buttonPressed == share) co_await ShareScreenshotAsync();
  if (answer.buttonPressed == save) co_await SaveScreenshotAsync();
}

Task<TexturePointer> SaveScreenshotWithPopup::TakeScreenshot() {
  if (showHideWhileTakingScreenshot) showHideWhileTakingScreenshot->Set();
  TexturePointer picture;
  // The exception is kept until the tools are back, then thrown on. Without this a failed picture
  // would leave them hidden, and the caller could not choose its message.
  std::exception_ptr failure;
  try {
    picture = co_await Texture2DUtilities::TakeScreenshotAsync();
  } catch (...) {
    failure = std::current_exception();
  }
  if (showHideWhileTakingScreenshot) showHideWhileTakingScreenshot->Reverse();
  if (failure) std::rethrow_exception(failure);
  co_return picture;
}

Task<> SaveScreenshotWithPopup::SaveScreenshotAsync() {
  try {
    const TexturePointer picture = co_await TakeScreenshot();
    running_ = true;
    NativeUtilities::SaveImageLocally(*picture, [this](bool success, const std::string& path) {
      OnSaved(success, path).Forget();
    });
  } catch (const NotSupported&) {
    Tell(savingNotSupportedOnPlatform.Value());
  } catch (const std::exception&) {
    Tell(failedToSaveMessage.Value());
  }
  running_ = false;
}

// The path is taken by value because it is used after the wait, when the string that the callback
// referred to may no longer exist.
Task<> SaveScreenshotWithPopup::OnSaved(bool success, std::string path) {
  Log::Debug("succes: " + TextOf(success) + " | path: " + path);
  co_await Milliseconds(200);
  success ? Announce(SavedMessage(path)) : Tell(failedToSaveMessage.Value());
}

std::string SaveScreenshotWithPopup::SavedMessage(const std::string& path) {
  switch (PlatformUtilities::GetCurrentPlatform()) {
    case Platform::android:
    case Platform::ios:
    case Platform::amazon:
      return succesfullySavedMessageCameraRoll.Value();
    case Platform::osx:
      return succesfullySavedMessageOsx.Value();
    default:
      // Here the user is told where the file is, in brackets after the message. An empty path adds
      // nothing.
      return succesfullySavedMessage.Value() + (path.empty() ? "" : " (" + AsTyped(path) + ")");
  }
}

Task<> SaveScreenshotWithPopup::ShareScreenshotAsync() {
  try {
    const TexturePointer picture = co_await TakeScreenshot();
    running_ = true;
    NativeUtilities::ShareImage(sharingTitle.Value(), sharingMessage.Value(), *picture,
                                [this](bool success) { OnShared(success); });
  } catch (const NotSupported&) {
    Tell(sharingNotSupportedOnPlatform.Value());
  } catch (const std::exception& failure) {
    Log::Error(std::string("failed to share screenshot: ") + failure.what());
    Tell(failedToShareMessage.Value());
  }
  running_ = false;
}

// Success is only logged. A failure reported this way came without an exception, so the catch
// blocks above never saw it.
void SaveScreenshotWithPopup::OnShared(bool success) {
  Log::Debug("succes: " + TextOf(success));
  if (success) return;
  Tell(failedToShareMessage.Value());
  Log::Error("failed to share screenshot, without exception");
}
