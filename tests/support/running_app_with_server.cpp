/*
 * Moves the app to another device and answers popups; the engine stops before the folders change
 * under it.
 */
#include "tests/support/running_app_with_server.h"

#include "engine/engine.h"
#include "interface/popups/notifications.h"

void RunningAppWithServer::SwitchDevice(const std::string& name) {
  Engine::Stop();
  Surroundings::UseDevice(scratch.path, name);
  Restart();
}

std::string RunningAppWithServer::Answer(const std::string& button) {
  StepUntil(NotificationManager::IsPopupActive);
  Settle();
  // Read before the button is pressed, since that may close the popup.
  const auto text = Text(*world.GetAll<StringNotificationPopup>(false).back()->object);
  TapText(button);
  return text;
}
