/*
 * Reads the table of body parts and views from JSON and builds the selectable body from it. Each
 * part becomes two scene objects: one under "Parts" that carries the selection data, and one under
 * "Renderers" that is seen. MakeParts creates the skin and both parents first, then has MakePart
 * build each record, and links related parts once all of them exist. Materials are shared by the
 * parts of a category. Damaged data throws on the way, and OnCreate turns that into a failure of
 * the application.
 */
#include "body/model/body_model.h"

#include <nlohmann/json.hpp>

#include "body/model/part_looks.h"
#include "body/model/phases.h"
#include "body/selection/part_lists.h"
#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_option.h"
#include "engine/core/errors.h"
#include "engine/core/json_text.h"
#include "engine/scene/scene_object.h"
#include "engine/system/application.h"
#include "engine/system/files.h"

namespace {

// A missing number throws, which Load reports as a damaged file.
Vec3 ToVector(const Json& data) {
  return {data.at(0).get<float>(), data.at(1).get<float>(), data.at(2).get<float>()};
}

void Read(const Json& data, BodyTable& table) {
  // Joins the region and the side to one name, so the side "front" of "body" is found as
  // "body_front".
  const auto addViews = [&](const std::string& region, const Json& views) {
    for (const auto& [side, view] : views.items())
      table.views[region + "_" + side] = ReadView(view);
  };
  addViews("body", data.at("body"));
  for (const Json& region : data.at("regions")) {
    addViews(region.at("key").get<std::string>(), region.at("views"));
  }
  for (const Json& record : data.at("parts")) {
    BodyTable::Part& part = table.parts.emplace_back();
    part.name = record.at("name").get<std::string>();
    part.key = record.at("key").get<std::string>();
    part.category = record.at("category").get<std::string>();
    part.tag = record.at("tag").get<std::string>();
    part.regions = record.at("regions").get<std::vector<std::string>>();
    part.view = ReadView(record.at("view"));
    // Parts without a position are lines. If there is a position, the normal has to be there too,
    // or the read throws.
    if (!record.contains("position")) continue;
    part.position = ToVector(record.at("position"));
    part.normal = ToVector(record.at("normal"));
  }
}

}  // namespace

CamView ReadView(const Json& data) {
  auto view = std::make_shared<CamNavigationData>();
  view->Position = ToVector(data.at("position"));
  view->Rotation = ToVector(data.at("rotation"));
  view->Frustum = {data.at("frustum").at(0).get<float>(), data.at("frustum").at(1).get<float>()};
  view->Distance = data.at("distance").get<float>();
  return view;
}

std::shared_ptr<BodyTable> BodyTable::Load(const std::string& name) {
  auto table = std::make_shared<BodyTable>();
  table->name = name;
  const std::string path = Assets::Folder() + "/body/" + name + ".json";
  try {
    Read(ParseJson(Files::ReadText(path)), *table);
  } catch (const std::exception& error) {
    // Whether the file can't be read, isn't JSON or lacks a key, the caller gets one kind of error
    // that names the path. The half-filled table is dropped.
    throw InvalidData(path + " is damaged: " + error.what());
  }
  return table;
}

std::shared_ptr<StoredView> StoredView::Load(const std::string& name) {
  // Relies on the table of parts, and fails the same way if that is missing or doesn't know the
  // name.
  const auto* table = Assets::Find<BodyTable>("body:parts");
  if (!table || !table->views.contains(name)) throw InvalidData("there is no such view");
  auto stored = std::make_shared<StoredView>();
  stored->name = name;
  stored->view = table->views.at(name);
  return stored;
}

void BodyModel::OnCreate() {
  try {
    MakeParts();
  } catch (const std::exception& error) {
    application.Fail(std::string("the body can't be shown: ") + error.what());
  }
}

