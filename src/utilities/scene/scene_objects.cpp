/*
 * Copies, filters, switches and destroys lists of objects, and walks the tree above and below
 * them. Lists come in as PresentObjects, which have already dropped missing entries, so the loops
 * dereference without a check. Searches by tag first collect the nodes and then filter them. The
 * pointers returned don't own their objects.
 */
#include "utilities/scene/scene_objects.h"

#include <algorithm>

#include "engine/scene/scenes.h"

namespace {

// Takes the list by value, so the caller's list stays whole while entries are erased from the
// copy. The order of the rest is kept. No entry may be null.
template <class Test>
SceneObjects Filter(SceneObjects objects, const Test& passes) {
  std::erase_if(objects, [&](const SceneObject* object) { return !passes(*object); });
  return objects;
}

// Appends the lists in the order of the nodes and doesn't remove duplicates: two siblings give
// their common parent twice, and a node listed along with its child gives that child twice.
template <class Operation>
SceneObjects JoinLists(const SceneObjects& nodes, const Operation& listOf) {
  SceneObjects all;
  for (const SceneObject* node : nodes) {
    const SceneObjects list = listOf(node);
    all.insert(all.end(), list.begin(), list.end());
  }
  return all;
}

}  // namespace

SceneObject& SceneObjectUtilities::CreateIstance(SceneObject& elementToInstantiate,
                                                 SceneObject* parent, const std::string& name) {
  auto& copy = SceneObject::Copy(elementToInstantiate, parent);
  copy.name = name;
  // Applies even if the template is active, so the caller has to activate the copy.
  copy.SetActive(false);
  return copy;
}

void SceneObjectUtilities::SetActive(const PresentObjects& gos, bool activeState,
                                     const std::string& onlyWithTag) {
  for (SceneObject* object : gos) {
    // An empty tag means no restriction here.
    if (onlyWithTag.empty() || object->tag == onlyWithTag) object->SetActive(activeState);
  }
}

SceneObjects SceneObjectUtilities::FilterByVisibility(const PresentObjects& gos,
                                                      bool onlyWithVisibilityState) {
  // The flag picks the state to keep: false gives the inactive objects, not all of them.
  return Filter(gos, [&](const auto& go) { return go.IsActive() == onlyWithVisibilityState; });
}

SceneObjects SceneObjectUtilities::FilterByName(const PresentObjects& gos,
                                                const std::string& name) {
  return Filter(gos, [&](const auto& go) { return go.name == name; });
}

SceneObjects SceneObjectUtilities::FilterByTag(const PresentObjects& gos,
                                               const std::vector<std::string>& tags) {
  // One matching tag is enough. An empty list of tags lets nothing through.
  return Filter(gos, [&](const auto& go) { return std::ranges::count(tags, go.tag) > 0; });
}

SceneObjects SceneObjectUtilities::FilterByTag(const PresentObjects& gos, const std::string& tag) {
  // An empty tag is compared like any other and finds the objects whose tag is empty, unlike in
  // SetActive.
  return FilterByTag(gos, std::vector{tag});
}

void SceneObjectUtilities::Destroy(const PresentObjects& gos) {
  for (SceneObject* object : gos) object->Destroy();
}

SceneObjects TransformUtilities::GetParents(const SceneObject* trans) {
  SceneObjects parents;
  // Starts at the parent, so the node itself is not in the list. A root and a null node both give
  // an empty one.
  for (auto* above = trans ? trans->Parent() : nullptr; above; above = above->Parent()) {
    parents.push_back(above);
  }
  return parents;
}

SceneObjects TransformUtilities::GetParents(const PresentObjects& gos) {
  return JoinLists(gos, [](const SceneObject* node) { return GetParents(node); });
}

SceneObjects TransformUtilities::GetAllChildren(const SceneObject* trans, bool includeInactive) {
  SceneObjects nodes;
  // The lookup answers a null node with an empty list, so no check is needed here.
  for (const Transform* transform : GetAllChildrenOfType<Transform>(trans, includeInactive)) {
    nodes.push_back(transform->object.Get());
  }
  return nodes;
}

SceneObjects TransformUtilities::GetAllChildren(const PresentObjects& transList,
                                                bool includeInactive) {
  return JoinLists(transList,
                   [&](const SceneObject* node) { return GetAllChildren(node, includeInactive); });
}

SceneObjects TransformUtilities::GetAllChildren(const SceneObject* trans, bool includeInactive,
                                                const std::string& onlyWithTag) {
  // Filtering after the walk lets a tagged node be found below a parent without the tag.
  return SceneObjectUtilities::FilterByTag(GetAllChildren(trans, includeInactive), onlyWithTag);
}

SceneObjects TransformUtilities::GetAllChildren(const SceneObject* trans, bool includeInactive,
                                                const std::vector<std::string>& onlyWithTag) {
  auto tags = onlyWithTag;
  // Empty entries are dropped, so that they don't match objects without a tag. If nothing else is
  // in the list, the result is empty.
  std::erase(tags, "");
  return SceneObjectUtilities::FilterByTag(GetAllChildren(trans, includeInactive), tags);
}

SceneObjects TransformUtilities::GetDirectChildren(const SceneObject* trans, bool includeInactive) {
  SceneObjects children;
  if (!trans) return children;
  for (const auto& child : trans->Children()) {
    if (includeInactive || child->IsActive()) children.push_back(child.get());
  }
  return children;
}

SceneObjects TransformUtilities::GetDirectChildren(const SceneObject* trans, bool includeInactive,
                                                   const std::string& onlyWithTag) {
  return SceneObjectUtilities::FilterByTag(GetDirectChildren(trans, includeInactive), onlyWithTag);
}

std::string SceneUtilities::GetCurrentSceneName() { return Scenes::ActiveName(); }

// The index counts from zero: of three scenes the last has index 2, and 2 + 1 equals 3. The cast
// avoids comparing signed with unsigned.
bool SceneUtilities::IsLastScene() {
  return Scenes::ActiveIndex() + 1 == static_cast<int>(Scenes::Names().size());
}
