/*
 * Runs a web call behind a loading screen and then tells the user its outcome. `CallAndTell` and
 * `DeleteAndTell` join these two halves; a refused reply finds its text by its error key. A
 * failure that is thrown skips the popup and reaches the caller after the screen has gone.
 */
#include "account/api/api_dialog.h"

#include "interface/popups/loading_screens.h"
#include "interface/popups/questions.h"
#include "utilities/data/exceptions.h"
#include "utilities/text/text.h"

namespace {

const LocalizeableStringValue& TextFor(const PHPRequestResult& reply, const ApiTexts& texts) {
  if (reply.succes) return texts.success;
  const auto key = texts.keys == ErrorKeys::Trimmed ? Trim(reply.errorCode) : reply.errorCode;
  // Comes before the list, so that no text can take the place of renewing the token.
  if (key == "invalidJWTToken") throw InvalidJWTTokenException(key);
  for (const auto& [refusal, text] : texts.refusals) {
    if (refusal == key) return text;
  }
  return texts.otherRefusal;
}

}  // namespace

Task<PHPRequestResult> CallAndTell(ApiCall call, ApiTexts texts) {
  const auto reply = co_await BehindLoadingScreen(texts.loading, std::move(call));
  co_await TellOutcome(reply, std::move(texts));
  co_return reply;
}

Task<PHPRequestResult> DeleteAndTell(ApiCall call, ApiTexts texts) {
  auto reply = co_await BehindLoadingScreen(texts.loading, std::move(call));
  // The caller sees this success too, though the error key stays "notFound".
  reply.succes = reply.succes || reply.errorCode == "notFound";
  co_await TellOutcome(reply, std::move(texts));
  co_return reply;
}

Task<PHPRequestResult> BehindLoadingScreen(LocalizeableStringValue text, ApiWork work) {
  const auto manager = LoadingScreenManager::Instance();
  // Without a screen the work gets an empty progress, which it must cope with.
  if (!text || !manager) co_return co_await work({});
  const auto screen = co_await manager->defaultStringLoadingScreen->ShowAsync(text.Value());
  PHPRequestResult reply;
  std::exception_ptr failure;
  try {
    reply = co_await work([screen](float share) {
      if (screen) screen->Report(share);
    });
  } catch (...) {
    // A catch block can't co_await, so the failure is kept until the screen is hidden.
    failure = std::current_exception();
  }
  if (screen) co_await screen->HideAsync();
  if (failure) std::rethrow_exception(failure);
  co_return reply;
}

Task<PHPRequestResult> BehindLoadingScreen(LocalizeableStringValue text, ApiCall call) {
  // The call moves into the function, which the other coroutine keeps until the work is done.
  return BehindLoadingScreen(text, [call = std::move(call)](Progress) { return CallApi(call); });
}

Task<> TellOutcome(PHPRequestResult reply, ApiTexts texts) {
  if (const auto& text = TextFor(reply, texts)) co_await TellAsync(text.Value());
}

bool IsOfConnection(const std::exception_ptr& failure) {
  return Is<NoInternetConnectionException>(failure) || Is<NetworkErrorException>(failure) ||
         Is<TimedOut>(failure);
}
