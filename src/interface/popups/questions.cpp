#include "interface/popups/questions.h"

#include "engine/core/log.h"
#include "interface/popups/notifications.h"

namespace {

NotificationPopup<std::string>* DefaultPopup() {
  const auto manager = NotificationManager::Instance();
  return manager ? manager->defaultStringNotification.Get() : nullptr;
}

}  // namespace

void Tell(const std::string& text) {
  if (auto* popup = DefaultPopup()) popup->Open(text, {PopupButtons::Ok()});
}

Task<bool> Ask(std::string question) {
  auto* popup = DefaultPopup();
  if (!popup) co_return false;
  const auto answer =
      co_await popup->OpenAsync(question, {PopupButtons::Yes(), PopupButtons::No()});
  co_return answer.buttonPressed == PopupButtons::Yes();
}
