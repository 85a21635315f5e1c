/*
 * Bodies of the components that tie scene data to selection categories. Events subscribe to a
 * category in SubscribeToEvents and call NotifyNow once their own filter passes; some also check
 * at enabling, to catch a state that was reached earlier. Conditionals read the category's state
 * when asked. The setters for layers, colour and object states build commands and hand them to
 * RunCommand, while tag switching and the icon and name setters act directly.
 */
#include "body/wiring/category_events.h"

#include <algorithm>

#include "engine/scene/scene_object.h"

// A reference that is set but names no category falls through to the assigned one, so null comes
// back only when neither gives a category.
SelectionCategory* FindCategory(const Ref<SelectionCategoryReference>& reference,
                                const Ref<SelectionCategory>& assigned) {
  return reference && reference->selectionCategory ? reference->selectionCategory.Get()
                                                   : assigned.Get();
}

void OnShowHideOptionsSelectionCategory::SubscribeToEvents() {
  if (!Source()) return;
  Hear<&OnShowHideOptionsSelectionCategory::Check>(Source()->OnShowCategoryOptionStateChange);
}

// Catches up with tags that changed before this was enabled. With "a" as the tag to check and "a"
// active, the call with true notifies and the call with false doesn't. For allTags, true asks for
// at least one active tag and false for none.
void TagEvent::CheckAtEnable(bool areActive) {
  if (!runOnEnable || !Category()) return;
  // The copy keeps the second test on the tags as they were at enabling, even if a listener of the
  // first notification changes them.
  const auto tags = Category()->currentTagsActive;
  if (!tagToCheck.empty() && (std::ranges::count(tags, tagToCheck) > 0) == areActive) NotifyNow();
  if (allTags && tags.empty() != areActive) NotifyNow();
}
void OnSelectionCategoryTagActivated::SubscribeToEvents() {
  using Self = OnSelectionCategoryTagActivated;
  if (Category()) Hear<&Self::CheckActivated>(Category()->OnTagActivated);
}
void OnSelectionCategoryTagActivated::CheckActivated(const std::string& tag) {
  Log::Info("tag acticvaed mono event: " + tag);
  Check(tag);
}
void OnSelectionCategoryTagActivated::OnEnable() {
  TagEvent::OnEnable();
  CheckAtEnable(true);
}
void OnSelectionCategoryTagDeActivated::SubscribeToEvents() {
  using Self = OnSelectionCategoryTagDeActivated;
  if (Category()) Hear<&Self::CheckDeActivated>(Category()->OnTagDeActivated);
}
void OnSelectionCategoryTagDeActivated::OnEnable() {
  TagEvent::OnEnable();
  CheckAtEnable(false);
}

void OnSelectionCategoryVisibilityChanges::SubscribeToEvents() {
  using Self = OnSelectionCategoryVisibilityChanges;
  if (Category()) Hear<&Self::Check>(Category()->OnVisibilityChanges);
  // Heard even without a category, since a component of type always notifies then too.
  Hear<&Self::Check>(OnGameStateLoaded);
}
void OnSelectionCategoryVisibilityChanges::OnEnable() {
  OfCategory::OnEnable();
  if (runOnEnable) Check();
}
void OnSelectionCategoryVisibilityChanges::Check() {
  using enum SelectionCategoryVisibilityChangeType;
  const auto type = selectionCategoryVisibilityChangeType;
  // For ifActive the comparison needs an active object, for ifInActive it needs that there is
  // none. Type always is decided before the category is looked up.
  const bool fits = type == always || (Category() && Category()->IsAnyAssociatedSelObjActivated() ==
                                                         (type == ifActive));
  if (fits) NotifyNow();
}

bool ifAllSelectionCategoriesAtBottomLayer::GetConditionalState() {
  const auto* manager = SelectionCategoryManager::Instance();
  // Without a manager, or with an empty list, the answer is true, and empty entries count as being
  // at the bottom.
  return !manager || std::ranges::all_of(manager->selectionCategories, [](const auto& category) {
    return !category || category->currentVisibilityLayerActive <= 0;
  });
}
bool ifAnySelectionCategorySelectionShowOptionsON::GetConditionalState() {
  return std::ranges::any_of(selectionCategorySelections, [](const auto& reference) {
    const SelectionCategory* category = FindCategory(reference);
    return category && category->showingCategoryOptions;
  });
}
// Without a category both states give false, so a false answer for the top doesn't mean the
// bottom.
bool CurrentVisibilityLayerConditional::GetConditionalState() {
  const SelectionCategory* category = FindCategory(selectionCategorySelection);
  if (!category) return false;
  const int layer = category->currentVisibilityLayerActive;
  switch (visibiltyLayerState) {
    case VisiblityLayerState::BottomLayerActive:
      return layer == 0;
    case VisiblityLayerState::TopLayerActive:
      // Layers count from 0, so with 3 levels the top is layer 3, not 2.
      return layer == category->nrOfVisibilityLevels;
  }
  return false;
}

