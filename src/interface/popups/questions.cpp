/*
 * Puts texts and questions to the user through the popups that the NotificationManager holds.
 * Usual picks one of them, AskWith turns its answer into a bool, and the plain functions start the
 * matching task or notice without waiting. Where there is no popup, texts are dropped and
 * questions count as declined.
 */
#include "interface/popups/questions.h"

#include "engine/core/log.h"
#include "engine/system/application.h"
#include "engine/system/input.h"
#include "interface/popups/notifications.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/translation.h"

namespace {

// The question is taken by value because the coroutine may go on after the caller's string is
// gone. Anything but the "Yes" label gives false.
Task<bool> AskWith(Ref<NotificationPopup<std::string>> popup, std::string question) {
  if (!popup) co_return false;
  const auto answer =
      co_await popup->OpenAsync(question, {PopupButtons::Yes(), PopupButtons::No()});
  co_return answer.buttonPressed == PopupButtons::Yes();
}

// Nothing in a scene without popups.
template <class T>
Ref<T> Usual(Ref<T> NotificationManager::* popup) {
  // The member pointer names which of the manager's popups is wanted, so one check for a missing
  // manager serves all callers.
  const auto manager = NotificationManager::Instance();
  return manager ? *manager.*popup : Ref<T>();
}

}  // namespace

void Tell(const std::string& text) { TellAsync(text).Forget(); }

Task<> TellAsync(std::string text) {
  if (const auto popup = Usual(&NotificationManager::defaultStringNotification)) {
    co_await popup->OpenAsync(text, {PopupButtons::Ok()});
  }
}

Task<bool> Ask(std::string question) {
  return AskWith(Usual(&NotificationManager::defaultStringNotification), std::move(question));
}

Task<bool> AskToDelete(std::string question) {
  return AskWith(Usual(&NotificationManager::deleteNotification), std::move(question));
}

void Announce(const std::string& text) {
  if (const auto notice = Usual(&NotificationManager::quickNotification)) notice->Open(text);
}

void Remark(const std::string& text) {
  if (const auto notice = Usual(&NotificationManager::quickRemark)) notice->Open(text);
}

Task<> OpenLink(std::string address) {
  if (co_await application.open(address)) co_return;
  Log::Warning("nothing can open " + address);
  const auto popup = Usual(&NotificationManager::defaultStringNotification);
  if (!popup) co_return;
  // Kept in a variable, so that the answer is compared with the very text that was on the button.
  const std::string copy = Translate("copyLink");
  const auto answer = co_await popup->OpenAsync(
      Translate("linkNotOpened") + "<br>" + AsTyped(address), {copy, Translate("close")});
  if (answer.buttonPressed == copy) Clipboard::Set(address);
}
