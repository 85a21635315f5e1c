/*
 * Holds the longer actions of the setters: telling toggle states again, an initialisation with
 * hooks around it, the sleep setting of the screen, and moves through a sequence of steps. The
 * step setters first check whether there is a sequence and somewhere to go, and only then build a
 * command.
 */
#include "kit/actions/setters.h"

#include "engine/system/application.h"
#include "kit/commands/commands.h"
#include "utilities/system/logging.h"

void SetTriggerToggleEvent_ToggleGroup::Set() {
  if (!toggleGroup) return;
  for (Toggle* toggle : toggleGroup->TogglesOn()) {
    const bool isOn = toggle->IsOn();  // the ones before it may have switched it off
    // With the default flags a toggle that is still on is told again, and one that went off
    // meanwhile is passed over.
    if (isOn ? runOnStates : runOffStates) toggle->OnValueChanged(isOn);
  }
}

Task<> SetInitializeable::Initialize() {
  // The hooks are mirrored: invokeable, event, initialisation, event, invokeable.
  if (invokeBeforeInitialization) invokeBeforeInitialization->InvokeNow();
  if (OnBeforeInitialization) OnBeforeInitialization->NotifyNow();
  co_await initializer->Initialize();
  Log::Debug("AFTER INIT");
  if (OnAfterInitialization) OnAfterInitialization->NotifyNow();
  if (invokeAfterInitialization) invokeAfterInitialization->InvokeNow();
}

void SetSleepTimeOut::Set() {
  const bool never = timeOutToSet == TimeOut::never;
  Log::Debug(std::string("set timout to: ") + (never ? "never" : "systemSetting"));
  // Written for both settings, so systemSetting takes back an earlier never.
  application.keepsScreenOn = never;
}

void StepSetter::GoTo(int step) {
  // Callers must have tested steppable before.
  ISteppable& sequence = *steppable.Get();
  RunCommand(
      std::make_shared<SetToStepStepableCommand>(&sequence, sequence.GetCurrentStepNr(), step),
      addAsCommand);
}

void SetToCurrentStep::Set() {
  if (!steppable) return;
  const int step = steppable->GetCurrentStepNr();
  if (!addAsCommand) Log::Debug("set to step nr: " + std::to_string(step));
  GoTo(step);
}

void SetToFirstStep::Set() {
  if (Logging::all) Log::Info("set to first step");
  // A missing sequence counts as step 0, so the next line ends both cases.
  const int step = steppable ? steppable->GetCurrentStepNr() : 0;
  if (step == 0) return;
  CommandManager* manager = addAsCommand ? CommandManager::Instance() : nullptr;
  if (!manager) return steppable->SetToStep(0, true).Forget();

  Commands commands{std::make_shared<SetToStepStepableCommand>(steppable.Get().Get(), step, 0)};
  // An unknown state counts as not set.
  if (resetCommand && resetCommand->IsSet().value_or(false)) {
    commands.push_back(std::make_shared<CommandReversed>(
        std::make_shared<SetSetResetableCommand>(resetCommand.Get())));
  }
  if (Logging::all) Log::Info("nr commands set first step: " + std::to_string(commands.size()));
  // Move and reset go in as one command.
  manager->AddAndInvokeCommand(std::make_shared<CommandList>(std::move(commands)), "global");
}

void SetToLastStep::Set() {
  if (Logging::all) Log::Info("set to last step");
  if (!steppable) return;
  // Steps count from 0: of five the last is 4. Without steps, max turns -1 into 0.
  const int last = std::max(steppable->GetTotalNrOfSteps() - 1, 0);
  if (last != steppable->GetCurrentStepNr()) GoTo(last);
}

void SetToNextStep::Set() {
  if (!steppable || !steppable->GotNextStep()) return;
  RunCommand(std::make_shared<NextStepStepableCommand>(steppable.Get()), addAsCommand);
}
void SetToPreviousStep::Set() {
  if (!steppable || !steppable->GotPrevStep()) return;
  RunCommand(std::make_shared<PreviousStepStepableCommand>(steppable.Get()), addAsCommand);
}
