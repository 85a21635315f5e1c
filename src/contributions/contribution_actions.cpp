/*
 * Carries out writing, editing, deleting, reporting and rating of contributions. Writing and
 * editing share two helpers, one for texts and one for combinations of points, which fill a draft
 * and then call back to send it. The content is kept under a place until the server has accepted
 * it, and a later form for the same place starts from it. Afterwards the whole page is loaded
 * again where counts may have changed, the list alone where they haven't, and a rating only
 * refreshes its row.
 */
#include "contributions/contribution_actions.h"

#include <algorithm>

#include "account/user/user_manager.h"
#include "body/selection/selection_manager.h"
#include "collections/groups/group_form.h"
#include "localization/localizeable_keys.h"
#include "utilities/text/formats.h"
#include "utilities/text/text.h"
#include "utilities/text/translation.h"

using contributions::FormHead;
using contributions::RequireLogin;

namespace {

// A point that is selected on both sides of the body counts once.
std::vector<std::string> SelectedPoints() {
  // Keeps the order of the selection, which also goes into the place under which OpenUploadPopup
  // keeps a draft.
  std::vector<std::string> names;
  for (const auto& part : SelectionManager::Get().GetSelection()) {
    const auto& name = part->completeCleanName;
    if (!std::ranges::count(names, name)) names.push_back(name);
  }
  return names;
}

// An empty string means that nothing is wrong. Exactly mostPoints is still allowed.
std::string TooManyPoints(std::ptrdiff_t count) {
  return count > contributions::mostPoints
             ? Format(Translate("tooManyPoints"), {contributions::mostPoints})
             : "";
}
std::string TooMuchToShare(const SelectionGroup& group) {
  const auto message = TooManyPoints(std::ssize(group->selection));
  // Measured on the JSON, since that is what becomes the content: names of points and punctuation
  // count along with what the user typed. If there are too many points as well, only that is told.
  const bool isLong = Utf16Length(group->ToJson()) > contributions::longestCombination;
  return message.empty() && isLong ? Translate("combinationTooLong") : message;
}

// Both forms show a contribution, write what the user has entered into it, and then call back. A
// text keeps the points that it has.
void WriteText(const FormHead& head, const Contribution& contribution, std::function<void()> then) {
  // Null for content that can't be read, in which case the form starts empty.
  const auto former = ContributionDataUtilities::GetContributionContentDataFromJson(
      contribution->content, contribution->GetContributionType());
  contributions::OpenTextForm(
      head, contributions::longestText, former ? former->content : "", [=](std::string text) {
        // Stored as JSON and not as the bare text, because this same string is kept, sent and read
        // back above.
        contribution->content = DefaultContributionContentData{std::move(text)}.ToJson();
        then();
      });
}
void WriteCombination(const FormHead& head, const Contribution& contribution,
                      std::function<void()> then) {
  const auto& json = contribution->content;
  auto former = json.empty() ? nullptr : SelectionGroupData::FromJson(json);
  // Reached with a new draft or with content that can't be read; the form then starts from the
  // points of the contribution.
  if (!former) former = std::make_shared<SelectionGroupData>(contribution->selectionIDs);
  const auto form = CreateSelectionObjectGroupPopup::Instance();
  form->Setup(head.button, head.title, head.icon);
  // One form serves uploads and edits, so its labels and this check are set before it opens.
  form->furtherCheck = TooMuchToShare;
  form->Open(former, [=](const SelectionGroup& group) {
    group->id = former->id;  // by which a server knows what is sent again
    // The list of points and the content have to change together: EditContributionNow looks at the
    // first to see whether the contribution still belongs to the selected point.
    contribution->selectionIDs = group->selection;
    contribution->content = group->ToJson();
    then();
  });
}

// Empty without a manager or before it is ready, which Publish takes as a reason to stop.
std::string InterfaceLanguage() {
  auto* languages = LocalizationManager::Instance();
  return languages && languages->IsInitialized() ? languages->GetCurrentLanguageISO() : "";
}

}  // namespace

void UploadContribution::OnCreate() {
  ListenForLife<&UploadContribution::OpenUploadPopup>(openUploadPopup->Notify());
}

void UploadContribution::OpenUploadPopup() {
  if (!RequireLogin(notLoggedInMessage)) return;
  // Read once and stored in the draft, so a later choice in the dropdown doesn't change what is
  // being written.
  const auto type = contributionPageDisplayer->GetCurrentContributionType();
  const auto points = SelectedPoints();
  // Type and points together make the place. A text kept for points A and B doesn't turn up when
  // only A is selected, or for another type.
  const auto place = unsent_.PlaceOf(NameOf(type) + " " + Join(points, " "));
  const auto draft = std::make_shared<ContributionData>(points, type, unsent_.Take(place), "", "");
  // Holds the same draft that the form writes into, so Publish sees the finished content.
  const auto publish = [self = Ref(this), draft, place] {
    if (self) self->Publish(draft, place).Forget();
  };
  const auto button = LocalizeableKeys::buttons::upload();
  // Leaves before the check of the points below; the form makes that check itself through
  // TooMuchToShare, as its points can still be changed.
  if (type == ContributionType::combination) {
    return WriteCombination(
        {button, toptitleCombinationPopupText.Value(), toptitleCombinationPopupIcon.Get()}, draft,
        publish);
  }
  // The form for a text can't change the points, so too many of them are refused before the user
  // types anything.
  if (const auto message = TooManyPoints(std::ssize(points)); !message.empty())
    return Tell(message);
  WriteText({button, toptitleDefaultPopupText.Value(), toptitleDefaultPopupIcon.Get()}, draft,
            publish);
  if (tweener) tweener->TweenInVoid();
}