void BodyModel::MakeParts() {
  const SceneObject& skin = SceneObject::Copy(*Ref(model->FindTemplate("body")), object.Get());
  Ref(skin.Get<MeshRenderer>())
      ->OwnMaterial()
      .SetColor("_Color", Assets::Find<ColorAsset>("value:skin"));
  // Both parents have to exist before the first MakePart, which copies into them and adds to
  // PartLooks.
  parts_ = &SceneObject::Create("Parts", object.Get());
  renderers_ = &SceneObject::Create("Renderers", object.Get());
  parts_->Add<GetableSelectionObjectList_FromChildren>();
  renderers_->Add<PartLooks>().skin = skin.Get<MeshRenderer>();
  std::map<std::string, SelectionObjects> byKey, byCode;
  for (const BodyTable::Part& record : table->parts) {
    SelectionObject& part = MakePart(record);
    byKey[record.key].emplace_back(&part);
    // Groups by the text before the first underscore: "A_3" goes to "A". A key without one is
    // taken whole, so a line "A" joins its points.
    byCode[record.key.substr(0, record.key.find('_'))].emplace_back(&part);
  }
  // Options are for both sides. What a meridian does to its surroundings spares its points.
  for (const auto& [key, sides] : byKey) {
    // Finds a group only for keys that are a bare code, which is how a line gets its points while
    // the points themselves get nothing. This needs a second pass, because the groups aren't
    // complete before all parts are made.
    const auto meridian = byCode.find(key);
    for (const auto& part : sides) {
      part->shareSelectionOptionState = sides;
      if (meridian == byCode.end()) continue;
      for (auto* option : part->object->GetAll<SurroundingsOption>()) {
        option->spared = meridian->second;
      }
    }
  }
}

SelectionObject& BodyModel::MakePart(const BodyTable::Part& record) {
  // A zero normal marks a line, so a point must never have one.
  const bool isPoint = record.normal != Vec3(0);
  SceneObject& own = SceneObject::Copy(isPoint ? *point : *line, parts_.Get());
  own.name = record.name;
  SceneObject& shown =
      isPoint ? SceneObject::Create(record.name, renderers_.Get())
              : SceneObject::Copy(*Ref(model->FindTemplate(record.name)), renderers_.Get());
  if (isPoint) {
    shown.Add<MarkerRenderer>();
    shown.GetTransform().SetPosition(record.position);
    // Turns the marker against the normal, so it looks toward the surface.
    shown.GetTransform().LookAlong(-record.normal);
    own.GetTransform().SetPosition(record.position);
  } else if (const auto& course = Ref(shown.Get<LineRenderer>())->points.Get(); !course.empty()) {
    // The middle of the course stands for the whole line: of five points the one at index 2. A
    // line without points keeps the place of its template.
    own.GetTransform().SetPosition(course[course.size() / 2]);
  }

  SelectionObject& part = *Ref(own.Get<SelectionObject>());
  part.uniqueID = record.name;
  part.completeCleanName = record.key;
  part.SetSide(false);
  part.visibilityTag = record.tag;
  part.selectionCategories = {Assets::Find<SelectionCategory>("value:" + record.category)};
  for (const std::string& region : record.regions) {
    part.bodypartCategories.emplace_back(Assets::Find<BodypartCategory>("value:" + region));
  }
  part.camNavigationData = record.view;
  part.objRenderer = shown.Get<OverlayRenderer>();
  // Taken before originalMaterial is replaced, so that both materials start from the template's
  // and not one from the other.
  part.colorizedMaterial = &MaterialOf(record, *part.originalMaterial, true);
  part.originalMaterial = &MaterialOf(record, *part.originalMaterial, false);
  part.objRenderer->SetMaterial(part.originalMaterial.Get());
  part.objRenderer->shadowCasting = ShadowCasting::Off;
  for (auto* option : own.GetAll<SurroundingsOption>()) {
    option->getableSelectionListTopParent = parts_->Get<GetableSelectionObjectList_FromChildren>();
  }
  // Comes last, when the part has its renderer and both materials.
  renderers_->Get<PartLooks>()->Add(part);
  return part;
}

// In the colour of its meridian or of its phase, which changes with the theme.
Material& BodyModel::MaterialOf(const BodyTable::Part& record, const Material& original,
                                bool byPhase) {
  // Two materials for each category, such as "x" and "x_phase".
  const std::string name = record.category + (byPhase ? "_phase" : "");
  auto& material = materials_[name];
  // Only the first part of a category gets here, and its template and code decide the look of the
  // rest. So the parts of one category have to share a code.
  if (!material) {
    material = std::make_shared<Material>();
    material->name = name;
    material->TakeOver(original);
    const std::string code = record.key.substr(0, record.key.find('_'));
    material->SetColor(
        "_Color", byPhase ? PhaseColorOfMeridian(code) : Assets::Find<ColorAsset>("value:" + code));
  }
  // The parts keep only pointers to this material, while materials_ owns it.
  return *material;
}
