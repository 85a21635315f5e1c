/*
 * Resolves addresses in scene data. The part before "#" is an asset's address if it holds a colon,
 * else a path of object names, and the part after "#" picks a component of the scene object found
 * there. The caller's test of type decides at the end, so the result is an object that fits or
 * null.
 */
#include "engine/scene/addresses.h"

#include "engine/scene/asset.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/world.h"

namespace {

Object* FirstThatFits(SceneObject& object, References::Fits fits) {
  if (fits(&object)) return &object;
  for (const auto& component : object.Components()) {
    if (fits(component.get())) return component.get();
  }
  return nullptr;
}

}  // namespace

Component* FindComponent(const SceneObject& object, std::string name) {
  int count = 1;
  if (const size_t mark = name.find('~'); mark != std::string::npos) {
    // "Image~2" gives count 2 and the name "Image": the first match lowers count to 1, the second
    // to 0 and is returned. A number below 1 finds nothing, since count only moves away from 0.
    count = std::atoi(name.c_str() + mark + 1);
    name.resize(mark);
  }
  const References::Fits isDerived = Classes::FindBase(name);
  for (const auto& component : object.Components()) {
    const bool fits = isDerived ? isDerived(component.get()) : component->Class().name == name;
    if (fits && --count == 0) return component.get();
  }
  return nullptr;
}

Object* Addresses::Find(const std::string& address, Fits fits) const {
  const size_t mark = address.find('#');
  const std::string path = address.substr(0, mark);
  Object* found = nullptr;
  if (path.find(':') != std::string::npos) {
    found = Assets::Find(path);
  } else {
    // An empty path, as in "#Image", leads to the object itself.
    found = FindObject(path);
  }
  if (!found) return nullptr;
  if (auto* object = dynamic_cast<SceneObject*>(found)) {
    found = mark == std::string::npos ? FirstThatFits(*object, fits)
                                      : FindComponent(*object, address.substr(mark + 1));
  }
  return found && fits(found) ? found : nullptr;
}

SceneObject* Addresses::FindObject(const std::string& path) const {
  SceneObject* object = &self_;
  size_t begin = 0;
  if (path.starts_with('/')) {
    // Null stands for the level above the roots, so the next name is looked up among them.
    object = nullptr;
    begin = 1;
  }
  while (begin < path.size()) {
    size_t end = path.find('/', begin);
    if (end == std::string::npos) end = path.size();
    const std::string step = path.substr(begin, end - begin);
    begin = end + 1;
    if (step == ".") continue;
    if (!object) {
      const Roots& roots = roots_ ? *roots_ : world.Roots();
      for (const auto& root : roots) {
        if (root->name == step) object = root.get();
      }
    } else {
      object = step == ".." ? object->Parent() : object->FindChild(step);
    }
    if (!object) return nullptr;
  }
  return object;
}
