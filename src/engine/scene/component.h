#pragma once
#include <memory>

#include "engine/core/event.h"
#include "engine/core/operations.h"
#include "engine/core/routine.h"

class SceneObject;

// A part of a scene object's behaviour. The hooks come in this order; a component's own hook takes
// the place of its base's unless it calls it.
class Component : public DataObject {
 public:
  virtual void OnCreate() {}     // once, before anybody else uses it, also on inactive objects
  virtual void OnEnable() {}     // its object and all above it are active, and it is enabled
  virtual void OnStart() {}      // once, before its first frame
  virtual void OnFrame() {}      // every frame while enabled
  virtual void OnLateFrame() {}  // after all frame hooks, routines and tasks of the frame
  virtual void OnDisable() {}    // always before OnDestroy, too
  virtual void OnDestroy() {}

  virtual void OnChildrenChanged() {}  // its object got, lost or reordered children
  virtual void OnRectChanged() {}      // its rectangle was laid out with another size

  void VisitFields(FieldVisitor& visit) override;  // enabled
  OPERATIONS(DataObject, SetEnabled)

  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Its enable hook has run and its disable hook has not.
  bool IsActiveAndEnabled() const { return running_; }

  // Starts a routine, which ends when the object becomes inactive. On an inactive object nothing
  // starts, and the result is empty.
  RoutineRun StartRoutine(Routine routine);
  void StopRoutine(const RoutineRun& run);
  void StopAllRoutines();

  const struct ClassInfo& Class() const { return *class_; }

  Ref<SceneObject> object;  // reads as nothing for a task that goes on after both are gone

 protected:
  // Hears an event until this component is disabled; call it in OnEnable.
  template <auto Operation, class... Args>
  void ListenWhileEnabled(Event<Args...>& event) {
    untilDisabled_.push_back(event.template Connect<Operation>(Receiver(Operation)));
  }
  // Hears an event until this component is destroyed, also while it is disabled.
  template <auto Operation, class... Args>
  void ListenForLife(Event<Args...>& event) {
    event.template Add<Operation>(Receiver(Operation));
  }
  // This component, as the class or interface that an operation belongs to.
  template <class Owner, class Result, class... Args>
  Owner* Receiver(Result (Owner::*)(Args...)) {
    return dynamic_cast<Owner*>(this);
  }

 private:
  friend class SceneObject;
  friend class World;
  void UpdateRunning();  // runs the enable or disable hook if its time has come

  const struct ClassInfo* class_ = nullptr;
  std::vector<Disconnect> untilDisabled_;
  std::unique_ptr<Routines> routines_;
  bool enabled_ = true;
  bool created_ = false;
  bool running_ = false;
  bool started_ = false;
};
