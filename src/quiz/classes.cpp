/*
 * Runs the four class registrations of the quiz, one after another.
 */
#include "quiz/classes.h"

void AddQuizClasses() {
  AddQuizQuestionsClasses();
  AddQuizResultsClasses();
  AddQuizRunClasses();
  AddQuizPagesClasses();
}
