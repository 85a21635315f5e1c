#include "body/selection_page.h"

#include "body/selection_manager.h"

std::string SelectionObjectDataPageDisplayer::GetPath(PathLocation location) {
  selectionObjectDipslay = SelectionManager::Get().GetSingleSelection();
  return PathManager::Instance()->GetAbsoluteSelectionObjectPointerlistFilePath(
      location, selectionObjectDipslay.Get(), SelectionObjectPointerListsCategory);
}
