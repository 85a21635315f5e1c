/*
 * Lists the quiz question classes for the engine, the ones in use apart from those that are merely
 * offered to scene data.
 */
#include "engine/scene/classes.h"

#include "quiz/classes.h"
#include "quiz/questions/body_quizables.h"
#include "quiz/questions/currently_selected_quizable.h"
#include "quiz/questions/visibility_settings.h"

void AddQuizQuestionsClasses() {
  CLASS(BodyQuizables);
  // BodyQuizables adds this one and JsonQuizable from code, so searching the scenes alone won't
  // show that they are used.
  CLASS(CurrentlySelectedQuizable);
  CLASS(JsonQuizable);
  CLASS(QuizMetadataAsset);
  CLASS(QuizTag);
  CLASS(QuizType);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(CategorizedQuizables);
  OFFERED(HideQuizVisibilitySetting);
  OFFERED(InstantiatedQuizable);
  OFFERED(ManualQuizable);
  OFFERED(QuizableTemplateArrowInstanceAnimation);
  OFFERED(QuizableTemplateInstanceArrow);
  OFFERED(ShowQuizVisibilitySetting);
  OFFERED(ShowSelectionCategoriesQuizVisibilitySetting);
  OFFERED(XrayVisibilitySetting);
}
