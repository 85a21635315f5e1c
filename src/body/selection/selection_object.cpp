/*
 * Keeps the state of one selectable part and turns it into what the scene shows. A tap leads to
 * Select, which doesn't set isSelected itself but gathers commands and runs them as one list. The
 * level and tag setters end in Activate, which stores its flag and goes through ApplyVisibility,
 * so the other flags still have their say. GetState copies flags, active option and renderer
 * settings into a record, and SetToState puts them back directly. OnCreate has to come before the
 * first change of material, since it notes the one to return to.
 */
#include "body/selection/selection_object.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "body/camera/flight.h"
#include "body/selection/category_commands.h"
#include "body/selection/option_commands.h"
#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_commands.h"
#include "body/selection/selection_effects.h"
#include "body/selection/selection_manager.h"
#include "body/selection/selection_option.h"
#include "engine/core/errors.h"
#include "engine/scene/scene_object.h"
#include "kit/core/app_state.h"
#include "utilities/data/random.h"
#include "utilities/text/selection_names.h"

namespace {

// The list is a copy, so the part's own one doesn't grow. {B} with A gives {B, A}, while {A, B}
// stays as it is.
SelectionObjects WithAtEnd(SelectionObjects list, SelectionObject* part) {
  if (!std::ranges::count(list, Ref(part))) list.emplace_back(part);
  return list;
}

// Reads from the first digit up to the next character that isn't one, so "ST_36" gives 36. With no
// digit, or a number too large for an int, from_chars reports an error and there is no value.
std::optional<int> FirstNumber(const std::string& name) {
  const auto begin = std::ranges::find_if(name, [](char c) { return c >= '0' && c <= '9'; });
  int number = 0;
  const char* end = name.data() + name.size();
  const auto read = std::from_chars(name.data() + (begin - name.begin()), end, number);
  return read.ec == std::errc() ? std::optional(number) : std::nullopt;
}

// The command that left a state behind, ready to be undone.
Command Rebuild(const State& state) {
  // The command is made empty and then filled from the state. It isn't run here, as SetToState
  // sets the part's flags and looks itself.
  const auto restored = [&](auto command) -> Command {
    command->SetState(&state);
    return command;
  };
  // A state type without a case ends in null, so each kind of command that is to come back from a
  // stored state needs one here.
  switch (state.stateType) {
    case StateTypes::HideSelectionObjectsState:
      return restored(std::make_shared<HideSelectionObjectsCommand>());
    case StateTypes::FadeSelectionObjectsState:
      return restored(std::make_shared<FadeSelectionObjectsCommand>());
    case StateTypes::AddSelectionObjectToSelectionCategoriesResetableListCommandState:
      return restored(
          std::make_shared<AddSelectionObjectToSelectionCategoriesResetableListCommand>());
  }
  return nullptr;
}

}  // namespace

// isSelected and the other state flags aren't among these fields; GetState and SetToState carry
// them.
FIELDS_OF(SelectionObject, Component, uniqueID, completeCleanName, side, activateType,
          visibilityLevel, visibilityTag, selectionCategories, bodypartCategories, objRenderer,
          objCollider, objSceneObject, selectionEffects, selectionOptions, shareSelectionState,
          shareSelectionOptionState, selectionColor, selectionColorPropertyName, selectionMaterial,
          colorizedMaterial, fadeMaterial, originalMaterial, camNavigationData)

void SelectionObject::OnCreate() {
  // A material that was set beforehand wins over the renderer's.
  if (!originalMaterial && objRenderer) originalMaterial = objRenderer->SharedMaterial();
}

// Leaves the flags alone, so the next ApplyVisibility may turn this round again.
void SelectionObject::Show(bool visible) {
  object->SetActive(visible);
  if (objSceneObject) objSceneObject->SetActive(visible);
}

// The highlight goes on after SetMaterial, because it is a colour on the material the renderer
// then has. A null material, or one without the colour property, is set without it.
void SelectionObject::ShowMaterial(Material* material) {
  if (!objRenderer) return;
  objRenderer->SetMaterial(material);
  if (isSelected && material && material->Has(selectionColorPropertyName)) {
    objRenderer->OwnMaterial().SetColor(selectionColorPropertyName, selectionColor);
  }
}

