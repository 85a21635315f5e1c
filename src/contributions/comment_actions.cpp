/*
 * Carries out writing, editing, deleting and reporting on the thread that is open. Writing starts
 * from an event of its own, the other three from an action name that a row sends through the
 * thread page. After the text or the confirmation comes a call to the account, and a change is
 * shown only once that call has succeeded. Texts are kept before they are sent, so that a failed
 * attempt can be taken up again.
 */
#include "contributions/comment_actions.h"

#include "account/user/user_manager.h"
#include "interface/popups/questions.h"
#include "localization/localizeable_keys.h"

using contributions::longestComment;
using contributions::OpenTextForm;
using contributions::RequireLogin;

void UploadContributionComment::OnCreate() {
  ListenForLife<&UploadContributionComment::OpenAndSetupPopup>(OpenUploadPopupEvent->Notify());
}

void UploadContributionComment::OpenAndSetupPopup() {
  if (!RequireLogin(NotLoggedInPopupMssg)) return;
  // Fixed when the form opens: the page may show another thread by the time the text is entered.
  const auto contribution = contributionCommentListPageDisplayer->GetAssocaitedContributionData();
  const auto place = unsent_.PlaceOf(std::to_string(contribution ? contribution->id : 0));
  OpenTextForm({LocalizeableKeys::buttons::upload(), addCommentPopupTopTitle.Value(),
                addCommentPopupTopIcon.Get()},
               longestComment, unsent_.Take(place), [=, self = Ref(this)](std::string text) {
                 // The form can call back after this component is gone; nothing is sent then.
                 if (self) self->OnComplete(contribution, std::move(text), place).Forget();
               });
}

Task<> UploadContributionComment::OnComplete(Contribution contribution, std::string text,
                                             std::string place) {
  if (!contribution || contribution->id == 0) co_return Tell(defaultErrorMessage.Value());
  // Kept ahead of the login check and the upload, so that the text survives if either of them
  // fails.
  unsent_.Keep(place, text);
  if (!RequireLogin(NotLoggedInPopupMssg)) co_return;  // the login may have ended meanwhile
  const auto comment = std::make_shared<ContributionCommentData>(text);
  if (!co_await UserManager::Get().UploadUserContributionComment(contribution->id, comment)) {
    co_return;
  }
  unsent_.Take(place);
  // The positive change also makes the page move to the end of the thread once it has loaded
  // again.
  if (IsAlive()) contributionCommentListPageDisplayer->ChangeCommentCount(contribution, 1);
}

void EditContributionComment::OnCreate() {
  contributionCommentListPageDisplayer->OnAction(this, "edit",
                                                 [this](auto item) { OpenEditPopup(item); });
}

// The list goes on showing what others read, until the server has the change.
void EditContributionComment::OpenEditPopup(const ContributionComment& comment) {
  const auto draft = std::make_shared<ContributionCommentData>(*comment);
  const auto place = unsent_.PlaceOf(std::to_string(comment->id));
  // A text left from a failed attempt goes before the published one. Empty means that there is
  // none.
  if (auto text = unsent_.Take(place); !text.empty()) draft->commentText = std::move(text);
  OpenTextForm(
      {LocalizeableKeys::buttons::editButton(), toptitlePopupText.Value(), topIconPopup.Get()},
      longestComment, draft->commentText, [=, self = Ref(this)](std::string text) {
        draft->commentText = std::move(text);
        if (self) self->OnComplete(draft, place).Forget();
      });
}

Task<> EditContributionComment::OnComplete(ContributionComment comment, std::string place) {
  // Both IDs must be above zero, or the edit ends before anything is kept or sent.
  if (comment->id <= 0 || comment->contributionID <= 0) {
    co_return Tell(defaultEditErrorMessage.Value());
  }
  unsent_.Keep(place, comment->commentText);
  if (!co_await UserManager::Get().EditComment(comment)) co_return;
  unsent_.Take(place);
  // An edit leaves the number of comments as it is, so loading the thread again is enough.
  if (IsAlive()) contributionCommentListPageDisplayer->DisplayIfOpen();
}

void DeleteContributionComment::OnCreate() {
  contributionCommentListPageDisplayer->OnAction(
      this, "delete", [this](auto item) { DeleteComment(item).Forget(); });
}

Task<> DeleteContributionComment::DeleteComment(ContributionComment comment) {
  Log::Debug("delete comment with id: " + std::to_string(comment->id));
  // Checked before the question, so that nobody confirms a deletion that can't be carried out.
  if (!UserManager::Get().IsUserLoggedIn()) co_return Tell(NotLoggedInPopupMssg.Value());
  // Taken before the waits below. If the user opens another thread meanwhile, the count still
  // falls on the one that had the comment.
  const auto contribution = contributionCommentListPageDisplayer->GetAssocaitedContributionData();
  if (!co_await AskToDelete(sureWantToDeletePopupMssg.Value())) co_return;
  if (!co_await UserManager::Get().DeleteComment(comment->id)) co_return;
  if (IsAlive()) contributionCommentListPageDisplayer->ChangeCommentCount(contribution, -1);
}

void FlagContributionComment::OnCreate() {
  contributionCommentListPageDisplayer->OnAction(
      this, "flag", [this](auto item) { FlagContributionNow(item).Forget(); });
}

Task<> FlagContributionComment::FlagContributionNow(ContributionComment comment) {
  Log::Debug("report comment with id: " + std::to_string(comment->id));
  if (!RequireLogin(NotLoggedInPopupMssg)) co_return;
  if (!co_await Ask(sureWantToReportPopupMssg.Value())) co_return;
  // A report changes nothing that the thread shows, so nothing is loaded again.
  co_await UserManager::Get().ReportComment(comment->id, ContributionReportReason::unknown);
}
