#pragma once
#include "engine/scene/transform.h"

// Snapshots of placements, to be moved between and applied.

struct RectTransformValue {
  Vec2 anchoredPosition{0};
  Vec2 pivot{0.5f};
  Vec2 anchorMin{0.5f};
  Vec2 anchorMax{0.5f};
  Vec2 offsetMax{0};
  Vec2 offsetMin{0};
  Vec3 rotation{0};  // degrees, local
  Vec3 scale{1};

  RectTransformValue() = default;
  explicit RectTransformValue(const RectTransform& rect);
  void ApplyTo(RectTransform& rect) const;
  void SetToDefaultValues() { *this = {}; }
  bool IsDefault() const;
  void Log() const;
};

struct TransformValue {
  Vec3 position{0};           // local
  Vec3 scale{1};              // local
  Quat rotation{1, 0, 0, 0};  // in the world

  TransformValue() = default;
  explicit TransformValue(const Transform& transform);
};

// From one value (0) to another (1), each of their numbers by itself, angles too.
Vec2 Interpolate(const Vec2& from, const Vec2& to, float fraction);
Vec3 Interpolate(const Vec3& from, const Vec3& to, float fraction);
Rect Interpolate(const Rect& from, const Rect& to, float fraction);
RectTransformValue Interpolate(const RectTransformValue& from, const RectTransformValue& to,
                               float fraction);
TransformValue Interpolate(const TransformValue& from, const TransformValue& to, float fraction);
