/*
 * Takes a snapshot of the parts, categories, regions and camera, applies one to the scene, and
 * turns it into JSON and back. Capture asks each item with an id for its state. Restore finds the
 * item for each state by id, applies the state and gives default states to the items left over.
 * LoadGamestate sets the order: the old selection is given up, categories and regions come before
 * parts, shared commands are joined again, the flagged parts are selected, and the camera is set
 * last.
 */
#include "body/selection/game_state_data.h"

#include <algorithm>
#include <map>
#include <set>

#include "body/camera/flight.h"
#include "body/camera/navigation.h"
#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_manager.h"
#include "engine/core/errors.h"
#include "engine/core/redraw.h"
#include "engine/scene/scene_object.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "utilities/data/json.h"

namespace {

const std::string& NameOf(const SelectionObject& part) { return part.object->name; }
const std::string& NameOf(const Asset& category) { return category.name; }

template <class Item, class ItemState>
void Capture(const std::vector<Ref<Item>>& items, std::vector<ItemState>& states) {
  for (const auto& item : items) {
    if (!item) continue;
    // Restore finds items by id alone, so a state without one could not be applied again.
    if (item->uniqueID.empty()) {
      Log::Error("no id found, could not save: " + NameOf(*item));
    } else {
      states.push_back(item->GetState());
    }
  }
}

void Apply(SelectionObject& part, const SelectionObjectState& state) { part.SetToState(&state); }
void Apply(auto& category, const auto& state) { category.SetState(&state); }

// A part that is newer than the record is shown if one of its categories shows its kind.
void Reset(SelectionObject& part) {
  part.SetToDefaultState();
  const auto shows = [&](const Ref<SelectionCategory>& category) {
    if (!category) return false;
    // A part of layer 2 is shown if one of its categories is open to layer 2 or higher; a part of
    // another activateType needs its tag among the active ones.
    return part.activateType == ActivateType::levelBased
               ? category->currentVisibilityLayerActive >= part.visibilityLevel
               : std::ranges::count(category->currentTagsActive, part.visibilityTag) > 0;
  };
  if (std::ranges::any_of(part.selectionCategories, shows)) part.Activate(true);
}
void Reset(auto& category) { category.SetDefaultState(); }

// What the log calls one kind of items.
struct Words {
  std::string list, states, missing;
};
const Words categoryWords{"selection categories", "selectioncategory",
                          "associated selection category"};
const Words regionWords{"bodypart categories", "bodypartcategory", "associated bodypart category"};
const Words partWords{"selection objects", "selectionobject", "selObj in scene"};

// Whether there was an item for every state.
template <class Item, class ItemState, class Find>
bool Restore(const std::vector<ItemState>& states, const std::vector<Ref<Item>>& items,
             const Find& find, const Words& words) {
  // A record without states of this kind changes nothing here, not even to defaults, and doesn't
  // count as a failure.
  if (states.empty()) {
    Log::Info(words.list + " state list was null or empty...");
    return true;
  }
  Log::Debug("set " + words.states + " states: " + std::to_string(states.size()));
  bool foundAll = true;
  // Holds each item once, so two states with one id don't hide that another item is left over.
  // With ten items and eight restored, two are reset.
  std::set<const Item*> restored;
  for (const ItemState& state : states) {
    if (state.id.empty()) {
      Log::Info("no id found for selection object state, contine");
    } else if (Item* item = find(state.id)) {
      Apply(*item, state);
      restored.insert(item);
    } else {
      Log::Error("did not find " + words.missing + ": " + state.id);
      foundAll = false;
    }
  }
  if (restored.size() < items.size()) {
    Log::Debug("got " + words.list +
               ", that were not included in original saved state, new version? reset these to "
               "default state: " +
               std::to_string(items.size() - restored.size()));
  }
  for (const auto& item : items) {
    if (item && !restored.contains(item.Get())) Reset(*item);
  }
  return foundAll;
}

// Parts that had one option together are known by their one command, and each has just rebuilt a
// command of its own.
void ShareOptionCommands(const std::vector<SelectionObjectState>& states) {
  std::map<std::string, Command> commands;
  for (const SelectionObjectState& state : states) {
    auto* part = SelectionManager::Get().GetSelectionObjectFromIdentifier(state.id);
    if (!part || !part->currentActiveSelectionOptionCommand) continue;
    const std::string key = state.currentActiveSelectionOption +
                            WriteJson(state.currentActiveSelectionOptionCommandState);
    Command& command = part->currentActiveSelectionOptionCommand;
    // The first part with a key keeps its command, and later ones take over that same one. If A
    // and B were hidden together, their equal records give equal keys, B's own command is dropped,
    // and a reset can reverse the one command for both.
    command = commands.try_emplace(key, command).first->second;
  }
}

// The flag of a part alone selects nothing: its effects must run, and the interface must hear of
// it. So the selection is given up while this lives, and made anew from the flags.
class NewSelection {
 public:
  explicit NewSelection(const std::vector<SelectionObjectState>& states) {
    if (manager_.isolationModeActive) manager_.ExitsolationMode();
    // True if at least one part marked as selected is in the scene; a record whose selected parts
    // are all gone gives false. It is set before the deselection and taken back by the destructor.
    manager_.selectDeselect = std::ranges::any_of(states, [&](const SelectionObjectState& state) {
      return state.isSelected && manager_.GetSelectionObjectFromIdentifier(state.id);
    });
    manager_.DeselectCurrentSelection();
    manager_.ClearDeselectionList();
  }
  NewSelection(const NewSelection&) = delete;
  ~NewSelection() { manager_.selectDeselect = false; }

