#pragma once
#include "engine/core/task.h"
#include "engine/scene/asset.h"
#include "quiz/results/quiz_records.h"

// The files of finished quizzes: an overview of all, newest first, and for each a folder with its
// questions and their pictures. Whatever can't be written is tried again.
class QuizStorageManager : public Asset {
 public:
  std::string GetQuizResultsFolderPath() const;
  std::string GetQuizResultDataListPath() const;
  // These are empty for anything but the plain name of a folder.
  std::string GetQuizQuestionsResultsFolderPath(const std::string& folderName) const;
  std::string GetQuizQuestionsResultsFolderPathRelative(const std::string& folderName) const;
  std::string GetQuizQuestionResultDataListPath(const std::string& folderName) const;

  // The overview already holds the result. It never names a quiz whose questions are missing.
  Task<bool> SaveQuizRecordedData(QuizResult result, QuestionResults questions, QuizResults all);
  // Both are false if it has to be tried again. An empty overview removes the file.
  Task<bool> SaveAllQuizResultDataList(QuizResults all);
  Task<bool> SaveQuizQuestionDataList(std::string folderName, QuestionResults questions);

  // Both are empty without a file, and fail at one that can't be read.
  Task<QuizResults> LoadQuizResultDataList();
  Task<QuestionResults> LoadQuestionResultDataList(std::string folderName);

  bool DeleteQuizQuestionsFolder(const std::string& folderName) const;  // false without one, too
  // What is left of quizzes during which the app was killed. It stays while an overview lies there
  // that couldn't be read, which may name it. Without an overview, finished quizzes stay, too.
  void DeleteFoldersWithout(const QuizResults& results) const;
  bool DeleteQuizResultsJsonFile() const;
  bool DeleteAllQuizData() const;
};
