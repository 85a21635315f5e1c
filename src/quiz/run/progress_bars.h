#pragma once
#include "engine/scene/scene_object.h"

enum class QuizProgressBarState { inactive, current, correct, incorrect, skipped };

// Tells how it stands with one question, by one of five objects.
class QuizProgressBar : public Component {
 public:
  FIELDS(Component, inactive, current, currentQuestionNrLabel, correct, incorrect, skipped)
  Ref<SceneObject> inactive, current, currentQuestionNrLabel, correct, incorrect, skipped;
  int nrOfQuestions = 0;

  void SetupProgressBar(int questions);
  void SetProgressBar(QuizProgressBarState state, int currentQuestionNumber = 0);  // from 0
};

class QuizProgressBarManager : public Component {
 public:
  FIELDS(Component, progressBars)
  std::vector<Ref<QuizProgressBar>> progressBars;
  int nrOfQuestions = 0;

  void SetupProgressBars(int questions);
  // Gives the question before this one its mark, and makes this one the current.
  void IncrementProgress(int currentQuestionNr, QuizProgressBarState progressState);
};
