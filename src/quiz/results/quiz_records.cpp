/*
 * Builds the record of a quiz at its start and derives the score, start and duration from its
 * stored fields. The choice of the user is reduced to unique IDs, so the record does not depend on
 * the assets themselves. Paths of pictures are stored relative and joined with the persistent
 * folder when they are asked for.
 */
#include "quiz/results/quiz_records.h"

#include "engine/system/files.h"
#include "engine/system/folders.h"

namespace {

template <class Assets>
QuizResultData::IDs IDsOf(const Assets& assets) {
  QuizResultData::IDs ids;
  for (const auto& asset : assets) {
    // Empty references are dropped, so the list can be shorter than the choice.
    if (asset) ids.push_back(asset->uniqueID);
  }
  return ids;
}

// An empty path stays empty, as joining it would yield the folder itself and look like a picture.
std::string InPersistentFolder(const std::string& path) {
  return path.empty() ? "" : Files::JoinInside(folders.persistent, path);
}

}  // namespace

QuizResultData::QuizResultData(int nrOfQuestions, const QuizChoice& choice)
    : QuizResultData(nrOfQuestions, IDsOf(choice.selectionCategories),
                     IDsOf(choice.bodypartCategories), IDsOf(choice.quizTypes),
                     IDsOf(choice.quizTags)) {}

QuizResultData::QuizResultData(int nrOfQuestions, IDs categories, IDs regions, IDs types, IDs tags)
    : quizQuestionsFolder(DateTimeUtilities::GetCurrentDateTimeAsStringForFolder(false)),
      selectionCategoryUniqueIDs(std::move(categories)),
      bodypartCategoryUniqueIDs(std::move(regions)),
      quizTypeUniqueIDs(std::move(types)),
      quizTagUniqueIDs(std::move(tags)),
      totalNrQuestions(nrOfQuestions) {
  // One reading of the clock serves both fields, so the local and the UTC text mean the same
  // moment.
  const DateTime start = DateTime::Now();
  date = FormatDate(start, "yyyy-MM-dd HH:mm:ss");
  date_utc = DateTimeUtilities::ToDbUtc(start);
}

float QuizResultData::GetQuizScore() const {
  if (totalNrQuestions <= 0) return 0;
  // The casts keep the fraction: 3 of 4 gives 7.5, where whole numbers would give 0. Exactly half
  // gives 5, which IsPassed does not accept.
  return static_cast<float>(nrCorrectlyAnswered) / static_cast<float>(totalNrQuestions) * 10;
}

std::optional<DateTime> QuizResultData::GetStart() const {
  // Reads the UTC text because the local one names no zone.
  return DateTimeUtilities::TryParseDate(date_utc, Zone::Utc);
}

std::string QuizResultData::GetTimeTaken() const {
  return DateTimeUtilities::ConvertSecondsToMinutesString(secondsTaken);
}

std::string QuizQuestionResultData::GetAbsoluteScreenshotPath_full() const {
  return InPersistentFolder(screenshotPath_full);
}

std::string QuizQuestionResultData::GetAbsoluteScreenshotPath_thumbnail() const {
  return InPersistentFolder(screenshotPath_thumbnail);
}
