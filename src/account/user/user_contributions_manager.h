#pragma once
#include <optional>
#include <string>

#include "account/api/contribution_data.h"
#include "kit/core/server_reply.h"
#include "localization/type_localizers.h"

// The calls that change contributions and comments. Each tells its outcome; failures of the network
// are thrown. Without a record or a valid id nothing is sent, and the reply is no success.
class UserContributionsManager : public Asset {
 public:
  void VisitFields(FieldVisitor& visit) override;
  LocalizeableStringValue uploadingContribution, succesfullyUploadedContribution,
      failedToUploadContribution_default, reachedSynLimitContributions;
  LocalizeableStringValue editingContribution, succesfullyEditedContribution,
      contributionNotFoundToEdit, failedToEditContribution_default;
  LocalizeableStringValue deletingContribution, succesfullyDeletedContribution,
      failedToDeleteContribution_default;
  LocalizeableStringValue reportingContribution, succesfullyResportedUser, alreadyReportedUser,
      failedToReportUser;
  LocalizeableStringValue ratingContribution, alreadyRatedContribution,
      failedToRateContributionUnknown, failedToCommentOnContributionUnknown;
  LocalizeableStringValue editingComment, succesfullyEditedComment, commentNotFound,
      failedToEditComment;
  LocalizeableStringValue deletingComment, succesfullyDeletedComment, failedToDeleteComment;
  LocalizeableStringValue reportingCommment, succesfullyReportedComment, alreadyReportedComment,
      failedToReportComment;

  using Reply = Task<PHPRequestResult>;
  Reply UploadContribution(const Contribution& contributionData) const;
  Reply EditContribution(const Contribution& contributionData) const;
  Reply DeleteContribution(int contributionID) const;
  Reply ReportContribution(int contributionID, ContributionReportReason reason) const;
  // 1 likes, -1 dislikes. The contribution takes the counters that the server answers with.
  Reply UploadContributionFeedback(Contribution contributionData, int likeDislikeValue) const;

  Reply UploadContributionComment(int contributionID, ContributionComment commentData) const;
  Reply EditComment(const ContributionComment& commentData) const;
  Reply DeleteComment(int commentID) const;
  Reply ReportComment(int commentID, ContributionReportReason reason) const;

  // Shows nothing and never throws.
  Task<std::optional<ContributionCounts>> GetContributionTypeCount(std::string selectionID) const;
};
