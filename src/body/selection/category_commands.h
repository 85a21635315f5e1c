#pragma once
#include <functional>

#include "body/selection/selection_category.h"

// What the user changes in a category. A command takes in what its way back needs when it is made.

class SetVisibilityLayerCommand : public ICommand {
 public:
  SetVisibilityLayerCommand(SelectionCategory* selectionCategory, int levelToSet)
      : selectionCategory_(selectionCategory),
        levelToSet_(levelToSet),
        levelToReset_(selectionCategory->currentVisibilityLayerActive) {}
  void Do() override { selectionCategory_->SetActiveStateLevelBased(levelToSet_); }
  void Undo() override { selectionCategory_->SetActiveStateLevelBased(levelToReset_); }

 private:
  Ref<SelectionCategory> selectionCategory_;
  int levelToSet_, levelToReset_;
};

class SetVisibilityTagCommand : public ICommand {
 public:
  SetVisibilityTagCommand(SelectionCategory* selectionCategory, std::string tagToSet)
      : selectionCategory_(selectionCategory), tagToSet_(std::move(tagToSet)) {}
  void Do() override { selectionCategory_->SetActiveStateTagBased(tagToSet_, true); }
  void Undo() override { selectionCategory_->SetActiveStateTagBased(tagToSet_, false); }

 private:
  Ref<SelectionCategory> selectionCategory_;
  std::string tagToSet_;
};

class SetSelectionCategoryColorizationCommand : public ICommand {
 public:
  SetSelectionCategoryColorizationCommand(SelectionCategory* selectionCategory, bool state)
      : selectionCategory_(selectionCategory), state_(state) {}
  void Do() override { Set(state_); }
  void Undo() override { Set(!state_); }

 private:
  void Set(bool state) const;
  Ref<SelectionCategory> selectionCategory_;
  bool state_;
};

// Lets a reset of these categories also undo the option that hid or faded a part.
class AddSelectionObjectToSelectionCategoriesResetableListCommand : public ICommand,
                                                                    public virtual IState {
 public:
  AddSelectionObjectToSelectionCategoriesResetableListCommand() = default;
  AddSelectionObjectToSelectionCategoriesResetableListCommand(
      SelectionCategories selectionCategories, SelectionObject* selectionObject)
      : selectionCategories_(std::move(selectionCategories)), selectionObject_(selectionObject) {}
  void Do() override;
  void Undo() override;
  std::shared_ptr<State> GetState() override;
  void SetState(const State* state) override;

 private:
  SelectionCategories selectionCategories_;
  Ref<SelectionObject> selectionObject_;
};

// Takes hiding and fading away from the parts of a category: from all, or from those of one layer.
class ResetSelectionObjectStatesCommand : public ICommand {
 public:
  static constexpr int allLevels = -1;
  ResetSelectionObjectStatesCommand(SelectionCategory* selectionCategory,
                                    int onlyForVisibilityLevel);
  void Do() override;
  void Undo() override;

 private:
  void ResetSearchHidden(SelectionObject& part);
  void ResetOption(SelectionObject& part, Commands& alreadyReversed);
  bool IsResetableElsewhere(const SelectionObject& part) const;

  Ref<SelectionCategory> selectionCategory_;
  int onlyForVisibilityLevel_;
  bool originalresetableState_;
  SelectionObjects resetableList_, searchHiddenList_;  // when it was made
  SelectionObjects removeOnlyList_, searchHiddenListUsed_,
      activatedList_;  // what the last Do changed
  CommandList commandList_;
};

// Shows one part that was searched for, and keeps the others hidden that would come with it. What
// shows its object is another command of the same list.
class SearchedPartCommand : public ICommand {
 public:
  void Do() final;
  void Undo() final;

 protected:
  SearchedPartCommand(SelectionCategory* selectionCategory,
                      SelectionObject* searchedSelectionObject);
  void HideIf(const std::function<bool(const SelectionObject& part)>& comesWithIt);
  virtual void Switch(bool on) = 0;

  Ref<SelectionCategory> selectionCategory_;
  Ref<SelectionObject> searchedSelectionObject_;
  SelectionObjects searchHiddenSelectionObject_;

 private:
  SelectionObjects originalSearchHiddenSelectionObject_;
  bool originalresetableState_;
};

class SetSearchedSelectionCategoryTagCommand : public SearchedPartCommand {
 public:
  SetSearchedSelectionCategoryTagCommand(SelectionCategory* selectionCategory, std::string tagToSet,
                                         SelectionObject* searchedSelectionObject);

 private:
  void Switch(bool on) override;
  std::string tagToSet_;
};

class SetSearchedSelectionCategoryVisibilityLevelCommand : public SearchedPartCommand {
 public:
  SetSearchedSelectionCategoryVisibilityLevelCommand(SelectionCategory* selectionCategory,
                                                     int levelToSet,
                                                     SelectionObject* searchedSelectionObject);

 private:
  void Switch(bool on) override;
  int levelToSet_, levelToReset_;
};
