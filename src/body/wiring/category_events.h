/*
 * Lets scene components hear, read and change selection categories. Three templates find the
 * category: through a reference, through the active entry of a list, or through a reference with
 * an assigned category to fall back on. They are laid over an event, conditional, listener or
 * plain component, so that one lookup serves many classes. Events pass a category's changes on to
 * listeners, conditionals and getters read its state when asked, and setters change it.
 * OfReference and OfList look it up at each call, while OfCategory holds on to what it found.
 */
#pragma once
#include "body/selection/category_commands.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "kit/core/event_kit.h"

// What scene data does with categories. A component names its category by the reference of a
// control, by the one of a list whose options are open, or directly.

// A reference's category, if it names one, or else the one that is assigned.
SelectionCategory* FindCategory(const Ref<SelectionCategoryReference>& reference,
                                const Ref<SelectionCategory>& assigned = {});

// Families differ only in their bases; each member adds its own line below.
template <class Base>
class OfReference : public Base {
 public:
  FIELDS(Base, selectionCategoryReference)
  Ref<SelectionCategoryReference> selectionCategoryReference;
  // Null if there is no reference or it names no category, so callers test it before use. A
  // reference that is changed later is followed at the next call.
  SelectionCategory* Source() const { return FindCategory(selectionCategoryReference); }
};
template <class Base>
class OfList : public Base {
 public:
  FIELDS(Base, selectionCategorySelectionList)
  Ref<SelectionCategoryReferenceList> selectionCategorySelectionList;
  // The source here is the list itself, not a category, so events can subscribe to what the list
  // reports for its members.
  SelectionCategoryReferenceList* Source() const { return selectionCategorySelectionList.Get(); }
  // Follows the list: the result changes with its active entry, and is null without a list or an
  // active category. Don't keep it between calls.
  SelectionCategory* CurrentCategory() const {
    return Source() ? FindCategory(Source()->GetCurrentActive()) : nullptr;
  }
};
// The first answer is kept.
template <class Base>
class OfCategory : public Base {
 public:
  FIELDS(Base, selectionCategory, selectionCategoryReference)
  Ref<SelectionCategory> selectionCategory;
  // Comes before selectionCategory, which counts only if this is empty or names no category.
  Ref<SelectionCategoryReference> selectionCategoryReference;

 protected:
  // Only a category that was found is kept. Until then each call searches again and logs the error
  // again. Once one is found, changing the two fields above has no effect while it is held.
  SelectionCategory* Category() {
    if (selectionCategoryToUse_) return selectionCategoryToUse_.Get();
    selectionCategoryToUse_ = FindCategory(selectionCategoryReference, selectionCategory);
    if (!selectionCategoryToUse_) Log::Error("no sel cat found");
    return selectionCategoryToUse_.Get();
  }

 private:
  Ref<SelectionCategory> selectionCategoryToUse_;
};

using OnBecameResetable =
    ForwardedEvent<OfReference<MonoEvent>, &SelectionCategory::OnBecameResetable>;
using OnBecameUnResetable =
    ForwardedEvent<OfReference<MonoEvent>, &SelectionCategory::OnBecameUnResetable>;
using OnColorizationActivated =
    ForwardedEvent<OfReference<MonoEvent>, &SelectionCategory::OnColorizationActivated>;
using OnColorizationDeactivated =
    ForwardedEvent<OfReference<MonoEvent>, &SelectionCategory::OnColorizationDeactivated>;
using OnVisibilityLayerUp =
    ForwardedEvent<OfReference<MonoEvent>, &SelectionCategory::OnVisibilityLayerUp>;
using OnVisibilityLayerDown =
    ForwardedEvent<OfReference<MonoEvent>, &SelectionCategory::OnVisibilityLayerDown>;

using CategoryList = SelectionCategoryReferenceList;
using OnAnyLayerUpSelectionCategorySelectionList =
    ForwardedEvent<OfList<MonoEvent>, &CategoryList::OnAnyLayerUp>;
using OnAnyLayerDownSelectionCategorySelectionList =
    ForwardedEvent<OfList<MonoEvent>, &CategoryList::OnAnyLayerDown>;
