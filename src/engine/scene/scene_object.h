#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/classes.h"
#include "engine/scene/transform.h"

// A node of the scene: a name, a place, children and components. A tree without a root in the world
// is a template: its components can be used, but no hook runs on them.
class SceneObject : public DataObject {
 public:
  // Under a parent, else as a root of the scene. A child of a rectangle is a rectangle.
  static SceneObject& Create(const std::string& name, SceneObject* parent = nullptr);
  static SceneObject& CreateRect(const std::string& name, SceneObject* parent = nullptr);
  // A copy with all below it. It has run its created and enabled hooks when this returns. It takes
  // its original's local placement, or on request the one in the world.
  static SceneObject& Copy(SceneObject& original, SceneObject* parent = nullptr,
                           bool keepWorldPlacement = false);

  OPERATIONS(DataObject, SetActive, Destroy)

  std::string name;
  std::string tag;
  int layer = 0;

  bool IsActiveSelf() const { return active_; }
  bool IsActive() const;  // with all above it
  void SetActive(bool active);

  Transform& GetTransform() const { return *transform_; }
  RectTransform* GetRect() const { return rect_; }  // nothing outside the interface

  SceneObject* Parent() const { return parent_; }
  const std::vector<std::shared_ptr<SceneObject>>& Children() const { return children_; }
  SceneObject* FindChild(const std::string& path) const;  // "Panel/Title", or nothing
  SceneObject& Child(const std::string& path) const;      // the same, but throws if there is none
  void SetParent(SceneObject* parent, bool keepWorldPlacement = true);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // later siblings are drawn on top
  void MakeFirst() { SetSiblingIndex(0); }
  void MakeLast();
  bool IsBelow(const SceneObject& other) const;  // or the same
  std::string Path() const;                      // "Canvas/Panel/Title"

  // Takes effect at the frame's destruction point; until then the object can be read.
  void Destroy();
  void DestroyAfter(float seconds);
  void DestroyNow();
  void KeepAcrossSceneLoads();

  const std::vector<std::shared_ptr<Component>>& Components() const { return components_; }
  Component& Add(const ClassInfo& info);
  template <class T>
  T& Add() {
    return static_cast<T&>(Add(ClassOf<T>()));
  }
  void Remove(Component& component);  // destroys it at once

  // T is a class or an interface.
  template <class T>
  T* Get() const {
    for (const auto& component : components_) {
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> all;
    for (const auto& component : components_) {
      if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
    }
    return all;
  }
  template <class T>
  T& GetOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
  }
  // From here upwards, nearest first, inactive ones too.
  template <class T>
  T* GetAbove() const {
    for (auto* node = this; node; node = node->Parent()) {
      if (T* found = node->Get<T>()) return found;
    }
    return nullptr;
  }
  // From here downwards, each node before its children.
  template <class T>
  std::vector<T*> GetAllBelow(bool withInactive = true) const {
    std::vector<T*> all;
    if (!withInactive && !IsActive()) return all;
    VisitBelow(withInactive, [&](const SceneObject& node) {
      for (const auto& component : node.components_) {
        if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
      }
    });
    return all;
  }
  template <class T>
  T* GetBelow(bool withInactive = true) const {
    const auto all = GetAllBelow<T>(withInactive);
    return all.empty() ? nullptr : all.front();
  }
  // The first match of each direct child.
  template <class T>
  std::vector<T*> GetInChildren() const {
    std::vector<T*> all;
    for (const auto& child : children_) {
      if (T* found = child->Get<T>()) all.push_back(found);
    }
    return all;
  }

  bool IsInWorld() const { return inWorld_; }

 private:
  friend class World;
  friend class SceneBuilder;
  friend class ModelBundle;
  static std::shared_ptr<SceneObject> Make(const std::string& name, bool isRect);
  void VisitBelow(bool withInactive, const std::function<void(const SceneObject&)>& visit) const;
  void Place(SceneObject* parent, const Transform* placeInWorld = nullptr);
  void Attach(std::shared_ptr<SceneObject> child);
  std::vector<std::shared_ptr<SceneObject>>& Siblings() const;
  void TellChildrenChanged();
  std::shared_ptr<SceneObject> CopyTree(Twins& twins) const;

  SceneObject* parent_ = nullptr;
  Transform* transform_ = nullptr;
  RectTransform* rect_ = nullptr;
  std::vector<std::shared_ptr<SceneObject>> children_;
  std::vector<std::shared_ptr<Component>> components_;
  bool active_ = true;
  bool inWorld_ = false;
  bool isKept_ = false;
};
