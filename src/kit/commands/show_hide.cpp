/*
 * Switches two lists of objects in opposite directions, and makes and destroys copies of a
 * template. ShowHideSceneObjects records each object's state when it is built, so it can either
 * reverse the switch or restore what was there.
 */
#include "kit/commands/show_hide.h"

#include "engine/core/log.h"
#include "utilities/scene/scene_objects.h"

namespace {

using Objects = std::vector<Ref<SceneObject>>;

const Objects& ObjectsOf(const ShowHideSceneObjects::List& list) {
  static const Objects none;
  return list ? *list : none;
}

std::vector<bool> StatesOf(const ShowHideSceneObjects::List& list) {
  std::vector<bool> states;
  // A missing object still takes a place, which keeps states and objects matched by index.
  for (const auto& object : ObjectsOf(list)) states.push_back(object && object->IsActiveSelf());
  return states;
}

void Restore(const ShowHideSceneObjects::List& list, const std::vector<bool>& states) {
  const Objects& objects = ObjectsOf(list);
  // The list may have changed since. If it grew from two objects to three, the third is left
  // alone.
  for (size_t i = 0; i < states.size() && i < objects.size(); ++i) {
    if (objects[i]) objects[i]->SetActive(states[i]);
  }
}

// The hide list goes last and wins. An object in both ends hidden when isSet is true and shown
// when it is false.
void Switch(const Objects& show, const Objects& hide, bool isSet) {
  SceneObjectUtilities::SetActive(show, isSet);
  SceneObjectUtilities::SetActive(hide, !isSet);
}

}  // namespace

// The states are read from the members, as the parameters have been moved from by then.
ShowHideSceneObjects::ShowHideSceneObjects(List show, List hide)
    : show_(std::move(show)),
      hide_(std::move(hide)),
      showOriginalState_(StatesOf(show_)),
      hideOriginalState_(StatesOf(hide_)) {}

void ShowHideSceneObjects::Set() { Switch(ObjectsOf(show_), ObjectsOf(hide_), true); }
void ShowHideSceneObjects::Reverse() { Switch(ObjectsOf(show_), ObjectsOf(hide_), false); }
void ShowHideSceneObjects::SetOriginalState() {
  Restore(show_, showOriginalState_);
  Restore(hide_, hideOriginalState_);
}

void ShowHideSceneObjects_SetableResetableReversable::Set() { Switch(show, hide, true); }
void ShowHideSceneObjects_SetableResetableReversable::Reverse() { Switch(show, hide, false); }

void InstantiateDestroySceneObject::Instantiate() {
  if (instantiate_) {
    instance_ = &SceneObject::Copy(*instantiate_, parent_.Get());
  } else {
    Log::Error("no obj to instantiate");
  }
}
void InstantiateDestroySceneObject::Destroy() {
  if (instance_) {
    instance_->Destroy();
    instance_ = nullptr;
  } else {
    Log::Error("no instance yet found");
  }
}
