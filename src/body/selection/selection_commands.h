#pragma once
#include "body/selection/region.h"
#include "body/selection/selection_manager.h"

// Changes of the selection and of what is shown of the body that can be taken back.

// What an option does to the surroundings of a part ends when the part is deselected.
class SelectDeselectSelectionCommand : public ICommand {
 public:
  explicit SelectDeselectSelectionCommand(SelectionObjects deselect)
      : SelectDeselectSelectionCommand(SelectionObjects(), std::move(deselect)) {}
  SelectDeselectSelectionCommand(SelectionObject* select, SelectionObjects deselect)
      : SelectDeselectSelectionCommand(SelectionObjects{select}, std::move(deselect)) {}
  SelectDeselectSelectionCommand(SelectionObjects select, SelectionObjects deselect)
      : selectionToSelect_(std::move(select)), selectionToDeselect_(std::move(deselect)) {}
  void Do() override { Exchange(selectionToSelect_, selectionToDeselect_); }
  void Undo() override { Exchange(selectionToDeselect_, selectionToSelect_); }

 private:
  void Exchange(const SelectionObjects& select, const SelectionObjects& deselect);
  SelectionObjects selectionToSelect_, selectionToDeselect_;
  std::vector<std::pair<Ref<SelectionObject>, std::string>> endedOptions_;
};

class SelectSelectionCommand : public SelectDeselectSelectionCommand {
 public:
  explicit SelectSelectionCommand(SelectionObject* part)
      : SelectSelectionCommand(SelectionObjects{part}) {}
  explicit SelectSelectionCommand(SelectionObjects parts)
      : SelectDeselectSelectionCommand(std::move(parts), SelectionObjects()) {}
};

// Shows these regions in place of those that are on when it is made.
class SetBodypartVisibilityStateCommand : public ICommand {
 public:
  explicit SetBodypartVisibilityStateCommand(BodypartCategories setActive);
  void Do() override { Exchange(wasActiveList_, setActiveList_); }
  void Undo() override { Exchange(setActiveList_, wasActiveList_); }

 private:
  static void Exchange(const BodypartCategories& off, const BodypartCategories& on);
  BodypartCategories setActiveList_, wasActiveList_;
};

class SetIsolationModeCommand : public ICommand {
 public:
  explicit SetIsolationModeCommand(SelectionObject* part) : isolationSelection_(part) {}
  void Do() override { SelectionManager::Get().EnterIsolationMode(isolationSelection_.Get()); }
  void Undo() override { SelectionManager::Get().ExitsolationMode(); }

 private:
  Ref<SelectionObject> isolationSelection_;
};

class SetPersistantSelectionOptionCommand : public ICommand {
 public:
  SetPersistantSelectionOptionCommand(std::string toSet, std::string current)
      : toSet_(std::move(toSet)), current_(std::move(current)) {}
  void Do() override { SelectionManager::Get().SetPersistantSelectionOption(toSet_); }
  void Undo() override { SelectionManager::Get().SetPersistantSelectionOption(current_); }

 private:
  std::string toSet_, current_;
};

class SetSelectionOptionCommand : public ICommand {
 public:
  SetSelectionOptionCommand(SelectionObject* part, std::string toSet, std::string current)
      : part_(part), toSet_(std::move(toSet)), current_(std::move(current)) {}
  void Do() override { SelectionManager::Get().SetSelectionOption(part_.Get(), toSet_); }
  void Undo() override { SelectionManager::Get().SetSelectionOption(part_.Get(), current_); }

 private:
  Ref<SelectionObject> part_;
  std::string toSet_, current_;
};

// Selects a part in place of the present selection, and gives it an option, or none. The two are
// taken back in the other order, so that each finds the body as it left it.
class SelectWithOptionCommand : public ICommand {
 public:
  SelectWithOptionCommand(SelectionObject& part, std::string option);
  void Do() override;
  void Undo() override;

 private:
  SelectDeselectSelectionCommand select_;
  SetSelectionOptionCommand setOption_;
  bool changesOption_;
};

void EndSelection();  // as a step that can be taken back

// Selects a part with the pinned option, and shows it. If its region isn't shown, all come back.
std::shared_ptr<CommandList> CommandsToSelect(SelectionObject& part);

// Changes what a part records as its option, and neither runs nor undoes one.
class SetActiveSelectionOptionCommand : public ICommand {
 public:
  SetActiveSelectionOptionCommand(SelectionObject* part, std::string previous,
                                  Command previousCommand, std::string toSet, Command toSetCommand)
      : part_(part),
        previous_(std::move(previous)),
        toSet_(std::move(toSet)),
        previousCommand_(std::move(previousCommand)),
        toSetCommand_(std::move(toSetCommand)) {}
  void Do() override { Set(toSet_, toSetCommand_); }
  void Undo() override { Set(previous_, previousCommand_); }

 private:
  void Set(const std::string& option, const Command& command) {
    if (!part_) return;
    part_->currentActiveSelectionOption = option;
    part_->currentActiveSelectionOptionCommand = command;
  }
  Ref<SelectionObject> part_;
  std::string previous_, toSet_;
  Command previousCommand_, toSetCommand_;
};

class ClearPreviousSelectionListCommand : public ICommand {
 public:
  void Do() override;
  void Undo() override;

 private:
  SelectionObjects storedList_;
};
