/*
 * Checks how contributions and comments are written to JSON, read from it and validated, on plain
 * objects without an app or a server. Warnings and errors are seen through a LogRecorder.
 */
#include "account/api/contribution_data.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"

TEST(ContributionRecords, ANewOneIsSentWithItsDefaultsInTheOrderOfTheApi) {
  // The whole text is compared, so a member that is added, renamed or moved fails here.
  EXPECT_EQ(ContributionData("ST_36", ContributionType::qa, "{}", "de").ToJson(),
            R"({"id":0,"selectionIDs":["ST_36"],"type":"qa","title":"","content":"{}","userID":0,)"
            R"("appID":"","languageISO":"de","status":"approved","createdAt":"","updatedAt":"",)"
            R"("associatedUserData":null,"associatedFeedbackData":null,"expanded":false})");
}

TEST(ContributionRecords, TheTypeIsReadInAnyCaseAndOnlyAnUnknownOneIsWarnedOf) {
  using enum ContributionType;
  // An empty type and an unknown one both end as clinical_experience; the warning is what tells
  // them apart.
  for (const auto& [text, type, isUnknown] : {std::tuple{"QA", qa, false},
                                              {"classical_reference", classical_reference, false},
                                              {"", clinical_experience, false},
                                              {"video", clinical_experience, true}}) {
    // A new recorder for each round keeps the warning of one type from counting for the next.
    LogRecorder log;
    ContributionData data;
    data.type = text;
    EXPECT_EQ(data.GetContributionType(), type) << text;
    EXPECT_EQ(log.Has("Unknown contribution type"), isUnknown) << text;
  }
}

TEST(ContributionRecords, ReadingReplacesAllButTheRowsStateOrElseNothing) {
  LogRecorder log;
  ContributionData data("LI_4", ContributionType::qa, "", "en");
  data.expanded = true;
  data.FromJson(R"({"id":"7","selectionIDs":["ST_36","SP_6"]})");
  // The id is fine but the selection is no list. The 7 expected below, itself read from a text,
  // shows that the 8 was not taken before the failure.
  data.FromJson(R"({"id":8,"selectionIDs":3})");
  EXPECT_TRUE(log.Has("Error deserializing ContributionData: "));
  EXPECT_EQ(data.id, 7);
  EXPECT_EQ(data.SelectionIDsString(), "ST_36, SP_6");
  EXPECT_TRUE(data.expanded && data.IsSelectionGroup());
  // Members missing from the JSON are reset, so the former selection is gone.
  data.FromJson("{}");
  EXPECT_FALSE(data.PrimarySelectionID());
}

TEST(ContributionRecords, ACommentNeedsFiveCharactersHoweverManyBytesTheyTake) {
  // Four characters in twelve bytes: a count of bytes would let them pass.
  EXPECT_EQ(ContributionCommentData("足三里好").IsValidComment(), "too_short");
  EXPECT_EQ(ContributionCommentData("abcde").IsValidComment(), "valid");
}
