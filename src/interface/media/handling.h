#pragma once
#include <functional>

#include "engine/scene/scene_object.h"
#include "kit/core/event_kit.h"

// What the handlers of requests share. Each passes over a reference that isn't set.
namespace handling {

inline void Notify(const Ref<MonoEvent>& event) {
  if (event) event->NotifyNow();
}
inline void Invoke(const auto& invokeable) {
  if (invokeable) invokeable->InvokeNow();
}
inline void SetActive(const Ref<SceneObject>& object, bool active) {
  if (object) object->SetActive(active);
}
inline void SetActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (const auto& object : objects) SetActive(object, active);
}

// A failure of the work is logged with its trace, and thrown on.
void LogFailureOf(const std::function<void()>& work);

}  // namespace handling
