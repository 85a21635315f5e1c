#pragma once
#include "body/selection/option_commands.h"
#include "engine/ui/toggle.h"
#include "interface/screen/screen_events.h"
#include "quiz/run/quiz_run.h"

// What the user can do during a quiz, apart from answering.

class IfQuizIsRunning : public MonoConditional {
 public:
  bool GetConditionalState() override { return QuizRuningManager::IsRunning; }
};
using OnQuizStartEvent = StaticEvent<appEvents.onQuizStart>;
using OnQuizEndEvent = StaticEvent<appEvents.onQuizEnd>;
using OnNextQuestionEvent = StaticEvent<QuizRuningManager::OnQuestionVisibilitySetupStart>;

// Ends the quiz, if the user is sure.
class ExitQuiz : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, sureWantToEndQuizQuestion)
  LocalizeableStringValue sureWantToEndQuizQuestion;
  void OnEventTriggered() override { AskAndExit().Forget(); }

 private:
  Task<> AskAndExit() const;
};

enum class OtherQuizableType {
  all,
  mainSelectionCategoryOfCurrentSelection,
  allSelectionCategoriesOfCurrentSelection,
  allWithTag,
  allWithoutTag
};
ENUMERATORS(OtherQuizableType, "all", "mainSelectionCategoryOfCurrentSelection",
            "allSelectionCategoriesOfCurrentSelection", "allWithTag", "allWithoutTag");

// A toggle that does something to the parts around the asked one, from question to question.
class OtherQuizablesToggle : public Component {
 public:
  FIELDS(Component, toggle, resetStateEachQuestion, visibilityTagToUse, setSilent)
  OwnRef<Toggle> toggle;
  bool resetStateEachQuestion = false;  // each question starts with it off
  std::string visibilityTagToUse;
  bool setSilent = false;  // the toggle does nothing

  void OnCreate() override;

 protected:
  void SetState(bool state);
  // Without the asked part and those that share its options. Nothing, with an error, if there is no
  // such part or it lacks the categories.
  std::optional<SelectionObjects> Others(OtherQuizableType type) const;
  virtual Command MakeCommand() const = 0;  // for the present question

 private:
  void OnQuizStart();
  void OnQuestionVisibilitySetupStart() { command_ = nullptr; }  // all parts have been reset
  void OnQuestionVisibilitySetupEnd();
  void ToggleValueChanged(bool value);

  Command command_;
};

class HideOthersQzuiableSelection : public OtherQuizablesToggle {
 public:
  using HideOtherQuizableType = OtherQuizableType;
  FIELDS(OtherQuizablesToggle, hideOtherQuizableType)
  HideOtherQuizableType hideOtherQuizableType = HideOtherQuizableType::all;
  void SetHideOthersState(bool state) { SetState(state); }

 protected:
  Command MakeCommand() const override;
};

class XrayCurrentQuizableSelection : public OtherQuizablesToggle {
 public:
  using XrayOtherQuizableType = OtherQuizableType;
  FIELDS(OtherQuizablesToggle, xrayOtherType)
  XrayOtherQuizableType xrayOtherType = XrayOtherQuizableType::all;
  void SetXrayOthersState(bool state) { SetState(state); }

 protected:
  Command MakeCommand() const override;
};
