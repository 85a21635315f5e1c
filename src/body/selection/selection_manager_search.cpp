// Finding parts, and bringing one that was found into view.
#include <algorithm>

#include "body/camera/flight.h"
#include "body/camera/navigation.h"
#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_commands.h"
#include "body/selection/selection_manager.h"
#include "body/selection/selection_option.h"
#include "interface/popups/questions.h"
#include "localization/localization_manager.h"

namespace {

// Looks up a key without adding it, as operator[] would. A missing key gives an empty value: a
// null reference or an empty list, depending on the map.
template <class Map>
auto FindIn(const Map& map, const std::string& key) {
  const auto found = map.find(key);
  return found == map.end() ? typename Map::mapped_type{} : found->second;
}

}  // namespace

SelectionObject* SelectionManager::GetSelectionObjectFromIdentifier(const std::string& id) const {
  return FindIn(allSelectionObjectsDictionaryUniqieID, id).Get();
}
SelectionObjects SelectionManager::GetSelectionObjectsFromIdentifiers(
    const std::vector<std::string>& ids) const {
  SelectionObjects parts;
  for (const std::string& id : ids) {
    // Unknown IDs are dropped, so the result can be shorter than the input and positions need not
    // match.
    if (auto* part = GetSelectionObjectFromIdentifier(id)) parts.emplace_back(part);
  }
  return parts;
}
std::vector<std::string> SelectionManager::GetSelectionObjectIdentifiers(
    const SelectionObjects& parts) {
  std::vector<std::string> ids;
  for (const auto& part : parts) {
    // Parts that are gone are left out, but one without an ID adds an empty string, which finds
    // nothing when looked up again.
    if (part) ids.push_back(part->uniqueID);
  }
  return ids;
}

SelectionObjects SelectionManager::GetSelectionObjectsFromCompleteCleanName(
    const std::string& cleanName) const {
  return FindIn(allSelectionObjectsDictionaryCompleteCleanName, cleanName);
}
SelectionObject* SelectionManager::GetSelectionObjectFromCompleteCleanName(
    const std::string& cleanName, bool prioritized) const {
  const SelectionObjects parts = GetSelectionObjectsFromCompleteCleanName(cleanName);
  if (parts.empty()) return nullptr;
  // The list was filled in sort order, so this is the first part in that order.
  if (!prioritized) return parts.front().Get();
  const SelectionObject* selected = GetSingleSelection();
  // With nothing selected, the right side is preferred.
  const auto side = selected ? selected->side : SelectionObjectSide::right;
  const auto fitness = [&](const Ref<SelectionObject>& part) {
    // Being shown counts 2 and the matching side 1, so visibility outweighs side: a shown part on
    // the other side scores 2 and beats a hidden one on the wanted side with 1. Both together give
    // 3, and a part that is gone gives -1.
    return part ? 2 * part->isActivated + (part->side == side) : -1;
  };
  // Of equal scores max_element takes the first, so ties fall to the sort order. The list isn't
  // empty here, so the result can be dereferenced.
  return std::ranges::max_element(parts, std::less(), fitness)->Get();
}
SelectionObjects SelectionManager::GetSelectionObjectsFromCompleteCleanName(
    const std::vector<std::string>& names, bool prioritized) const {
  SelectionObjects parts;
  for (const std::string& name : names) {
    if (auto* part = GetSelectionObjectFromCompleteCleanName(name, prioritized)) {
      parts.emplace_back(part);
    }
  }
  return parts;
}

bool SelectionManager::SearchSelect(const std::string& completeCleanName,
                                    bool unhideEntireCategory) {
  if (completeCleanName.empty()) {
    Log::Error("failed to completeCleanName");
    return false;
  }
  SelectionObject* const part = GetSelectionObjectFromCompleteCleanName(completeCleanName, true);
  if (part) {
    SearchSelect(part, unhideEntireCategory);
  } else {
    Tell(CouldNotFindAssoiatedSelobj.Value());
    Log::Error("could not find: " + completeCleanName);
  }
  // True means that a part was found, even if it was already selected or the selection is locked
  // and nothing changed.
  return part;
}

// Gathers all that is needed to show and select the part in one command list, so that a single
// undo takes it back together. The regions and categories come before the selection in the list.
void SelectionManager::SearchSelect(SelectionObject* part, bool unhideEntireCategory) {
  // Left before anything is built, so a search for a part that is already selected adds no empty
  // step.
  if (disableSelectionChanges || !part || part->isSelected) return;
  const auto list = std::make_shared<CommandList>();
  const auto add = [&](const std::shared_ptr<CommandList>& commands) {
    // Lists without commands are dropped, for instance when nothing had to be shown.
    if (!commands->GetCommands().empty()) list->AddCommand(commands);
  };
  if (const auto* regions = BodypartCategoriesManager::Instance()) {
    add(regions->ActivateAllBodypartsCommand());
  }
  add(SelectionCategoryManager::ActivateSelectionCategoryToShowSelectionObject(
      *part, unhideEntireCategory));
  const auto* camera = CamNavigation::Instance();
  // The camera stays where it is if the part has no view of its own or there is no camera
  // navigation.
  if (!part->GotView() || !camera) {
  } else if (!camera->addChangesAsUndo) {
    // Here camera moves aren't part of undo, so the flight starts at once, outside the list, and
    // taking back the search doesn't move the camera.
    FlyTo(part->camNavigationData, 1);
  } else if (const CamView now = AutoLocate_Manager::GetCamNavigationDataForCurrentState();
             now->IsDifferent(part->camNavigationData.get())) {
    // Records the present view as well, so that undo can return to it. If the view is already the
    // wanted one, no command is added.
    list->AddCommand(
        std::make_shared<SetToCamNavigationDataCommand>(now, part->camNavigationData, 1, false));
  }
  // The empty name selects the part without an option.
  list->AddCommand(std::make_shared<SelectWithOptionCommand>(*part, ""));
  if (!persistantSelectionOption.empty()) {
    // The first argument is what Do sets, the second what Undo restores: a pinned option is
    // switched off by the search and comes back when the search is undone.
    list->AddCommand(
        std::make_shared<SetPersistantSelectionOptionCommand>("", persistantSelectionOption));
  }
  RunCommand(list, true);
}
