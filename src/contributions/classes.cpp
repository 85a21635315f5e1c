/*
 * Registers the component classes for contributions and their comments, so that scene data can
 * name them.
 */
#include "contributions/classes.h"

#include "contributions/comment_actions.h"
#include "contributions/contribution_actions.h"
#include "engine/scene/classes.h"

void AddContributionsClasses() {
  CLASS(ContributionCommentsListPageDisplayer);
  CLASS(ContributionListPageDisplayer);
  CLASS(ContributionsPageDisplayer);
  CLASS(ShowIfThereAreContributions);

  // Rows, which the lists above show.
  CLASS(ContributionListItemDisplayer);
  CLASS(DisplayContributionCommentListItem);

  // Actions on a contribution come first, then those on a comment. Liking and disliking exist for
  // contributions alone.
  CLASS(DeleteContribution);
  CLASS(EditContribution);
  CLASS(FlagContribution);
  CLASS(LikeDislikeContributionAction);
  CLASS(UploadContribution);

  // These work on the open thread, not on the list of contributions.
  CLASS(DeleteContributionComment);
  CLASS(EditContributionComment);
  CLASS(FlagContributionComment);
  CLASS(UploadContributionComment);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(ContributionListNoteItemDisplayer);
  OFFERED(CreateDefaultContributionDataPopup);
  OFFERED(DisplayContributionDataListElement);
}
