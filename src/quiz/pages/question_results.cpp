/*
 * Shows one stored quiz: a summary, and a row for each question with its answers, thumbnail and
 * description. LoadData writes the summary and fetches the questions; DiplayData then gives each
 * row the whole list and its own index, because a row's gallery covers the pictures of all
 * questions. quizResultDataSet_ and languageSet_ record what the page was last filled with, and
 * IsAlreadyGottenSuccesfully compares them with what is wanted now.
 */
#include "quiz/pages/question_results.h"

#include "interface/popups/questions.h"
#include "quiz/pages/result_names.h"
#include "quiz/run/optional_pieces.h"
#include "quiz/run/quiz_manager.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/formats.h"

using optional_piece::Show;
using UILabelUtilities::SetLabelText;

void QuestionResultElementAnswer::Setup(const std::string& answer, bool correct, bool wrong) const {
  answerLabel->SetText(AsShown(answer));
  Show(showIfCorrect, correct);
  Show(showIfWrong, wrong);
}

void QuestionResultElement::OnEnable() {
  using This = QuestionResultElement;
  if (openDescriptionEvent)
    ListenWhileEnabled<&This::OpenDescription>(openDescriptionEvent->Notify());
  if (openImageGalleryEvent) {
    ListenWhileEnabled<&This::OpenImageGallery>(openImageGalleryEvent->Notify());
  }
}

void QuestionResultElement::Setup(QuestionResults questions, int questionNr) {
  questions_ = std::move(questions);
  questionNr_ = questionNr;
  // Refers into the row's own list, so it has to be taken after the move. An index outside the
  // list throws here.
  const QuizQuestionResultData& question = questions_.at(questionNr);
  SetLabelText(questionLabel.Get(), "<b><size=106%>" + question.question + "</b></size>");
  ShowAnswers(question);
  Show(showIfGotDescription, !question.description.empty());
  thumbnailImageDownloadSetup->SetupImage("", question.GetAbsoluteScreenshotPath_thumbnail(), "");
  thumbnailImageDownloadSetup->DownloadImage();
}

void QuestionResultElement::ShowAnswers(const QuizQuestionResultData& question) const {
  if (question.answers.size() > answerDisplayers.size()) Log::Error("need more answers displayers");
  // Runs over the displayers, not the answers, so that those left over from a question with more
  // answers are hidden.
  for (int i = 0; i < std::ssize(answerDisplayers); ++i) {
    const bool isUsed = i < std::ssize(question.answers),
               isRight = i == question.correctAnswerIndex;
    answerDisplayers[i]->object->SetActive(isUsed);
    if (!isUsed) continue;
    // Only a given answer that isn't right is marked wrong. With right answer 2 and given answer
    // 0, answer 2 is marked right, 0 wrong and 1 not at all; if 2 was given, nothing is marked
    // wrong.
    answerDisplayers[i]->Setup(question.answers[i], isRight,
                               !isRight && i == question.givenAnswerIndex);
  }
}

void QuestionResultElement::OpenDescription() {
  const std::string& description = questions_.at(questionNr_).description;
  Tell(description.empty() ? noDescriptionFoundText.Value()
                           : descriptionTitle.Value() + "<br>" + description);
}

void QuestionResultElement::OpenImageGallery() {
  if (questions_.empty()) return Log::Error("missing quiz question result data!");
  std::vector<StepableImageGalleryItem> pictures;
  int own = 0;  // or that before it, if it has none
  for (int i = 0; i < std::ssize(questions_); ++i) {
    const std::string path = questions_[i].GetAbsoluteScreenshotPath_full();
    if (path.empty()) continue;
    // The place among the pictures, not the questions. If questions 0, 1 and 3 have pictures and
    // this is question 2, own ends at 1, the picture of question 1. With no picture up to this
    // question it stays 0, the first one there is.
    if (i <= questionNr_) own = static_cast<int>(pictures.size());
    pictures.emplace_back("", path, "", questions_[i].description);
  }
  if (pictures.empty()) return;
  stepableImageGallery->Setup(pictures, own);
  stepableImageGallery->Display();
}

// The language counts too, because the summary is put together from localized texts and has to be
// written again after a switch.
bool SetQuestionResultsPage::IsAlreadyGottenSuccesfully() {
  return quizResultData && quizResultData == quizResultDataSet_ &&
         languageSet_ == appState.languageISO;
}

Task<PageDataResponse<QuestionResults>> SetQuestionResultsPage::LoadData(CancellationToken) {
  using Response = PageDataResponse<QuestionResults>;
  using enum PageDataRequestStatus;
  Log::Info("---clicked overview page item DISPLAY!");
  // Cleared before anything can fail, so that a load that ends empty or throws doesn't pass for a
  // filled page.
  quizResultDataSet_ = nullptr;
  if (!quizResultData) {
    Log::Error("no quiz result data gotten");
    co_return Response(Empty);
  }
  // Comes before the await, so the summary is there while the questions load and also if there are
  // none. If it throws for want of a date, no questions are loaded.
  WriteSummary(*quizResultData);
  const QuestionResults questions =
      co_await QuizManager::Get().storageManager->LoadQuestionResultDataList(
          quizResultData->quizQuestionsFolder);
  co_return Response(questions.empty() ? Empty : Success, questions);
}

Task<PageDataRequestStatus> SetQuestionResultsPage::DiplayData(QuestionResults questions,
                                                               CancellationToken) {
  quizQuestionResultsData = questions;
  optional_piece::Show(showOnSucces, true);
  for (int i = 0; i < std::ssize(questionResultElements); ++i) {
    questionResultElements[i]->object->SetActive(i < std::ssize(questions));
    if (i < std::ssize(questions)) questionResultElements[i]->Setup(questions, i);
  }
  // Recorded only once the rows are set up; an exception on the way leaves the page marked as not
  // filled.
  quizResultDataSet_ = quizResultData;
  languageSet_ = appState.languageISO;
  co_return PageDataRequestStatus::Success;
}

void SetQuestionResultsPage::WriteSummary(const QuizResultData& result) const {
  SetLabelText(headerLabel.Get(), result_names::Header(result_names::OfCategories(result)));
  const auto start = result.GetStart();
  if (!start) throw InvalidData("the result has no date");
  // The places count from 0 in the order of the list, so 7 right answers of 10 turn {5}/{6} into
  // 7/10. A text put in between shifts the numbers after it.
  SetLabelText(
      quizOverviewResultsLabel.Get(),
      Format("<b>{0}: </b> {1}\n<b>{2}: </b> {3}\n<b>{4}: </b> {5}/{6}\n\n<i>{7}: </i> ",
             {youTookThisQuizOn.Value(), DateTimeUtilities::GetTimeSinceString(*start),
              YourTimeTakenWas.Value(), result.GetTimeTaken(), YourScoreWas.Value(),
              result.nrCorrectlyAnswered, result.totalNrQuestions, findOutMoreBelow.Value()}));
}
