/*
 * Declares four components that hang on the same thread page, from which they get their comment or
 * contribution. The public methods open a form or ask a question; the private OnComplete methods
 * take over when a form returns its text. OnCreate connects each component to what sets it off.
 */
#pragma once
#include <string>

#include "contributions/contribution_pages.h"
#include "contributions/writing.h"

// What the user does with the comments of the thread that is open.

class UploadContributionComment : public Component {
 public:
  FIELDS(Component, contributionCommentListPageDisplayer, OpenUploadPopupEvent,
         NotLoggedInPopupMssg, defaultErrorMessage, addCommentPopupTopTitle, addCommentPopupTopIcon)
  Ref<ContributionCommentsListPageDisplayer> contributionCommentListPageDisplayer;
  // Each notification opens the form, for as long as the component lives.
  Ref<MonoEvent> OpenUploadPopupEvent;
  LocalizeableStringValue NotLoggedInPopupMssg, defaultErrorMessage, addCommentPopupTopTitle;
  Ref<Sprite> addCommentPopupTopIcon;

  void OpenAndSetupPopup();
  void OnCreate() override;

 private:
  // The place is worked out when the form opens and handed on, so that the text is kept under the
  // thread it was written for.
  Task<> OnComplete(Contribution contribution, std::string text, std::string place);

  // By the ID of the contribution, so that each thread has its own draft.
  contributions::UnsentTexts unsent_;
};

class EditContributionComment : public Component {
 public:
  FIELDS(Component, contributionCommentListPageDisplayer, defaultEditErrorMessage, topIconPopup,
         toptitlePopupText)
  Ref<ContributionCommentsListPageDisplayer> contributionCommentListPageDisplayer;
  LocalizeableStringValue defaultEditErrorMessage, toptitlePopupText;
  Ref<Sprite> topIconPopup;

  void OpenEditPopup(const ContributionComment& comment);
  void OnCreate() override;

 private:
  // Gets the edited copy, not the record that the list shows.
  Task<> OnComplete(ContributionComment comment, std::string place);

  // By the ID of the comment.
  contributions::UnsentTexts unsent_;
};

class DeleteContributionComment : public Component {
 public:
  FIELDS(Component, contributionCommentListPageDisplayer, NotLoggedInPopupMssg,
         sureWantToDeletePopupMssg)
  Ref<ContributionCommentsListPageDisplayer> contributionCommentListPageDisplayer;
  LocalizeableStringValue NotLoggedInPopupMssg, sureWantToDeletePopupMssg;

  // Takes its pointer by value, since the coroutine runs on after the caller's item may be gone.
  Task<> DeleteComment(ContributionComment comment);
  void OnCreate() override;
};

class FlagContributionComment : public Component {
 public:
  FIELDS(Component, contributionCommentListPageDisplayer, NotLoggedInPopupMssg,
         sureWantToReportPopupMssg)
  Ref<ContributionCommentsListPageDisplayer> contributionCommentListPageDisplayer;
  LocalizeableStringValue NotLoggedInPopupMssg, sureWantToReportPopupMssg;

  // Reports a comment, whatever the name says.
  Task<> FlagContributionNow(ContributionComment comment);
  void OnCreate() override;
};