void SelectionObject::SingleTabbed() { Select(true); }
void SelectionObject::MultiTabbed(int amount) {
  if (amount == 2) AutoLocate();
}

// Does nothing for a part that is already selected, during a quiz or while the manager blocks
// changes. The flight joins the same list as the selection, so both are run as one.
void SelectionObject::Select(bool autoLocate) {
  if (isSelected || appState.quizIsRunning || SelectionManager::Get().disableSelectionChanges) {
    return;
  }
  Log::Debug("*select [selectionObject]: " + object->name);
  const auto list = CommandsToSelect(*this);
  if (autoLocate && GotView()) {
    // The current view is read now, before the list runs and the camera moves away from it.
    list->AddCommand(std::make_shared<SetToCamNavigationDataCommand>(
        AutoLocate_Manager::GetCamNavigationDataForCurrentState(), camNavigationData, 1, false));
  }
  RunCommand(list, true);
}

// Calls FlyTo directly instead of running a command, unlike the flight in Select.
void SelectionObject::AutoLocate() {
  if (GotView()) FlyTo(camNavigationData, 1);
}

void SelectionObject::Activate(bool state) {
  isActivated = state;
  ApplyVisibility();
}
// With visibilityLevel 2, levels 1 and 2 show the part, while 3 and 0 don't. Parts that go by a
// tag ignore the call.
void SelectionObject::SetLevel(int level) {
  if (activateType == ActivateType::levelBased) Activate(level > 0 && visibilityLevel >= level);
}
// Another tag leaves the part as it is and doesn't switch it off.
void SelectionObject::SetTag(const std::string& tag, bool state) {
  if (activateType == ActivateType::tagBased && visibilityTag == tag) Activate(state);
}

// Skips empty references, so the main category is the first one that exists, or null.
SelectionCategory* SelectionObject::GetMainSelectionCategory() const {
  const auto first =
      std::ranges::find_if(selectionCategories, &Ref<SelectionCategory>::operator bool);
  return first == selectionCategories.end() ? nullptr : first->Get();
}
std::string SelectionObject::GetCategoryFolder() const {
  const SelectionCategory* category = GetMainSelectionCategory();
  return category ? category->name : "";
}

// Fading isn't considered here; SetToState checks it first.
Material* SelectionObject::GetBaseMaterial() const {
  return (isColorized ? colorizedMaterial : originalMaterial).Get();
}

SelectionObjects SelectionObject::GetSharedAndThisSelectionStateList() {
  return WithAtEnd(shareSelectionState, this);
}
SelectionObjects SelectionObject::GetSharedAndThisSelectionOptionStateList() {
  return WithAtEnd(shareSelectionOptionState, this);
}

SelectionObjectState SelectionObject::GetState() const {
  SelectionObjectState state{.id = uniqueID,
                             .isSelected = isSelected,
                             .isVisibilityLevelActive = isActivated,
                             .isBodypartVisible = isBodypartVisible,
                             .isHidden = isHidden,
                             .isFaded = isFaded,
                             .isColorized = isColorized,
                             .isSearchedHidden = isSearchedHidden,
                             .currentActiveSelectionOption = currentActiveSelectionOption,
                             .currentActiveSelfState = object->IsActiveSelf(),
                             .currentActiveColliderState = objCollider && objCollider->IsEnabled()};
  // An option's command is either a list or a single one; both are walked the same way. Lists are
  // opened one level deep, and commands that hold no state are passed over.
  if (!currentActiveSelectionOption.empty()) {
    const auto list = std::dynamic_pointer_cast<CommandList>(currentActiveSelectionOptionCommand);
    for (const auto& command :
         list ? list->GetCommands() : Commands{currentActiveSelectionOptionCommand}) {
      if (const auto withState = std::dynamic_pointer_cast<IState>(command)) {
        state.currentActiveSelectionOptionCommandState.push_back(withState->GetState());
      }
    }
  }
  if (objRenderer) {
    state.shadowCastingMode = objRenderer->shadowCasting;
    // Only the name is kept, for the record: SetToState picks the material by the flags.
    if (const Material* material = objRenderer->GetMaterial()) {
      state.currentMaterial = material->name;
    }
  }
  return state;
}

