/*
 * Builds the signed form of a support mail and interprets the reply to it. GetForm collects the
 * typed texts, and a result handler later receives the reply as a string, which may be a record or
 * plain words. One handler reports by popups and events, the other closes the mail popup with the
 * outcome as its payload. Both drop the reply once their token is cancelled.
 */
#include "services/support/mail_forms.h"

#include "content/transfer/api_call.h"
#include "engine/core/clock.h"
#include "engine/system/application.h"
#include "interface/popups/questions.h"
#include "localization/localizeable_keys.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/system/mail.h"
#include "utilities/text/formats.h"
#include "utilities/text/text.h"

namespace {

bool Has(const std::string& text, const char* word) { return text.find(word) != text.npos; }

// An answer is a reply record or plain words. Nothing for the latter.
std::optional<bool> IsSentByRecord(const std::string& answer) {
  const auto text = Trim(answer);
  // An empty reply is a definite failure. Treated as plain words, it would pass as success in the
  // popup's handler, which only looks for error words.
  if (text.empty()) return false;
  if (!text.starts_with('{')) return {};
  return PHPRequestResult(text).succes;
}

}  // namespace

std::string MailForm::Subject() { return application.productName + " (app)"; }
std::string MailForm::Date() { return TextOf(static_cast<float>(now.real)); }
std::string MailForm::TextIn(const Ref<SceneObject>& field) {
  return field ? UILabelUtilities::GetLabelText(*field) : "";
}
std::string MailForm::UrlUnderneath() const {
  return underneathEmailUrl ? underneathEmailUrl->GetPath() : "";
}
std::string MailForm::Message() const {
  return EmailUtilities::GetEmailMessageWithApplicationInformation(TextIn(messageField));
}

HttpForm SupportEmailForm::GetForm() {
  const auto typed = TextIn(FromEmailField);
  const auto replyTo = typed.empty() ? FromEmailManual : typed;
  // Date and message are read once, so the signature is made over exactly the values that are
  // sent.
  const auto date = Date(), message = Message();
  return {{Signature("supportSecret", {Subject(), replyTo, message, date}),
           {"action", "support"},
           {"subject", Subject()},
           {"date", date},
           {"urlUnderneath", UrlUnderneath()},
           {"replyToEmail", replyTo},
           {"message", message}}};
}

Task<> SupportEmailResultHandler::HandleResult(std::string result, CancellationToken token) {
  using Texts = LocalizeableKeys::popupMessages;
  Log::Info("email request result: " + result);
  if (token.IsCancelled()) co_return;
  // A record decides by its own flag. Plain words count as sent only if they contain "succes".
  if (IsSentByRecord(result).value_or(Has(result, "succes"))) {
    if (showSuccessPopups) Tell(Texts::supportEmailSendSuccesfully());
    if (OnSucces) OnSucces->NotifyNow();
    co_return;
  }
  if (showFailedPopups) {
    Tell(Has(result, "invalidEmailAdres") ? Texts::invalidEmailAdressMessage()
                                          : Texts::FailedToSendSupportEmail());
  }
  if (OnFail) OnFail->NotifyNow();
}

Task<> SupportEmailPopup_ResultHandler::HandleResult(std::string result, CancellationToken token) {
  using Texts = LocalizeableKeys::emailing;
  Log::Info("email request result: " + result);
  if (token.IsCancelled()) co_return;
  const bool isInvalid = Has(result, "invalidEmailAdres");
  // Plain words are judged the other way round here: they count as sent unless a known error word
  // appears. A bare "ok" is thus a success here and a failure in the handler above.
  const bool isSent =
      IsSentByRecord(result).value_or(!isInvalid && !Has(result, "failedSendingSupportEmail"));
  SupportEmailPopupResult outcome(isSent, result,
                                  {UILabelUtilities::GetLabelText(*fromEmailField),
                                   UILabelUtilities::GetLabelText(*messageEmailField)});
  if (!isSent) {
    outcome.localizedClientErrorText =
        isInvalid ? Texts::emailAdresInvalidShortError() : Texts::emailFailedUnknownShortError();
  }
  // The popup closes after a failure too, and the payload is set first so that it is in place when
  // closing begins.
  closeEmailPopupOnSucces->SetResultPayload(std::move(outcome));
  co_await closeEmailPopupOnSucces->CloseAsync();
}
