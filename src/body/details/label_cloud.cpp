#include "body/details/label_cloud.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <glm/geometric.hpp>

#include "body/camera/navigation.h"
#include "engine/core/log.h"
#include "interface/screen/color_themes.h"
#include "utilities/scene/scene_objects.h"
#include "utilities/text/text.h"

namespace {

constexpr float sameDistance = 1e-6f;  // as a share of the greater one
constexpr float leastRange = 0.1f;

bool IsSame(float a, float b) {
  return std::abs(a - b) <= sameDistance * std::max(std::abs(a), std::abs(b));
}

Transform& PlaceOf(const Component& component) { return component.object->GetTransform(); }

void Draw(LineRenderer& line, std::vector<Vec3> points) {
  line.isInWorld = true;
  line.points = std::move(points);
}

}  // namespace

void TagBehavior::Setup(Camera* cam, const Color& tagColor) {
  camera_ = cam;
  initialScale_ = PlaceOf(*this).LocalScale();
  for (const auto& image : coloredImages) {
    if (image) image->SetColor(tagColor);
  }
}
void TagBehavior::SetTransparency(float alpha) {
  if (camera_ && canvasGroup) canvasGroup->SetAlpha(alpha);
}
void TagBehavior::SetScaling(float scale) {
  if (camera_) PlaceOf(*this).SetLocalScale(initialScale_ * scale);
}
void TagBehavior::OnLateFrame() {
  if (camera_) PlaceOf(*this).SetRotation(PlaceOf(*camera_).Rotation());
}

void TagLineSimple::SetLine() {
  if (!startTransform || !endTransform || !lineRenderer) return;
  Draw(*lineRenderer,
       {startTransform->GetTransform().Position(), endTransform->GetTransform().Position()});
}

void TagLineBehaviour::Dress(LineRenderer& line) const {
  line.SetMaterial(transparentMaterial_.get());
  line.startWidth = line.endWidth = lineThickness;
}

void TagLineBehaviour::Setup(const Color& tagColor, Camera* cam) {
  camera_ = cam;
  color_ = tagColor;
  startTagLocation_ = tagRectTransform->Position();
  transparentMaterial_ = std::make_shared<Material>(lineRendererShader, tagColor);
  if (lineRenderer) Dress(*lineRenderer);
  if (bridgeLineRenderer) Dress(*bridgeLineRenderer);
  for (auto* line : TransformUtilities::GetAllChildrenOfType<TagLineSimple>(
           additionalTagLinesParent.Get(), false)) {
    if (line->lineRenderer) Dress(*line->lineRenderer);
    line->SetLine();
  }
  startPoints_.clear();
  for (SceneObject* point : TransformUtilities::GetAllChildren(startPointsParent.Get(), false)) {
    if (point == startPointsParent.Get()) continue;
    startPoints_.emplace_back(point);
    startPointInitialScale_ = point->GetTransform().LocalScale();
    auto* renderer = point->Get<Renderer>();
    if (!renderer) continue;
    renderer->SetMaterial(transparentMaterial_.get());
    renderer->SetEnabled(startPointVisible);
  }
}

void TagLineBehaviour::OnLateFrame() {
  if (!camera_ || !tagRectTransform) return;
  std::erase_if(startPoints_, [](const auto& point) { return !point; });
  if (startPoints_.empty()) return;
  const Vec3 towardsPanel = tagRectTransform->Position() - PlaceOf(*this).Position();
  for (const auto& point : startPoints_) {
    if (glm::length(towardsPanel) == 0) break;
    point->GetTransform().LookAlong(towardsPanel, -PlaceOf(*camera_).Forward());
  }
  const Rect panel = tagRectTransform->LocalRect();
  tagWorldCenter_ = tagRectTransform->PointToWorld(Vec3(panel.Center(), 0));
  FindStart();
  if (lineRenderer) Draw(*lineRenderer, {startPoint_, tagWorldCenter_});
}

// One anchor begins the line itself, several are joined by a bridge.
void TagLineBehaviour::FindStart() {
  std::vector<Vec3> bridge;
  for (const auto& point : startPoints_) bridge.push_back(point->GetTransform().Position());
  switch (bridge.size()) {
    case 1:
      startPoint_ = bridge[0];
      return;
    case 2: {
      const auto above = [&](size_t i) {
        return bridge[i] + startPoints_[i]->GetTransform().Up() * twoPointBridgeHeight;
      };
      bridge = {bridge[0], above(0), above(1), bridge[1]};
      startPoint_ = (bridge[1] + bridge[2]) / 2.f;
      break;
    }
    case 3:
      startPoint_ = bridge[1];
      break;
    case 4:
      startPoint_ = (bridge[1] + bridge[2]) / 2.f;
      break;
    default:
      return;
  }
  if (bridgeLineRenderer) Draw(*bridgeLineRenderer, bridge);
}

void TagLineBehaviour::SetTransparency(float alpha) {
  const Color color = color_.WithAlpha(color_.a * alpha);
  // Setting a material asks for a new picture, and labels that rest need none.
  if (!camera_ || transparentMaterial_->GetColor("_Color") == color) return;
  transparentMaterial_->SetColor("_Color", color);
}

