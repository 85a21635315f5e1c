/*
 * Fills the rows of the contribution and comment lists from their records and binds their buttons
 * to named actions. A contribution row first sets its texts, counts and author, then measures the
 * finished text and settles its height, so filling has to come before fitting. Rows are used again
 * for other records, so a fill sets what to hide as well as what to show, and whether a long text
 * is open is stored in the record. A tapped link in a combination leads, after a question, to
 * selecting that point.
 */
#include "contributions/contribution_rows.h"

#include "account/user/user_manager.h"
#include "body/selection/selection_manager.h"
#include "collections/groups/selection_group.h"
#include "contributions/contribution_pages.h"
#include "interface/popups/questions.h"
#include "interface/screen/color_themes.h"
#include "interface/texts/point_links.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/scene/scene_objects.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"

using Row = ContributionListItemDisplayer;

// Listed here and not in the header, where ContributionsPageDisplayer is only forward-declared.
FIELDS_OF(ContributionListItemDisplayer, DisplayListElement, contributionsPageDisplayer,
          usernameLabel, dateCreatedLabel, dateLastUpdatedLabel, avatarDownloadSetup, showIfUpdated,
          contentLabel, clickHandler, SelectLinkIDItem, textArea, mediaArea, readMoreToggle,
          showOnReadMoreCollapsed, showOnReadMoreExpanded, setItemLayout, nrLikesLabel,
          nrDislikesLabel, nrCommentsLabel, showIfUserLiked, showIfUserNotLiked, showIfUserDisLiked,
          showIfUserNotDisLiked, showIfContributionByUser, showIfContributionNotByUser,
          commentsEvent, likeEvent, dislikeEvent, flagEvent, editEvent, deletEvent)

namespace {

constexpr float roomAroundText = 112;  // for the author above it and the buttons below

void ShowTyped(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetText(AsTyped(text));
}

using Objects = std::vector<Ref<SceneObject>>;
// Sets both groups on every call, since a used row still has the state of its last record. Either
// group may be empty if the display has no counterpart.
void ShowEither(bool condition, const Objects& ifSo, const Objects& ifNot) {
  SceneObjectUtilities::SetActive(ifSo, condition);
  SceneObjectUtilities::SetActive(ifNot, !condition);
}

// A missing manager or a logged-out user counts as no match, so the id in userData is compared
// only while a login lasts.
bool IsTheUser(int id) {
  const auto* users = UserManager::Instance();
  return users && users->IsUserLoggedIn() && users->userData.id == id;
}

void ShowAvatar(ImageDownloadSetup& avatar, const std::string& fileName) {
  if (fileName.empty()) {
    avatar.SetupImage("", "", "");  // the picture of the row's former author may be on its way
    return avatar.SetNotFoundEmptyUI();
  }
  const auto& paths = PathManager::Get();
  const auto address =
      paths.GetFullPath(&paths.userProfileFolder_relative, PathLocation::server, fileName);
  const auto state = avatar.currentDownloadState;
  // An address that is already set is left alone, but after an error or an empty result the next
  // fill tries again.
  const bool hasFailed = state == DownloadState::error || state == DownloadState::empty;
  // Rows are filled again in each frame of a resize.
  if (avatar.url == address && !hasFailed) return;
  avatar.SetupImage(address, "", "");
  avatar.DownloadImage();
}

void ShowAuthor(const std::optional<UserData>& author, const Ref<Label>& name,
                const Ref<ImageDownloadSetup>& avatar) {
  ShowTyped(name, author && !author->username.empty() ? author->username : "unknown");
  if (avatar) ShowAvatar(*avatar, author ? author->avatarThumbnailImageUrl : "");
}

// The author has chosen the name as well, and a bracket in it would end the tag.
std::string LinkTo(const std::string& point, const std::string& text) {
  if (point.find_first_of("<>") != std::string::npos) return AsTyped(text);
  return "<link=" + point + "><color=" + UIColorManager::Get().GetHyperlinkColorCode() +
         "><u><nobr>" + AsTyped(text) + "</nobr></u></color></link>";
}

// Both give nothing for content that can't be shown.
std::string CombinationMarkup(const std::string& json) {
  using enum selectionObjectLocalizationFiles;
  const auto group = SelectionGroupData::FromJson(json);
  if (!group || group->title.empty() || group->selection.empty()) return "";
  // One batch localizes all points. The loop below reads it with at(), which throws for an absent
  // key, so the batch has to hold an entry for each point.
  const auto names = LocalizationManager::Get().LocalizeSelectionObjectBatch(
      group->selection, {acupoints_point_code, acupoints_pinyin_plain});
  std::vector<std::string> links;
  for (const auto& point : group->selection) {
    links.push_back(LinkTo(point, Join(names.at(point), " ")));
  }
  const auto description = group->GetDescription();
  // An empty description takes its blank line with it: the title T and the links A and B then give
  // T with "A, B" on the very next line.
  return "<b>" + group->GetTitle() + "</b>\n" + description + (description.empty() ? "" : "\n\n") +
         Join(links, ", ");
}
std::string TextMarkup(const std::string& json) {
  const auto text = DefaultContributionContentData::FromJson(json);
  return text ? AsTyped(text->content) : "";
}

// The camera stays where it is, unlike after a link of the point's own pages.
Task<> OfferToSelect(std::string point, std::string question) {
  // Looked up before asking, so a link whose point isn't found raises no question.
  const Ref part = SelectionManager::Get().GetSelectionObjectFromCompleteCleanName(point, true);
  if (!part) co_return;
  // The answer may take a while, so the part is tested again before it is selected.
  if (co_await Ask(question + " " + PointTitle(point)) && part) part->Select(false);
}

void SetBottomOffset(RectTransform& rect, float offset) {
  rect.SetOffsetMin({rect.OffsetMin().x, offset});
}

}  // namespace

