/*
 * Holds quiz results in memory: the recording of the running quiz, and the list of stored results.
 * StartQuizResultsRecording opens a recording, each answered question adds a record once its
 * pictures have been tried, and FinalizeQuizRecording fills in the seconds. GotRecordedData
 * becomes true only with the first record, and the count of correct answers depends on it. Adding,
 * removing and overwriting raise OnQuizResultChanges, while loading replaces the list without
 * raising it.
 */
#include "quiz/results/quiz_resultdata_manager.h"

#include "collections/store/stored_records.h"
#include "engine/core/on_thread.h"
#include "engine/media/pictures.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/texture.h"
#include "engine/system/files.h"
#include "engine/system/screen.h"
#include "utilities/media/cameras.h"
#include "utilities/media/textures.h"
#include "utilities/text/text.h"

namespace {

constexpr int fullSize = 1024, thumbnailSize = 256, quality = 99;

// Finds the given answer by its text, ignoring case and outer spaces. The test for a negative
// index lets the first match win: with the answers "Rome", "Paris" and "paris ", a given "PARIS"
// gets index 1. Without a match the index keeps its default.
QuizQuestionResultData RecordOf(const QuizableQuestion& question, const QuizAnswer& given) {
  const QuizMetadata& metadata = *question.metadata;
  QuizQuestionResultData record{.quizableQuestionUniqueID = question.id,
                                .question = metadata.question,
                                .description = metadata.description,
                                .correctAnswerIndex = metadata.CorrectAnswerIndex()};
  for (const QuizAnswer& answer : metadata.answers) {
    const bool isGiven = ToUpper(Trim(answer.answer)) == ToUpper(Trim(given.answer));
    if (isGiven && record.givenAnswerIndex < 0) {
      // The size before the push is the index this answer is about to get.
      record.givenAnswerIndex = static_cast<int>(record.answers.size());
    }
    record.answers.push_back(answer.answer);
  }
  return record;
}

// The picture keeps the smaller size. Scaling and writing take longer than a frame may.
Task<> ShrinkAndSave(TexturePointer picture, int longestSide, std::string path) {
  // Pictures are only ever made smaller: with a limit of 1024, one 1600 wide is scaled and one 800
  // wide is written as it is.
  if (std::max(picture->Width(), picture->Height()) > longestSide) {
    const PictureSize size =
        Texture2DUtilities::GetResizeSizeKeepAspect(picture.get(), longestSide);
    const auto scale = [picture, size] { return picture->ScaledPixels(size.width, size.height); };
    auto pixels = co_await OnThread(scale, {});
    // The pixels are replaced only after the scaling that reads them has finished.
    picture->Reset(size.width, size.height, picture->Channels(), std::move(pixels));
  }
  // Waiting here keeps the next, smaller size from replacing the pixels while they are still being
  // encoded.
  co_await OnThread([picture, path] { Files::Write(path, Pictures::ToJpeg(*picture, quality)); },
                    {});
}

// Markers are as large on every screen, so the thumbnail of a large window would lose the asked
// point. In the picture they grow with the window.
TexturePointer TakePicture(Camera& camera) {
  constexpr float mostUnits = 640;  // along its longer side
  // pixelsPerUnit is shared state. The former value is taken before the change and put back on
  // leaving, even if grabbing the picture throws.
  struct Restore {
    float former = pixelsPerUnit;
    ~Restore() { pixelsPerUnit = former; }
  } restore;
  const auto longerSide = static_cast<float>(std::max(screen.width, screen.height));
  // A longer side of 1920 needs at least 1920 / 640 = 3 pixels per unit: a value of 2 is raised to
  // 3, while 4 stays.
  pixelsPerUnit = std::max(pixelsPerUnit, longerSide / mostUnits);
  return CameraUtilities::GrabCamScreen(camera);
}

Task<> SaveScreenshots(Ref<Camera> camera, QuizQuestionResultData paths) {
  co_await EndOfFrame{};
  // Tested after the wait, since the camera may have gone before the frame ended.
  if (!camera) throw Error("there is no camera");
  const TexturePointer picture = TakePicture(*camera);
  // The full size must come first. Both calls work on the same picture, so after the thumbnail
  // only its few pixels would be left.
  co_await ShrinkAndSave(picture, fullSize, paths.GetAbsoluteScreenshotPath_full());
  co_await ShrinkAndSave(picture, thumbnailSize, paths.GetAbsoluteScreenshotPath_thumbnail());
}

}  // namespace

void QuizResultdataManager::StartQuizResultsRecording(QuizResult quizResultData) {
  Log::Debug("start new list result data recording");
  currentQuizQuestionResultDataList.clear();
  currentQuizResultData = std::move(quizResultData);
}

