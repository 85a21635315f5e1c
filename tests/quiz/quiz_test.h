/*
 * Gives quiz tests short ways to reach the managers, parts and questions of the running app and to
 * play a quiz by pressing its buttons. A played quiz goes from Play through Answer for each
 * question to CloseResult, or is cancelled and followed by AwaitEnd. The helpers that wait step
 * the app until a condition holds.
 */
#pragma once
#include <gmock/gmock.h>

#include "body/selection/selection_manager.h"
#include "engine/render/camera.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "interface/popups/popups.h"
#include "quiz/questions/quizables.h"
#include "quiz/run/quiz_manager.h"
#include "tests/support/quiz_player.h"
#include "tests/support/running_app.h"

class QuizTest : public RunningApp {
 protected:
  static QuizManager& Quiz() { return QuizManager::Get(); }
  static QuizResultdataManager& Results() { return *Quiz().resultdataManager; }
  static QuizStorageManager& Storage() { return *Quiz().storageManager; }
  static std::string QuizFolder() { return folders.persistent + "/data/quiz/v1"; }

  static SelectionObject& Part(const std::string& name) {
    return *Ref(SelectionManager::Get().GetSelectionObjectFromIdentifier(name));
  }
  static Quizable& QuizableOf(const std::string& id) {
    // An unknown id makes at() throw, so a misspelt one fails at once.
    return *Quiz().GetQuizablesByUniqueID({id}).at(0);
  }
  static SharedQuestion Question(const std::string& id) {
    return QuizableOf(id).GetQuizableQuestion();
  }

  // A quiz of these questions, in this order.
  static QuizSetup Play(const std::vector<SharedQuestion>& questions, bool saves = true) {
    const auto setup = std::make_shared<QuizSetupData>();
    setup->quizableQuestionsForCurrentQuiz = questions;
    setup->quizDisplayer = &Find<QuizDisplayer>();
    // Built last, because it reads the setup, whose questions have to be in place by then.
    setup->quizResultData = std::make_shared<QuizResultData>(std::ssize(questions), *setup);
    Quiz().runingManager->RunQuiz(setup, Find("Camera/Pivot/Screenshots").Get<Camera>(), saves);
    return setup;
  }
  static void AwaitQuestion() {
    // A question counts as there once its right answer can be pressed, not when it is merely
    // loaded.
    StepUntil([] { return quiz_player::ButtonToPress(true); });
  }
  static void Answer(bool right) {
    AwaitQuestion();
    Tap(*quiz_player::ButtonToPress(right)->object);
  }
  static void AwaitPopup() {
    StepUntil(Popup::IsAnyOpen);
    Settle();
  }
  static void CloseResult() {
    StepUntil([] { return IsVisible("Interface/Quiz/Result/Window"); });
    Settle();
    TapText("Done");
    AwaitEnd();
  }
  static void AwaitEnd() {
    // The flag can fall before the interface is at rest, hence the settling after it.
    StepUntil([] { return !appState.quizIsRunning; });
    Settle();
  }
};
