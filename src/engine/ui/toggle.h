#pragma once
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/ui/control.h"

class ToggleGroup;

// A control that is on or off.
class Toggle : public Control, public virtual IClickHandler, public virtual ISubmitHandler {
 public:
  void VisitFields(FieldVisitor& visit) override;  // on, group
  OPERATIONS(Control, SetOn)

  bool IsOn() const { return on_; }
  void SetOn(bool on);  // told if it changes
  void SetOnSilently(bool on);
  bool IsSelected() const override { return on_; }

  // Call it with a value to run the callbacks without a change.
  Event<bool> OnValueChanged;

  // Of several toggles only one is on: those of a group that is set, or that stands on the parent.
  ToggleGroup* Group() const { return group_.Get(); }
  void SetGroup(ToggleGroup* group);

  void OnCreate() override;
  void OnDestroy() override;
  void OnPointerClick(const PointerEvent& event) override;
  void OnSubmit() override;

 private:
  void Change(bool on, bool tell);

  Ref<ToggleGroup> group_;
  bool on_ = false;
};

// A toggle with a knob that slides from one end of its way to the other.
class Switch : public Toggle {
 public:
  FIELDS(Toggle, knob)
  Ref<RectTransform> knob;

 protected:
  void OnSharesChanged() override;
};

// Switches a toggle's neighbours off when it goes on.
class ToggleGroup : public Component {
 public:
  FIELDS(Component, allowNone)
  OPERATIONS(Component, SwitchAllOff)
  bool allowNone = false;  // the user can switch off the one that is on

  std::vector<Toggle*> TogglesOn() const;
  bool IsAnyOn() const { return !TogglesOn().empty(); }
  void SwitchAllOff();  // and tells it, even if the user couldn't

 private:
  friend class Toggle;
  std::vector<Ref<Toggle>> toggles_;
};
