#pragma once
#include <map>
#include <string>
#include <vector>

#include "body/camera/view.h"
#include "body/selection/selection_object.h"
#include "engine/render/model_bundle.h"

// A view as the build writes it. Throws what Json throws.
CamView ReadView(const Json& data);

// What the build found out about the body: its points and lines, and the stored views. It is found
// as "body:parts".
class BodyTable : public Asset {
 public:
  static std::shared_ptr<BodyTable> Load(const std::string& name);

  struct Part {
    std::string name, key, category, tag;
    std::vector<std::string> regions;
    Vec3 position{0}, normal{0};  // of a point
    CamView view;
  };
  std::vector<Part> parts;
  std::map<std::string, CamView> views;  // "body_front", "leg_back"
};

// A stored view for scene data, as "view:leg_back".
class StoredView : public Asset, public virtual IGetableValue<CamView> {
 public:
  static std::shared_ptr<StoredView> Load(const std::string& name);
  CamView GetValue() override { return view; }
  CamView view;
};

// Brings the body into the scene: its skin, and below its own object one for each point and line
// that can be selected.
class BodyModel : public Component {
 public:
  static constexpr int order = -500;  // others look for the parts when they are created

  FIELDS(Component, model, table, point, line)
  Ref<ModelBundle> model;
  Ref<BodyTable> table;
  Ref<SceneObject> point, line;  // templates of the parts

  void OnCreate() override;

 private:
  void MakeParts();
  SelectionObject& MakePart(const BodyTable::Part& record);
  Material& MaterialOf(const BodyTable::Part& record, const Material& original, bool byPhase);
  Ref<SceneObject> parts_, renderers_;
  std::map<std::string, std::shared_ptr<Material>> materials_;  // by name
};
