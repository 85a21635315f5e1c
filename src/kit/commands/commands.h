#pragma once
#include "engine/scene/scene_object.h"
#include "engine/ui/input_field.h"
#include "kit/commands/command_manager.h"

// Changes that can be taken back. What both ways need is taken in when a command is made. What is
// gone by the time that a command runs is left alone.

// Calls one operation of its target to do it and another to take it back.
template <class Target, auto Forth, auto Back>
class OperationCommand : public ICommand {
 public:
  OperationCommand() = default;
  explicit OperationCommand(Target target) : target_(std::move(target)) {}
  void Do() override { Call<Forth>(); }
  void Undo() override { Call<Back>(); }

 private:
  template <auto Operation>
  void Call() {
    if (target_) static_cast<void>(std::invoke(Operation, *target_));
  }
  Target target_;
};
using NextStepStepableCommand =
    OperationCommand<ISteppableContainer, &ISteppable::NextStep, &ISteppable::PreviousStep>;
using PreviousStepStepableCommand =
    OperationCommand<ISteppableContainer, &ISteppable::PreviousStep, &ISteppable::NextStep>;
using SetSetResetableCommand =
    OperationCommand<IUISetterResetterContainer, &IUISetter::Set, &IUIResetter::ResetNow>;

// Gives a property of an interface element one value or the other.
template <class Element, class Value, auto Setter>
class PropertyCommand : public ICommand {
 public:
  PropertyCommand(Value from, Value to, Element* element)
      : from_(std::move(from)), to_(std::move(to)), element_(element) {}
  void Do() override { Apply(to_); }
  void Undo() override { Apply(from_); }

 private:
  void Apply(const Value& value) {
    if (element_) std::invoke(Setter, *element_, value);
  }
  Value from_, to_;
  Ref<Element> element_;
};
using InputFieldTextCommand = PropertyCommand<InputField, std::string, &InputField::SetText>;
using RichTextColorCommand = PropertyCommand<Label, Tint, &Label::SetColor>;
using RichTextFontSizeCommand = PropertyCommand<Label, float, &Label::SetFontSize>;
using RichTextFontStylesCommand = PropertyCommand<Label, int, &Label::SetStyleBits>;
using AnchoredPositionCommand =
    PropertyCommand<RectTransform, Vec2, &RectTransform::SetAnchoredPosition>;

class SetToStepStepableCommand : public ICommand {
 public:
  SetToStepStepableCommand(ISteppable* steppable, int currentStep, int stepToSet)
      : steppable_(steppable), stepToSet_(stepToSet), previousStep_(currentStep) {}
  void Do() override { GoTo(stepToSet_); }
  void Undo() override { GoTo(previousStep_); }

 private:
  void GoTo(int step) {
    if (steppable_) steppable_->SetToStep(step, true).Forget();
  }
  ISteppableContainer steppable_;
  int stepToSet_, previousStep_;
};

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

// Puts a copy of a template somewhere. There is never more than one at a time.
class InstantiateRectTransformCommand : public ICommand {
 public:
  InstantiateRectTransformCommand(RectTransform* instantiate, SceneObject* parent, Vec3 position,
                                  bool worldPositionStays, RectTransform* instance = nullptr)
      : instantiate_(instantiate),
        parent_(parent),
        position_(position),
        worldPositionStays_(worldPositionStays),
        instance_(instance) {}
  void Do() override;
  void Undo() override;

 private:
  Ref<RectTransform> instantiate_;
  Ref<SceneObject> parent_;
  Vec3 position_;
  bool worldPositionStays_;
  Ref<RectTransform> instance_;
};

// The components of the family.

class InvokeableCommand : public Component, public virtual ICommand {
 public:
  FIELDS(Component, invokeableOnDo, invokeableOnUndo)
  IInvokeableContainer invokeableOnDo, invokeableOnUndo;
  void Do() override {
    if (invokeableOnDo) invokeableOnDo->InvokeNow();
  }
  void Undo() override {
    if (invokeableOnUndo) invokeableOnUndo->InvokeNow();
  }
};

// These deliver a new command each time, or nothing.
class SetSetResetableCommandReference : public Component, public virtual IGetableValue<Command> {
 public:
  FIELDS(Component, setterResetter)
  Kept<IUISetterResetterContainer> setterResetter;
  Command GetValue() override;
};
class PreviousStepStepableCommandReference : public Component,
                                             public virtual IGetableValue<Command> {
 public:
  FIELDS(Component, steppable)
  Kept<ISteppableContainer> steppable;
  Command GetValue() override;
};
class ResetColorizationCommandReference : public Component {};

// Sets its target, or resets it, so that it can be taken back.
class SetSetableResetableWithCommand : public Component, public virtual IUISetter {
 public:
  FIELDS(Component, setableResetable, reversed)
  OPERATIONS(Component, Set)
  Kept<IUISetterResetterContainer> setableResetable;
  bool reversed = false;
  void Set() override;
};
