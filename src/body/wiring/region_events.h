#pragma once
#include "body/selection/region.h"
#include "kit/core/event_kit.h"

// What scene data does with the regions of the body.

// Shows one region, or all of them, and flies there; or only flies. Both end the selection.
class SetBodyPart : public Component {
 public:
  FIELDS(Component, isolateEvent, locateEvent, bodypartCategoryReference, getableCamNavData)
  OPERATIONS(Component, Isolate, Locate)
  Kept<IEventContainer> isolateEvent, locateEvent;
  Ref<BodypartCategoryReference> bodypartCategoryReference;  // all, if it names none
  Kept<IGetableValueContainer<CamView>> getableCamNavData;

  void OnEnable() override;
  void Isolate();
  void Locate();

 private:
  void Go(std::shared_ptr<CommandList> list);
};

class IfAnyBodyPartCategoryDeactivated : public MonoConditional {
 public:
  bool GetConditionalState() override;
};
class BodypartConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, bodypartCategoryReference)
  Ref<BodypartCategoryReference> bodypartCategoryReference;

 protected:
  bool Is(bool activated) const {
    return bodypartCategoryReference && bodypartCategoryReference->bodypartCategory &&
           bodypartCategoryReference->bodypartCategory->activated == activated;
  }
};
class ifBodyPartActivated : public BodypartConditional {
 public:
  bool GetConditionalState() override { return Is(true); }
};
class ifBodypartDeactivated : public BodypartConditional {
 public:
  bool GetConditionalState() override { return Is(false); }
};
class ifCurrentActiveBodyPartIs : public MonoConditional {
 public:
  FIELDS(MonoConditional, bodypart)
  std::string bodypart;
  bool GetConditionalState() override;
};

class OnAnyBodypartActivated : public MonoEvent {
 protected:
  void SubscribeToEvents() override { Hear(BodypartCategory::OnAnyBodypartActivated); }
};
class OnAnyBodypartDeActivated : public MonoEvent {
 protected:
  void SubscribeToEvents() override { Hear(BodypartCategory::OnAnyBodypartDeactivated); }
};
