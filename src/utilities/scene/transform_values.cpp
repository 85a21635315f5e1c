/*
 * Copies the placement of a RectTransform or Transform into plain numbers, compares, logs and
 * blends such copies, and writes a rect's copy back. A RectTransformValue is handled both by its
 * named vectors and as a flat row of floats, which lets IsDefault and Interpolate go through all
 * of it in one loop. A TransformValue is blended part by part, because its quaternion needs more
 * care than independent numbers.
 */
#include "utilities/scene/transform_values.h"

#include <glm/common.hpp>

#include "engine/core/log.h"
#include "utilities/text/formats.h"

namespace {

// Six Vec2 and two Vec3 make 6 * 2 + 2 * 3 = 18. A new member or padding stops the build here,
// before the loops over Floats can miss a number or run past the end.
constexpr size_t floatCount = 18;
static_assert(sizeof(RectTransformValue) == floatCount * sizeof(float));

// Index 0 is anchoredPosition.x, so in the order of the members 2 is pivot.x, 12 is rotation.x and
// 15 is scale.x.
float* Floats(RectTransformValue& value) { return &value.anchoredPosition.x; }
const float* Floats(const RectTransformValue& value) { return &value.anchoredPosition.x; }

void LogVector(const std::string& name, const auto& vector) {
  std::string text = name;
  for (int i = 0; i < vector.length(); ++i) text += (i ? ", " : "(") + TextOf(vector[i]);
  Log::Info(text + ")");
}

}  // namespace

RectTransformValue::RectTransformValue(const RectTransform& rect)
    : anchoredPosition(rect.AnchoredPosition()),
      pivot(rect.Pivot()),
      anchorMin(rect.AnchorMin()),
      anchorMax(rect.AnchorMax()),
      offsetMax(rect.OffsetMax()),
      offsetMin(rect.OffsetMin()),
      rotation(rect.LocalAngles()),
      scale(rect.LocalScale()) {}

void RectTransformValue::ApplyTo(RectTransform& rect) const {
  rect.SetLocalAngles(rotation);
  rect.SetLocalScale(scale);
  rect.SetOffsetMax(offsetMax);
  rect.SetOffsetMin(offsetMin);
  // Where one setter changes what another has set, the later call wins, so the anchored position
  // comes after the offsets.
  rect.SetAnchoredPosition(anchoredPosition);
  rect.SetAnchorMax(anchorMax);
  rect.SetAnchorMin(anchorMin);
  rect.SetPivot(pivot);
}

bool RectTransformValue::IsDefault() const {
  const RectTransformValue standard;
  float difference = 0;
  for (size_t i = 0; i < floatCount; ++i) {
    const float way = Floats(*this)[i] - Floats(standard)[i];
    difference += way * way;
  }
  // The sum of squares allows for rounding: one number that is off by 0.001 adds 1e-6 and already
  // counts as a change.
  return difference < 1e-10f;
}

void RectTransformValue::Log() const {
  LogVector("anchoredPosition", anchoredPosition);
  LogVector("pivot", pivot);
  LogVector("anchorMin", anchorMin);
  LogVector("anchorMax", anchorMax);
  LogVector("offsetMax", offsetMax);
  LogVector("offsetMin", offsetMin);
  LogVector("rotation", rotation);
  LogVector("scale", scale);
}

TransformValue::TransformValue(const Transform& transform)
    : position(transform.LocalPosition()),
      scale(transform.LocalScale()),
      rotation(transform.Rotation()) {}

Vec2 Interpolate(const Vec2& from, const Vec2& to, float fraction) {
  return glm::mix(from, to, fraction);
}
Vec3 Interpolate(const Vec3& from, const Vec3& to, float fraction) {
  return glm::mix(from, to, fraction);
}
Rect Interpolate(const Rect& from, const Rect& to, float fraction) {
  return {Interpolate(from.x, to.x, fraction), Interpolate(from.y, to.y, fraction),
          Interpolate(from.width, to.width, fraction),
          Interpolate(from.height, to.height, fraction)};
}
RectTransformValue Interpolate(const RectTransformValue& from, const RectTransformValue& to,
                               float fraction) {
  RectTransformValue value;
  for (size_t i = 0; i < floatCount; ++i) {
    // Angles are blended as plain numbers too, so 350 to 10 degrees runs back down instead of
    // crossing 0.
    Floats(value)[i] = Interpolate(Floats(from)[i], Floats(to)[i], fraction);
  }
  return value;
}
TransformValue Interpolate(const TransformValue& from, const TransformValue& to, float fraction) {
  TransformValue value;
  value.position = Interpolate(from.position, to.position, fraction);
  value.scale = Interpolate(from.scale, to.scale, fraction);
  // A quaternion and its negative are the same rotation. With a negative dot product the blend
  // would take the long way round, so the end is negated first.
  const Quat end = glm::dot(from.rotation, to.rotation) < 0 ? -to.rotation : to.rotation;
  // A weighted sum is shorter than 1: halfway from (1, 0, 0, 0) to (0, 1, 0, 0) its length is
  // about 0.71. Only a unit quaternion is a pure rotation.
  value.rotation = glm::normalize(from.rotation * (1 - fraction) + end * fraction);
  return value;
}
