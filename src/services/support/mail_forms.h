#pragma once
#include <string>

#include "content/transfer/requests.h"
#include "engine/system/http.h"
#include "interface/popups/popups.h"

// The older way to write to the maker: a request of the scene sends a form, and a handler tells
// what came of it.

// What the older forms have in common.
class MailForm : public Component, public virtual IGotForm {
 public:
  FIELDS(Component, underneathEmailUrl, messageField)
  IPathContainer underneathEmailUrl;
  Ref<SceneObject> messageField;

 protected:
  static std::string Subject();
  static std::string Date();  // seconds since the start
  static std::string TextIn(const Ref<SceneObject>& field);
  std::string UrlUnderneath() const;
  std::string Message() const;
};

class SupportEmailForm : public MailForm {
 public:
  FIELDS(MailForm, FromEmailField, FromEmailManual)
  Ref<SceneObject> FromEmailField;
  std::string FromEmailManual;  // for an empty field
  HttpForm GetForm() override;
};

class SupportEmailResultHandler : public Component,
                                  public virtual IRequestResultHandler<std::string> {
 public:
  FIELDS(Component, showFailedPopups, showSuccessPopups, OnSucces, OnFail)
  bool showFailedPopups = true, showSuccessPopups = true;
  Ref<MonoEvent> OnSucces, OnFail;
  Task<> HandleResult(std::string result, CancellationToken token) override;
};

// Closes the popup that the mail was written in, with the outcome as its answer.
class SupportEmailPopup_ResultHandler : public Component,
                                        public virtual IRequestResultHandler<std::string> {
 public:
  FIELDS(Component, closeEmailPopupOnSucces, fromEmailField, messageEmailField)
  Ref<CustomPopup<SupportEmailPopupResult>> closeEmailPopupOnSucces;
  Ref<SceneObject> fromEmailField, messageEmailField;
  Task<> HandleResult(std::string result, CancellationToken token) override;
};
