#pragma once
#include <string>
#include <vector>

#include "engine/scene/world.h"

using SceneObjects = std::vector<SceneObject*>;

// A list of references or pointers as an argument: what is missing in it is left out.
class PresentObjects : public SceneObjects {
 public:
  template <class List>
  PresentObjects(const List& list) {
    for (const auto& entry : list) {
      if (const Ref<SceneObject> object = entry) push_back(object.Get());
    }
  }
  PresentObjects(std::initializer_list<SceneObject*> list)
      : PresentObjects(std::vector<SceneObject*>(list)) {}
};

// Returned lists are in the order of the given one.
namespace SceneObjectUtilities {

// A copy of the template, inactive until the caller is done with it.
SceneObject& CreateIstance(SceneObject& elementToInstantiate, SceneObject* parent,
                           const std::string& name);
template <class T>
T* CreateIstance(SceneObject& elementToInstantiate, SceneObject* parent, const std::string& name) {
  return CreateIstance(elementToInstantiate, parent, name).template Get<T>();
}

void SetActive(const PresentObjects& gos, bool activeState, const std::string& onlyWithTag = "");
SceneObjects FilterByVisibility(const PresentObjects& gos, bool onlyWithVisibilityState);
SceneObjects FilterByName(const PresentObjects& gos, const std::string& name);
SceneObjects FilterByTag(const PresentObjects& gos, const std::vector<std::string>& tags);
SceneObjects FilterByTag(const PresentObjects& gos, const std::string& tag);
void Destroy(const PresentObjects& gos);

}  // namespace SceneObjectUtilities

// What stands above and below a node. Without inactive ones, what is not active in the hierarchy is
// left out. Nothing comes of nothing.
namespace TransformUtilities {

SceneObjects GetParents(const SceneObject* trans);  // nearest first
SceneObjects GetParents(const PresentObjects& gos);

// The node itself, then all below it, each before its children.
SceneObjects GetAllChildren(const SceneObject* trans, bool includeInactive);
SceneObjects GetAllChildren(const PresentObjects& transList, bool includeInactive);
SceneObjects GetAllChildren(const SceneObject* trans, bool includeInactive,
                            const std::string& onlyWithTag);
SceneObjects GetAllChildren(const SceneObject* trans, bool includeInactive,
                            const std::vector<std::string>& onlyWithTag);

SceneObjects GetDirectChildren(const SceneObject* trans, bool includeInactive);
SceneObjects GetDirectChildren(const SceneObject* trans, bool includeInactive,
                               const std::string& onlyWithTag);

template <class T>
std::vector<T*> GetAllChildrenOfType(const SceneObject* trans, bool includeInactive) {
  return trans ? trans->GetAllBelow<T>(includeInactive) : std::vector<T*>();
}
// The first T of each direct child that has one.
template <class T>
std::vector<T*> GetDirectChildren(const SceneObject* trans, bool includeInactive) {
  std::vector<T*> found;
  for (const SceneObject* child : GetDirectChildren(trans, includeInactive)) {
    if (T* component = child->Get<T>()) found.push_back(component);
  }
  return found;
}
template <class T>
std::vector<T*> GetDirectChildrenOfType(const SceneObject* trans, bool includeInactive) {
  return GetDirectChildren<T>(trans, includeInactive);
}

}  // namespace TransformUtilities

namespace SceneUtilities {

std::string GetCurrentSceneName();
bool IsLastScene();

// The first T of each object.
template <class T>
std::vector<T*> GetAllObjectsInActiveScene(bool includeInactive) {
  std::vector<T*> found;
  for (const auto& root : world.Roots()) {
    for (const auto* node : TransformUtilities::GetAllChildren(root.get(), includeInactive)) {
      if (T* component = node->Get<T>()) found.push_back(component);
    }
  }
  return found;
}

}  // namespace SceneUtilities