// The toggle has to be set, while the click handler may be missing; links in the text then do
// nothing.
void Row::BindRowEvents() {
  DisplayListElement::BindRowEvents();
  AddClickEvent(commentsEvent, "comments");
  AddClickEvent(likeEvent, "like");
  AddClickEvent(dislikeEvent, "dislike");
  AddClickEvent(flagEvent, "flag");
  AddClickEvent(editEvent, "edit");
  AddClickEvent(deletEvent, "delete");
  ListenForLife<&Row::ReadMore>(readMoreToggle->OnValueChanged);
  if (clickHandler) ListenForLife<&Row::OnClickedTextLink>(clickHandler->OnLinkClicked);
}

// The order matters: FitContent measures the label, so the content has to be in it, and the layout
// is set once the height is known. Without a contribution only the base class acts, and the row
// keeps what it showed.
void Row::SetItemData(const Contribution& contribution) {
  DisplayListElement::SetItemData(contribution);
  if (!contribution) return;
  DisplayCorrectButtons();
  // Silent, since the listener would run ReadMore and measure the text of the row's former record.
  readMoreToggle->SetOnSilently(contribution->expanded);
  DisplayBasicInformationData();
  DisplayDefaultContributionContentData();
  DisplayFeedbackData(contribution->associatedFeedbackData);
  DisplayUserData(contribution->associatedUserData);
  FitContent();
  if (setItemLayout) setItemLayout->Set();
}

void Row::DisplayCorrectButtons() const {
  ShowEither(IsTheUser(GetItemData()->userID), showIfContributionByUser,
             showIfContributionNotByUser);
}

void Row::DisplayBasicInformationData() const {
  const auto& data = *GetItemData();
  ShowTyped(dateCreatedLabel, data.createdAt);
  ShowTyped(dateLastUpdatedLabel, data.updatedAt);
  // With no update date, or one equal to the creation date, the object stays hidden.
  ShowEither(!data.updatedAt.empty() && data.updatedAt != data.createdAt, {showIfUpdated}, {});
}

void Row::DisplayDefaultContributionContentData() const {
  if (mediaArea) mediaArea->object->SetActive(false);
  const auto& json = GetItemData()->content;
  Log::Debug("try to convert json: " + json);
  // The type chosen on the page, not the record, decides how the JSON is read, so the list must
  // hold contributions of that type.
  const bool isCombination =
      contributionsPageDisplayer->GetCurrentContributionType() == ContributionType::combination;
  const auto markup = isCombination ? CombinationMarkup(json) : TextMarkup(json);
  contentLabel->SetText(markup.empty() ? "error loading data." : markup);
}

void Row::DisplayUserData(const std::optional<UserData>& author) const {
  ShowAuthor(author, usernameLabel, avatarDownloadSetup);
}

// Without feedback the counters show "-", which keeps an unknown count apart from a real 0. A vote
// of 1 is a like and -1 a dislike; with 0 both "not" objects show.
void Row::DisplayFeedbackData(const std::optional<ContributionFeedbackData>& feedback) const {
  UpdateLikeCounter(feedback ? std::optional(feedback->likeCount) : std::nullopt);
  UpdateDisLikeCounter(feedback ? std::optional(feedback->dislikeCount) : std::nullopt);
  UpdateCommentsCounter(feedback ? std::optional(feedback->commentCount) : std::nullopt);
  const int vote = feedback ? feedback->userVoteValue : 0;
  ShowEither(vote == 1, {showIfUserLiked}, {showIfUserNotLiked});
  ShowEither(vote == -1, {showIfUserDisLiked}, {showIfUserNotDisLiked});
}

