#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "account/api/user_data.h"
#include "body/selection/selection_object.h"

// What users publish about points, as it travels to and from the server. All texts in it are plain.

enum class ContributionType {
  general,
  clinical_experience,
  combination,
  qa,
  technique,
  classical_reference
};
ENUMERATORS(ContributionType, "general", "clinical_experience", "combination", "qa", "technique",
            "classical_reference");
enum class ContributionReportReason { unknown };
ENUMERATORS(ContributionReportReason, "unknown");

std::string NameOf(ContributionType type);
std::string NameOf(ContributionReportReason reason);
using ContributionCounts = std::map<std::string, int>;  // by the name of the type

struct ContributionFeedbackData {
  int likeCount = 0, dislikeCount = 0, commentCount = 0;
  int userVoteValue = 0;  // of the user who looks at it: 1 likes it, -1 dislikes it
  RECORD(ContributionFeedbackData, likeCount, dislikeCount, commentCount, userVoteValue)

  std::string ToJson() const;
};

struct ContributionData {
  int id = 0;                             // 0 until the server has it
  std::vector<std::string> selectionIDs;  // the points' complete clean names
  std::string type, title;
  std::string content;  // JSON: a SelectionGroupData or a DefaultContributionContentData
  int userID = 0;
  std::string appID, languageISO = "en", status = "approved", createdAt, updatedAt;
  std::optional<UserData> associatedUserData;  // the author
  std::optional<ContributionFeedbackData> associatedFeedbackData;
  bool expanded = false;  // its row shows all of a long text
  RECORD(ContributionData, id, selectionIDs, type, title, content, userID, appID, languageISO,
         status, createdAt, updatedAt, associatedUserData, associatedFeedbackData, expanded)

  ContributionData() = default;
  ContributionData(const std::string& point, ContributionType kind, std::string json,
                   std::string language)
      : ContributionData(point, kind, std::move(json), "", std::move(language)) {}
  ContributionData(const std::string& point, ContributionType kind, std::string json,
                   std::string heading, std::string language)
      : ContributionData(std::vector{point}, kind, std::move(json), std::move(heading),
                         std::move(language)) {}
  ContributionData(std::vector<std::string> points, ContributionType kind, std::string json,
                   std::string heading, std::string language);

  std::optional<std::string> PrimarySelectionID() const;
  bool IsSelectionGroup() const { return selectionIDs.size() > 1; }
  std::string SelectionIDsString() const;
  ContributionType GetContributionType() const;  // clinical experience, if it names none

  std::string ToJson() const;
  void FromJson(const std::string& json);  // all but `expanded`; nothing if it can't be read
  void LogData() const;
};
using Contribution = std::shared_ptr<ContributionData>;

struct ContributionCommentData {
  int id = 0, contributionID = 0, userID = 0;
  std::string commentText, createdAt, status = "approved";
  std::optional<UserData> associatedUserData;  // the author
  RECORD(ContributionCommentData, id, contributionID, userID, commentText, createdAt, status,
         associatedUserData)

  ContributionCommentData() = default;
  explicit ContributionCommentData(std::string text) : commentText(std::move(text)) {}
  ContributionCommentData(int contribution, int user, std::string text)
      : contributionID(contribution), userID(user), commentText(std::move(text)) {}

  std::string IsValidComment() const;  // "valid" or "too_short"

  std::string ToJson() const;
  void FromJson(const std::string& json);  // nothing if it can't be read
  void LogData() const;
};
using ContributionComment = std::shared_ptr<ContributionCommentData>;

// The content of every type but a combination.
struct DefaultContributionContentData {
  static constexpr int shortest = 5;  // characters; of comments too

  std::string content;
  RECORD(DefaultContributionContentData, content)

  std::string ToJson() const;
  static std::optional<DefaultContributionContentData> FromJson(const std::string& json);
};

struct ClinicalExperienceContributionData {
  std::string content;
  RECORD(ClinicalExperienceContributionData, content)
};

struct PointGroupingContributionDataPointItem {
  std::string selectionName, selectionID;
  RECORD(PointGroupingContributionDataPointItem, selectionName, selectionID)
};
struct PointGroupingContributionData {
  std::string description;
  std::vector<PointGroupingContributionDataPointItem> points;
  RECORD(PointGroupingContributionData, description, points)

  PointGroupingContributionData() = default;
  PointGroupingContributionData(std::string about, const SelectionObjects& parts);
  std::string GetPointsAsString() const;
};

namespace ContributionDataUtilities {

std::string GetSelectionID(const SelectionObject* part);  // empty for none
std::optional<DefaultContributionContentData> GetContributionContentDataFromJson(
    const std::string& json, ContributionType type);
bool ConvertContributionContentDataToJson(const DefaultContributionContentData* content,
                                          std::string& json);

}  // namespace ContributionDataUtilities