using OnAnyOptionsPanelOpenSelectionCategorySelectionList =
    ForwardedEvent<OfList<MonoEvent>, &CategoryList::OnAnytimeOptionsOpen>;
using OnAnyColorizationChangesSelectionCategorySelectionList =
    ForwardedEvent<OfList<MonoEvent>, &CategoryList::OnAnytimeColorizationChanges>;

// Of all categories together.
template <auto& SharedEvent>
class SharedEventOfAll : public MonoEvent {
 protected:
  // The event is shared by all categories and given as a template argument, so this needs no
  // category and has no field for one.
  void SubscribeToEvents() override { Hear(SharedEvent); }
};
using OnAnySelectionCategoryLayerUp = SharedEventOfAll<SelectionCategory::OnAnyVisibilityLevelUp>;
using OnAnySelectionCategoryLayerDown =
    SharedEventOfAll<SelectionCategory::OnAnyVisibilityLevelDown>;

// The two flags are independent: with both set it notifies for showing and for hiding, and with
// neither it stays silent.
class OnShowHideOptionsSelectionCategory : public OfReference<MonoEvent> {
 public:
  FIELDS(OfReference, onShown, onHidden)
  bool onShown = false, onHidden = false;

 protected:
  void SubscribeToEvents() override;

 private:
  void Check(bool state) {
    if (state ? onShown : onHidden) NotifyNow();
  }
};

// What both tag events share. A derived class subscribes to the category's signal and passes the
// tag to Check, and after the base's OnEnable it calls CheckAtEnable with the state that it stands
// for.
class TagEvent : public OfCategory<MonoEvent> {
 public:
  // With runOnEnable the notification goes out during enabling, so the listeners have to be ready
  // before this component is.
  static constexpr int order = afterListeners;
  FIELDS(OfCategory, runOnEnable, tagToCheck, allTags)
  bool runOnEnable = false;
  // Compared exactly, including case. If it is empty, the check at enabling leaves it out.
  std::string tagToCheck;
  bool allTags = false;

 protected:
  // Notifies once for a change, even if allTags is set and the tag matches too. The check at
  // enabling can notify twice in that case.
  void Check(const std::string& tag) {
    if (allTags || tag == tagToCheck) NotifyNow();
  }
  // Once for its tag and once for all, as far as they are on, or off.
  void CheckAtEnable(bool areActive);
};
class OnSelectionCategoryTagActivated : public TagEvent {
 public:
  void OnEnable() override;

 protected:
  void SubscribeToEvents() override;

 private:
  void CheckActivated(const std::string& tag);
};
class OnSelectionCategoryTagDeActivated : public TagEvent {
 public:
  void OnEnable() override;

 protected:
  void SubscribeToEvents() override;

 private:
  void CheckDeActivated(const std::string& tag) { Check(tag); }
};

enum class SelectionCategoryVisibilityChangeType { always = 0, ifActive, ifInActive };
// The names stand in the order of the values, and have to be kept in step with them.
ENUMERATORS(SelectionCategoryVisibilityChangeType, "always", "ifActive", "ifInActive");
// Checks again at each visibility change of its category and whenever a game state has been
// loaded. With runOnEnable it also checks at enabling.
class OnSelectionCategoryVisibilityChanges : public OfCategory<MonoEvent> {
 public:
  static constexpr int order = afterListeners;
  FIELDS(OfCategory, runOnEnable, selectionCategoryVisibilityChangeType)
  bool runOnEnable = false;
  // With always, no category is needed to notify. The other two types stay silent without one.
  SelectionCategoryVisibilityChangeType selectionCategoryVisibilityChangeType =
      SelectionCategoryVisibilityChangeType::always;

  void OnEnable() override;

 protected:
  void SubscribeToEvents() override;

 private:
  void Check();
};

// Asks the manager for its categories, so there is nothing to set in the scene.
class ifAllSelectionCategoriesAtBottomLayer : public MonoConditional {
 public:
  bool GetConditionalState() override;
};
// True as soon as one of the references has a category with open options. Empty references are
// passed over, and an empty list gives false.
class ifAnySelectionCategorySelectionShowOptionsON : public MonoConditional {
 public:
  FIELDS(MonoConditional, selectionCategorySelections)
  std::vector<Ref<SelectionCategoryReference>> selectionCategorySelections;
  bool GetConditionalState() override;
};

