/*
 * Declares the page that shows one stored quiz and the elements it is built of: the page holds
 * question elements, and each of these holds answer elements. A caller first hands the page a
 * result through its Setup, which only stores it; checking, loading and drawing are left to the
 * overrides of the page displayer. The page keeps the result that is asked for apart from the one
 * that already stands on it.
 */
#pragma once
#include "interface/media/download_galleries.h"
#include "interface/pages/pages.h"
#include "quiz/results/quiz_records.h"

class QuestionResultElementAnswer : public Component {
 public:
  FIELDS(Component, answerLabel, showIfCorrect, showIfWrong)
  Ref<Label> answerLabel;
  Ref<SceneObject> showIfCorrect, showIfWrong;

  // Takes two flags, not one, so a caller can also pass false for both, for an answer that gets
  // neither mark.
  void Setup(const std::string& answer, bool correct, bool wrong) const;
};

// One question of a stored quiz, with its picture and its answers.
class QuestionResultElement : public Component {
 public:
  FIELDS(Component, openDescriptionEvent, openImageGalleryEvent, questionLabel, answerDisplayers,
         showIfGotDescription, descriptionTitle, noDescriptionFoundText,
         thumbnailImageDownloadSetup, stepableImageGallery)
  OPERATIONS(Component, OpenImageGallery)
  Ref<MonoEvent> openDescriptionEvent, openImageGalleryEvent;
  Ref<SceneObject> questionLabel;
  std::vector<Ref<QuestionResultElementAnswer>> answerDisplayers;
  Ref<SceneObject> showIfGotDescription;
  LocalizeableStringValue descriptionTitle, noDescriptionFoundText;
  Ref<ImageDownloadSetup> thumbnailImageDownloadSetup;
  Ref<StepableImageGallery> stepableImageGallery;

  void Setup(QuestionResults questions, int questionNr);  // from 0
  void OpenDescription();
  void OpenImageGallery();  // with the pictures of all questions, at its own
  void OnEnable() override;

 private:
  void ShowAnswers(const QuizQuestionResultData& question) const;

  // The whole list is kept, with questionNr_ as the index into it, since the gallery needs the
  // pictures of the other questions too.
  QuestionResults questions_;
  int questionNr_ = 0;
};

// One stored quiz: a summary, and each of its questions.
class SetQuestionResultsPage : public DataPageDisplayer<QuestionResults> {
 public:
  FIELDS(PageDisplayer, headerLabel, quizOverviewResultsLabel, questionResultElements,
         youTookThisQuizOn, YourTimeTakenWas, YourScoreWas, findOutMoreBelow)
  Ref<SceneObject> headerLabel, quizOverviewResultsLabel;
  std::vector<Ref<QuestionResultElement>> questionResultElements;
  LocalizeableStringValue youTookThisQuizOn, YourTimeTakenWas, YourScoreWas, findOutMoreBelow;

  QuizResult quizResultData;  // to be shown
  QuestionResults quizQuestionResultsData;

  // Draws nothing, so it has to come before the page is displayed. QuizOverviewResultsPage calls
  // it and raises its click event only afterwards.
  void Setup(QuizResult result) { quizResultData = std::move(result); }

 protected:
  bool IsAlreadyGottenSuccesfully() override;
  Task<PageDataResponse<QuestionResults>> LoadData(CancellationToken localToken) override;
  Task<PageDataRequestStatus> DiplayData(QuestionResults questions,
                                         CancellationToken localToken) override;

 private:
  void WriteSummary(const QuizResultData& result) const;

  // Can differ from quizResultData, which Setup may have replaced since the page was last filled.
  QuizResult quizResultDataSet_;  // that stands on the page,
  std::string languageSet_;       // in this language
};
