/*
 * Carries out the visible steps of a quiz and passes over optional pieces that are not there. For
 * a question the order is text, media, buttons, wait and result, followed by the cleaning steps.
 * answerButtonClicked ties the button steps together: SetButtonsUI clears it, AnswerClicked fills
 * it, and the wait and the marking read it. Many steps check the token after their work and throw,
 * which stops the caller's sequence at that point.
 */
#include "quiz/run/quiz_displayer.h"

#include "quiz/run/optional_pieces.h"
#include "quiz/run/quiz_manager.h"
#include "utilities/data/lists.h"
#include "utilities/data/random.h"

using namespace optional_piece;

void QuizDisplayer::OnEnable() {
  for (const auto& button : PresentButtons()) {
    ListenWhileEnabled<&QuizDisplayer::AnswerClicked>(button->OnAnswerButtonClicked);
  }
}

Task<> QuizDisplayer::ResetQuizUI() {
  SnapOut(loadingQuestionTweenable);
  if (questionDisplayer) SnapOut(questionDisplayer->tweenable);
  if (descriptionDisplayer) SnapOut(descriptionDisplayer->tweenable);  // of a quiz that was left
  DeactivateButtons();
  PlayQuizEffect(QuizEffectsTypes::startQuiz);
  co_return;
}

Task<> QuizDisplayer::MoveQuizUI(bool in, CancellationToken token) {
  co_await Move(duringQuizTweenable, in, token);
  // A cancelled move ends here, so neither the sound nor the change of music follows it.
  token.ThrowIfCancelled();
  PlayQuizEffect(in ? QuizEffectsTypes::startQuiz : QuizEffectsTypes::EndQuiz);
  QuizManager::Get().effectsManager->SetDuringQuizEffects(in);
}

void QuizDisplayer::SetupProgressBarUI(int nrOfQuestions) const {
  if (progressBarManager) progressBarManager->SetupProgressBars(nrOfQuestions);
}

void QuizDisplayer::SetProgressUI(int questionNr, QuizProgressBarState stateOfFormer) const {
  if (progressBarManager) progressBarManager->IncrementProgress(questionNr, stateOfFormer);
}

Task<> QuizDisplayer::ShowQuizQuickResultsPopup(QuizResult result) {
  if (quickResultsDisplayer) co_await quickResultsDisplayer->OpenQuickResultsWindow(result);
}

Task<> QuizDisplayer::MoveLoading(bool in, CancellationToken token) {
  co_await Bring(loadingQuestionTweenable, in, token);
  token.ThrowIfCancelled();
}

Task<> QuizDisplayer::SetQuestionUI(SharedQuestion question, CancellationToken token) {
  const std::string text = question->metadata->question;
  if (questionDisplayer && !text.empty()) co_await questionDisplayer->Setup(text, token);
  token.ThrowIfCancelled();
}

Task<> QuizDisplayer::CleanQuestionUI(CancellationToken token) {
  if (questionDisplayer) co_await questionDisplayer->Cleanup(token);
}

std::vector<Ref<QuizAnswerButton>> QuizDisplayer::PresentButtons() const {
  auto present = buttons;
  // Removes the empty places from a copy. The member keeps them, since a button's index there is
  // also the index of its answer.
  ListExtensions::RemoveEmptyIndexes(present);
  return present;
}

void QuizDisplayer::DeactivateButtons() const {
  for (const auto& button : PresentButtons()) button->object->SetActive(false);
}

void QuizDisplayer::LockButtons(bool locked) const {
  for (const auto& button : PresentButtons()) button->DisableAnswerButton(locked);
}

// A question may have more answers than there are buttons.
void QuizDisplayer::GiveRightAnswerAButton(QuizMetadata& metadata) const {
  // With three buttons and five answers, the places are 0, 1 and 2. A right answer at 4 changes
  // places with a random one of these, say 1, and the answer from 1 ends up at 4, where no button
  // shows it. Nothing changes if the right answer already has a button, if there is no right
  // answer or if there is no button at all.
  const int right = metadata.CorrectAnswerIndex();
  std::vector<int> places;
  for (int i = 0; i < std::min(std::ssize(buttons), std::ssize(metadata.answers)); ++i) {
    if (buttons[i]) places.push_back(i);
  }
  if (right < 0 || places.empty() || std::ranges::count(places, right)) return;
  const int place = places[Random::Below(static_cast<int>(places.size()))];
  std::swap(metadata.answers[right], metadata.answers[place]);
}

