/*
 * Declares the components behind writing, editing, deleting, reporting and rating, and a form for
 * texts. They work on two pages: one holds the types with their counts, the other the list for the
 * chosen type. Components that can change a count hold the first, those that react to a row hold
 * the second. Drafts that weren't sent stay in the component that opened the form, so uploads and
 * edits never mix.
 */
#pragma once
#include <string>

#include "contributions/contribution_pages.h"
#include "contributions/writing.h"
#include "interface/popups/forms.h"

// What the user does with contributions. The account tells each outcome; these ask before, and
// bring the page up to date after.

// Writes about the selected points, in the type that the page lists.
class UploadContribution : public Component {
 public:
  FIELDS(Component, contributionPageDisplayer, openUploadPopup, tweener, notLoggedInMessage,
         exceptionErrorMssg, toptitleDefaultPopupText, toptitleDefaultPopupIcon,
         toptitleCombinationPopupText, toptitleCombinationPopupIcon)
  Ref<ContributionsPageDisplayer> contributionPageDisplayer;
  // Opens the form each time it is raised.
  Ref<MonoEvent> openUploadPopup;
  Ref<TweenableBase> tweener;  // in from the opening of the form for a text until that is published
  // The second is told when no interface language is known at the time of publishing.
  LocalizeableStringValue notLoggedInMessage, exceptionErrorMssg;
  LocalizeableStringValue toptitleDefaultPopupText, toptitleCombinationPopupText;
  Ref<Sprite> toptitleDefaultPopupIcon, toptitleCombinationPopupIcon;

  void OpenUploadPopup();
  void OnCreate() override;

 private:
  // Runs after the form has returned, with the draft that it filled.
  Task<> Publish(Contribution contribution, std::string place);

  // By type and selected points.
  contributions::UnsentTexts unsent_;
};

class EditContribution : public Component {
 public:
  FIELDS(Component, contributionPageDisplayer, contributionListPageDisplayer, tweener,
         notLoggedInMessage, defaultEditErrorMessage, toptitleDefaultPopupText,
         topIconDefaultPopupText, toptitlePointCombinationPopupText, topIconCombinationtPopup)
  Ref<ContributionsPageDisplayer> contributionPageDisplayer;
  // Sends the "edit" action. It is loaded again alone as long as the contribution still belongs to
  // the selected point.
  Ref<ContributionListPageDisplayer> contributionListPageDisplayer;
  Ref<TweenableBase> tweener;  // goes out after an edit
  // The second is told for a contribution without an ID, before anything is sent.
  LocalizeableStringValue notLoggedInMessage, defaultEditErrorMessage;
  LocalizeableStringValue toptitleDefaultPopupText, toptitlePointCombinationPopupText;
  Ref<Sprite> topIconDefaultPopupText, topIconCombinationtPopup;

  virtual void SetupAndOpenEditPopup(const Contribution& contribution);
  // The contribution is the edited copy; the place is the one its draft was taken from.
  Task<> EditContributionNow(Contribution contribution, std::string place);
  void OnCreate() override;

 private:
  // By the ID of the contribution.
  contributions::UnsentTexts unsent_;
};

class DeleteContribution : public Component {
 public:
  FIELDS(Component, contributionPageDisplayer, contributionListPageDisplayer, NotLoggedInPopupMssg,
         sureWantToDeletePopupMssg)
  Ref<ContributionsPageDisplayer> contributionPageDisplayer;
  // Only the source of the "delete" action; the other page is the one that is loaded again.
  Ref<ContributionListPageDisplayer> contributionListPageDisplayer;
  LocalizeableStringValue NotLoggedInPopupMssg, sureWantToDeletePopupMssg;

  // Checks the login, asks, and then deletes. A no or a failure at any step leaves the page as it
  // is.
  Task<> DeleteContributionNow(Contribution contribution);
  void OnCreate() override;
};

class FlagContribution : public Component {
 public:
  FIELDS(Component, contributionListPageDisplayer, NotLoggedInPopupMssg, sureWantToReportPopupMssg)
  Ref<ContributionListPageDisplayer> contributionListPageDisplayer;
  LocalizeableStringValue NotLoggedInPopupMssg, sureWantToReportPopupMssg;

  // Has no page to bring up to date, since a report changes nothing in the list.
  Task<> FlagContributionNow(Contribution contribution);
  void OnCreate() override;
};

class LikeDislikeContributionAction : public Component {
 public:
  FIELDS(Component, contributionListPageDisplayer, NotLoggedInPopupMssg)
  Ref<ContributionListPageDisplayer> contributionListPageDisplayer;
  // The only message here: a rating is sent without a question.
  LocalizeableStringValue NotLoggedInPopupMssg;

  Task<> LikeDislikeContribution(int value, Contribution contribution);  // 1 or -1
  void OnCreate() override;
};

// A form for the content of a text contribution.
class CreateDefaultContributionDataPopup
    : public EditCreatePopup<DefaultContributionContentData, CreateDefaultContributionDataPopup> {
 public:
  FIELDS(FormPopup, content, contentTooShort)
  Ref<InputField> content;
  // Told when the text, without the blanks around it, is too short.
  LocalizeableStringValue contentTooShort;

 protected:
  using Data = DefaultContributionContentData;
  void PopulateFields(const Data& data) override { content->SetText(data.content); }
  void ResetFields() override { content->SetText(""); }
  // Takes the text as it stands, blanks included.
  Data CreateDataFromInput() override { return {content->Text()}; }
  // Returns the message to show, or an empty string if the text will do.
  std::string ValidateDataBeforeReturn(const Data& data) override;
};
