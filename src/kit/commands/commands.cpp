/*
 * Holds the longer bodies of the command classes: one that places a copy of a template, and
 * components that build commands on request.
 */
#include "kit/commands/commands.h"

void InstantiateRectTransformCommand::Do() {
  if (instance_ || !instantiate_ || !parent_) return;
  SceneObject& copy = SceneObject::Copy(*instantiate_->object, parent_.Get(), worldPositionStays_);
  instance_ = copy.GetRect();
  instance_->SetLocalPosition(position_);
}
void InstantiateRectTransformCommand::Undo() {
  if (instance_) instance_->object->Destroy();
  // Forgetting the copy lets the next Do make a new one.
  instance_ = nullptr;
}

Command SetSetResetableCommandReference::GetValue() {
  return setterResetter ? std::make_shared<SetSetResetableCommand>(setterResetter.Get()) : nullptr;
}
Command PreviousStepStepableCommandReference::GetValue() {
  // Tested when the command is asked for, not when it runs.
  const bool canGoBack = steppable && steppable->GotPrevStep();
  return canGoBack ? std::make_shared<PreviousStepStepableCommand>(steppable.Get()) : nullptr;
}

void SetSetableResetableWithCommand::Set() {
  if (!setableResetable) return;
  Command command = std::make_shared<SetSetResetableCommand>(setableResetable.Get());
  // Reversed, doing it resets the target and undoing it sets the target.
  if (reversed) command = std::make_shared<CommandReversed>(command);
  RunCommand(command, true);
}
