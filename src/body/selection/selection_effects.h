#pragma once
#include <functional>

#include "body/selection/selection_object.h"
#include "kit/values/categorized.h"
#include "kit/values/value_assets.h"

// How a part shows that it is selected.
struct ISelectionEffect : virtual Interface {
  virtual void OnSelection() = 0;
};
struct IDeselectionEffect : virtual Interface {
  virtual void OnDeselection() = 0;
};
struct ISelectionDeselectionEffect : virtual ISelectionEffect, virtual IDeselectionEffect {};
using ISelectionDeselectionContainer = Ref<ISelectionDeselectionEffect>;

class SelectionDeselectionEffect : public Component, public virtual ISelectionDeselectionEffect {
 public:
  FIELDS(Component, selectionObject)
  OwnRef<SelectionObject> selectionObject;
};

class CategorizedSelectionEffects : public CategorizedMono<Ref<SelectionDeselectionEffect>> {};

// Fades a colour of a part's material in and out.
class MaterialHighlight {
 public:
  FloatValue speed{1};
  AnimationCurveValue curve{AnimationCurve{}};
  bool tweenIn = false, tweenOut = false;

 protected:
  // To the part's selection colour, or back to what its material had.
  void Tween(Component& component, SelectionObject& part, const std::string& property, bool in,
             bool atOnce = false);
  void Arrive() {  // a part that is hidden on the way comes back as it should be
    if (const auto arrive = std::exchange(arrive_, nullptr)) arrive();
  }
  Color originalColor_ = transparent;

 private:
  RoutineRun running_;
  std::function<void()> arrive_;  // only while it is on its way
};

class SetMaterialHighlightColorTweenedSelectionEffect : public SelectionDeselectionEffect,
                                                        public MaterialHighlight {
 public:
  FIELDS(SelectionDeselectionEffect, speed, curve, tweenIn, tweenOut)
  void OnSelection() override;
  void OnDeselection() override;
  void OnDisable() override { Arrive(); }
};

// Does the same on request, for parts that aren't selected.
class TweenSelectionObjectMaterialcolor : public Component,
                                          public virtual IUISetter,
                                          public virtual IUIResetter,
                                          public MaterialHighlight {
 public:
  FIELDS(Component, selectionObject, speed, curve, colorPropertyName, tweenIn, tweenOut)
  OPERATIONS(Component, Set, ResetNow, HardSetHighlight)
  OwnRef<SelectionObject> selectionObject;
  std::string colorPropertyName;

  void Set() override { Highlight(true); }
  void ResetNow() override { Highlight(false); }
  void Highlight(bool state) { Show(state, false); }
  void HardSetHighlight(bool state) { Show(state, true); }
  void OnDisable() override { Arrive(); }

 private:
  void Show(bool state, bool atOnce);
};

class SetSelectionMaterialSelectionEffect : public SelectionDeselectionEffect {
 public:
  void OnSelection() override;
  void OnDeselection() override;
};

// Marks a part with copies of an object: at its middle, or at each of its spheres.
class InstantiateTemplateSelectionEffect : public SelectionDeselectionEffect {
 public:
  FIELDS(SelectionDeselectionEffect, templateToUse, instantiateOnAllSphereColliders)
  Ref<SceneObject> templateToUse;
  bool instantiateOnAllSphereColliders = false;
  void OnSelection() override;
  void OnDeselection() override;

 private:
  void Mark(Vec3 place);
  std::vector<Ref<SceneObject>> markers_;
};
