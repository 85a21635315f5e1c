#include "quiz/results/quiz_storage.h"

#include "engine/system/files.h"
#include "kit/values/path_manager.h"
#include "utilities/data/json.h"
#include "utilities/data/lists.h"

namespace {

const PathManager& Paths() { return PathManager::Get(); }

std::string InQuizFolder(const std::string& name) {
  return Paths().GetFullPath(&Paths().userQuizFolder_relative, PathLocation::Local, name);
}

// The names come from a file, and whole folders are deleted by them.
bool IsPlainName(const std::string& name) {
  return name.find_first_not_of(". ") != name.npos &&
         name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
}

bool Fail(const std::string& message) {
  Log::Error(message);
  return false;
}

bool Attempt(const std::function<void()>& work, const std::string& complaint) {
  try {
    work();
    return true;
  } catch (const std::exception& failure) {
    return Fail(complaint + failure.what());
  }
}

bool Delete(const std::string& path) {
  return Attempt([&] { Files::Delete(path); }, "failed to delete quiz data: ");
}

}  // namespace

std::string QuizStorageManager::GetQuizResultsFolderPath() const { return InQuizFolder(""); }

std::string QuizStorageManager::GetQuizResultDataListPath() const {
  return InQuizFolder(Paths().quizResultsJson);
}

std::string QuizStorageManager::GetQuizQuestionsResultsFolderPath(
    const std::string& folderName) const {
  return IsPlainName(folderName) ? InQuizFolder(folderName) : "";
}

std::string QuizStorageManager::GetQuizQuestionsResultsFolderPathRelative(
    const std::string& folderName) const {
  if (!IsPlainName(folderName)) return "";
  return Paths().userQuizFolder_relative.relativePath + "/" + folderName;
}

std::string QuizStorageManager::GetQuizQuestionResultDataListPath(
    const std::string& folderName) const {
  if (!IsPlainName(folderName)) return "";
  return InQuizFolder(folderName + "/" + Paths().quizQuestionsResultJson);
}

Task<bool> QuizStorageManager::SaveQuizRecordedData(QuizResult result, QuestionResults questions,
                                                    QuizResults all) {
  if (!result || questions.empty() || all.empty()) co_return Fail("NO data recorded");
  if (!co_await SaveQuizQuestionDataList(result->quizQuestionsFolder, questions)) {
    Log::Error("failed to save quiz questions results,will not save result");
  } else if (!co_await SaveAllQuizResultDataList(all)) {
    Log::Error(
        "failed to store quiz overview result data.. will not be found in list, even though "
        "question result have been saved succesfully");
  } else {
    co_return true;
  }
  DeleteQuizQuestionsFolder(result->quizQuestionsFolder);
  co_return false;
}

Task<bool> QuizStorageManager::SaveAllQuizResultDataList(QuizResults all) {
  if (all.empty()) {
    Log::Warning("cannot save null or quiz result data, deleted restuls json");
    co_return DeleteQuizResultsJsonFile();
  }
  co_return Attempt([&] { Files::Write(GetQuizResultDataListPath(), JsonUtilities::ToJson(all)); },
                    "failed tow rite quiz json result data list: ");
}

Task<bool> QuizStorageManager::SaveQuizQuestionDataList(std::string folderName,
                                                        QuestionResults questions) {
  if (folderName.empty()) co_return Fail("Folder name for the current quiz is not provided.");
  if (questions.empty()) co_return Fail("No specific quiz question data to save!");
  const std::string path = GetQuizQuestionResultDataListPath(folderName);
  Log::Debug("Writing quiz question data to: " + path);
  co_return Attempt([&] { Files::Write(path, JsonUtilities::ToJson(questions)); },
                    "Failed to write quiz question data JSON: ");
}

Task<QuizResults> QuizStorageManager::LoadQuizResultDataList() {
  const std::string path = GetQuizResultDataListPath();
  if (!Files::Exists(path)) {
    Log::Info("no quiz results found yet..");
    co_return QuizResults();
  }
  try {
    const std::string text = Files::ReadText(path);
    if (text.empty()) {
      Log::Debug("quiz results json file is empty, nothing to load");
      co_return QuizResults();
    }
    Log::Debug("trying to load quiz result list from json: " + text);
    QuizResults all = JsonUtilities::FromJson<QuizResult>(text);
    ListExtensions::RemoveEmptyIndexes(all);
    co_return all;
  } catch (const Error&) {
    Files::SetAside(path);
    throw;
  }
}

Task<QuestionResults> QuizStorageManager::LoadQuestionResultDataList(std::string folderName) {
  QuestionResults questions;
  const std::string path = GetQuizQuestionResultDataListPath(folderName);
  if (path.empty()) {
    Log::Error("Folder name for the specific quiz is not provided.");
  } else if (!Files::Exists(path)) {
    Log::Info("No question results found for this quiz.");
  } else if (const std::string text = Files::ReadText(path); text.empty()) {
    Log::Info("The question results JSON file is empty, nothing to load.");
  } else {
    Log::Info("Found question results overview for the quiz, loading them now...");
    Log::Debug("jsonFileContent: " + text);
    questions = JsonUtilities::FromJson<QuizQuestionResultData>(text);
    Log::Info("result: " + std::to_string(questions.size()));
  }
  co_return questions;
}

bool QuizStorageManager::DeleteQuizQuestionsFolder(const std::string& folderName) const {
  const std::string path = GetQuizQuestionsResultsFolderPath(folderName);
  if (path.empty()) return Fail("create folder name for current quiz first");
  return Files::FolderExists(path) && Delete(path);
}

void QuizStorageManager::DeleteFoldersWithout(const QuizResults& results) const {
  const size_t overviews = results.empty() ? 0 : 1;
  if (Files::ListFiles(GetQuizResultsFolderPath()).size() > overviews) return;
  for (const std::string& path : Files::ListFolders(GetQuizResultsFolderPath())) {
    const std::string name = path.substr(path.rfind('/') + 1);
    const auto isNamed = [&](const QuizResult& result) {
      return result->quizQuestionsFolder == name;
    };
    if (std::ranges::none_of(results, isNamed)) DeleteQuizQuestionsFolder(name);
  }
}

bool QuizStorageManager::DeleteQuizResultsJsonFile() const {
  return Delete(GetQuizResultDataListPath());
}

bool QuizStorageManager::DeleteAllQuizData() const { return Delete(GetQuizResultsFolderPath()); }
