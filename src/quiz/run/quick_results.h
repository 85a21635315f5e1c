#pragma once
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"
#include "quiz/results/quiz_records.h"

// The window that tells how a quiz went, as soon as it is over.
class QuizQuickResultsDisplayer : public Component {
 public:
  FIELDS(Component, closeQuickResultDisplayEvent, quickResultScreenTweenable,
         quickResultScreenSuccesTweenable, quickResultScreenFailureTweenable, scoreLabel,
         correctLabel, incorrectLabel, mainLabel, correctString, incorrectString,
         completedQuizInTextString, minutesString, moreDetailedInformationCheckResultsString)
  OPERATIONS(Component, CloseResults)
  Ref<MonoEvent> closeQuickResultDisplayEvent;
  Ref<TweenableBase> quickResultScreenTweenable;
  Ref<TweenableBase> quickResultScreenSuccesTweenable, quickResultScreenFailureTweenable;
  Ref<SceneObject> scoreLabel, correctLabel, incorrectLabel, mainLabel;
  LocalizeableStringValue correctString, incorrectString, completedQuizInTextString, minutesString,
      moreDetailedInformationCheckResultsString;

  QuizResult quizResultData;

  // Ends when the user has closed it.
  Task<> OpenQuickResultsWindow(QuizResult result, CancellationToken token = {});
  void CloseResults();  // nothing while it still opens
  void OnEnable() override;

 private:
  void WriteLabels() const;

  bool closed_ = false;
};