Task<> UploadContribution::Publish(Contribution contribution, std::string place) {
  unsent_.Keep(place, contribution->content);
  if (!RequireLogin(notLoggedInMessage)) co_return;
  // Set at the last moment, so that it is the language in use when the contribution is sent.
  // Without one it is refused, because the list asks the server for one language.
  contribution->languageISO = InterfaceLanguage();
  if (contribution->languageISO.empty()) {
    Log::Error("localization manager need to be initialized and have current language set");
    co_return Tell(exceptionErrorMssg.Value());
  }
  if (!co_await UserManager::Get().UploadUserContribution(contribution)) co_return;
  unsent_.Take(place);
  if (tweener) co_await tweener->TweenOutAsync();
  // The whole page and not just the list, since the count of the type has gone up.
  if (IsAlive()) contributionPageDisplayer->Display();
}

void EditContribution::OnCreate() {
  contributionListPageDisplayer->OnAction(this, "edit",
                                          [this](auto item) { SetupAndOpenEditPopup(item); });
}

// The list goes on showing what others read, until the server has the change.
void EditContribution::SetupAndOpenEditPopup(const Contribution& contribution) {
  const auto draft = std::make_shared<ContributionData>(*contribution);
  const auto place = unsent_.PlaceOf(std::to_string(contribution->id));
  // Kept content replaces the published one in the draft, and the form then opens with it.
  if (auto content = unsent_.Take(place); !content.empty()) draft->content = std::move(content);
  const auto send = [self = Ref(this), draft, place] {
    if (self) self->EditContributionNow(draft, place).Forget();
  };
  const auto button = LocalizeableKeys::buttons::editButton();
  if (contributionPageDisplayer->GetCurrentContributionType() == ContributionType::combination) {
    return WriteCombination(
        {button, toptitlePointCombinationPopupText.Value(), topIconCombinationtPopup.Get()}, draft,
        send);
  }
  WriteText({button, toptitleDefaultPopupText.Value(), topIconDefaultPopupText.Get()}, draft, send);
}

Task<> EditContribution::EditContributionNow(Contribution contribution, std::string place) {
  if (!contribution || contribution->id == 0) co_return Tell(defaultEditErrorMessage.Value());
  // Kept before the login check, so that an edit isn't lost when the login has ended.
  unsent_.Keep(place, contribution->content);
  if (!RequireLogin(notLoggedInMessage)) co_return;
  if (!co_await UserManager::Get().EditUserContribution(contribution)) co_return;
  unsent_.Take(place);
  if (tweener) co_await tweener->TweenOutAsync();
  if (!IsAlive()) co_return;
  // A combination that no longer holds the selected point leaves its list, and so its count.
  const auto point =
      ContributionDataUtilities::GetSelectionID(SelectionManager::Get().GetSingleSelection());
  // With A selected, a change from A and B to B alone gives a count of 0, and the whole page is
  // loaded again. A change to A and C gives 1, and the list is enough.
  const bool isStillListed = std::ranges::count(contribution->selectionIDs, point) > 0;
  isStillListed ? contributionListPageDisplayer->Display() : contributionPageDisplayer->Display();
}

void DeleteContribution::OnCreate() {
  contributionListPageDisplayer->OnAction(
      this, "delete", [this](auto item) { DeleteContributionNow(item).Forget(); });
}

Task<> DeleteContribution::DeleteContributionNow(Contribution contribution) {
  Log::Debug("delete contribution with id: " + std::to_string(contribution->id));
  if (!RequireLogin(NotLoggedInPopupMssg)) co_return;
  if (!co_await AskToDelete(sureWantToDeletePopupMssg.Value())) co_return;
  if (!co_await UserManager::Get().DeleteContribution(contribution->id)) co_return;
  // The count of the type falls, so the page with the counts is loaded and not only the list.
  if (contributionPageDisplayer) contributionPageDisplayer->Display();
}

void FlagContribution::OnCreate() {
  contributionListPageDisplayer->OnAction(
      this, "flag", [this](auto item) { FlagContributionNow(item).Forget(); });
}

Task<> FlagContribution::FlagContributionNow(Contribution contribution) {
  Log::Debug("report contribution with id: " + std::to_string(contribution->id));
  if (!RequireLogin(NotLoggedInPopupMssg)) co_return;
  if (!co_await Ask(sureWantToReportPopupMssg.Value())) co_return;
  // The user isn't asked for a reason, so each report goes out as unknown.
  co_await UserManager::Get().ReportContribution(contribution->id,
                                                 ContributionReportReason::unknown);
}

void LikeDislikeContributionAction::OnCreate() {
  auto& list = *contributionListPageDisplayer;
  // Both actions take the same path and differ only in the sign of the value.
  list.OnAction(this, "like", [this](auto item) { LikeDislikeContribution(1, item).Forget(); });
  list.OnAction(this, "dislike", [this](auto item) { LikeDislikeContribution(-1, item).Forget(); });
}

Task<> LikeDislikeContributionAction::LikeDislikeContribution(int value,
                                                              Contribution contribution) {
  if (!RequireLogin(NotLoggedInPopupMssg)) co_return;
  if (!co_await UserManager::Get().UploadUserContributionFeedback(contribution, value)) co_return;
  // Nothing is loaded again: the feedback that the contribution now holds is copied to the list
  // and its row.
  if (IsAlive()) contributionListPageDisplayer->ShowFeedbackOf(*contribution);
}

std::string CreateDefaultContributionDataPopup::ValidateDataBeforeReturn(const Data& data) {
  // Blanks at the ends don't count: if shortest were 5, "  abc  " would count as 3 and be refused.
  // The text itself is returned with its blanks.
  return Utf16Length(Trim(data.content)) < Data::shortest ? contentTooShort.Value() : "";
}
