/*
 * Carries out the moves, rectangle changes and switches of the interface setters. Where there is a
 * way back, the old state is stored before the change, and ResetNow applies it again. The
 * reparenting classes all go through Move, so they treat missing objects alike.
 */
#include "kit/actions/interface_setters.h"

#include "engine/core/log.h"
#include "engine/core/redraw.h"
#include "utilities/scene/scene_objects.h"

namespace {

// A null parent doesn't mean the root: the object then stays where it is.
void Move(const Ref<SceneObject>& object, const Ref<SceneObject>& parent) {
  if (object && parent) object->SetParent(parent.Get());
}
Ref<SceneObject> ParentOf(const Ref<SceneObject>& object) {
  return object ? object->Parent() : nullptr;
}

}  // namespace

void ReparentChildren_SetterResetter::Set() {
  if (!originalParent_) originalParent_ = reparentChildrenOfParent;
  // After the move the children are no longer under the source, so a second search would miss
  // them. A search that found none is repeated at the next Set.
  if (children_.empty()) {
    const auto found =
        TransformUtilities::GetDirectChildren(reparentChildrenOfParent.Get(), includeInactive);
    children_.assign(found.begin(), found.end());
  }
  for (const auto& child : children_) Move(child, reparentTo);
}
void ReparentChildren_SetterResetter::ResetNow() {
  for (const auto& child : children_) Move(child, originalParent_);
}

void ReparentList_SetterResetter::OnCreate() {
  // A null entry stores a null parent, which keeps the indices of both lists in step for ResetNow.
  for (const auto& object : reparentThis) originalParent_.push_back(ParentOf(object));
}
void ReparentList_SetterResetter::Set() {
  for (const auto& object : reparentThis) Move(object, parentTo);
}
void ReparentList_SetterResetter::ResetNow() {
  // The list may have changed its length since OnCreate. With three objects and two stored
  // parents, only the first two move back.
  for (size_t i = 0; i < std::min(reparentThis.size(), originalParent_.size()); ++i) {
    Move(reparentThis[i], originalParent_[i]);
  }
}

void Reparent_SetterResetter::OnCreate() { originalParent_ = ParentOf(reparentThis); }
void Reparent_SetterResetter::Set() { Move(reparentThis, parentTo); }
void Reparent_SetterResetter::ResetNow() { Move(reparentThis, originalParent_); }

void SetToRect_SetterResetter::StoreRectValues() {
  if (setThis) originalValue_ = RectTransformValue(*setThis);
  if (toThis) targetValue_ = RectTransformValue(*toThis);
}
void SetToRect_SetterResetter::Set() {
  if (!getValueOnAwake) StoreRectValues();
  if (setThis && toThis) targetValue_.ApplyTo(*setThis);
}
void SetToRect_SetterResetter::ResetNow() {
  // A value that is still the default means that none was stored.
  if (originalValue_.IsDefault()) {
    Log::Error("no original value gotten, cannot reset");
  } else if (setThis) {
    originalValue_.ApplyTo(*setThis);
  }
}

void SetSortOrder::Set() {
  canvasToSet->sortingOrder = sortOrder;
  RequestDraw();
}

void SetToggleState::Set() {
  if (!toggle) return;
  // Must come before Switch, or a reset would find the new state.
  previousState_ = toggle->IsOn();
  Switch(setToState == ToggleState::on);
}
void SetToggleState::Switch(bool on) {
  if (!toggle) return;
  silentlySet ? toggle->SetOnSilently(on) : toggle->SetOn(on);
}
