#pragma once
#include "engine/ui/input_field.h"
#include "interface/layout/layout_pass.h"
#include "localization/type_localizers.h"
#include "services/support/mail_forms.h"

// Sends a message to the maker's support. What could not be sent stays in the fields.
class SupportPage : public Component {
 public:
  FIELDS(Component, SendEvent, emailLabel, contentLabel, layoutSetter, loadingMssg, succesMssg,
         failMssg, networkMssg, invalidEmailMssg, missingMssg)
  Ref<MonoEvent> SendEvent;
  Ref<InputField> emailLabel, contentLabel;
  Ref<LayoutSetter> layoutSetter;
  LocalizeableStringValue loadingMssg, succesMssg, failMssg, networkMssg, invalidEmailMssg,
      missingMssg;

  void SendSupportMail() { Send().Forget(); }
  HttpForm GetEmailForm() const;

  void OnCreate() override;
  void OnEnable() override;

 private:
  Task<> Send();

  std::string filledIn_;  // the address that the page has put there itself
  bool isSending_ = false;
};

// The older form for feedback, answered to the user's own address if there is one.
class FeedbackEmailForm : public MailForm {
 public:
  FIELDS(MailForm, ifUserLoggedInUseThatReplyToEmail, replyToEmailField_optional)
  bool ifUserLoggedInUseThatReplyToEmail = true;
  Ref<SceneObject> replyToEmailField_optional;
  HttpForm GetForm() override;
};
