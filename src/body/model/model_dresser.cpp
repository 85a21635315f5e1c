/*
 * Turns the plain data on a model's nodes into markers, labels, striped bands and an opening view.
 * Dress tints the plain shapes, copies the cloud below the model, then goes through the nodes with
 * extras and hands on their points and flows. DressPoint notes the marker of the isolated point in
 * chosen_, which the view gets after the loop. When the view is asked for, ModelView casts rays to
 * judge whether that marker faces the eye, and otherwise tries other rotations.
 */
#include "body/model/model_dresser.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>
#include <nlohmann/json.hpp>

#include "body/details/label_columns.h"
#include "body/details/model_animations.h"
#include "body/selection/selection_manager.h"
#include "engine/core/errors.h"
#include "engine/core/json_text.h"
#include "engine/render/colliders.h"
#include "localization/localization_manager.h"

namespace {

constexpr float ringSize = 0.6f;  // points lie close together on these models
constexpr float aboveSkin = 0.2f, turnStep = 10, steepest = 80;
// Cosines between a point's outward direction and the eye's: a model turns if it is below the
// first, and then until the second. With a little more, the foot would show nothing but its heel
// for KID 4.
constexpr float edgeOn = 0.4f, wellSeen = 0.68f;

// One stripe: an arrow's head that points along x, light on a dark colour and dark on a light one.
std::shared_ptr<Texture> MakeStripe(const Color& color) {
  constexpr int length = 64, width = 16;
  constexpr float tip = 0.8f, sweep = 0.22f, tail = 0.42f, soft = 0.03f;
  // Weighs the channels by brightness: yellow (1, 1, 0) gives 0.9 and gets a darker arrow, blue
  // (0, 0, 1) gives 0.1 and gets a lighter one.
  const bool isLight = 0.3f * color.r + 0.6f * color.g + 0.1f * color.b > 0.72f;
  const Color mark = Interpolate(color, isLight ? black : white, isLight ? 0.55f : 0.8f);
  auto texture = std::make_shared<Texture>(length, width, 4, true);
  for (int y = 0; y < width; ++y) {
    const float aside = std::abs((static_cast<float>(y) + 0.5f) / width - 0.5f);
    for (int x = 0; x < length; ++x) {
      // How far a pixel lies behind the arrow's front, which stands at 0.8 of the length in the
      // middle and slants back to about 0.69 at the edges. The mark reaches its full strength 0.03
      // behind it and is gone at 0.42.
      const float behind = tip - aside * sweep - static_cast<float>(x) / length;
      const float share =
          glm::smoothstep(0.f, soft, behind) * (1 - glm::smoothstep(soft, tail, behind));
      texture->SetPixel(x, y, Interpolate(color, mark, share));
    }
  }
  // Both ends of the stripe have the plain colour, so its repeats join without a seam.
  texture->wrap = TextureWrap::Repeat;
  texture->Apply();
  return texture;
}

bool IsIsolated(const std::string& key) {
  const SelectionManager* selection = SelectionManager::Instance();
  return selection && selection->isolatedSelection &&
         selection->isolatedSelection->completeCleanName == key;
}

}  // namespace

// Bars will push the eye aside a little, so a point that is seen from there too counts more.
float ModelView::Facing(const CamNavigationData& view) const {
  constexpr float aside = 0.08f;  // of the distance
  const Transform& place = chosen->object->GetTransform();
  // Forward points into the skin, so this place stands a little outside it.
  const Vec3 above = place.Position() - place.Forward() * aboveSkin;
  const Quat rotation = RotationFromAngles(view.Rotation);
  const float distance = view.GetTargetDistance();
  float sum = 0;
  const Vec2 eyes[] = {{0, 0}, {aside, 0}, {-aside, 0}, {0, aside}, {0, -aside}};
  for (const Vec2 eye : eyes) {
    const Vec3 from = view.Position + rotation * Vec3(eye, -1) * distance;
    const float away = glm::distance(above, from);
    const Vec3 way = (above - from) / away;
    // The ray stops short of the point, so that the skin around it doesn't count as hiding it. A
    // blocked eye adds nothing but still counts in the mean: three free ones at 0.9 and two
    // blocked ones give 0.54.
    if (!CastRay({from, way}, away - aboveSkin)) sum += glm::dot(way, place.Forward());
  }
  return sum / std::size(eyes);
}

