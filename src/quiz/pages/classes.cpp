#include "engine/scene/classes.h"

#include "quiz/classes.h"
#include "quiz/pages/menu_pages.h"
#include "quiz/pages/question_files.h"
#include "quiz/pages/results_overview.h"
#include "quiz/pages/setup_page.h"

void AddQuizPagesClasses() {
  CLASS(ButtonCloudItemQuizTag);
  CLASS(ButtonCloudQuizTags);
  CLASS(DeleteAllQuizResults);
  CLASS(OnQuizOverviewItemClicked);
  CLASS(QuestionResultElement);
  CLASS(QuestionResultElementAnswer);
  CLASS(QuizFilePointerListResultHandler);
  CLASS(QuizMenuPagesManager);
  CLASS(QuizOverviewResultsPage);
  CLASS(QuizResultCategoryImage);
  CLASS(QuizResultDisplayElement);
  CLASS(QuizResultElement);
  CLASS(QuizSetupPage);
  CLASS(QuizSetupSelectionCategoryToggle);
  CLASS(RestartQuiz);
  CLASS(SetQuestionResultsPage);
  CLASS(SetQuizSettings);
  CLASS(StartQuizWithSettings);
  CLASS(StepableQuizGallery);
}
