#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "quiz/questions/quiz_choice.h"
#include "utilities/data/date_time.h"
#include "utilities/data/record.h"

// How a quiz went. The names of the fields stand in the users' files.
struct QuizResultData {
  using IDs = std::vector<std::string>;

  QuizResultData() = default;
  // Both are for a quiz that is set up at this moment.
  QuizResultData(int nrOfQuestions, const QuizChoice& choice);
  QuizResultData(int nrOfQuestions, IDs categories, IDs regions, IDs types, IDs tags);

  std::string quizQuestionsFolder;
  IDs selectionCategoryUniqueIDs, bodypartCategoryUniqueIDs, quizTypeUniqueIDs, quizTagUniqueIDs;
  int nrCorrectlyAnswered = 0;
  int totalNrQuestions = 0;  // without the skipped ones
  std::string date, date_utc;
  int secondsTaken = 0;
  RECORD(QuizResultData, quizQuestionsFolder, selectionCategoryUniqueIDs, bodypartCategoryUniqueIDs,
         quizTypeUniqueIDs, quizTagUniqueIDs, nrCorrectlyAnswered, totalNrQuestions, date, date_utc,
         secondsTaken)

  float GetQuizScore() const;  // from 0 to 10
  bool IsPassed() const { return GetQuizScore() > 5; }
  std::optional<DateTime> GetStart() const;
  std::string GetTimeTaken() const;  // "2:05"
};
using QuizResult = std::shared_ptr<QuizResultData>;
using QuizResults = std::vector<QuizResult>;

// One question as it was shown and answered.
struct QuizQuestionResultData {
  std::string quizableQuestionUniqueID;
  std::string screenshotPath_full, screenshotPath_thumbnail;  // below the persistent folder
  std::string question, description;
  std::vector<std::string> answers;
  int correctAnswerIndex = -1, givenAnswerIndex = -1;
  bool correctlyAnswered = false;  // never set: the two indices tell it
  RECORD(QuizQuestionResultData, quizableQuestionUniqueID, screenshotPath_full,
         screenshotPath_thumbnail, question, description, answers, correctAnswerIndex,
         givenAnswerIndex, correctlyAnswered)

  // Empty without a picture.
  std::string GetAbsoluteScreenshotPath_full() const;
  std::string GetAbsoluteScreenshotPath_thumbnail() const;
};
using QuestionResults = std::vector<QuizQuestionResultData>;
