/*
 * Fills and moves the three panels around a question: its text, the explanation after an answer
 * and the picture. Each Setup puts its content in place before the panel comes in. Each Cleanup
 * moves the panel out, and the texts are emptied only after that, so they don't vanish while still
 * visible. Pieces that the scene leaves out are passed over.
 */
#include "quiz/run/question_panels.h"

#include "kit/values/path_manager.h"
#include "quiz/run/optional_pieces.h"

using namespace optional_piece;

namespace {

void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}

void WriteAnswer(const Ref<Label>& label, const LocalizeableStringValue& caption,
                 const QuizAnswer& answer) {
  if (label) label->SetText("<b>" + caption.Value() + ": </b>" + AsShown(answer.answer));
}

}  // namespace

void QuizQuestionDisplayer::OnEnable() {
  if (!OnScreenSizeChangesEvent) return;
  ListenWhileEnabled<&QuizQuestionDisplayer::HardSetQuestionSize>(
      OnScreenSizeChangesEvent->Notify());
}

void QuizQuestionDisplayer::SetText(const std::string& text) const {
  Write(questionLabel, text);
  // Runs after the text is written, so that the setter meets the new text.
  if (rectSizeSetter) rectSizeSetter->SetSize();
}

Task<> QuizQuestionDisplayer::Setup(std::string question, CancellationToken token) {
  SetText(question);
  return Move(tweenable, true, token);
}

Task<> QuizQuestionDisplayer::Cleanup(CancellationToken token) {
  co_await Move(tweenable, false, token);
  SetText("");
}

// The size is set before the tweenable, which is then put in its place at once instead of moving
// there again.
void QuizQuestionDisplayer::HardSetQuestionSize() {
  if (!tweenable || !tweenable->IsTweenedIn()) return;
  if (rectSizeSetter) rectSizeSetter->SetSize();
  tweenable->HardSet();
}

Task<> QuizDescriptionDisplayer::Setup(std::string description, QuizAnswer given,
                                       SharedQuizMetadata metadata, CancellationToken token) {
  Show(showOnCorrectAnswerGiven, given.isCorrect);
  Show(showOnWrongAnswerGiven, !given.isCorrect);
  // Written only for a wrong answer; otherwise the label keeps the empty text from the last
  // Cleanup.
  if (!given.isCorrect) WriteAnswer(yourAnswerWasLabel, yourAnswerWasStringValue, given);
  // A negative index means that no answer is marked as correct, and the label is emptied so that
  // none from an earlier question remains.
  if (const int right = metadata->CorrectAnswerIndex(); right >= 0) {
    WriteAnswer(correctAnswerWasLabel, correctAnswerWasStringValue, metadata->answers[right]);
  } else {
    Write(correctAnswerWasLabel, "");
  }
  Write(descriptionLabel, description);
  Write(questionLabel, metadata->question);
  Show(showOnNoDescriptionFound, description.empty());
  Show(showOnDescriptionFound, !description.empty());
  // Comes after all texts and switched objects, since the layout has to take them into account.
  if (setLayout) {
    Show(setLayout->parent, true);
    setLayout->Set();
  }
  co_await Move(tweenable, true, token);
  // The task ends only after this time, so whoever awaits Setup also waits for the reading.
  if (secondsToRead > 0) co_await Seconds{secondsToRead, token};
}

Task<> QuizDescriptionDisplayer::Cleanup(CancellationToken token) {
  // Bring does nothing if the panel is neither in nor coming in, so cleaning up one that was never
  // shown starts no move.
  co_await Bring(tweenable, false, token);
  for (const auto& label :
       {descriptionLabel, correctAnswerWasLabel, questionLabel, yourAnswerWasLabel}) {
    Write(label, "");
  }
}

void QuizMediaDisplayer::SetMediaUI(const SharedQuizMetadata& metadata) const {
  SetState(metadata && !metadata->filepath.empty());
}

void QuizMediaDisplayer::SetState(bool gotMedia) const {
  Log::Info(gotMedia ? "setMEDIA state" : "set NO media state");
  Show(showIfNoMedia, !gotMedia);
  Show(showIfGotMedia, gotMedia);
  if (const auto& listeners = gotMedia ? eventListenerListGotMedia : eventListenerListNoMedia) {
    listeners->OnEventTriggered();
  }
}

void QuizMediaDisplayer::HideMediaUI() const { SnapOut(mediaAreaTweener); }

// The loading display is ready before the area moves in, and the download starts only once the
// move is over. If it was cancelled by then, nothing is downloaded.
Task<> QuizMediaDisplayer::Setup(SharedQuizMetadata metadata, CancellationToken token) {
  if (!metadata || metadata->filepath.empty()) co_return;
  if (imageDownloadSetup) {
    const PathManager& paths = PathManager::Get();
    imageDownloadSetup->SetupImage(
        paths.GetFullUniversalPath(&paths.quizQuestionDataFolder_relative, metadata->filepath));
    imageDownloadSetup->SetLoadingUI();
  }
  co_await Move(mediaAreaTweener, true, token);
  if (imageDownloadSetup && !token.IsCancelled()) imageDownloadSetup->DownloadImage();
}

Task<> QuizMediaDisplayer::Cleanup(CancellationToken token) {
  // Cancelled first, before the area that would show the picture moves out.
  if (imageDownloadSetup) imageDownloadSetup->Cancel();
  return Bring(mediaAreaTweener, false, token);
}
