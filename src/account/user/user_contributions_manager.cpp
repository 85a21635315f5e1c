/*
 * Turns contributions, comments and reports into forms for the server and hands back its reply.
 * Missing records and ids below 1 are stopped first by NotSent, whose reply is no success and
 * shows no message. The other changing calls go through CallAndTell or DeleteAndTell, with a text
 * for each refusal that has one and a default for the rest. A vote also writes the returned
 * counters into the caller's record. The count of types is the exception: it calls the server
 * directly and turns its failures into an empty result.
 */
#include "account/user/user_contributions_manager.h"

#include "account/api/api_dialog.h"
#include "account/user/user_manager.h"
#include "services/catalogue/apps_data_manager.h"
#include "utilities/data/json.h"

FIELDS_OF(UserContributionsManager, Asset, uploadingContribution, succesfullyUploadedContribution,
          failedToUploadContribution_default, reachedSynLimitContributions, editingContribution,
          succesfullyEditedContribution, contributionNotFoundToEdit,
          failedToEditContribution_default, deletingContribution, succesfullyDeletedContribution,
          failedToDeleteContribution_default, reportingContribution, succesfullyResportedUser,
          alreadyReportedUser, failedToReportUser, ratingContribution, alreadyRatedContribution,
          failedToRateContributionUnknown, failedToCommentOnContributionUnknown, editingComment,
          succesfullyEditedComment, commentNotFound, failedToEditComment, deletingComment,
          succesfullyDeletedComment, failedToDeleteComment, reportingCommment,
          succesfullyReportedComment, alreadyReportedComment, failedToReportComment)

using Reply = UserContributionsManager::Reply;

namespace {

// Reads the access token at the moment of building, so a request repeated after a renewal gets the
// new token only by calling its method again.
ApiCall AboutContributions(std::vector<HttpForm::Part> fields) {
  return {PathManager::Get().contributionsApi_full, std::move(fields), UserManager::AccessToken()};
}

// A coroutine, so that a refused argument gives the same kind of task as a real call. Plain
// methods return that task; methods that are coroutines themselves have to await it. The reason is
// taken by value to outlast the caller's temporary.
Reply NotSent(std::string reason) {
  Log::Error(reason);
  co_return PHPRequestResult();
}

}  // namespace

Reply UserContributionsManager::UploadContribution(const Contribution& contributionData) const {
  if (!contributionData) return NotSent("contribution data is null!");
  // Converted once, so that Signature and the form field get the identical text. The record is
  // read before the task is returned; later changes to it don't reach this call.
  const auto json = contributionData->ToJson();
  return CallAndTell(AboutContributions({{"action", "uploadContribution"},
                                         Signature("uploadContributionSecret", {json}),
                                         {"contributionDataJson", json}}),
                     {.loading = uploadingContribution,
                      .success = succesfullyUploadedContribution,
                      .refusals = {{"syncLimitReached", reachedSynLimitContributions}},
                      .otherRefusal = failedToUploadContribution_default});
}

Reply UserContributionsManager::EditContribution(const Contribution& contributionData) const {
  // Checked before ToJson, which needs a record to work on.
  if (!contributionData) return NotSent("contribution data is null!");
  // The id isn't a field of its own here: the server has just the JSON to tell which contribution
  // is meant. If it answers "noRowsUpdated", the user reads that the contribution wasn't found.
  return CallAndTell(AboutContributions({{"action", "editContribution"},
                                         {"contributionDataJson", contributionData->ToJson()}}),
                     {.loading = editingContribution,
                      .success = succesfullyEditedContribution,
                      .refusals = {{"noRowsUpdated", contributionNotFoundToEdit}},
                      .otherRefusal = failedToEditContribution_default});
}

Reply UserContributionsManager::DeleteContribution(int contributionID) const {
  // Ids start at 1: both 0 and -1 end here with a log entry, and no request leaves.
  if (contributionID <= 0) return NotSent("contribution ID is not valid!");
  return DeleteAndTell(AboutContributions({{"action", "deleteContribution"},
                                           {"contributionID", std::to_string(contributionID)}}),
                       {.loading = deletingContribution,
                        .success = succesfullyDeletedContribution,
                        .otherRefusal = failedToDeleteContribution_default});
}

// The reason travels as the text from NameOf and not as a number, so changing that text changes
// what the server receives.
Reply UserContributionsManager::ReportContribution(int contributionID,
                                                   ContributionReportReason reason) const {
  if (contributionID <= 0) return NotSent("contribution id is not valid!");
  return CallAndTell(AboutContributions({{"action", "reportContribution"},
                                         {"contributionID", std::to_string(contributionID)},
                                         {"reason", NameOf(reason)}}),
                     {.loading = reportingContribution,
                      .success = succesfullyResportedUser,
                      .refusals = {{"userAlreadyReported", alreadyReportedUser},
                                   {"notFound", contributionNotFoundToEdit}},
                      .otherRefusal = failedToReportUser});
}

