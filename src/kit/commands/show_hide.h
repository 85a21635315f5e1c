#pragma once
#include <memory>
#include <vector>

#include "kit/commands/commands.h"
#include "kit/core/event_kit.h"

// Shows some objects and hides others. The lists stay their maker's, who may change them later; an
// object in both ends hidden.
class ShowHideSceneObjects {
 public:
  using List = std::shared_ptr<const std::vector<Ref<SceneObject>>>;  // nothing is an empty one
  ShowHideSceneObjects(List show, List hide);

  void Set();
  void Reverse();           // the opposite
  void SetOriginalState();  // as they were when this was made

 private:
  List show_, hide_;
  std::vector<bool> showOriginalState_, hideOriginalState_;
};
using ShowHideSceneObjectsCommand =
    OperationCommand<std::shared_ptr<ShowHideSceneObjects>, &ShowHideSceneObjects::Set,
                     &ShowHideSceneObjects::SetOriginalState>;

class ShowHideSceneObjects_SetableResetableReversable : public MonoEventListenerSetResetReverse {
 public:
  FIELDS(MonoEventListenerSetResetReverse, show, hide)
  std::vector<Ref<SceneObject>> show, hide;
  void Set() override;
  void ResetNow() override { Reverse(); }
  void Reverse() override;
};

// Makes a copy of a template and destroys it again. It remembers the last one alone.
class InstantiateDestroySceneObject {
 public:
  InstantiateDestroySceneObject() = default;
  InstantiateDestroySceneObject(SceneObject* instantiate, SceneObject* parent)
      : parent_(parent), instantiate_(instantiate) {}

  void Instantiate();
  void Destroy();

 private:
  Ref<SceneObject> parent_, instantiate_, instance_;
};
using InstantiateDestroySceneObjectCommand =
    OperationCommand<std::shared_ptr<InstantiateDestroySceneObject>,
                     &InstantiateDestroySceneObject::Instantiate,
                     &InstantiateDestroySceneObject::Destroy>;
