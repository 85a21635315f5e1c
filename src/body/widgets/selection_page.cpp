/*
 * Finds the selected part's list file for the location asked, reading the selection anew for each
 * path.
 */
#include "body/widgets/selection_page.h"

#include "body/selection/selection_manager.h"

std::string SelectionObjectDataPageDisplayer::GetPath(PathLocation location) {
  selectionObjectDipslay = SelectionManager::Get().GetSingleSelection();
  return PathManager::Get().GetAbsoluteSelectionObjectPointerlistFilePath(
      location, selectionObjectDipslay.Get(), SelectionObjectPointerListsCategory);
}