enum class VisiblityLayerState { BottomLayerActive = 0, TopLayerActive };
ENUMERATORS(VisiblityLayerState, "BottomLayerActive", "TopLayerActive");
class CurrentVisibilityLayerConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, selectionCategorySelection, visibiltyLayerState)
  Ref<SelectionCategoryReference> selectionCategorySelection;
  VisiblityLayerState visibiltyLayerState = VisiblityLayerState::BottomLayerActive;
  bool GetConditionalState() override;
};
class ifAtMaxVisibilityLayerNumberConditional : public OfReference<MonoConditional> {
 public:
  // How many layers below the top to test for. With 4 levels, offset 0 is true on layer 4 and
  // offset 1 on layer 3 only, since the numbers must be equal.
  FIELDS(OfReference, offset)
  int offset = 0;
  bool GetConditionalState() override {
    return Source() &&
           Source()->currentVisibilityLayerActive + offset == Source()->nrOfVisibilityLevels;
  }
};
class ifVisibilityLayerNumberConditional : public OfReference<MonoConditional> {
 public:
  // Must match exactly: 2 is true on layer 2 but not on layer 3. The default 0 asks for the state
  // in which no layer is on.
  FIELDS(OfReference, ifCurrentVisibilityLayerActive)
  int ifCurrentVisibilityLayerActive = 0;
  bool GetConditionalState() override {
    return Source() && Source()->currentVisibilityLayerActive == ifCurrentVisibilityLayerActive;
  }
};
class IfSelectionCategoryIsColorizedConditional : public OfReference<MonoConditional> {
 public:
  bool GetConditionalState() override { return Source() && Source()->colorized; }
};
class IfSelectionCategoryIsResetableConditional : public OfReference<MonoConditional> {
 public:
  // Asks the category itself, the same test that SetVisibilityLayer makes before it adds a reset.
  bool GetConditionalState() override { return Source() && Source()->IsResetable(); }
};
class IfCurrentActiveSelectionCategoryFromListIsColorized : public OfList<MonoConditional> {
 public:
  bool GetConditionalState() override { return CurrentCategory() && CurrentCategory()->colorized; }
};

class GetSelectionCategory : public Component, public virtual IGetableValue<SelectionCategory*> {
 public:
  FIELDS(Component, selectionCategory)
  Ref<SelectionCategory> selectionCategory;
  // Gives the assigned category as it is, or null if none is assigned.
  SelectionCategory* GetValue() override { return selectionCategory.Get(); }
};
// Gives the reference rather than its category, for users that want to resolve it themselves. It
// is null without a list.
class GetSelectionCategorySelectionFromSelectionCategorySelectionList
    : public OfList<Component>,
      public virtual IGetableValue<SelectionCategoryReference*> {
 public:
  SelectionCategoryReference* GetValue() override {
    return Source() ? Source()->GetCurrentActive() : nullptr;
  }
};

using GetableText = IGetableValue<std::string>;
class GetSelectionCategoryShortNameFromCategorySelection : public OfReference<Component>,
                                                           public virtual GetableText {
 public:
  // Without a category the text is empty, so a label can be filled before one is set.
  std::string GetValue() override { return Source() ? Source()->shortName.Value() : ""; }
};
// Takes its category from a reference, like the getter for the short name above.
class GetSelectionCategoryLongNameFromSelectionCategory : public OfReference<Component>,
                                                          public virtual GetableText {
 public:
  std::string GetValue() override { return Source() ? Source()->longName.Value() : ""; }
};
// The name changes with the list's active entry, as the entry is looked up at each call.
class GetSelectionCategoryShortNameFromSelectionCategorySelectionList : public OfList<Component>,
                                                                        public virtual GetableText {
 public:
  std::string GetValue() override {
    return CurrentCategory() ? CurrentCategory()->shortName.Value() : "";
  }
};

// "Layer 3", or that none is on.
template <class Base>
class LayerText : public Base, public virtual GetableText {
 public:
  FIELDS(Base, inactiveString, layerString)
  LocalizeableStringValue inactiveString, layerString;

