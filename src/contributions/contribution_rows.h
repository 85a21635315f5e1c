#pragma once
#include <optional>
#include <string>
#include <vector>

#include "account/api/contribution_data.h"
#include "interface/layout/layout_pass.h"
#include "interface/lists/list_rows.h"
#include "interface/media/download_setups.h"

// The rows of contributions and comments. Other people wrote what they show, so it is never read as
// markup. What has to outlast a row's next use is kept in the record.

class ContributionsPageDisplayer;

// Its buttons tell "comments", "like", "dislike", "flag", "edit" and "delete".
class ContributionListItemDisplayer : public DisplayListElement<Contribution> {
 public:
  void VisitFields(FieldVisitor& visit) override;
  Ref<ContributionsPageDisplayer> contributionsPageDisplayer;  // knows the type that is listed
  Ref<Label> usernameLabel, dateCreatedLabel, dateLastUpdatedLabel;
  Ref<ImageDownloadSetup> avatarDownloadSetup;
  Ref<SceneObject> showIfUpdated;  // since it was written

  Ref<Label> contentLabel;
  Ref<RichTextLinkClickHandler> clickHandler;
  LocalizeableStringValue SelectLinkIDItem;  // the question before a link selects its point
  Ref<RectTransform> textArea, mediaArea;
  Ref<Toggle> readMoreToggle;
  Ref<SceneObject> showOnReadMoreCollapsed, showOnReadMoreExpanded;
  Ref<SetLayout> setItemLayout;

  Ref<Label> nrLikesLabel, nrDislikesLabel, nrCommentsLabel;
  Ref<SceneObject> showIfUserLiked, showIfUserNotLiked, showIfUserDisLiked, showIfUserNotDisLiked;
  std::vector<Ref<SceneObject>> showIfContributionByUser, showIfContributionNotByUser;
  Ref<MonoEvent> commentsEvent, likeEvent, dislikeEvent, flagEvent, editEvent, deletEvent;

  static constexpr float maxHeight = 290;      // a row that would be higher is collapsed to this
  static constexpr float readMoreHeight = 30;  // below the text of such a row

  void SetItemData(const Contribution& contribution) override;
  void DisplayCorrectButtons() const;
  void DisplayBasicInformationData() const;
  void DisplayDefaultContributionContentData() const;
  void DisplayUserData(const std::optional<UserData>& author) const;
  void DisplayFeedbackData(const std::optional<ContributionFeedbackData>& feedback) const;
  void UpdateLikeCounter(std::optional<int> count) const { ShowCount(nrLikesLabel, count); }
  void UpdateDisLikeCounter(std::optional<int> count) const { ShowCount(nrDislikesLabel, count); }
  void UpdateCommentsCounter(std::optional<int> count) const { ShowCount(nrCommentsLabel, count); }

  void ReadMore(bool expanded);
  void SetElementHeight(float height) override;
  float GetFullPreferredContentHeight() const;
  void OnClickedTextLink(const std::string& linkID, const std::string& linkText, int linkIndex);

 protected:
  void BindRowEvents() override;

 private:
  static void ShowCount(const Ref<Label>& label, std::optional<int> count);
  void FitContent();
  void LimitLines(int count) const;  // 0: all of them
};

// Its buttons tell "flag", "edit" and "delete".
class DisplayContributionCommentListItem : public DisplayListElement<ContributionComment> {
 public:
  FIELDS(DisplayListElement, flagCommentEvent, deleteCommentEvent, editCommentEvent, usernameLabel,
         avatarDownloadSetup, commentLabel, dateCreatedLabel, showIfCommentByUser,
         showIfCommentNotByUser)
  Ref<MonoEvent> flagCommentEvent, deleteCommentEvent, editCommentEvent;
  Ref<Label> usernameLabel, commentLabel, dateCreatedLabel;
  Ref<ImageDownloadSetup> avatarDownloadSetup;
  std::vector<Ref<SceneObject>> showIfCommentByUser, showIfCommentNotByUser;

  void SetItemData(const ContributionComment& comment) override;
  void DisplayUserData(const std::optional<UserData>& author) const;

 protected:
  void BindRowEvents() override;
};

// A contribution's content as it is stored.
class DisplayContributionDataListElement : public DisplayListElement<Contribution> {
 public:
  FIELDS(DisplayListElement, label)
  Ref<SceneObject> label;

  void SetItemData(const Contribution& contribution) override;
};

// A note of the app's own, as high as its text.
class ContributionListNoteItemDisplayer : public Component {
 public:
  FIELDS(Component, rectTransform, noteLabel)
  Ref<RectTransform> rectTransform;
  Ref<Label> noteLabel;

  void Setup(const std::string& note) const;
};
