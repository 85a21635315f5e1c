/*
 * Gathers size setters and spacers from a tree of scene objects and runs them, followed by the
 * engine's own layout. LayoutElements::Of searches and sorts; LayoutSetter and SetLayout keep its
 * result and go through the steps in SetNow, which Set calls at once or from a routine that waits
 * first. The order of the steps matters: spacers and the engine's layout are to meet sizes that
 * are already set.
 */
#include "interface/layout/layout_pass.h"

#include <algorithm>

#include "engine/ui/layout.h"

namespace {

struct Found {
  int subtreeSize;
  ILayoutSizeSetter* setter;
  ILayoutSpacer* spacer;
};

// Counts a node with all below it, and lists what it finds on so many levels.
int Find(const SceneObject& node, int levels, std::vector<Found>& found) {
  // An index, not a reference: the recursion appends to the same vector, which may move its
  // entries.
  const size_t place = found.size();
  if (levels > 0) found.push_back({0, node.Get<ILayoutSizeSetter>(), node.Get<ILayoutSpacer>()});
  int size = 1;
  // Counting goes on below the listed levels, so a direct child is still ranked by its whole
  // subtree.
  for (const auto& child : node.Children()) size += Find(*child, levels - 1, found);
  if (levels > 0) found[place].subtreeSize = size;
  return size;
}

}  // namespace

LayoutElements LayoutElements::Of(const SceneObject* parent, bool all) {
  LayoutElements elements;
  if (!parent) return elements;
  std::vector<Found> found;
  Find(*parent, all ? std::numeric_limits<int>::max() : 2, found);
  // A node counts more than any node below it, so inner ones come first: counts found as 4, 1, 2,
  // 1 run as 1, 1, 2, 4. Equal counts keep the order of the search.
  std::ranges::stable_sort(found, {}, &Found::subtreeSize);
  for (const auto& [size, setter, spacer] : found) {
    if (setter) elements.setters.emplace_back(setter);
    if (spacer) elements.spacers.emplace_back(spacer);
  }
  return elements;
}

void LayoutElements::SetSizes() const {
  for (const auto& setter : setters) {
    if (setter) setter->SetSize();
  }
}
void LayoutElements::Space() const {
  for (const auto& spacer : spacers) {
    if (spacer) spacer->SpaceLayout();
  }
}

void StackChildren(SceneObject& element, float spacing, float top) {
  if (element.Get<LayoutRule>()) return;
  auto& stack = element.Add<Stack>();
  stack.vertical = true;
  stack.spacing = spacing;
  stack.padding = {0, 0, 0, top};
  stack.across = Side::Stretch;
  stack.SetFit(Fit::Height);
}

void LayoutSetter::OnEnable() {
  if (OnSetLayoutEvent) ListenWhileEnabled<&IUISetter::Set>(OnSetLayoutEvent->Notify());
}

void LayoutSetter::Set() {
  if (!waitForEndOfFrameToSet) return SetNow();
  StartRoutine(SetLater());
}

Routine LayoutSetter::SetLater() {
  if (hideTillEndOfFrame) {
    // The flag lets OnDisable undo the hiding during the wait; the first call of Unhide clears it.
    isHidden_ = true;
    hideTillEndOfFrame->SetAlpha(0);
  }
  co_await NextFrame{};
  Unhide();
  SetNow();
}

// A move of the transparency goes on where it is.
void LayoutSetter::Unhide() {
  if (!std::exchange(isHidden_, false) || !hideTillEndOfFrame) return;
  const bool isMoving = tweenCanvasGroupAlpha && (tweenCanvasGroupAlpha->IsCurrentlyTweeningIn() ||
                                                  tweenCanvasGroupAlpha->IsCurrentlyTweeningOut());
  if (!isMoving) hideTillEndOfFrame->SetAlpha(1);
}

void LayoutSetter::SetNow() {
  if (!cache || !parent) return;
  GetLayoutElementsFromChildren();
  SetAllLayoutSetters();
  SetAllLayoutSpaces();
  Layout::Run(*parent);
}

void SetLayout::Set() {
  if (!waitForEndOfFrameToSet) return SetNow();
  StartRoutine(SetAtEndOfFrame());
}

Routine SetLayout::SetAtEndOfFrame() {
  co_await EndOfFrame{};
  SetNow();
}

void SetLayout::GetLayoutElementsFromChildren() {
  elements_ = LayoutElements::Of(
      parent.Get(),
      layoutElementsTouse != GetListDynamicallyTypeEnum::GetDynamicallyFromDirectChildren);
}

void SetLayout::SetNow() {
  if (layoutElementsTouse != GetListDynamicallyTypeEnum::ManuallyAdd) {
    GetLayoutElementsFromChildren();
  } else {
    // Listed elements run in the order of their lists; nothing sorts them by subtree.
    elements_ = {layoutSizeSetterContainers, layoutSpacerContainers};
  }
  SetAllLayoutSetters();
  SetAllLayoutSpaces();
  // Without a parent, listed elements have still been set; only the engine's layout is left out.
  if (parent) Layout::Run(*parent);
}

void TriggerLayoutSetter::OnCreate() {
  if (SetEvent) ListenForLife<&TriggerLayoutSetter::Trigger>(SetEvent->Notify());
}