 protected:
  std::string TextFor(const SelectionCategory* category) const {
    if (!category) return "";
    const int layer = category->currentVisibilityLayerActive;
    // Layer 0 is the state with no layer on and has its own text. From 1 upwards the number
    // follows the layer text after a space.
    return layer == 0 ? inactiveString.Value() : layerString.Value() + " " + std::to_string(layer);
  }
};
class GetLayerStringFromSelectionCategorySelection : public LayerText<OfReference<Component>> {
 public:
  std::string GetValue() override { return TextFor(Source()); }
};
class GetLayerStringFromSelectionCategorySelectionList : public LayerText<OfList<Component>> {
 public:
  std::string GetValue() override { return TextFor(CurrentCategory()); }
};
// Gives the bare number, so layer 0 reads "0" here, where the LayerText classes give their
// inactive text.
class GetableStringCurrentVisibilityLayer : public Component, public virtual GetableText {
 public:
  FIELDS(Component, selectionCategorySelection)
  Ref<SelectionCategoryReference> selectionCategorySelection;
  std::string GetValue() override {
    const SelectionCategory* category = FindCategory(selectionCategorySelection);
    return category ? std::to_string(category->currentVisibilityLayerActive) : "";
  }
};

// Goes through the layers of a category. What was hidden or faded there is reset first.
enum class LevelOptions { up = 0, down, topMost, bottomMost };
// Set() picks the name for its log line by the value, so the order has to match: down is 1 and
// finds the second name.
ENUMERATORS(LevelOptions, "up", "down", "topMost", "bottomMost");
class SetVisibilityLayer : public MonoEventListenerSet {
 public:
  // The first field has the same name as its type and hides it within this class, which is why its
  // declaration says "class" before the type.
  FIELDS(MonoEventListenerSet, SelectionCategoryReference, levelOption)
  Ref<class SelectionCategoryReference> SelectionCategoryReference;
  LevelOptions levelOption = LevelOptions::up;
  void Set() override;
};
// Each trigger turns the colours to the opposite of what the category shows at that moment.
class SetSelectionCategoryColorization : public OfReference<MonoEventListenerSet> {
 public:
  void Set() override;
};
// Resets the objects on all levels, without asking first whether the category is resetable, and
// leaves the layer as it is.
class ResetSelectionObjectListState : public OfReference<MonoEventListenerSet> {
 public:
  void Set() override;
};
class SetSelectionCategorySelectionShowOptionsState : public OfReference<MonoEventListener> {
 public:
  // The state is fixed, not switched, so opening and closing the options takes two components with
  // different values. It is set on the category directly, not by a command.
  FIELDS(OfReference, stateToSet)
  bool stateToSet = false;
  void OnEventTriggered() override {
    if (Source()) Source()->SetShowCategoryOptionsState(stateToSet);
  }
};

class SetIconFromSelectionCategory : public OfCategory<MonoEventListenerSet> {
 public:
  FIELDS(OfCategory, image)
  OwnRef<Image> image;
  void Set() override;
};
class SetSelectionCategoryName : public OfCategory<Component> {
 public:
  // The labels are filled when SetOnEvent notifies, not at creation. Either label may be left
  // empty to fill just the other.
  FIELDS(OfCategory, SetOnEvent, shortNameLabel, longNameLabel)
  Ref<MonoEvent> SetOnEvent;
  Ref<Label> shortNameLabel, longNameLabel;
  void OnCreate() override;
  void SetLabel();
};

// Shows and hides the parts of a category that carry a tag. It can't be undone.
class SetAssociatedSelectionObjectsWithTag : public OfCategory<Component> {
 public:
  // Each of the three events is optional. The same actions are also offered as operations, so they
  // can be used without an event.
  FIELDS(OfCategory, SwitchActiveDeactiveEvent, SetActiveEvent, SetDeactiveEvent, withTag)
  OPERATIONS(OfCategory, Switch, Activate, Deactivate)
  Ref<MonoEvent> SwitchActiveDeactiveEvent, SetActiveEvent, SetDeactiveEvent;
  std::string withTag;

  void OnEnable() override;
  void Switch();
  void Activate() { SetState(true); }
  void Deactivate() { SetState(false); }

 private:
  void SetState(bool state);
};
