/*
 * Lists the classes of the quiz pages in one function, which AddQuizClasses calls after those for
 * questions, results and runs.
 */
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
  CLASS(QuizMenuPagesManager);
  CLASS(QuizOverviewResultsPage);
  CLASS(QuizResultElement);
  CLASS(QuizSetupPage);
  CLASS(SetQuestionResultsPage);
  CLASS(SetQuizSettings);
  CLASS(StartQuizWithSettings);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(QuizFilePointerListResultHandler);
  OFFERED(QuizResultCategoryImage);
  // QuizFilePointerListResultHandler fills these rows and each row opens a StepableQuizGallery, so
  // the three belong in the same group.
  OFFERED(QuizResultDisplayElement);
  OFFERED(QuizSetupSelectionCategoryToggle);
  OFFERED(RestartQuiz);
  OFFERED(StepableQuizGallery);
}
