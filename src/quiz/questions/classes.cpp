#include "engine/scene/classes.h"

#include "quiz/classes.h"
#include "quiz/questions/body_quizables.h"
#include "quiz/questions/currently_selected_quizable.h"
#include "quiz/questions/visibility_settings.h"

void AddQuizQuestionsClasses() {
  CLASS(BodyQuizables);
  CLASS(CategorizedQuizables);
  CLASS(CurrentlySelectedQuizable);
  CLASS(HideQuizVisibilitySetting);
  CLASS(InstantiatedQuizable);
  CLASS(JsonQuizable);
  CLASS(ManualQuizable);
  CLASS(QuizMetadataAsset);
  CLASS(QuizTag);
  CLASS(QuizType);
  CLASS(QuizableTemplateArrowInstanceAnimation);
  CLASS(QuizableTemplateInstanceArrow);
  CLASS(ShowQuizVisibilitySetting);
  CLASS(ShowSelectionCategoriesQuizVisibilitySetting);
  CLASS(XrayVisibilitySetting);
}
