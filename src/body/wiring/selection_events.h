#pragma once
#include "body/selection/selection_commands.h"
#include "kit/core/event_kit.h"
#include "kit/values/value_assets.h"

// What scene data does with the selection: events, questions and actions.

class SelectionEvent : public MonoEvent {
 public:
  SelectionManager* Source() const { return SelectionManager::Instance(); }
};
using OnEachSelectionEvent = ForwardedEvent<SelectionEvent, &SelectionManager::OnEachSelection>;
using OnEachDeselectionEvent = ForwardedEvent<SelectionEvent, &SelectionManager::OnEachDeselection>;
using OnTotalDeselectionEvent =
    ForwardedEvent<SelectionEvent, &SelectionManager::OnTotalDeselection>;
using OnPersistantSelectionOptionChangeEvent =
    ForwardedEvent<SelectionEvent, &SelectionManager::OnSetPersistantSelectionOption>;
using OnEnterIsolationMode =
    ForwardedEvent<SelectionEvent, &SelectionManager::OnEnterIsolationMode>;
using OnExitIsolationMode = ForwardedEvent<SelectionEvent, &SelectionManager::OnExitIsolationMode>;

// Tells of one option alone.
template <auto SourceEvent>
class OptionEvent : public SelectionEvent {
 public:
  FIELDS(SelectionEvent, selectionOption)
  std::string selectionOption;

 protected:
  void SubscribeToEvents() override {
    if (Source()) Hear<&OptionEvent::Check>(std::invoke(SourceEvent, *Source()));
  }

 private:
  void Check(const std::string& option) {
    if (option == selectionOption) NotifyNow();
  }
};
using OnSetSelectionOptionEvent = OptionEvent<&SelectionManager::OnSetSelectionOption>;
using OnUnsetSelectionOptionEvent = OptionEvent<&SelectionManager::OnUnsetSelectionOption>;

enum class SelectionConditionType { HasSelection = 0, NoSelection };
ENUMERATORS(SelectionConditionType, "HasSelection", "NoSelection");
class IfGotSelectionConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, conditionType)
  SelectionConditionType conditionType = SelectionConditionType::HasSelection;
  bool GetConditionalState() override {
    return SelectionManager::Get().GotSelection() ==
           (conditionType == SelectionConditionType::HasSelection);
  }
};

// True when the selection is another one than at the last true answer.
class NotSameSelectionObject_Conditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, resetOnDisable)
  bool resetOnDisable = false;
  bool GetConditionalState() override {
    const Ref selected(SelectionManager::Get().GetSingleSelection());
    const auto last = std::exchange(last_, selected);
    return !last || last != selected;
  }
  void OnDisable() override {
    if (resetOnDisable) last_ = nullptr;
  }

 private:
  Ref<SelectionObject> last_;
};

class IfSelectionObjectListHasActiveCommand_Conditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, selectionObjectList)
  Kept<IGetableValueContainer<SelectionObjects>> selectionObjectList;
  bool GetConditionalState() override;
};

// Questions about the part that options act on: the isolated one, or else the selected one.
class OptionConditional : public MonoConditional {
 protected:
  static bool IsActive(const std::string& option) {
    const SelectionObject* part = SelectionManager::Get().GetOptionTarget();
    return part && part->currentActiveSelectionOption == option;
  }
};
class IfSelectionOptionSet : public OptionConditional {
 public:
  FIELDS(OptionConditional, category)
  std::string category;
  bool GetConditionalState() override { return IsActive(category); }
};
class ConditionalIfActiveSelectionOptionIs : public OptionConditional {
 public:
  FIELDS(OptionConditional, selectionOptionToCheck)
  std::string selectionOptionToCheck;
  bool GetConditionalState() override { return IsActive(selectionOptionToCheck); }
};
class ConditionalIfActivePersistantSelectionOptionIs : public MonoConditional {
 public:
  FIELDS(MonoConditional, selectionOptionToCheck)
  std::string selectionOptionToCheck;
  bool GetConditionalState() override {
    return SelectionManager::Get().persistantSelectionOption == selectionOptionToCheck;
  }
};
class ConditionalIfAnyActivePersistantSelectionOption : public MonoConditional {
 public:
  bool GetConditionalState() override {
    return !SelectionManager::Get().persistantSelectionOption.empty();
  }
};
class ConditionalOnIsolationModeActive : public MonoConditional {
 public:
  bool GetConditionalState() override { return SelectionManager::Get().isolationModeActive; }
};
class IfSelectionOptionExists : public MonoConditional {
 public:
  FIELDS(MonoConditional, selectionOptionCategory)
  std::string selectionOptionCategory;
  bool GetConditionalState() override;
};
class ConditionalIfSelectionObjectHidden : public MonoConditional {
 public:
  bool GetConditionalState() override {
    const SelectionObject* part = SelectionManager::Get().GetSingleSelection();
    return part && part->isHidden;
  }
};

class ClearPreviousSelectionsList : public MonoEventListener {
 public:
  void OnEventTriggered() override { SelectionManager::Get().ClearDeselectionList(); }
};
class DisableSelectionChanges : public MonoEventListener {
 public:
  void OnEventTriggered() override { SelectionManager::Get().disableSelectionChanges = true; }
};
class EnableSelectionChanges : public MonoEventListener {
 public:
  void OnEventTriggered() override { SelectionManager::Get().disableSelectionChanges = false; }
};
class SelectSelectionObjectWithEvent : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, selectionObject)
  Ref<SelectionObject> selectionObject;
  void OnEventTriggered() override {
    if (selectionObject) selectionObject->Select(false);
  }
};
class SetDeselectCurrentSelection : public SetterListener {
 public:
  OPERATIONS(SetterListener, Set)
  void Set() override;
};
class SetAutoLocateCurrentSelected : public Component, public virtual IUISetter {
 public:
  FIELDS(Component, speed, zoomOut)
  OPERATIONS(Component, Set)
  FloatValue speed{1};  // seconds
  bool zoomOut = false;
  void Set() override;
};

// Setting an option on one part, for the present one or for all that come next.
class SetSelectionOption : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, selectionOptionToSet)
  std::string selectionOptionToSet;
  void OnEventTriggered() override { Set(); }
  void Set();

 private:
  Ref<SelectionObject> selectionObject_;  // the last one, which it goes on with
};
class ExitSelectionOption : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, selectionOptionToExit)
  std::string selectionOptionToExit;  // empty: any
  void OnEventTriggered() override { Exit(); }
  void Exit();
};
class SetPersistantSelectionOption : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, selectionOptionToSet)
  std::string selectionOptionToSet;
  void OnEventTriggered() override { Set(); }
  void Set();

 private:
  Ref<SelectionObject> selectionObject_;
};
class ExitPersistantSelectionOption : public MonoEventListener {
 public:
  void OnEventTriggered() override { ExitSelectionModeNow(); }
  void ExitSelectionModeNow();
};
