/*
 * Reads question files and shows them in three stages. The list handler gives each file a row, the
 * row loads its file for the question text, and on its event the row hands the files of the whole
 * list to the gallery, which loads the file of its current step and has a runner ask it. Row and
 * gallery each own a cancellation source, and a new load first cancels the one before it.
 */
#include "quiz/pages/question_files.h"

#include "quiz/run/optional_pieces.h"
#include "quiz/run/question_runner.h"
#include "utilities/data/exceptions.h"
#include "utilities/scene/interface_elements.h"

using UILabelUtilities::SetLabelText;

namespace {

// The path comes by value, so the coroutine keeps its own copy across the await, however long the
// caller's string lives.
Task<SharedQuizMetadata> LoadQuestion(std::string path, CancellationToken token) {
  const auto metadata = std::make_shared<QuizMetadata>();
  co_await metadata->LoadQuizMetadataFromFilePath(path, token);
  co_return metadata;
}

}  // namespace

Task<> StepableQuizGallery::SetStepItem(StepablQuizGalleryItem item, bool) {
  // A fresh source replaces the old one before the new token is taken. A token from the cancelled
  // source would stop the new step as well.
  std::exchange(ctSource_, {}).Cancel();
  // The braces make an empty optional, not an empty text, so this hides the error page of an
  // earlier step and brings back the other one.
  ShowError({});
  SetLabelText(countLabel.Get(), CountText());
  try {
    co_await Ask(item._metadataFilePath, ctSource_.GetToken());
  } catch (const OperationCancelled&) {
    // A cancelled step is no failure: it gets no message, but the layout below is still set.
    Log::Info("quiz cancelled");
  } catch (const std::exception& error) {
    Log::Error(std::string("exception: ") + error.what());
    const auto failure = std::current_exception();
    ShowError((Is<InvalidQuestionMetadataException>(failure)    ? failedLoadingDataMssg
               : Is<InternetQuestionMetadataException>(failure) ? internetConnectionErrorMssg
                                                                : unknownErrorMssg)
                  .Value());
  }
  if (setLayout) setLayout->Set();
}

Task<> StepableQuizGallery::Ask(std::string path, CancellationToken token) {
  optional_piece::SnapOut(tweenDescription);
  co_await quizDisplayer->ResetQuizUI();
  // Steps count from 0, so step 0 is asked as question "1".
  const auto question = std::make_shared<QuizableQuestion>(std::to_string(currentStep + 1));
  // Hands over the way to load, not the loaded data. The lambda holds copies of path and token, so
  // it needs nothing from this coroutine when it is called.
  question->SetupMetadataTask([path, token] { return LoadQuestion(path, token); });
  SingleQuizableQuestionRunner runner(quizDisplayer, question);
  co_await runner.ShowQuestion(token);
}

void StepableQuizGallery::ShowError(const std::optional<std::string>& text) const {
  SetLabelText(errorPageLabel.Get(), text.value_or(""));
  errorPage->SetActive(text.has_value());
  succesPage->SetActive(!text);
}

void QuizResultDisplayElement::OnEnable() {
  using This = QuizResultDisplayElement;
  if (retryLoadEvent) ListenWhileEnabled<&This::RetryLoad>(retryLoadEvent->Notify());
  if (openQuizEvent) ListenWhileEnabled<&This::OpenQuizGallery>(openQuizEvent->Notify());
}

void QuizResultDisplayElement::Setup(int index,
                                     FilePointers<GlobalTextFilePointer> textFilePointers) {
  index_ = index;
  globalTextFilePointers_ = std::move(textFilePointers);
  Load().Forget();
}

// The state has to be one of these three; with another one all of them would be hidden.
void QuizResultDisplayElement::ShowOnly(const Ref<SceneObject>& state) const {
  for (const auto& each : {showOnSucces, showOnLoading, showOnError})
    each->SetActive(each == state);
}

Task<> QuizResultDisplayElement::Load() {
  ShowOnly(showOnLoading);
  SetLabelText(questionLabel.Get(), "");
  std::exchange(ctSource_, {}).Cancel();
  std::string question;
  try {
    // An index outside the list makes at() throw, which ends in the error state just as a failed
    // load does.
    const std::string path = globalTextFilePointers_.at(index_)->filePath;
    question = (co_await LoadQuestion(path, ctSource_.GetToken()))->question;
  } catch (const OperationCancelled&) {
    co_return;  // a newer load has the row
  } catch (const std::exception& failure) {
    Log::Error(std::string("exception loading quiz json: ") + failure.what());
  }
  // After a failure the question is still empty, so a failed load and a file without a question
  // text end in the same state.
  ShowOnly(question.empty() ? showOnError : showOnSucces);
  SetLabelText(questionLabel.Get(), question);
}

void QuizResultDisplayElement::OpenQuizGallery() {
  Log::Info("try to open quiz");
  if (globalTextFilePointers_.empty()) return Log::Error("cannot open, list is null??");
  std::vector<StepablQuizGalleryItem> items;
  int own = 0;
  for (int i = 0; i < std::ssize(globalTextFilePointers_); ++i) {
    // Taken before the push, so it is the place among the files that are kept. With files A, none,
    // B and index_ 2, only A is in the items by then, so own is 1, which is where B goes.
    if (i == index_) own = static_cast<int>(items.size());
    if (const auto& pointer = globalTextFilePointers_[i]) items.push_back({pointer->filePath});
  }
  if (items.empty()) return Log::Error("cannot open, no stepableQuizItems list created");
  stepableQuizGallery->Setup(items);
  stepableQuizGallery->SetToStep(own, false).Forget();
}

Task<> QuizFilePointerListResultHandler::HandleResult(
    std::shared_ptr<SelectionObjectFilePointerList> list, CancellationToken token) {
  if (token.IsCancelled()) co_return;
  // A missing list is treated like an empty one.
  const auto files = list ? list->textFilePointers : FilePointers<GlobalTextFilePointer>();
  SetLabelText(NrOfQuizesText.Get(),
               nrOfQuizzesString.Value() + " : " + (files.empty() ? "-" : TextOf(files.size())));
  pointerListNullOrEmpty->SetActive(files.empty());
  gotPointerList->SetActive(!files.empty());
  // Hides what a longer list may have left behind.
  for (const auto& row : quizResultDisplayElements) row->object->SetActive(false);
  for (int i = 0; i < std::ssize(files); ++i) {
    if (!files[i]) continue;
    // Row and file share their index, so a missing file leaves its row hidden instead of moving
    // the later ones up: A, none, B fill rows 0 and 2.
    if (i < std::ssize(quizResultDisplayElements)) {
      quizResultDisplayElements[i]->object->SetActive(true);
      quizResultDisplayElements[i]->Setup(i, files);
    } else {
      Log::Error("index not withing bounds, creaste more quiz result items!");
    }
  }
}
