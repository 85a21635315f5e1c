/*
 * Decides when a component runs and calls its hooks at the change. UpdateRunning derives the
 * wanted state from the component and its object and does nothing if it is reached already, so it
 * may be called after any change that could matter.
 */
#include "engine/scene/component.h"

#include "engine/core/redraw.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/world.h"

void Component::VisitFields(FieldVisitor& visit) { visit("enabled", enabled_); }

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  UpdateRunning();
}

void Component::UpdateRunning() {
  const bool shouldRun = created_ && enabled_ && IsAlive() && object && object->IsActive();
  if (shouldRun == running_) return;
  // Set before the hooks, so a hook that changes the enabled state again compares with the new
  // value.
  running_ = shouldRun;
  RequestDraw();
  if (shouldRun) {
    if (!started_)
      world.toStart_.push_back(std::static_pointer_cast<Component>(shared_from_this()));
    if (class_->hasFrame || class_->hasLateFrame) world.ForgetOrder();
    OnEnable();
  } else {
    // Listening ends before OnDisable runs, and the list is left empty for the next OnEnable.
    for (const auto& disconnect : std::exchange(untilDisabled_, {})) disconnect();
    OnDisable();
  }
}

RoutineRun Component::StartRoutine(Routine routine) {
  if (!object || !object->IsInWorld() || !object->IsActive()) return nullptr;
  if (!routines_) {
    routines_ = std::make_unique<Routines>();
    world.ForgetOrder();
  }
  return routines_->Start(std::move(routine));
}

void Component::StopRoutine(const RoutineRun& run) {
  if (routines_ && run) routines_->Stop(run);
}

void Component::StopAllRoutines() {
  if (routines_) routines_->StopAll();
}
