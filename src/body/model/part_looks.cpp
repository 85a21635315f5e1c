/*
 * Eases the renderers towards the look that selection, fading, the mouse and the quiz call for,
 * and finds the part meant by a place on the screen. A late frame first looks for the hovered part
 * and then steps the looks, but only if something still moves or the picture has changed. One pass
 * gathers what is selected or faded, the next moves each renderer a little. A search asks the
 * labels, then the markers, then the lines; hovering leaves out the lines.
 */
#include "body/model/part_looks.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "body/camera/sight.h"
#include "body/model/part_labels.h"
#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/render/graphics.h"
#include "engine/render/marker_measures.h"
#include "engine/scene/scene_object.h"
#include "engine/system/input.h"
#include "engine/ui/event_system.h"
#include "kit/core/app_state.h"

namespace {

constexpr float fadeSeconds = 0.2f, hoverSeconds = 0.1f;
constexpr float hoveredSize = 1.4f, dimmedMarker = 0.38f, dimmedLine = 0.3f;
constexpr float fadedSkin = 0.18f, farSide = 0.5f;
constexpr float markerReach = 22, lineReach = 12;  // interface units

// Moves a value towards its aim; true until it is there.
bool Approach(Visible<float>& value, float aim, float step) {
  // Clamped at the aim, so that it can't overshoot and the comparison below can be exact: from
  // 0.95 towards 1 with a step of 0.1 it lands on 1.
  value = value < aim ? std::min(value + step, aim) : std::max(value - step, aim);
  return value != aim;
}

bool CanBeTapped(const SelectionObject& part) {
  return part.IsActiveAndEnabled() && (!part.objCollider || part.objCollider->IsEnabled());
}

}  // namespace

void PartLooks::Add(SelectionObject& part) {
  const std::string& name = part.completeCleanName;
  // Without an underscore the whole name is the code, since substr then takes everything.
  const std::string code = name.substr(0, name.find('_'));
  const auto known = std::ranges::find(meridians_, code);
  // Taken before push_back, which may invalidate the iterator. For a new code it equals the old
  // size, the very slot that push_back fills: with two codes known, the third gets 2.
  const auto meridian = static_cast<size_t>(known - meridians_.begin());
  if (known == meridians_.end()) meridians_.push_back(code);
  auto* const renderer = part.objRenderer.Get();
  looks_.push_back({&part, dynamic_cast<MarkerRenderer*>(renderer),
                    dynamic_cast<LineRenderer*>(renderer), renderer->SharedMaterial(), meridian});
}

void PartLooks::OnLateFrame() {
  FindHovered();
  moves_ |= quizShare_ != (appState.quizIsRunning ? 1 : 0);
  if (!moves_ && seenChanges_ == pictureChanges) return;
  StepAll();
  // Taken after the steps, so that changes counted during them don't call for another pass.
  seenChanges_ = pictureChanges;
  wereSeen_ = true;
}

void PartLooks::StepAll() {
  // Gathered over all parts first, because the look of one depends on whether others are selected
  // or faded.
  std::vector<bool> isSelected(meridians_.size());
  isSkinFaded_ = false;
  for (const Look& look : looks_) {
    if (!look.part) continue;
    if (look.part->isSelected) isSelected[look.meridian] = true;
    isSkinFaded_ |= look.part->isFaded;
  }
  const bool dims = !appState.quizIsRunning && std::ranges::count(isSelected, true) > 0;
  // The first picture shows them as they are, without a move.
  const float step = wereSeen_ ? now.realDelta / fadeSeconds : 1;
  // Assigned and not added to, so this has to stay ahead of the steps below; their |= runs each
  // step even when the flag is already true. A frame of 0.02 s gives a step of 0.1, ten frames for
  // a full change.
  moves_ = Approach(quizShare_, appState.quizIsRunning ? 1 : 0, step);
  grey_ = quizShare_ > 0 ? Tint(Assets::Find<ColorAsset>("value:field")).Get() : transparent;
  if (skin) moves_ |= Approach(skin->opacity, isSkinFaded_ ? fadedSkin : 1, step);
  for (Look& look : looks_) {
    if (look.part) moves_ |= Step(look, dims && !isSelected[look.meridian], step);
  }
}

bool PartLooks::Step(Look& look, bool isDimmed, float step) {
  const SelectionObject& part = *look.part;
  OverlayRenderer& renderer = look.Renderer();
  // A swapped material leaves the previous one as the former, with a share of 1 that then falls to
  // 0. Another swap midway starts at 1 again.
  if (look.material.Get() != renderer.SharedMaterial()) {
    renderer.former = look.material;
    renderer.formerShare = 1;
    look.material = renderer.SharedMaterial();
  }
  renderer.overpaint = grey_.WithAlpha(quizShare_);
  renderer.farOpacity = isSkinFaded_ && !part.isFaded ? farSide : 0;
  const float dimmed = isDimmed && !part.isFaded ? (look.marker ? dimmedMarker : dimmedLine) : 1;
  bool moves = Approach(renderer.opacity, part.IsActiveAndEnabled() ? dimmed : 0, step);
  moves |= Approach(renderer.formerShare, 0, step);
  if (look.marker) moves |= StepMarker(*look.marker, part);
  return moves;
}