void TagLineBehaviour::SetScaling(float scale) {
  if (!camera_) return;
  if (lineRenderer) lineRenderer->startWidth = lineRenderer->endWidth = lineThickness * scale;
  for (const auto& point : startPoints_) {
    if (point) point->GetTransform().SetLocalScale(startPointInitialScale_ * scale);
  }
}

void TagLineBehaviour::SetDistance(float distance) {
  const Vec3 way = tagWorldCenter_ - startPoint_;
  if (!camera_ || glm::length(way) < 1e-5f) return;
  tagRectTransform->SetPosition(startTagLocation_ + glm::normalize(way) * distance);
}

void Tag::Setup(Camera* cam) {
  const auto* themes = UIColorManager::Instance();
  const std::string theme =
      themes && themes->currentTheme ? ToLower(themes->currentTheme->name) : "";
  const auto choose = [&](const Tint& light, const Tint& dark, const Tint& blue) {
    if (theme.find("blue") != std::string::npos) return blue;
    return theme.find("dark") != std::string::npos ? dark : light;
  };
  const Tint outline = choose(outlineLight, outlineDark, outlineBlue);
  if (tagBehaviour) tagBehaviour->Setup(cam, outline);
  if (tagLineBehaviour) tagLineBehaviour->Setup(outline, cam);
  for (const auto& image : bgImages) {
    if (image) image->SetColor(choose(bgLight, bgDark, bgBlue));
  }
  for (const auto& text : texts) {
    if (text) text->SetColor(choose(textLight, textDark, textBlue));
  }
}

void TagManager::OnEnable() { StartRoutine(Setup()); }

Routine TagManager::Setup() {
  co_await NextFrame{};
  if (!cameraToUse_) {
    const auto found = TransformUtilities::GetAllChildrenOfType<Tag>(object.Get(), false);
    children_.assign(found.begin(), found.end());
    cameraToUse_ = Ref(CamNavigation::Instance())->cam;
    for (const auto& tag : children_) tag->Setup(cameraToUse_.Get());
  }
  std::erase_if(allActiveTags, [](const auto& tag) { return !tag; });
  for (const auto& tag : children_) {
    if (tag && std::ranges::count(allActiveTags, tag) == 0) allActiveTags.push_back(tag);
  }
  OnTagChanges();
  Log::Debug(fmt::format("nr of active tags in scene: {}", allActiveTags.size()));
}

void TagManager::OnDisable() {
  for (const auto& tag : children_) std::erase(allActiveTags, tag);
  OnTagChanges();
  Log::Debug(fmt::format("nr of active tags in scene: {}", allActiveTags.size()));
}

void TagManager::OnLateFrame() {
  if (!cameraToUse_) return;
  std::vector<std::pair<float, Tag*>> sorted;
  for (const auto& tag : children_) {
    if (!tag || !tag->tagBehaviour) continue;
    const Vec3 place = PlaceOf(*tag->tagBehaviour).Position();
    sorted.emplace_back(glm::distance(PlaceOf(*cameraToUse_).Position(), place), tag.Get());
  }
  if (sorted.empty()) return;
  std::ranges::stable_sort(sorted, {}, &std::pair<float, Tag*>::first);
  const float nearest = sorted.front().first;
  const float last = sorted.back().first;
  const float farthest = IsSame(nearest, last) ? last + leastRange : last;
  int order = static_cast<int>(sorted.size());
  for (const auto& [distance, tag] : sorted) {
    const float alpha = CalculateRelativeTransparency(distance, nearest, farthest) * tag->presence;
    const float scale = CalculateScale(distance, nearest, farthest);
    --order;
    if (auto* canvas = tag->tagBehaviour->object->Get<Canvas>()) canvas->sortingOrder = order;
    tag->tagBehaviour->SetTransparency(alpha);
    tag->tagBehaviour->SetScaling(scale);
    if (!tag->tagLineBehaviour) continue;
    TagLineBehaviour& line = *tag->tagLineBehaviour;
    if (line.lineRenderer) line.lineRenderer->sortingOrder = order - 1;
    line.SetTransparency(alpha);
    line.SetScaling(scale);
    line.SetDistance(CalculateDistanceBasedOnCamera(distance));
  }
}

float TagManager::CalculateRelativeTransparency(float distance, float minDistance,
                                                float maxDistance) const {
  if (IsSame(minDistance, maxDistance)) return 1;
  return transparencyCurve.Value().Evaluate((distance - minDistance) / (maxDistance - minDistance));
}
float TagManager::CalculateScale(float distance, float minDistance, float maxDistance) const {
  if (IsSame(minDistance, maxDistance)) return 1;
  return scaleCurve.Value().Evaluate((distance - minDistance) / (maxDistance - minDistance));
}
float TagManager::CalculateDistanceBasedOnCamera(float distanceToCamera) const {
  const float range = Ref(CamNavigation::Instance())->maxZoom - minCameraDistance;
  return maxTargetDistance * std::clamp((distanceToCamera - minCameraDistance) / range, 0.f, 1.f);
}

std::string AutoWrapRichText::WrapText(const std::string& text, int maxChars) {
  std::string result, line;
  for (const std::string& word : Split(text, {" "})) {
    if (static_cast<int>(Utf16Length(line + word)) > maxChars) {
      if (!line.empty()) result += line + "\n";
      line.clear();
    }
    line += word + " ";
  }
  result += line;
  return result.substr(0, result.find_last_not_of(" \t\r\n") + 1);
}
