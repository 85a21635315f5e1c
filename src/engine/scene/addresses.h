#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/fields.h"

class Component;
class SceneObject;

// By the name of its class or of a listed base class; "Image~2" is the second one.
Component* FindComponent(const SceneObject& object, std::string name);

// What an address in scene data means for one object. Addresses from the roots ("/Canvas/Menu")
// lead to the scene that is being loaded, or else to the present one.
class Addresses : public References {
 public:
  using Roots = std::vector<std::shared_ptr<SceneObject>>;
  explicit Addresses(SceneObject& self, const Roots* roots = nullptr)
      : self_(self), roots_(roots) {}
  Object* Find(const std::string& address, Fits fits) const override;

 private:
  SceneObject* FindObject(const std::string& path) const;

  SceneObject& self_;
  const Roots* roots_;
};
