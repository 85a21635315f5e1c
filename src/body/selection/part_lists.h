#pragma once
#include "body/selection/selection_manager.h"
#include "engine/core/log.h"
#include "engine/scene/scene_object.h"
#include "kit/values/getable_values.h"

// Lists of parts for other components. Once there is a list that isn't empty, it is kept on
// request.

class GetableSelectionObjectList_FromChildren : public Component,
                                                public virtual IGetableValue<SelectionObjects> {
 public:
  FIELDS(Component, parent, cacheOnce)
  OPERATIONS(Component, CacheList)
  OwnRef<SceneObject> parent;
  bool cacheOnce = true;

  SelectionObjects GetValue() override { return GetList(); }
  SelectionObjects GetList() {
    if (!cacheOnce || cachedList_.empty()) CacheList();
    return cachedList_;
  }
  void CacheList() {
    cachedList_.clear();
    if (!parent) return;
    for (auto* part : parent->GetAllBelow<SelectionObject>()) cachedList_.emplace_back(part);
  }

 private:
  SelectionObjects cachedList_;
};

class ListOfSelectionObjectLists : public IGetableValueListMono<Ref<SelectionObject>> {};

// Only one selected part has a path; it is empty, since parts name no files by category.
class GetPathFromCurrentSelectionObjectFilePaths : public Component, public virtual IPath {
 public:
  FIELDS(Component, filePathCategory, filePathIndex)
  std::string filePathCategory;
  int filePathIndex = 0;
  std::string GetPath() override {
    if (filePathCategory.empty()) {
      Log::Error(
          "no filePathCategory provided, could not get file path from selection object, with "
          "category specified");
    } else if (!SelectionManager::Get().GotSelection()) {
      Log::Error("no selection active, could not get file path");
    } else if (SelectionManager::Get().currentSelection.size() > 1) {
      Log::Error("multi selection active, could not get file path, only if 1 selection");
    }
    return "";
  }
};
