#include "body/wiring/isolation_mode.h"

#include "body/camera/flight.h"
#include "body/selection/selection_commands.h"

namespace {

constexpr float flightSeconds = 0.7f;

// Both ways do the same, with other options and another view.
void Switch(Command mode, SelectionObject& part, const std::string& persistentOption,
            const std::string& option, const CamView& view) {
  const auto list = std::make_shared<CommandList>(Commands{std::move(mode)});
  const std::string& persistent = SelectionManager::Get().persistantSelectionOption;
  if (persistent != persistentOption) {
    list->AddCommand(
        std::make_shared<SetPersistantSelectionOptionCommand>(persistentOption, persistent));
  }
  list->AddCommand(std::make_shared<SetSelectionOptionCommand>(&part, option,
                                                               part.currentActiveSelectionOption));
  list->AddCommand(std::make_shared<SetToCamNavigationDataCommand>(
      AutoLocate_Manager::GetCamNavigationDataForCurrentState(), view, flightSeconds, false));
  CommandManager::Get().AddAndInvokeCommand(list, "global");
}

}  // namespace

void EnterExitIsolationMode::OnEnable() {
  using This = EnterExitIsolationMode;
  if (EnterIsolation) ListenWhileEnabled<&This::EnterIsolationMode>(EnterIsolation->Notify());
  if (ExitIsolation) ListenWhileEnabled<&This::ExitIsolationMode>(ExitIsolation->Notify());
  ListenWhileEnabled<&This::EndPause>(SelectionManager::Get().OnExitIsolationMode);
}

void EnterExitIsolationMode::EnterIsolationMode() {
  const SelectionManager& manager = SelectionManager::Get();
  if (manager.isolationModeActive) {
    return Log::Warning(
        "already in isolation mode, cannot enter a second time, first exit iso mode");
  }
  if (manager.GotSelection()) selectionObject_ = manager.GetSingleSelection();
  if (!selectionObject_) return Log::Error("cannot isolate without a selection..");
  if (selectionObject_ == manager.isolatedSelection) {
    return Log::Error("dont isolate same selection second time..");
  }
  SelectionObject& part = *selectionObject_;
  Log::Debug("ENTER isolation mode " + part.object->name);
  selectionOptionThatWasSet_ = part.currentActiveSelectionOption;
  persistantSelectionOptionThatWasSet_ = manager.persistantSelectionOption;
  Log::Debug(std::string("found autolocate: ") +
             (AutoLocate_Manager::Instance() ? "True" : "False"));
  camNavDataBeforeOnEnteringIsolation_ = AutoLocate_Manager::GetCamNavigationDataForCurrentState();
  if (manager.dontAddCommandsDuringIsolationMode) pause_.emplace();
  Switch(std::make_shared<SetIsolationModeCommand>(&part), part, "", selectionOptionToSet,
         part.camNavigationData);
}

// Whoever else reacts to the same tap comes first.
Routine EnterExitIsolationMode::ExitAtEndOfFrame() {
  co_await EndOfFrame{};
  Exit();
}

void EnterExitIsolationMode::Exit() {
  const SelectionManager& manager = SelectionManager::Get();
  if (!manager.isolationModeActive) return Log::Error("cannot exit iso, when not active");
  selectionObject_ = manager.isolatedSelection;
  if (!selectionObject_) return Log::Error("cannot exit isolate without a selection..");
  SelectionObject& part = *selectionObject_;
  Log::Debug("EXIT isolation mode " + part.object->name);
  const std::string persistent = persistantSelectionOptionThatWasSet_.empty()
                                     ? manager.persistantSelectionOption
                                     : persistantSelectionOptionThatWasSet_;
  const auto pause = pause_;  // the way back isn't recorded either
  Switch(std::make_shared<CommandReversed>(std::make_shared<SetIsolationModeCommand>(&part)), part,
         persistent, selectionOptionThatWasSet_, camNavDataBeforeOnEnteringIsolation_);
}