  void SelectFlaggedParts() {
    SelectionObjects flagged;
    for (const auto& part : manager_.allSelectionObjects) {
      // Takes the flag off while gathering, so that Select meets each part unselected and sets the
      // selection up itself.
      if (part && std::exchange(part->isSelected, false)) flagged.push_back(part);
    }
    manager_.Select(flagged);
  }

 private:
  SelectionManager& manager_ = SelectionManager::Get();
  // Built before the constructor's body runs and given up after the destructor's, so it covers
  // each call on the manager made here.
  SelectionPermit permit_;
};

}  // namespace

void GameStateData::GetGamestateForCurrentScene() {
  version = application.version;
  selectionCategoryStates.clear();
  bodypartCategoryStates.clear();
  Capture(SelectionManager::Get().allSelectionObjects, selectionObjectStates);
  Capture(SelectionCategoryManager::Get().selectionCategories, selectionCategoryStates);
  Capture(BodypartCategoriesManager::Get().bodypartCategories, bodypartCategoryStates);
  const CamNavigation* camera = CamNavigation::Instance();
  // Without a camera this becomes null, and LoadGamestate then leaves the camera alone.
  camNavigationData = camera ? camera->CurrentView() : nullptr;
}

Task<bool> GameStateData::LoadGamestate() const {
  const auto& parts = SelectionManager::Get();
  const auto& categories = SelectionCategoryManager::Get();
  const auto& regions = BodypartCategoriesManager::Get();
  std::optional<NewSelection> selection;
  if (!selectionObjectStates.empty()) selection.emplace(selectionObjectStates);

  // Categories come first: Reset of a part reads the active layer and tags of its categories,
  // which must be the restored ones by then.
  bool foundAll = Restore(
      selectionCategoryStates, categories.selectionCategories,
      [&](const std::string& id) { return categories.GetFromIdentifier(id); }, categoryWords);
  // With &= the call is made even if foundAll is already false, so one missing item doesn't stop
  // the rest from being restored.
  foundAll &= Restore(
      bodypartCategoryStates, regions.bodypartCategories,
      [&](const std::string& id) { return regions.GetFromIdentifier(id); }, regionWords);
  foundAll &= Restore(
      selectionObjectStates, parts.allSelectionObjects,
      [&](const std::string& id) { return parts.GetSelectionObjectFromIdentifier(id); }, partWords);
  ShareOptionCommands(selectionObjectStates);
  if (selection) selection->SelectFlaggedParts();
  RequestDraw();

  if (auto* flights = AutoLocate_Manager::Instance(); flights && camNavigationData) {
    Log::Debug("set cam navigation data");
    // A flight still under way could otherwise move the camera away from the view set here.
    flights->StopAnyCurrentAutolocationOperation();
    flights->AutoNavigateCamHardSet(camNavigationData);
  }
  if (foundAll) {
    Log::Info("found all needed categories and selectionobjects for state!");
  } else {
    Log::Error("DID NOT find all needed categories and selectionobjects for state!");
  }
  co_return foundAll;
}

void GameStateData::Save(const std::string& path) const {
  Files::Write(path, WriteJson(*this, JsonStyle::IndentedWithTypes));
  Log::Debug("gamestatedata saved: " + path);
}

bool GameStateData::FromJson(const std::string& json) {
  if (json.empty()) {
    Log::Warning("Cannot deserialize GameStateData: JSON string is null or empty");
    return false;
  }
  try {
    auto read = ReadJson<std::optional<GameStateData>>(json);
    // Assigned only after the whole text was read, so a failure leaves this record unchanged; a
    // text that gives an empty optional returns false too.
    if (read) *this = std::move(*read);
    return read.has_value();
  } catch (const Error& error) {
    Log::Error(std::string("Error deserializing GameStateData: ") + error.what());
    return false;
  }
}

std::string GameStateData::ToJson() const { return WriteJson(*this, JsonStyle::Indented); }