Task<> QuizResultdataManager::AddNewQuestionResultDataForCurrentQuestion(
    Ref<Camera> screenshotCamera, SharedQuestion question, QuizAnswer given,
    int currentQuestionNumber) {
  // This pointer identifies the recording the answer belongs to, as the member may change during
  // the wait below.
  const QuizResult result = currentQuizResultData;
  if (!result)
    co_return Log::Error("no current quiz result data cannot store questions, setup first");
  // Question 3 gets the pictures "3_full.jpg" and "3_thumb.jpg" in the screenshots folder of its
  // quiz.
  QuizQuestionResultData record = RecordOf(*question, given);
  const std::string stem =
      storageManager->GetQuizQuestionsResultsFolderPathRelative(result->quizQuestionsFolder) +
      "/screenshots/" + std::to_string(currentQuestionNumber);
  record.screenshotPath_full = stem + "_full.jpg";
  record.screenshotPath_thumbnail = stem + "_thumb.jpg";
  try {
    co_await SaveScreenshots(screenshotCamera, record);
  } catch (const std::exception& failure) {
    Log::Error(std::string("failed to store screenshot for question: ") + failure.what());
    // Both paths are emptied even if only the thumbnail failed, so a record has either two
    // pictures or none.
    record.screenshotPath_full = record.screenshotPath_thumbnail = "";
  }
  // If the recording was cleared or replaced meanwhile, the record is dropped rather than added to
  // another quiz.
  if (result == currentQuizResultData) currentQuizQuestionResultDataList.push_back(record);
}

// Counts nothing until a question has been recorded, so the task that adds the first one must have
// finished before this call.
void QuizResultdataManager::IncrementNrCorrectlyAnswered() {
  if (!GotRecordedData()) return;
  const int count = ++currentQuizResultData->nrCorrectlyAnswered;
  Log::Debug("nr correctly answered in quiz result data: " + std::to_string(count));
}

void QuizResultdataManager::FinalizeQuizRecording() {
  Log::Debug("end result data recording (add to list, get time taken etc)");
  if (!currentQuizResultData) {
    return Log::Error("failed to get result data instance, have you started the recording?");
  }
  // Without a start the end stands in for it, which gives 0 seconds. Parts of a second are
  // dropped, so 90,500 ms become 90, and a clock that was set back gives 0 instead of a negative
  // time.
  const DateTime end = DateTime::Now(), start = currentQuizResultData->GetStart().value_or(end);
  currentQuizResultData->secondsTaken =
      std::max(0, static_cast<int>((end.milliseconds - start.milliseconds) / 1000));
}

bool QuizResultdataManager::GotRecordedData() const {
  return currentQuizResultData && !currentQuizQuestionResultDataList.empty();
}

void QuizResultdataManager::ClearCurrentRecording() {
  Log::Debug("clear current data recording");
  currentQuizResultData = nullptr;
  currentQuizQuestionResultDataList.clear();
}

// A new record, so changes to it don't reach the recording; null if there is none.
QuizResult QuizResultdataManager::GetCopyCurrentQuizResultData() const {
  return currentQuizResultData ? std::make_shared<QuizResultData>(*currentQuizResultData) : nullptr;
}

Task<> QuizResultdataManager::LoadStoredResultDataList() {
  try {
    allQuizResultData = co_await storageManager->LoadQuizResultDataList();
    // Reached only if the list could be loaded. After a failure the list is empty, and cleaning up
    // by it could delete folders of quizzes that still count.
    storageManager->DeleteFoldersWithout(allQuizResultData);
    Log::Debug("initialized quiz data result manager");
  } catch (const std::exception& failure) {
    Log::Error(std::string("failed to load quiz result data, exception: ") + failure.what());
    allQuizResultData.clear();
  }
}

// Entries match by their folder, and the one in memory wins: A and B in memory with B and C in the
// file give A, B, C. The list is a copy, but its entries are the same objects as those in memory.
Task<QuizResults> QuizResultdataManager::GetLatestQuizResultData() const {
  QuizResults all = GetCopyAllQuizResultData();
  if (!WaitsToBeRead(storageManager->GetQuizResultDataListPath())) co_return all;
  try {
    for (const auto& stored : co_await storageManager->LoadQuizResultDataList()) {
      const auto isSame = [&](const QuizResult& each) {
        return each->quizQuestionsFolder == stored->quizQuestionsFolder;
      };
      if (std::ranges::none_of(all, isSame)) all.push_back(stored);
    }
  } catch (const Error& error) {
    Log::Warning(error.what());  // the list is set aside
  }
  co_return all;
}

void QuizResultdataManager::AddQuizResultList(QuizResult quizResultData) {
  allQuizResultData.insert(allQuizResultData.begin(), std::move(quizResultData));
  OnQuizResultChanges();
}

void QuizResultdataManager::RemoveResultDataFromList(const QuizResult& quizResultDataToRemove) {
  if (!quizResultDataToRemove || allQuizResultData.empty()) return;
  // The argument may refer to an element of this very list, which erasing would overwrite while
  // still comparing with it, hence the copy of the pointer. Pointers are compared, so an equal
  // copy of a result removes nothing.
  std::erase(allQuizResultData, QuizResult(quizResultDataToRemove));
  OnQuizResultChanges();
}

void QuizResultdataManager::OverwriteCurrentQuizResultList(QuizResults quizResultDataList) {
  allQuizResultData = std::move(quizResultDataList);
  OnQuizResultChanges();
}

void QuizResultdataManager::DeleteLocallyStoredData() {
  ClearCurrentRecording();
  // Overwriting with an empty list, instead of just clearing it, also tells the listeners.
  OverwriteCurrentQuizResultList({});
}
