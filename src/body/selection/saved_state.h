/*
 * Defines the records that scene states are saved in and the interface through which commands hand
 * them out and take them back. Parts, categories and regions are named by string ids instead of
 * references, so they have to be looked up again on loading. Records of commands derive from State
 * and pass their type to its constructor, which lets a reader that holds only the base tell them
 * apart.
 */
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/render/renderers.h"
#include "kit/core/interfaces.h"
#include "utilities/data/record.h"

// What saved scene states keep of the body. The records' field names stand in the users' files.

// A saved scene state has been applied. Whoever restores it raises this.
inline Event<> OnGameStateLoaded;

enum class StateTypes {
  HideSelectionObjectsState = 0,
  AddSelectionObjectToSelectionCategoriesResetableListCommandState,
  FadeSelectionObjectsState
};

// The base of records whose class is stored with them; the type says which command they rebuild.
struct State {
  // StateTypes{} is zero, so a record that passes no type carries the value of
  // HideSelectionObjectsState.
  explicit State(StateTypes type = StateTypes{}) : stateType(type) {}
  virtual ~State() = default;
  StateTypes stateType;
  RECORD(State, stateType)
};
// A command that wraps an operation can forward both calls to it, as StoredPartsCommand does.
struct IState : virtual Interface {
  virtual std::shared_ptr<State> GetState() = 0;
  virtual void SetState(const State* state) = 0;
};

struct SelectionObjectState {
  std::string id;
  bool isSelected = false, isVisibilityLevelActive = false, isBodypartVisible = false;
  bool isHidden = false, isFaded = false, isColorized = false, isSearchedHidden = false;
  std::string currentActiveSelectionOption;
  // Held through the base class, since the records of one option can be of different classes;
  // stateType and the virtual destructor make this workable.
  std::vector<std::shared_ptr<State>> currentActiveSelectionOptionCommandState;
  ShadowCasting shadowCastingMode = ShadowCasting::Off;
  std::string currentMaterial;
  bool currentActiveSelfState = false, currentActiveColliderState = false;
  RECORD(SelectionObjectState, id, isSelected, isVisibilityLevelActive, isBodypartVisible, isHidden,
         isFaded, isColorized, isSearchedHidden, currentActiveSelectionOption,
         currentActiveSelectionOptionCommandState, shadowCastingMode, currentMaterial,
         currentActiveSelfState, currentActiveColliderState)
};

// Passes no type to its base, so stateType stays zero here and does not identify the class.
struct SelectionCategoryState : State {
  std::string id;
  int currentVisibilityLayerActive = 0;
  std::vector<std::string> currentTagsVisible;
  bool colorized = false;
  // SelectionCategory::SetState turns these ids back into parts through the selection manager.
  std::vector<std::string> resetableSelectionObjectsIDs, searchManuallyHiddenSelectionObjectsIDs;
  RECORD(SelectionCategoryState, stateType, id, currentVisibilityLayerActive, currentTagsVisible,
         colorized, resetableSelectionObjectsIDs, searchManuallyHiddenSelectionObjectsIDs)
};

struct BodypartCategoryState {
  std::string id;
  bool activated = true;
  RECORD(BodypartCategoryState, id, activated)
};

struct AddSelectionObjectToSelectionCategoriesResetableListCommandState : State {
  AddSelectionObjectToSelectionCategoriesResetableListCommandState()
      : State(StateTypes::AddSelectionObjectToSelectionCategoriesResetableListCommandState) {}
  std::vector<std::string> selectionCategoryIdentifiers;
  std::string selectionObjectIdentifier;
  RECORD(AddSelectionObjectToSelectionCategoriesResetableListCommandState, stateType,
         selectionCategoryIdentifiers, selectionObjectIdentifier)
};

struct HideSelectionObjectsState : State {
  HideSelectionObjectsState() : State(StateTypes::HideSelectionObjectsState) {}
  std::vector<std::string> selectionObjectIdentifiers;
  RECORD(HideSelectionObjectsState, stateType, selectionObjectIdentifiers)
};

struct FadeSelectionObjectsCommandState : State {
  // The enumerator lacks the word Command that the class name has; the two still belong together.
  FadeSelectionObjectsCommandState() : State(StateTypes::FadeSelectionObjectsState) {}
  std::vector<std::string> selectionObjectIdentifiers, selectionObjectIdentifiersShadowOn;
  // The underscore is part of the stored field name, so renaming the member would change the saved
  // format.
  bool _keepSelectable = false;
  RECORD(FadeSelectionObjectsCommandState, stateType, selectionObjectIdentifiers,
         selectionObjectIdentifiersShadowOn, _keepSelectable)
};
