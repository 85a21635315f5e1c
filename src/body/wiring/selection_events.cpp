#include "body/wiring/selection_events.h"

#include <algorithm>

#include "body/camera/flight.h"
#include "body/selection/selection_option.h"

namespace {

// The part that options act on, or else the one that the component acted on before.
SelectionObject* FindTarget(Ref<SelectionObject>& last) {
  if (auto* part = SelectionManager::Get().GetOptionTarget()) last = part;
  return last.Get();
}

Command OptionCommand(SelectionObject& part, const std::string& option) {
  return std::make_shared<SetSelectionOptionCommand>(&part, option,
                                                     part.currentActiveSelectionOption);
}
Command PersistantOptionCommand(const std::string& option) {
  return std::make_shared<SetPersistantSelectionOptionCommand>(
      option, SelectionManager::Get().persistantSelectionOption);
}

}  // namespace

bool IfSelectionObjectListHasActiveCommand_Conditional::GetConditionalState() {
  if (!selectionObjectList) return false;
  return std::ranges::any_of(selectionObjectList->GetValue(), [](const auto& part) {
    return part && part->currentActiveSelectionOptionCommand;
  });
}

bool IfSelectionOptionExists::GetConditionalState() {
  const SelectionObject* part = SelectionManager::Get().GetSingleSelection();
  if (!part || !part->selectionOptions) return false;
  const auto options = part->selectionOptions->GetAllCategories();
  return std::ranges::count(options, selectionOptionCategory) > 0;
}

void SetDeselectCurrentSelection::Set() {
  Log::Debug("deselect current selection");
  EndSelection();
}

void SetAutoLocateCurrentSelected::Set() {
  const SelectionObject* part = SelectionManager::Get().GetSingleSelection();
  auto* flights = AutoLocate_Manager::Instance();
  if (!part || !part->GotView() || !flights) return;
  flights->AutoNavigateCamTween(part->camNavigationData, speed.Value(), zoomOut);
}

void SetSelectionOption::Set() {
  SelectionObject* const part = FindTarget(selectionObject_);
  if (!part) return;  // its bar can still be pressed while it leaves
  if (part->currentActiveSelectionOption == selectionOptionToSet) {
    return Log::Warning("dont set same selection option twice");
  }
  Log::Debug(">set selection option: " + selectionOptionToSet);
  const auto list = std::make_shared<CommandList>();
  if (!SelectionManager::Get().persistantSelectionOption.empty()) {
    list->AddCommand(PersistantOptionCommand(""));
  }
  list->AddCommand(OptionCommand(*part, selectionOptionToSet));
  RunCommand(list, true);
}

void ExitSelectionOption::Exit() {
  Log::Info(">exit selection option");
  SelectionObject* const part = SelectionManager::Get().GetOptionTarget();
  if (!part || part->currentActiveSelectionOption.empty()) return;
  const bool fits =
      selectionOptionToExit.empty() || selectionOptionToExit == part->currentActiveSelectionOption;
  if (fits && CommandManager::Instance()) RunCommand(OptionCommand(*part, ""), true);
}

void SetPersistantSelectionOption::Set() {
  if (SelectionManager::Get().persistantSelectionOption == selectionOptionToSet) {
    return Log::Warning("dont set same selection option twice");
  }
  Log::Debug(">set PERSISTANT selection option: " + selectionOptionToSet);
  const auto list = std::make_shared<CommandList>();
  SelectionObject* const part = FindTarget(selectionObject_);
  if (part && part->currentActiveSelectionOption != selectionOptionToSet) {
    list->AddCommand(OptionCommand(*part, selectionOptionToSet));
  }
  list->AddCommand(PersistantOptionCommand(selectionOptionToSet));
  RunCommand(list, true);
}

void ExitPersistantSelectionOption::ExitSelectionModeNow() {
  if (SelectionManager::Get().persistantSelectionOption.empty()) return;
  Log::Debug("EXIT dissection mode");
  RunCommand(std::make_shared<CommandList>(Commands{PersistantOptionCommand("")}), true);
}
