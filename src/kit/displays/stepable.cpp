/*
 * Moves a viewer from step to step, whatever its items are. Next, previous and rerun all end in
 * SetToStep, which awaits the leaving of the old item before it brings in the new one and then
 * tells the listeners. The showOnLoading and showOnLoaded objects are switched around that work.
 */
#include "kit/displays/stepable.h"

using AnyStepable = StepableBase<>;

void AnyStepable::OnCreate() {
  Hear<&AnyStepable::RunCurrentStepVoid>(RunCurrentStepEvent);
  Hear<&AnyStepable::NextStepVoid>(RunAndSetToNextStepEvent);
  Hear<&AnyStepable::PreviousStepVoid>(RunAndSetToPreviousStepEvent);
  Hear<&AnyStepable::CancelLoadingCurrentStep>(cancelCurrentStep);
  Hear<&AnyStepable::Exit>(ExitEvent);
}

void AnyStepable::Display() { tweener ? DisplayWithTweener().Forget() : RunCurrentStepVoid(); }
Task<> AnyStepable::DisplayWithTweener() {
  SetLoadingState();
  co_await tweener->TweenInAsync();
  co_await RunCurrentStep();
  SetLoadedState();
}
void AnyStepable::Exit() {
  if (tweener) tweener->TweenOutVoid();
}

std::string AnyStepable::CountText() {
  return std::to_string(currentStep + 1) + "/" + std::to_string(GetTotalNrOfSteps());
}

Task<> AnyStepable::NextStep() {
  if (!GotNextStep()) co_return;
  // With seven steps, 6 is followed by 0. Without loopSteps GotNextStep has already refused that
  // move.
  co_await SetToStep(currentStep < GetTotalNrOfSteps() - 1 ? currentStep + 1 : 0, true);
}
Task<> AnyStepable::PreviousStep() {
  if (!GotPrevStep()) co_return;
  co_await SetToStep(currentStep > 0 ? currentStep - 1 : GetTotalNrOfSteps() - 1, true);
}

Task<> AnyStepable::SetToStep(int setToStepNr, bool run) {
  Log::Info("set to step1: " + std::to_string(setToStepNr));
  SetLoadingState();
  const int formerStep = currentStep;
  co_await UnsetStep(formerStep, run);
  currentStep = setToStepNr;
  co_await SetStep(setToStepNr, run);
  // Must come after UnsetStep, which still needs the list that the old item came from.
  RememberItems();
  OnSetToStepChanges()(setToStepNr);
  // Running the current step again fires neither of these two.
  if (setToStepNr > formerStep) OnNextStep()();
  if (setToStepNr < formerStep) OnPreviousStep()();
  SetLoadedState();
}

void AnyStepable::ShowLoading(bool isLoading) const {
  if (showOnLoading) showOnLoading->SetActive(isLoading);
  if (showOnLoaded) showOnLoaded->SetActive(!isLoading);
}
