#pragma once
#include <vector>

#include "engine/ui/canvas.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/property_tweens.h"

// A layout on request, for elements whose sizes follow rules of their own: all size setters of a
// subtree run first, then all spacers, the smallest subtrees before those around them. Rules of the
// engine (Stack and the like) need no request; they are applied at the end of a pass, too.

struct ILayoutSizeGetter : virtual Interface {
  virtual Vec2 GetSize() = 0;
};
struct ILayoutSizeSetter : virtual Interface {
  virtual void SetSize() = 0;
};
struct ILayoutSpacer : virtual Interface {
  virtual void SpaceLayout() = 0;
};
struct ILayoutElement : virtual ILayoutSizeGetter, virtual ILayoutSizeSetter {};
using ILayoutSizeGetterContainer = Ref<ILayoutSizeGetter>;
using ILayoutSizeSetterContainer = Ref<ILayoutSizeSetter>;
using ILayoutSpacerContainer = Ref<ILayoutSpacer>;

enum class GetListDynamicallyTypeEnum {
  GetDynamicallyFromDirectChildren,
  GetDynamicallyFromAllChildren,
  ManuallyAdd
};
ENUMERATORS(GetListDynamicallyTypeEnum, "children", "all", "listed");

// The elements of one pass, in their order.
struct LayoutElements {
  std::vector<ILayoutSizeSetterContainer> setters;
  std::vector<ILayoutSpacerContainer> spacers;

  // Of a node and those below it, or its direct children alone.
  static LayoutElements Of(const SceneObject* parent, bool all);
  void SetSizes() const;
  void Space() const;
};

// Lets the engine set an element's children below each other and fit its height to them, unless it
// has a rule of its own.
void StackChildren(SceneObject& element, float spacing = 0, float top = 0);

// The root of such a layout. Whoever has changed what is below it calls Set.
class LayoutSetter : public Component, public virtual IUISetter {
 public:
  FIELDS(Component, OnSetLayoutEvent, parent, waitForEndOfFrameToSet, hideTillEndOfFrame,
         tweenCanvasGroupAlpha, cache)
  OPERATIONS(Component, Set, SetNow)
  Ref<MonoEvent> OnSetLayoutEvent;
  OwnRef<SceneObject> parent;
  bool waitForEndOfFrameToSet = true;  // for the next frame
  Ref<CanvasGroup> hideTillEndOfFrame;
  Ref<TweenCanvasGroupAlpha> tweenCanvasGroupAlpha;  // of that group
  bool cache = true;                                 // without it nothing is found and laid out

  void Set() override;
  void SetNow();
  void GetLayoutElementsFromChildren() { elements_ = LayoutElements::Of(parent.Get(), true); }
  void SetAllLayoutSetters() { elements_.SetSizes(); }
  void SetAllLayoutSpaces() { elements_.Space(); }

  void OnEnable() override;
  void OnDisable() override { Unhide(); }

 private:
  Routine SetLater();
  void Unhide();

  LayoutElements elements_;
  bool isHidden_ = false;
};

// The same on an event, with a choice of elements.
class SetLayout : public MonoEventListener, public virtual IUISetter {
 public:
  FIELDS(MonoEventListener, parent, layoutElementsTouse, layoutSizeSetterContainers,
         layoutSpacerContainers, waitForEndOfFrameToSet)
  OPERATIONS(MonoEventListener, Set, SetNow)
  OwnRef<SceneObject> parent;
  GetListDynamicallyTypeEnum layoutElementsTouse =
      GetListDynamicallyTypeEnum::GetDynamicallyFromAllChildren;
  std::vector<ILayoutSizeSetterContainer> layoutSizeSetterContainers;  // those that are listed
  std::vector<ILayoutSpacerContainer> layoutSpacerContainers;
  bool waitForEndOfFrameToSet = true;

  void OnEventTriggered() override { Set(); }
  void Set() override;  // nothing while it would have to wait on an inactive object
  void SetNow();
  void GetLayoutElementsFromChildren();
  void SetAllLayoutSetters() { elements_.SetSizes(); }
  void SetAllLayoutSpaces() { elements_.Space(); }

 private:
  Routine SetAtEndOfFrame();

  LayoutElements elements_;
};

class TriggerLayoutSetter : public Component {
 public:
  FIELDS(Component, SetEvent, layoutSetter)
  Ref<MonoEvent> SetEvent;
  Ref<LayoutSetter> layoutSetter;
  void OnCreate() override;

 private:
  void Trigger() {
    if (layoutSetter) layoutSetter->Set();
  }
};

class InvokeLayoutSizeSetter : public InvokeableListener {
 public:
  FIELDS(InvokeableListener, layoutSizeSetter)
  ILayoutSizeSetterContainer layoutSizeSetter;
  void InvokeNow() override {
    if (layoutSizeSetter) layoutSizeSetter->SetSize();
  }
};
