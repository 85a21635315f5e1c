#pragma once
#include "engine/scene/scene_object.h"
#include "kit/command_manager.h"

// Changes that can be taken back. What both ways need is taken in when a command is made.

class SetSceneObjectVisibilityStateCommand : public ICommand {
 public:
  SetSceneObjectVisibilityStateCommand(SceneObject* object, bool stateToSet)
      : object_(object), stateToSet_(stateToSet) {}
  void Do() override { Show(stateToSet_); }
  void Undo() override { Show(!stateToSet_); }

 private:
  void Show(bool visible) {
    if (object_) object_->SetActive(visible);
  }
  Ref<SceneObject> object_;
  bool stateToSet_;
};
