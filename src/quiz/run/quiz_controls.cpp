/*
 * Lets the user leave a quiz after a confirmation, and hides or fades the parts around the asked
 * one. The toggle's base class holds one undoable command for the present question, which the
 * derived class builds when the effect is first wanted. Events of the run steer it: the start of a
 * question's setup drops the command, and the end of the setup turns the toggle off or applies the
 * effect again. Others chooses the parts, and each derived class then removes those its command
 * should leave alone.
 */
#include "quiz/run/quiz_controls.h"

#include "body/selection/selection_manager.h"
#include "interface/popups/questions.h"
#include "quiz/questions/visibility_settings.h"
#include "quiz/run/quiz_manager.h"
#include "utilities/text/formats.h"

Task<> ExitQuiz::AskAndExit() const {
  if (co_await Ask(sureWantToEndQuizQuestion.Value())) {
    QuizManager::Get().runingManager->CancelCurrentRun();
  }
}

void OtherQuizablesToggle::OnCreate() {
  using This = OtherQuizablesToggle;
  using Run = QuizRuningManager;
  ListenForLife<&This::OnQuestionVisibilitySetupStart>(Run::OnQuestionVisibilitySetupStart);
  ListenForLife<&This::OnQuestionVisibilitySetupEnd>(Run::OnQuestionVisibilitySetupEnd);
  ListenForLife<&This::OnQuizStart>(Run::OnQuizStart);
  ListenForLife<&This::ToggleValueChanged>(toggle->OnValueChanged);
  OnQuizStart();
}

void OtherQuizablesToggle::OnQuizStart() {
  // Dropped before the toggle changes: should SetOn report a change, SetState(false) then finds no
  // command and undoes nothing.
  command_ = nullptr;
  toggle->SetOn(false);
}

void OtherQuizablesToggle::OnQuestionVisibilitySetupEnd() {
  if (resetStateEachQuestion) {
    toggle->SetOn(false);
  } else if (toggle->IsOn()) {
    // The toggle has stayed on across the change of question, so no value change will come; the
    // effect has to be applied here to the new surroundings.
    SetState(true);
  }
}

void OtherQuizablesToggle::ToggleValueChanged(bool value) {
  // Before the first question and between two there is no point yet: the next one brings the
  // effect.
  const bool isEarly = !command_ && !SelectionManager::Get().GetSingleSelection();
  if (!setSilent && !isEarly) SetState(value);
}

void OtherQuizablesToggle::SetState(bool state) {
  Log::Debug("set hideothers by default state: " + TextOf(state));
  // MakeCommand gives null when Others fails. Nothing happens then, and the next switch to on
  // tries again.
  if (state && !command_) command_ = MakeCommand();
  if (command_) state ? command_->Do() : command_->Undo();
}

std::optional<SelectionObjects> OtherQuizablesToggle::Others(OtherQuizableType type) const {
  using enum OtherQuizableType;
  const auto fail = [](const char* message) {
    Log::Error(message);
    return std::nullopt;
  };
  const SelectionManager& selection = SelectionManager::Get();
  SelectionObject* asked = selection.GetSingleSelection();
  if (!asked) return fail("cannot hide others, no selection found");
  const Ref<SelectionCategory> main = asked->GetMainSelectionCategory();
  if (!main && type == mainSelectionCategoryOfCurrentSelection) {
    return fail("no selection category found for current selected, could not create hide list");
  }
  if (!main && type == allSelectionCategoriesOfCurrentSelection) {
    return fail("no selection categories found for current selected, could not create hide list");
  }

  const auto counts = [&](const SelectionObject& part) {
    switch (type) {
      case mainSelectionCategoryOfCurrentSelection:
        return std::ranges::count(part.selectionCategories, main) > 0;
      case allSelectionCategoriesOfCurrentSelection:
        return !part.selectionCategories.empty();
      case allWithTag:
        return part.visibilityTag == visibilityTagToUse;
      case allWithoutTag:
        return part.visibilityTag != visibilityTagToUse;
      default:
        return true;
    }
  };
  const SelectionObjects own = asked->GetSharedAndThisSelectionOptionStateList();
  SelectionObjects others = selection.allSelectionObjects;
  // The null test has to come first, because counts reads the part through its reference.
  std::erase_if(others, [&](const auto& part) {
    return !part || !counts(*part) || std::ranges::count(own, part);
  });
  return others;
}

Command HideOthersQzuiableSelection::MakeCommand() const {
  auto others = Others(hideOtherQuizableType);
  if (!others) return nullptr;
  Log::Debug("hide other quiz, apply");
  // Parts that are already inactive stay out of the command, so neither doing nor undoing it
  // concerns them.
  std::erase_if(*others, [](const auto& part) { return !part->object->IsActiveSelf(); });
  return std::make_shared<ShowHideSceneObjectsCommand>(std::make_shared<ShowHideSceneObjects>(
      nullptr, std::make_shared<std::vector<Ref<SceneObject>>>(SceneObjectsOf(*others))));
}

Command XrayCurrentQuizableSelection::MakeCommand() const {
  auto others = Others(xrayOtherType);
  if (!others) return nullptr;
  // Parts that are already faded stay out of the command. Inactive ones do too, except with the
  // type all, which takes them in.
  std::erase_if(*others, [this](const auto& part) {
    return part->isFaded || (xrayOtherType != OtherQuizableType::all && !part->object->IsActive());
  });
  return std::make_shared<FadeSelectionObjectsCommand>(*others, false);
}