bool PartLooks::StepMarker(MarkerRenderer& marker, const SelectionObject& part) const {
  // The ring is large, and a fold of the skin would cut it although its point can be seen.
  const Camera* camera = part.isSelected ? Camera::Main() : nullptr;
  const Transform& place = marker.object->GetTransform();
  marker.isOnTop = camera && Sight{*camera}.Sees(place.Position(), -place.Forward());
  marker.ringSize = Interpolate(1, marker::largestRing, quizShare_);
  const float size = hovered_.Get() == &part && !appState.quizIsRunning ? hoveredSize : 1;
  return Approach(marker.size, size, now.realDelta * (hoveredSize - 1) / hoverSeconds);
}

void PartLooks::FindHovered() {
  const bool isPressed = std::ranges::count(input.buttonHeld, true) > 0;
  // The hovered part stays as it was during a drag or while the mouse rests, even if the body
  // turns beneath it.
  if (!input.hasMouse || isPressed || mouse_ == input.mousePosition) return;
  mouse_ = input.mousePosition;
  SelectionObject* const part = EventSystem::TopmostElementAt(mouse_) ? nullptr : PointAt(mouse_);
  moves_ |= hovered_ != Ref(part);
  hovered_ = part;
}

SelectionObject* PartLooks::PartAt(Vec2 screenPosition) {
  if (!current_) return nullptr;
  if (auto* part = current_->PointAt(screenPosition)) return part;
  return current_->LineAt(screenPosition);
}

SelectionObject* PartLooks::PointAt(Vec2 screenPosition) const {
  const PartLabels::Mark* mark = PartLabels::MarkAt(screenPosition);
  // A label that is hit settles the matter: if its part has no look here, the answer is null and
  // not the marker underneath.
  if (!mark) return MarkerAt(screenPosition);
  const auto look = std::ranges::find(looks_, mark->part, [](auto& it) { return it.part.Get(); });
  return look == looks_.end() ? nullptr : look->part.Get();
}

SelectionObject* PartLooks::MarkerAt(Vec2 screenPosition) const {
  const Camera* camera = Camera::Main();
  if (!camera || !camera->PixelRect().Contains(screenPosition)) return nullptr;
  const Sight sight{*camera};
  std::vector<std::pair<float, const Look*>> near;
  for (const Look& look : looks_) {
    if (!look.marker || !look.part || !CanBeTapped(*look.part)) continue;
    const Vec3 pixel = sight.PixelOf(look.marker->object->GetTransform().Position());
    const float distance = glm::distance(Vec2(pixel), screenPosition);
    if (pixel.z > 0 && distance < markerReach * pixelsPerUnit) near.emplace_back(distance, &look);
  }
  // Nearest first, so that sight is tested only until one marker passes. Equal distances fall back
  // to the addresses, which follow the order of the looks.
  std::ranges::sort(near);
  for (const auto& [distance, look] : near) {
    const Transform& place = look->marker->object->GetTransform();
    if (sight.Sees(place.Position(), -place.Forward())) return look->part.Get();
  }
  return nullptr;
}

SelectionObject* PartLooks::LineAt(Vec2 screenPosition) const {
  const Camera* camera = Camera::Main();
  if (!camera || !camera->PixelRect().Contains(screenPosition)) return nullptr;
  const Sight sight{*camera};
  // Starts at the reach and shrinks with each hit, so a later stretch must be strictly nearer. At
  // 2 pixels per unit the reach is 24 pixels.
  float nearest = lineReach * pixelsPerUnit;
  SelectionObject* part = nullptr;
  for (const Look& look : looks_) {
    if (!look.line || !look.part || !CanBeTapped(*look.part)) continue;
    const auto& points = look.line->points.Get();
    const auto& normals = look.line->normals.Get();
    const auto& pieces = look.line->pieces.Get();
    const Mat4& toWorld = look.line->object->GetTransform().ToWorld();
    Vec3 former(0);
    for (size_t i = 0; i < points.size(); ++i) {
      const Vec3 place(toWorld * Vec4(points[i], 1));
      const Vec3 pixel = sight.PixelOf(place);
      const bool begins = i == 0 || std::ranges::count(pieces, static_cast<int>(i));
      // Stored before the checks, so that a skipped point still begins the next stretch. If pieces
      // holds 5, nothing is measured between points 4 and 5.
      const Vec3 before = std::exchange(former, pixel);
      if (begins || pixel.z <= 0 || before.z <= 0) continue;
      const float distance = DistanceToStretch(screenPosition, Vec2(before), Vec2(pixel));
      const Vec3 outward = i < normals.size() ? Vec3(toWorld * Vec4(normals[i], 0)) : Vec3(0);
      // Sight is tested last, and only at the point where the stretch ends.
      if (distance >= nearest || !sight.Sees(place, outward)) continue;
      nearest = distance;
      part = look.part.Get();
    }
  }
  return part;
}
