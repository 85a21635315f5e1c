/*
 * Registers the managers that deal with the results and storage of quizzes.
 */
#include "engine/scene/classes.h"

#include "quiz/classes.h"
#include "quiz/results/quiz_resultdata_manager.h"

void AddQuizResultsClasses() {
  CLASS(QuizResultdataManager);
  CLASS(QuizStorageManager);
}
