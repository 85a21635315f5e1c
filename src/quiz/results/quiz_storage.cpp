/*
 * Turns folder names into paths, and reads, writes and deletes the JSON lists kept there: one
 * overview of all quizzes and one list of questions in each quiz's folder. A name has to pass
 * IsPlainName before it becomes a path, and callers take the empty path of a refused one as a
 * failure. Saving writes the questions before the overview that names them, so an interrupted save
 * leaves at worst a folder without an entry. DeleteFoldersWithout later removes such folders.
 */
#include "quiz/results/quiz_storage.h"

#include "collections/store/stored_records.h"
#include "kit/values/path_manager.h"
#include "utilities/data/json.h"
#include "utilities/data/lists.h"

namespace {

constexpr const char* contents = "yourQuizResults";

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

// What can't be deleted now will be, and the user knows; for the app it is gone.
bool Delete(const std::string& path) {
  DeleteStoredRecords({path, contents});
  return true;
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

// Checks everything before the first write, so a refused call leaves the files as they were.
// Whether the two writes succeed at once doesn't change the answer.
Task<bool> QuizStorageManager::SaveQuizRecordedData(QuizResult result, QuestionResults questions,
                                                    QuizResults all) {
  if (!result || questions.empty() || all.empty()) co_return Fail("NO data recorded");
  if (GetQuizQuestionResultDataListPath(result->quizQuestionsFolder).empty()) {
    co_return Fail("the quiz has no folder");
  }
  // This order matters: written first, the overview could name a quiz whose questions never
  // arrived.
  co_await SaveQuizQuestionDataList(result->quizQuestionsFolder, questions);
  co_await SaveAllQuizResultDataList(all);
  co_return true;  // at the latest as soon as there is room
}

Task<bool> QuizStorageManager::SaveAllQuizResultDataList(QuizResults all) {
  if (all.empty()) {
    Log::Warning("cannot save null or quiz result data, deleted restuls json");
    // True even if there was no file, as Delete doesn't report that.
    co_return DeleteQuizResultsJsonFile();
  }
  co_return WriteStoredRecords({GetQuizResultDataListPath(), contents}, JsonUtilities::ToJson(all));
}

Task<bool> QuizStorageManager::SaveQuizQuestionDataList(std::string folderName,
                                                        QuestionResults questions) {
  if (folderName.empty()) co_return Fail("Folder name for the current quiz is not provided.");
  if (questions.empty()) co_return Fail("No specific quiz question data to save!");
  const std::string path = GetQuizQuestionResultDataListPath(folderName);
  Log::Debug("Writing quiz question data to: " + path);
  co_return WriteStoredRecords({path, contents}, JsonUtilities::ToJson(questions));
}

// The text is parsed inside the callback, so without a file the list just stays empty. An error
// while parsing isn't caught here and reaches the caller.
Task<QuizResults> QuizStorageManager::LoadQuizResultDataList() {
  QuizResults all;
  const bool isThere =
      ReadStoredText({GetQuizResultDataListPath(), contents}, [&](const std::string& text) {
        Log::Debug("trying to load quiz result list from json: " + text);
        all = JsonUtilities::FromJson<QuizResult>(text);
      });
  if (!isThere) Log::Info("no quiz results found yet..");
  // Users of the list dereference its entries without testing them, so empty ones must go here.
  ListExtensions::RemoveEmptyIndexes(all);
  co_return all;
}

// A refused name and a missing file both give an empty list; only the log tells them apart.
Task<QuestionResults> QuizStorageManager::LoadQuestionResultDataList(std::string folderName) {
  QuestionResults questions;
  const std::string path = GetQuizQuestionResultDataListPath(folderName);
  if (path.empty()) {
    Log::Error("Folder name for the specific quiz is not provided.");
    co_return questions;
  }
  const bool isThere = ReadStoredText({path, contents}, [&](const std::string& text) {
    Log::Debug("jsonFileContent: " + text);
    questions = JsonUtilities::FromJson<QuizQuestionResultData>(text);
  });
  if (!isThere) Log::Info("No question results found for this quiz.");
  co_return questions;
}

bool QuizStorageManager::DeleteQuizQuestionsFolder(const std::string& folderName) const {
  const std::string path = GetQuizQuestionsResultsFolderPath(folderName);
  if (path.empty()) return Fail("create folder name for current quiz first");
  // Has to be looked up before deleting, since Delete returns true either way and the folder may
  // be gone afterwards.
  const bool isThere = Files::FolderExists(path);
  return Delete(path) && isThere;
}

void QuizStorageManager::DeleteFoldersWithout(const QuizResults& results) const {
  // The number of files expected beside the folders: the overview if there are results, otherwise
  // none. With no results but one file there, 1 > 0 ends the cleanup before anything is deleted;
  // with results, a second file does the same.
  const size_t overviews = results.empty() ? 0 : 1;
  if (Files::ListFiles(GetQuizResultsFolderPath()).size() > overviews) return;
  for (const std::string& path : Files::ListFolders(GetQuizResultsFolderPath())) {
    // Keeps what follows the last slash, so "quizzes/abc" gives "abc". Without a slash the sum
    // wraps to 0 and the whole path is the name.
    const std::string name = path.substr(path.rfind('/') + 1);
    const auto isNamed = [&](const QuizResult& result) {
      return result->quizQuestionsFolder == name;
    };
    // The list of questions marks a finished quiz, as pictures are already written while it runs.
    // Such a folder is spared only if there are no results at all; otherwise it must be named by
    // one.
    const bool isFinished = Files::Exists(GetQuizQuestionResultDataListPath(name));
    if (results.empty() && isFinished) continue;  // somebody may be copying them here
    if (std::ranges::none_of(results, isNamed)) DeleteQuizQuestionsFolder(name);
  }
}

bool QuizStorageManager::DeleteQuizResultsJsonFile() const {
  return Delete(GetQuizResultDataListPath());
}

// Each by itself: what has to wait must not take what a later quiz writes beside it.
bool QuizStorageManager::DeleteAllQuizData() const {
  const std::string folder = GetQuizResultsFolderPath();
  try {
    // Folders and files are gathered first and then handed over in one call.
    std::vector<UserFile> all;
    for (const auto& path : Files::ListFolders(folder)) all.push_back({path, contents});
    for (const auto& path : Files::ListFiles(folder)) all.push_back({path, contents});
    DeleteAllStored(all);
    // The folder itself goes only when no file is left at any depth, so whatever still waits keeps
    // its place.
    if (Files::ListFiles(folder, Files::Depth::AllLevels).empty()) Files::Delete(folder);
    return true;
  } catch (const Error& error) {
    return Fail(error.what());
  }
}
