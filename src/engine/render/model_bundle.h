#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/scene/component.h"

// What a node of a model says beyond its shape, its "extras": plain data for whoever shows it.
class ModelExtras : public Component {
 public:
  FIELDS(Component, json)
  std::string json;  // an object
};

// The models in a binary glTF file. They come in metres and right-handed, and are turned into the
// scene's centimetres and axes. Its colours are those of a body: COLOR_0 is the ambient light that
// reaches a corner, COLOR_1 the linear colour of its surface.
//
// A node "body" with companions is one thing: "body_coarse" is shown from afar, and
// "body_collider" is touched and casts the shadow. Line strips become one line.
class ModelBundle : public Object {
 public:
  // Both throw InvalidData, with the name, for anything that isn't sound.
  static std::shared_ptr<ModelBundle> Load(const std::string& file);  // or FileNotFound
  static std::shared_ptr<ModelBundle> FromBytes(const std::string& bytes, const std::string& name);
  // Those that are loaded, in the order of loading. Somebody has to hold them.
  static const std::vector<ModelBundle*>& All();
  ~ModelBundle() override;

  const std::string& Name() const { return name_; }
  std::vector<std::string> Templates() const;
  // A model by its node's name, to be copied into the scene, or nothing.
  SceneObject* FindTemplate(const std::string& name);
  // Ends all that was loaded from it; copies in the scene show nothing any more.
  void Unload();

 private:
  class Reader;
  ModelBundle() = default;

  std::string name_;
  std::vector<std::shared_ptr<SceneObject>> templates_;
  std::vector<std::shared_ptr<Asset>> assets_;
};

// Reads a PNG or JPEG into a texture, or throws InvalidData; whoever decodes pictures sets it.
inline std::function<void(std::string_view bytes, Texture& texture)> decodeModelPicture;
