#pragma once
#include "engine/render/camera.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"
#include "localization/type_localizers.h"
#include "quiz/results/quiz_records.h"
#include "quiz/run/quiz_displayer.h"

// Switches between the setup and the results, and within these between all of them and one quiz.
class QuizMenuPagesManager : public Component {
 public:
  FIELDS(Component, OpenSetupEvent, OpenOverviewResultsEvent, setupTweener, resultsTweener,
         subMenuResult_overviewEvent, subMenuResults_overviewTweener,
         subMenuResults_questionsweener)
  OPERATIONS(Component, OpenSubmenuOverviewResults, OpenSubmenuQuestionResults)
  Ref<MonoEvent> OpenSetupEvent, OpenOverviewResultsEvent, subMenuResult_overviewEvent;
  Ref<TweenableBase> setupTweener, resultsTweener;
  Ref<TweenableBase> subMenuResults_overviewTweener, subMenuResults_questionsweener;

  void OpenSetupPage();
  void OpenOverviewResultPage();
  void OpenSubmenuOverviewResults();
  void OpenSubmenuQuestionResults();
  void OnCreate() override;
};

// Holds what it would take to play a stored quiz again, which the app doesn't offer.
class RestartQuiz : public Component {
 public:
  FIELDS(Component, retryQuizEvent, quizDisplayer, screenshotCamera, saveResults, quizablesNotFound)
  Ref<MonoEvent> retryQuizEvent;
  Ref<QuizDisplayer> quizDisplayer;
  Ref<Camera> screenshotCamera;
  bool saveResults = true;
  LocalizeableStringValue quizablesNotFound;

  QuestionResults quizQuestionResultsData;
  QuizResult quizResultData;

  void Setup(QuestionResults questionResults, QuizResult result);
  void RetrySameQuiz() {}
  void OnEnable() override;
};
