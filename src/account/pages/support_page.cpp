#include "account/pages/support_page.h"

#include "account/api/api_dialog.h"
#include "account/user/user_manager.h"
#include "engine/core/busy.h"
#include "engine/system/application.h"
#include "interface/popups/questions.h"
#include "services/catalogue/apps_data_manager.h"
#include "utilities/system/mail.h"

void SupportPage::OnCreate() { ListenForLife<&SupportPage::SendSupportMail>(SendEvent->Notify()); }

void SupportPage::OnEnable() {
  const auto& users = UserManager::Get();
  // The address of a user who has signed out is not left for the next one to see.
  if (emailLabel && (users.IsUserLoggedIn() || emailLabel->Text() == filledIn_)) {
    filledIn_ = users.IsUserLoggedIn() ? users.userData.email : "";
    emailLabel->SetText(filledIn_);
  }
  if (layoutSetter) layoutSetter->Set();
}

HttpForm SupportPage::GetEmailForm() const {
  const auto replyTo = emailLabel ? emailLabel->Text() : "";
  const auto message =
      EmailUtilities::GetEmailMessageWithApplicationInformation(contentLabel->Text());
  const auto& appID = AppsDataManager::Get().currentAppID;
  return {{Signature("sendSupportEmailSecret", {replyTo, message, appID}),
           {"action", "sendSupportEmail"},
           {"subject", "app"},
           {"appID", appID},
           {"urlUnderneath", PathManager::Get().website_full},
           {"replyToEmail", replyTo},
           {"message", message}}};
}

Task<> SupportPage::Send() {
  if (isSending_) co_return;  // the loading screen doesn't stop keys
  const Busy busy(isSending_);
  Log::Info("send support email");
  PHPRequestResult reply;
  bool isOfConnection = false;
  try {
    const ApiCall call{PathManager::Get().notificationApi_full, GetEmailForm().parts};
    reply = co_await BehindLoadingScreen(loadingMssg, call);
  } catch (const std::exception& error) {
    if (IsDebugBuild()) Log::Error(std::string("failed to send email: ") + error.what());
    isOfConnection = IsOfConnection(std::current_exception());
  }
  if (!IsAlive()) co_return;
  if (reply.succes) {
    contentLabel->SetText("");
    if (emailLabel) emailLabel->SetText("");
    co_return Tell(succesMssg.Value());
  }
  const auto& text = reply.errorCode == "missingFields"       ? missingMssg
                     : reply.errorCode == "invalidEmailAdres" ? invalidEmailMssg
                     : isOfConnection                         ? networkMssg
                                                              : failMssg;
  Tell(text.Value());
}

HttpForm FeedbackEmailForm::GetForm() {
  const auto& users = UserManager::Get();
  const auto replyTo = ifUserLoggedInUseThatReplyToEmail && users.IsUserLoggedIn()
                           ? users.userData.email
                           : TextIn(replyToEmailField_optional);
  const auto date = Date(), message = Message();
  return {{Signature("feedbackSecret", {Subject(), message, replyTo, date}),
           {"date", date},
           {"action", "feedback"},
           {"replyToEmail", replyTo},
           {"subject", Subject()},
           {"urlUnderneath", UrlUnderneath()},
           {"message", message}}};
}