void Row::ShowCount(const Ref<Label>& label, std::optional<int> count) {
  ShowTyped(label, count ? std::to_string(*count) : "-");
}

// Lifts the line limit first, as a collapsed row would otherwise measure only its visible lines. A
// text 200 high needs 200 + 112 = 312, more than 290, so the toggle appears and ReadMore sets the
// height. A text 150 high needs 262 and gets just that.
void Row::FitContent() {
  LimitLines(0);
  const float height = GetFullPreferredContentHeight();
  const bool isLong = height > maxHeight;
  readMoreToggle->object->SetActive(isLong);
  SetBottomOffset(contentLabel->GetRect(), isLong ? readMoreHeight : 0);
  isLong ? ReadMore(GetItemData()->expanded) : SetElementHeight(height);
}

// Runs on a tap of the toggle and from FitContent. It writes the state into the record, so the
// contribution opens the same way when another row shows it.
void Row::ReadMore(bool expanded) {
  ShowEither(expanded, {showOnReadMoreExpanded}, {showOnReadMoreCollapsed});
  GetItemData()->expanded = expanded;
  const float room = maxHeight - roomAroundText - readMoreHeight;
  // Room is 290 - 112 - 30 = 148, so a line height of 20 gives 148 / 20 = 7.4, cut to 7 whole
  // lines.
  LimitLines(expanded ? 0 : static_cast<int>(room / contentLabel->LastLineHeight()));
  // Measured after the limit is lifted: an open text 200 high makes the row 312 + 30 = 342 high.
  SetElementHeight(expanded ? GetFullPreferredContentHeight() + readMoreHeight : maxHeight);
}

void Row::LimitLines(int count) const {
  TextStyle style = contentLabel->Style();
  style.maxLines = count;
  contentLabel->SetStyle(style);
}

void Row::SetElementHeight(float height) {
  // While the media area is missing or hidden, the text area takes over its room.
  // DisplayDefaultContributionContentData hides it on each fill, before the height is set.
  if (!mediaArea || !mediaArea->object->IsActiveSelf()) SetBottomOffset(*textArea, 7);
  DisplayListElement::SetElementHeight(height);
}

float Row::GetFullPreferredContentHeight() const {
  return contentLabel->PreferredHeight() + roomAroundText;
}

void Row::OnClickedTextLink(const std::string& linkID, const std::string& linkText, int) {
  Log::Debug("clicked text link: " + linkID + " | text: " + linkText);
  // The question outlives this call, so OfferToSelect takes its strings by value and no one waits
  // for it.
  OfferToSelect(linkID, SelectLinkIDItem.Value()).Forget();
}

void DisplayContributionCommentListItem::BindRowEvents() {
  DisplayListElement::BindRowEvents();
  AddClickEvent(flagCommentEvent, "flag");
  AddClickEvent(editCommentEvent, "edit");
  AddClickEvent(deleteCommentEvent, "delete");
}

// The height follows from the text, so the label is filled before it is measured. Without a label
// the height is left as it was.
void DisplayContributionCommentListItem::SetItemData(const ContributionComment& comment) {
  DisplayListElement::SetItemData(comment);
  if (!comment) return;
  ShowTyped(commentLabel, comment->commentText);
  ShowTyped(dateCreatedLabel, comment->createdAt);
  DisplayUserData(comment->associatedUserData);
  if (commentLabel) SetElementHeight(commentLabel->PreferredHeight() + static_cast<float>(padding));
}

void DisplayContributionCommentListItem::DisplayUserData(
    const std::optional<UserData>& author) const {
  ShowAuthor(author, usernameLabel, avatarDownloadSetup);
  // Ownership goes by the author's record here, so a comment without one counts as somebody
  // else's.
  ShowEither(author && IsTheUser(author->id), showIfCommentByUser, showIfCommentNotByUser);
}

void DisplayContributionDataListElement::SetItemData(const Contribution& contribution) {
  DisplayListElement::SetItemData(contribution);
  if (contribution) UILabelUtilities::SetTypedText(label.Get(), contribution->content);
}

void ContributionListNoteItemDisplayer::Setup(const std::string& note) const {
  noteLabel->SetText(note);
  // Measured after the text is set: a note 50 high makes the row 60 high.
  rectTransform->SetHeight(noteLabel->PreferredHeight() + 10);
}