// Takes the least turn after which the point faces the viewer.
CamView ModelView::GetValue() {
  // Works on a copy, so that the stored view keeps its rotation for the next call.
  auto view = std::make_shared<CamNavigationData>(*camNavigationData);
  if (!chosen || Facing(*view) >= edgeOn) return view;
  const Quat stored = RotationFromAngles(view->Rotation);
  float lowest = std::numeric_limits<float>::max();
  CamNavigationData turned = *view;
  for (float pitch = -steepest; pitch <= steepest; pitch += turnStep) {
    for (float yaw = 0; yaw < 360; yaw += turnStep) {
      turned.Rotation = {pitch, yaw, 0};
      // Zero for the same rotation. Both signs of a quaternion mean one rotation, hence the
      // absolute value.
      const float turn = 1 - std::abs(glm::dot(stored, RotationFromAngles(turned.Rotation)));
      // The cost can't be lower than the turn, so this spares the rays of Facing.
      if (turn >= lowest) continue;
      const float facing = Facing(turned);
      // Falling short of 0.68 is dear: a facing of 0.58 costs 0.5, as much as a turn of 120
      // degrees. If no rotation shows the point, the stored one stays.
      const float cost = turn + std::max(0.f, wellSeen - facing) * 5;
      if (facing <= 0 || cost >= lowest) continue;
      lowest = cost;
      view->Rotation = turned.Rotation;
    }
  }
  return view;
}

void ModelDresser::Dress(SceneObject& model) {
  const auto allExtras = model.GetAllBelow<ModelExtras>();
  for (auto* shape : model.GetAllBelow<MeshRenderer>()) {
    // Done before the cloud is copied in, so that nothing of that copy is tinted.
    if (!shape->object->Get<ModelExtras>()) shape->OwnMaterial().SetColor("_Color", skinColor);
  }
  stripes_.clear();
  chosen_ = nullptr;
  ModelView* view = nullptr;
  ownCloud_ = cloud ? &SceneObject::Copy(*cloud, &model) : nullptr;
  try {
    for (const ModelExtras* extras : allExtras) {
      SceneObject& node = *extras->object;
      const Json data = ParseJson(extras->json);
      if (data.contains("view")) {
        view = &node.Add<ModelView>();
        view->camNavigationData = ReadView(data["view"]);
      }
      if (data.contains("point")) DressPoint(node, data["point"]);
      if (data.contains("flow")) DressFlow(node, data["flow"]);
    }
    // The node with the view may come before that of the chosen point, so the two are joined after
    // the loop.
    if (view) view->chosen = chosen_;
  } catch (const Json::exception& error) {
    throw InvalidData("the model " + model.name + " is damaged: " + error.what());
  }
}

// Only keys of the body lead to a colour: a bundle can't name other assets.
Tint ModelDresser::ColorOf(const std::string& key) const {
  if (std::ranges::count(table->parts, key, &BodyTable::Part::key) == 0) {
    throw InvalidData("a model names something that is not on the body");
  }
  // The part before the first underscore leads to the colour, so "KID_4" would give "value:KID". A
  // key without an underscore is used whole.
  return Assets::Find<ColorAsset>("value:" + key.substr(0, key.find('_')));
}

void ModelDresser::DressPoint(SceneObject& node, const Json& data) {
  const auto key = data.at("key").get<std::string>();
  const Tint color = ColorOf(key);
  const bool isLabelled = data.value("labelled", false), isChosen = isLabelled && IsIsolated(key);
  auto& marker = node.Add<MarkerRenderer>();
  marker.SetMaterial(pointMaterial.Get());
  marker.OwnMaterial().SetColor("_Color", color);
  if (isChosen) {
    marker.OwnMaterial().SetColor("_highlight", chosenColor);
    chosen_ = &marker;
  }
  marker.ringSize = ringSize;
  if (isLabelled && ownCloud_) AddLabel(marker, key, color, isChosen);
}

void ModelDresser::AddLabel(MarkerRenderer& marker, const std::string& key, const Tint& color,
                            bool isChosen) const {
  using enum selectionObjectLocalizationFiles;
  SceneObject& object = SceneObject::Copy(*label, ownCloud_.Get());
  object.name = key;
  object.GetTransform().SetPosition(marker.object->GetTransform().Position());
  object.GetTransform().SetRotation(marker.object->GetTransform().Rotation());
  PointTag& point = *Ref(object.Get<PointTag>());
  const auto names = LocalizationManager::Get().LocalizeSelectionObject(
      key, {acupoints_point_code, acupoints_pinyin_tone});
  point.code->SetText(names.front());
  point.name->SetText(names.back());
  point.marker = &marker;
  point.comesFirst = isChosen;
  Tag& tag = *point.tag;
  tag.outlineLight = tag.outlineDark = tag.outlineBlue = isChosen ? chosenColor : color;
  if (isChosen) tag.textLight = tag.textDark = tag.textBlue = chosenColor;
}

void ModelDresser::DressFlow(SceneObject& node, const Json& data) {
  auto* band = node.Get<MeshRenderer>();
  if (!band) throw InvalidData("a model has a flow without a surface");
  stripes_.push_back(MakeStripe(ColorOf(data.at("meridian").get<std::string>())));
  // The material is given a plain pointer, and stripes_ holds on to the texture until the next
  // model is dressed.
  band->OwnMaterial().SetTexture("_MainTex", stripes_.back().get());
  band->shadowCasting = ShadowCasting::Off;
  if (!ownCloud_) return;
  Ref(SceneObject::Copy(*flow, ownCloud_.Get()).Get<MoveTextureAnimatable>())->targetRenderer =
      band;
}