// The id in the state isn't compared, so the caller has to pair state and part. A null state is
// logged and changes nothing.
void SelectionObject::SetToState(const SelectionObjectState* state) {
  if (!state) return Log::Error("try to set null state, on: " + object->name);
  isSelected = state->isSelected;
  isActivated = state->isVisibilityLevelActive;
  isBodypartVisible = state->isBodypartVisible;
  isHidden = state->isHidden;
  isFaded = state->isFaded;
  isColorized = state->isColorized;
  isSearchedHidden = state->isSearchedHidden;
  currentActiveSelectionOption = state->currentActiveSelectionOption;

  const auto commands = std::make_shared<CommandList>();
  for (const auto& commandState : state->currentActiveSelectionOptionCommandState) {
    if (commandState) commands->AddCommand(Rebuild(*commandState));
  }
  // Without stored commands this is null, not an empty list, as in a part with no option.
  currentActiveSelectionOptionCommand = commands->GetCommands().empty() ? nullptr : commands;

  // Takes the stored visibility as it was instead of working it out from the flags.
  Show(state->currentActiveSelfState);
  if (objCollider) objCollider->SetEnabled(state->currentActiveColliderState);
  if (objRenderer) {
    objRenderer->shadowCasting = state->shadowCastingMode;
    // Relies on isFaded and isColorized being set above, as GetBaseMaterial reads the latter.
    // Fading goes before colour.
    objRenderer->SetMaterial(isFaded ? fadeMaterial.Get() : GetBaseMaterial());
  }
}

void SelectionObject::SetToDefaultState() {
  isSelected = isActivated = isHidden = isFaded = isColorized = isSearchedHidden = false;
  // A part that lies in no region can't be hidden with one.
  const auto isOn = [](const auto& region) { return region && region->activated; };
  // One activated region among several is enough. Empty references count as off.
  isBodypartVisible = bodypartCategories.empty() || std::ranges::any_of(bodypartCategories, isOn);
  currentActiveSelectionOption.clear();
  currentActiveSelectionOptionCommand = nullptr;
  Show(false);
  if (objCollider) objCollider->SetEnabled(true);
  if (objRenderer) {
    objRenderer->shadowCasting = ShadowCasting::On;
    objRenderer->SetMaterial(originalMaterial.Get());
  }
}

// ST_9 comes before ST_36, which plain text order would turn round. Only the number counts if both
// have one, so ST_36 and LI_36 compare as equal. Null sorts first, and an object of another type
// throws.
int SelectionObject::CompareTo(const Object* other) const {
  if (!other) return 1;
  const auto* part = dynamic_cast<const SelectionObject*>(other);
  if (!part) throw Error("Object is not a SelectionObject");
  const std::string &name = object->name, &otherName = part->object->name;
  const auto number = FirstNumber(name), otherNumber = FirstNumber(otherName);
  if (number && otherNumber) return (*number > *otherNumber) - (*number < *otherNumber);
  if (number || otherNumber) return number ? -1 : 1;
  return name.compare(otherName);
}

// An id once given stays, since GetState writes it into the states it makes.
void SelectionObject::SetUniqueID() {
  if (uniqueID.empty()) uniqueID = Random::Id();
}
void SelectionObject::SetCompleteCleanName(bool overwrite) {
  if (!completeCleanName.empty() && !overwrite) return;
  completeCleanName = SelectionObjectUtilities::CleanNameComplete(object->name);
}
void SelectionObject::SetSide(bool overwrite) {
  if (!SelectionObjectUtilities::GotLRTagInName(object->name) && !overwrite) return;
  side = SelectionObjectUtilities::GotLTagInName(object->name) ? SelectionObjectSide::left
                                                               : SelectionObjectSide::right;
}
