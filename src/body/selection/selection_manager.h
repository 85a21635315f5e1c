#pragma once
#include <map>
#include <string>

#include "body/selection/selection_object.h"
#include "kit/core/held_flag.h"
#include "kit/core/singleton_asset.h"
#include "localization/type_localizers.h"

// Knows all selectable parts of the loaded scene, and which are selected.
class SelectionManager : public SingletonAsset<SelectionManager>, public virtual IUIResetter {
 public:
  FIELDS(SingletonAsset<SelectionManager>, dontAddCommandsDuringIsolationMode,
         CouldNotFindAssoiatedSelobj)

  SelectionObjects currentSelection;   // the last one is the single selection
  SelectionObjects previousSelection;  // before the latest deselection; gone with a new selection
  bool isolationModeActive = false;
  Ref<SelectionObject> isolatedSelection;
  bool dontAddCommandsDuringIsolationMode = true;
  std::string currentActiveBodyPart = "all";
  HeldFlag disableSelectionChanges{false};
  std::string persistantSelectionOption;                // every newly selected part takes it
  LocalizeableStringValue CouldNotFindAssoiatedSelobj;  // told after a search in vain
  bool selectDeselect = false;  // one selection is being exchanged for another

  Event<> OnStartNewSelectionFromNoSelection, OnEachSelection;
  Event<> OnEachDeselection, OnTotalDeselection;
  Event<const std::string&> OnSetSelectionOption, OnUnsetSelectionOption;
  Event<> OnPersistantSelectionOptionOn, OnPersistantSelectionOptionOff;
  Event<> OnSetPersistantSelectionOption;
  Event<> OnEnterIsolationMode, OnExitIsolationMode;

  SelectionObjects allSelectionObjects;  // in their order
  std::map<std::string, Ref<SelectionObject>> allSelectionObjectsDictionaryUniqieID;
  std::map<std::string, Ref<SelectionObject>> allSelectionObjectsDictionaryOriginalName;
  std::map<std::string, SelectionObjects> allSelectionObjectsDictionaryCompleteCleanName;

  Task<> Initialize() override;  // after the body has been loaded
  void DeInitialize() override;
  void ResetNow() override;
  void ClearDeselectionList() { previousSelection.clear(); }
  void ClearSelectionList() { currentSelection.clear(); }

  void Select(SelectionObject* selection);
  void Deselect(SelectionObject* selection);
  void Select(const SelectionObjects& list);
  void Deselect(SelectionObjects list);  // from the last to the first
  void SelectDeselect(const SelectionObjects& select, const SelectionObjects& deselect);
  void Select(const SelectionObjects& list, bool deselectCurrent);
  void Select(SelectionObject* selection, bool deselectCurrent);
  void DeselectCurrentSelection();
  bool GotSelection() const { return !currentSelection.empty(); }
  SelectionObject* GetSingleSelection() const;
  SelectionObjects GetSelection() const { return currentSelection; }
  // The part that options act on: the isolated one, or else the single selection.
  SelectionObject* GetOptionTarget() const;

  // Unknown ones are left out.
  SelectionObject* GetSelectionObjectFromIdentifier(const std::string& id) const;
  SelectionObjects GetSelectionObjectsFromIdentifiers(const std::vector<std::string>& ids) const;
  static std::vector<std::string> GetSelectionObjectIdentifiers(const SelectionObjects& parts);
  SelectionObjects GetSelectionObjectsFromCompleteCleanName(const std::string& cleanName) const;
  // Prioritized: one that is shown, then one on the side of the present selection.
  SelectionObject* GetSelectionObjectFromCompleteCleanName(const std::string& cleanName,
                                                           bool prioritized) const;
  SelectionObjects GetSelectionObjectsFromCompleteCleanName(const std::vector<std::string>& names,
                                                            bool prioritized) const;

  // An empty name takes the option away.
  void SetPersistantSelectionOption(const std::string& name);
  void SetSelectionOption(SelectionObject* part, const std::string& name);
  void EnterIsolationMode(SelectionObject* part);
  void ExitsolationMode();
  void SetColorizationState(SelectionCategory& category, bool state);

  // Show and hide parts without a change of their flags.
  static void SetVisibilityLayerQuiz(const SelectionCategory& category, int level);
  static void SetVisibilityTagQuiz(const SelectionCategory& category, const std::string& tag);

  // Brings a part into view and selects it, as one step. False, after telling the user, if there is
  // none of that name.
  bool SearchSelect(const std::string& completeCleanName, bool unhideEntireCategory);
  void SearchSelect(SelectionObject* part, bool unhideEntireCategory);

 private:
  void IndexParts();
};

// While one lives, the selection stays as it is.
struct SelectionLock {
  HeldFlag::Hold hold = SelectionManager::Get().disableSelectionChanges.HoldAt(true);
};
// For the moment in which whoever locked the selection changes it.
struct SelectionPermit {
  HeldFlag::Hold hold = SelectionManager::Get().disableSelectionChanges.HoldAt(false);
};