void SetVisibilityLayer::Set() {
  SelectionCategory* const category = FindCategory(SelectionCategoryReference);
  if (!category) return Log::Error("no sel cat found");
  const int layer = category->currentVisibilityLayerActive, top = category->nrOfVisibilityLevels;
  Log::Info("set visibility layer: " +
            std::string(enumerators<LevelOptions>[static_cast<size_t>(levelOption)]) +
            " | on: " + object->name);

  // The reset and the layer change go into one list, so that they run as a single command.
  const auto list = std::make_shared<CommandList>();
  // Adds a reset only if there is something to reset, and tells whether it did. Only the step up
  // uses the answer.
  const auto reset = [&](int level) {
    if (!category->IsResetable()) return false;
    list->AddCommand(std::make_shared<ResetSelectionObjectStatesCommand>(category, level));
    return true;
  };
  // On the way to layer 0 a colorized category loses its colours first, as a command of its own in
  // the same list.
  const auto goTo = [&](int level) {
    if (level == 0 && category->colorized) {
      list->AddCommand(std::make_shared<SetSelectionCategoryColorizationCommand>(category, false));
    }
    list->AddCommand(std::make_shared<SetVisibilityLayerCommand>(category, level));
  };
  constexpr int all = ResetSelectionObjectStatesCommand::allLevels;
  switch (levelOption) {
    case LevelOptions::down:
      // Only the layer being left is reset. On layer 0 this can be the only command.
      reset(layer);
      if (layer >= 1) goTo(layer - 1);
      break;
    case LevelOptions::bottomMost:
      reset(all);
      if (layer != 0) goTo(0);
      break;
    case LevelOptions::up:
      // A reset takes the place of the step, so the layer goes up only when nothing was to be
      // reset. With 3 levels, layer 2 goes to 3 and layer 3 stays.
      if (!reset(all) && layer + 1 <= top) goTo(layer + 1);
      break;
    case LevelOptions::topMost:
      reset(all);
      if (layer != top) goTo(top);
      break;
  }
  // With nothing to reset and no layer to go to, no command is run at all.
  if (!list->GetCommands().empty()) RunCommand(list, true);
}

void SetSelectionCategoryColorization::Set() {
  if (!Source()) return Log::Error("no sel cat found");
  RunCommand(
      std::make_shared<SetSelectionCategoryColorizationCommand>(Source(), !Source()->colorized),
      true);
}
void ResetSelectionObjectListState::Set() {
  if (!Source()) return Log::Error("no sel cat found");
  Log::Debug("reset selection objects");
  RunCommand(std::make_shared<ResetSelectionObjectStatesCommand>(
                 Source(), ResetSelectionObjectStatesCommand::allLevels),
             true);
}

void SetIconFromSelectionCategory::Set() {
  const SelectionCategory* category = Category();
  if (!category || !image) return;
  if (!category->icon) return Log::Info("no icon  found: " + category->name);
  image->SetSprite(Sprite::Of(*category->icon));
}

void SetSelectionCategoryName::OnCreate() {
  if (SetOnEvent) ListenForLife<&SetSelectionCategoryName::SetLabel>(SetOnEvent->Notify());
}
void SetSelectionCategoryName::SetLabel() {
  const SelectionCategory* category = Category();
  if (!category || !category->shortName) return Log::Info("missing name");
  if (shortNameLabel) shortNameLabel->SetText(category->shortName.Value());
  if (longNameLabel) longNameLabel->SetText(category->longName.Value());
}

void SetAssociatedSelectionObjectsWithTag::OnEnable() {
  using Self = SetAssociatedSelectionObjectsWithTag;
  if (SwitchActiveDeactiveEvent) {
    ListenWhileEnabled<&Self::Switch>(SwitchActiveDeactiveEvent->Notify());
  }
  if (SetActiveEvent) ListenWhileEnabled<&Self::Activate>(SetActiveEvent->Notify());
  if (SetDeactiveEvent) ListenWhileEnabled<&Self::Deactivate>(SetDeactiveEvent->Notify());
}
// Reads the category's tags instead of keeping a state here, so it follows changes made elsewhere:
// an active tag is found, and SetState(false) turns it off.
void SetAssociatedSelectionObjectsWithTag::Switch() {
  if (Category()) SetState(!std::ranges::count(Category()->currentTagsActive, withTag));
}
void SetAssociatedSelectionObjectsWithTag::SetState(bool state) {
  if (Category()) Category()->SetActiveStateTagBased(withTag, state);
}