// Takes the record by value, because the coroutine needs it again after the wait. It works as a
// pointer: the new counters land in the object that the caller also sees.
Reply UserContributionsManager::UploadContributionFeedback(Contribution contributionData,
                                                           int likeDislikeValue) const {
  // A coroutine can't return another task, so the task of NotSent is awaited and its result
  // returned.
  if (!contributionData) co_return co_await NotSent("contribution data is null!");
  // No success text is passed, unlike for an upload or an edit. The key "userAlreadyLikedDisliked"
  // has its own message, and UserManager looks at it again to decide whether the shown list is
  // outdated.
  const auto reply = co_await CallAndTell(
      AboutContributions({{"action", "uploadFeedback"},
                          {"contributionID", std::to_string(contributionData->id)},
                          {"likeDislikeValue", std::to_string(likeDislikeValue)}}),
      {.loading = uploadingContribution,
       .refusals = {{"userAlreadyLikedDisliked", alreadyRatedContribution},
                    {"notFound", contributionNotFoundToEdit}},
       .otherRefusal = failedToRateContributionUnknown});
  // After a refusal the record keeps the counters it had.
  if (!reply.succes) co_return reply;
  Log::Debug("updated/inserted feedback!");
  // The vote was accepted even if no counters came back. The reply stays a success and the record
  // keeps its former values until it is loaded again.
  if (reply.payload.empty()) {
    Log::Error("did not get updated feedback data");
  } else {
    contributionData->associatedFeedbackData = ReadJson<ContributionFeedbackData>(reply.payload);
  }
  co_return reply;
}

// Both arguments are checked before the form is built, the id first, so with two bad arguments
// just the id is logged.
Reply UserContributionsManager::UploadContributionComment(int contributionID,
                                                          ContributionComment commentData) const {
  if (contributionID <= 0) co_return co_await NotSent("contribution id is not valid!");
  if (!commentData) co_return co_await NotSent("comment data is null!");
  // The contribution's id is a field beside the comment's JSON, and "notFound" is told as a
  // missing contribution, not as a missing comment.
  const auto reply =
      co_await CallAndTell(AboutContributions({{"action", "uploadComment"},
                                               {"contributionID", std::to_string(contributionID)},
                                               {"commentDataJson", commentData->ToJson()}}),
                           {.loading = ratingContribution,
                            .refusals = {{"notFound", contributionNotFoundToEdit}},
                            .otherRefusal = failedToCommentOnContributionUnknown});
  if (reply.succes) Log::Debug("updated/inserted comment!");
  co_return reply;
}

// Sends the comment as JSON alone, without the id of its contribution. The key "noRowsUpdated" is
// told as a comment that wasn't found.
Reply UserContributionsManager::EditComment(const ContributionComment& commentData) const {
  if (!commentData) return NotSent("comment data is null!");
  return CallAndTell(
      AboutContributions({{"action", "editComment"}, {"commentDataJson", commentData->ToJson()}}),
      {.loading = editingComment,
       .success = succesfullyEditedComment,
       .refusals = {{"noRowsUpdated", commentNotFound}},
       .otherRefusal = failedToEditComment});
}

// Takes the same lower limit for ids as the contributions do. No refusals are listed, so whatever
// key the server gives, the default message is used.
Reply UserContributionsManager::DeleteComment(int commentID) const {
  if (commentID <= 0) return NotSent("comment ID is not valid!");
  return DeleteAndTell(
      AboutContributions({{"action", "deleteComment"}, {"commentID", std::to_string(commentID)}}),
      {.loading = deletingComment,
       .success = succesfullyDeletedComment,
       .otherRefusal = failedToDeleteComment});
}

// Works as ReportContribution does, but "notFound" here means the comment, so it has its own text.
Reply UserContributionsManager::ReportComment(int commentID,
                                              ContributionReportReason reason) const {
  if (commentID <= 0) return NotSent("comment id is not valid!");
  return CallAndTell(
      AboutContributions({{"action", "reportComment"},
                          {"commentID", std::to_string(commentID)},
                          {"reason", NameOf(reason)}}),
      {.loading = reportingCommment,
       .success = succesfullyReportedComment,
       .refusals = {{"userAlreadyReported", alreadyReportedComment}, {"notFound", commentNotFound}},
       .otherRefusal = failedToReportComment});
}

// An empty result means that the counts are unknown, which is not the same as counts of zero. The
// selection id is taken by value because the call is awaited.
Task<std::optional<ContributionCounts>> UserContributionsManager::GetContributionTypeCount(
    std::string selectionID) const {
  // Declared outside the try so that the catch can read it and tell which step failed.
  PHPRequestResult reply;
  try {
    reply = co_await CallApi(AboutContributions({{"action", "getContributionTypeCount"},
                                                 {"appID", AppsDataManager::Get().currentAppID},
                                                 {"selectionID", selectionID}}));
    // A refused reply or an empty payload isn't logged; it falls through to the empty result
    // below.
    if (reply.succes && !reply.payload.empty()) {
      co_return ReadJson<ContributionCounts>(reply.payload);
    }
  } catch (const std::exception& error) {
    // If CallApi threw, reply still has its initial state without success, and the second text is
    // logged. If the call succeeded and ReadJson threw, succes is true and the payload that
    // couldn't be read is logged.
    Log::Error(reply.succes ? "failed to convert json: " + reply.payload
                            : std::string("failed to get type count: ") + error.what());
  }
  co_return std::nullopt;
}
