#pragma once
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "engine/core/fields.h"

class SceneObject;

// Scene data as the build packed it. Every mapping has its place in the authored file under "@";
// what is wrong with it is logged with that place, and the rest is built all the same.
namespace SceneData {
// A record by its folder and name: ("values", "accent"); nothing if there is none.
const Json* Find(const std::string& folder, const std::string& name);
std::string PlaceOf(const Json& data);  // "scenes/Main.yaml:12: ", or nothing
std::vector<std::string> Names(const std::string& folder);
void Forget();  // the next use reads the files again
}  // namespace SceneData

// Builds object trees outside the world, a little at a time: first all objects and components, then
// their fields, so that references may point forward.
class SceneBuilder {
 public:
  static SceneBuilder OfScene(const std::string& name);
  static SceneBuilder OfTemplate(const std::string& name);
  SceneBuilder(SceneBuilder&&) noexcept;
  ~SceneBuilder();

  // Works for about this long; true when all is built.
  bool Step(double seconds);
  float Progress() const;
  const std::vector<std::shared_ptr<SceneObject>>& Roots() const;

 private:
  struct Work;
  explicit SceneBuilder(std::unique_ptr<Work> work);
  std::unique_ptr<Work> work_;
};
