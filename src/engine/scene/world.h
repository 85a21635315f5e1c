#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/task.h"
#include "engine/scene/scene_object.h"

// All that is in the present scene, and its frames. Main thread only.
class World : public Object {
 public:
  World();
  // One frame of behaviour: started and frame hooks, routines, waiting tasks, late hooks,
  // destruction.
  void Step(double seconds);
  // After the picture is drawn. True if something waited for it, so that it may have to be drawn
  // again.
  bool StepEndOfFrame();
  bool WaitsForEndOfFrame() const;

  const std::vector<std::shared_ptr<SceneObject>>& Roots() const { return roots_; }
  SceneObject* Find(const std::string& path) const;  // "Canvas/Panel/Title"
  std::vector<SceneObject*> FindAllWithTag(const std::string& tag) const;
  template <class T>
  std::vector<T*> GetAll(bool withInactive = true) const {
    std::vector<T*> all;
    for (const auto& root : roots_) {
      const auto below = root->GetAllBelow<T>(withInactive);
      all.insert(all.end(), below.begin(), below.end());
    }
    return all;
  }
  template <class T>
  T* GetFirst() const {  // on an active object
    const auto all = GetAll<T>(false);
    return all.empty() ? nullptr : all.front();
  }

  // The former scene goes, with all its hooks, before the first hook of the new one.
  void Replace(const std::vector<std::shared_ptr<SceneObject>>& roots,
               const std::function<void()>& between);

  // A hook that fails must not stop the others: the log tells where it was.
  static void Run(Component& component, const std::function<void()>& hook);

  // Destroys everything, also what outlives scene loads: between tests and when the app ends.
  void Clear();

 private:
  friend class SceneObject;
  friend class Component;
  // Runs the created and then the enabled hooks of new subtrees.
  void Enter(const std::vector<std::shared_ptr<SceneObject>>& subtrees);
  void Enter(const std::shared_ptr<Component>& component);
  void Enter(std::vector<std::shared_ptr<Component>> components);
  void UpdateRunning(SceneObject& subtree);  // after a switch of activity
  void Leave(SceneObject& subtree);          // disabled and destroyed hooks, then all of it is dead
  void Leave(std::vector<std::shared_ptr<Component>> components);
  void DestroyMarked();
  void ForgetOrder() { orderIsKnown_ = false; }
  void StartNew();
  void FindOrder();

  std::vector<std::shared_ptr<SceneObject>> roots_;
  std::vector<std::shared_ptr<SceneObject>> toDestroy_;
  std::vector<std::pair<double, Ref<SceneObject>>> toDestroyLater_;
  std::vector<std::shared_ptr<Component>> stepped_;  // those with frame hooks or routines, in order
  std::vector<std::shared_ptr<Component>> toStart_;
  bool orderIsKnown_ = false;
};
extern World world;
