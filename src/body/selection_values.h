#pragma once
#include "body/selection_object.h"
#include "engine/scene/scene_object.h"
#include "kit/getable_values.h"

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