Task<> QuizDisplayer::SetButtonsUI(SharedQuestion question, CancellationToken token) {
  // Without this, the click on the former question would end the next wait at once.
  answerButtonClicked = nullptr;
  DeactivateButtons();
  // Has to come before the answers are copied, as it may reorder them in the metadata itself.
  GiveRightAnswerAButton(*question->metadata);
  const std::vector<QuizAnswer> answers = question->metadata->answers;
  for (size_t i = 0; i < std::min(answers.size(), buttons.size()); ++i) {
    // An empty place skips its answer as well; the answer does not move on to the next button.
    if (!buttons[i]) continue;
    buttons[i]->object->SetActive(true);
    // Not awaited, so the buttons start to appear 200 ms apart while earlier ones may still be
    // moving.
    buttons[i]->Setup(answers[i], token).Forget();
    co_await Milliseconds(200, token);
  }
  // Lifts the lock that the wait for the former answer has set, once the last button has been
  // started.
  LockButtons(false);
  token.ThrowIfCancelled();
}

void QuizDisplayer::AnswerClicked(QuizAnswerButton* button) {
  // The first click counts. Later ones are ignored until SetButtonsUI clears the field.
  if (!answerButtonClicked) answerButtonClicked = button;
}

Task<QuizAnswer> QuizDisplayer::WaitAndHandleUserAnswer(CancellationToken token) {
  while (!answerButtonClicked && IsAlive() && !token.IsCancelled()) co_await NextFrame{};
  // A cancelled wait may end with no button clicked, so it has to leave before the last line reads
  // the answer through answerButtonClicked.
  token.ThrowIfCancelled();
  LockButtons(true);
  for (const auto& button : PresentButtons()) button->SetFaint(button != answerButtonClicked);
  co_return answerButtonClicked->quizAnswer;
}

Task<> QuizDisplayer::SetButtonsResultUI(QuizAnswer clicked, CancellationToken token) {
  // Marks the button that the preceding wait has left in answerButtonClicked; the answer passed in
  // only tells which mark it gets.
  co_await (clicked.isCorrect ? answerButtonClicked->SetToCorrect(token)
                              : answerButtonClicked->SetToWrong(token));
  token.ThrowIfCancelled();
  if (clicked.isCorrect) co_return;
  for (const auto& button : PresentButtons()) {
    // One that is not in use still holds the answer to a former question.
    if (!button->object->IsActiveSelf() || !button->quizAnswer.isCorrect) continue;
    // After a wrong answer the right one is marked too, 200 ms later, and the step lasts another
    // 1200 ms so that it can be seen.
    co_await Milliseconds(200, token);
    co_await button->SetToCorrect(token);
    co_await Milliseconds(1200, token);
    break;
  }
}

Task<> QuizDisplayer::CleanButtonsUI(CancellationToken token) {
  if (token.IsCancelled()) co_return;
  for (const auto& button : PresentButtons()) {
    button->Cleanup(token).Forget();
    co_await Milliseconds(100, token);
  }
  // The last cleanup began 100 ms ago, so it has had 500 ms in all when the buttons are switched
  // off. With four buttons the whole step takes about 800 ms.
  co_await Milliseconds(400, token);
  DeactivateButtons();
}

void QuizDisplayer::SetMediaUI(const SharedQuizMetadata& metadata) const {
  if (mediaDisplayer) mediaDisplayer->SetMediaUI(metadata);
}

void QuizDisplayer::HideMedia() const {
  if (mediaDisplayer) mediaDisplayer->HideMediaUI();
}

Task<> QuizDisplayer::SetupMedia(SharedQuizMetadata metadata, CancellationToken token) {
  if (mediaDisplayer) co_await mediaDisplayer->Setup(metadata, token);
  token.ThrowIfCancelled();
}

Task<> QuizDisplayer::CleanupMedia(CancellationToken token) {
  if (mediaDisplayer) co_await mediaDisplayer->Cleanup(token);
}

Task<> QuizDisplayer::SetDescriptionUI(SharedQuestion question, QuizAnswer given,
                                       CancellationToken token) {
  const SharedQuizMetadata metadata = question->metadata;
  if (descriptionDisplayer && !metadata->description.empty()) {
    co_await descriptionDisplayer->Setup(metadata->description, given, metadata, token);
  }
  token.ThrowIfCancelled();
}

Task<> QuizDisplayer::CleanDescriptionUI(CancellationToken token) {
  if (descriptionDisplayer) co_await descriptionDisplayer->Cleanup(token);
}
