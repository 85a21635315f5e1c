#pragma once
#include "engine/scene/transform.h"

// Stretches a rectangle over its parent, without margins.
inline void FillParent(RectTransform& rect) {
  rect.SetAnchorMin(Vec2(0));
  rect.SetAnchorMax(Vec2(1));
  rect.SetSizeDelta(Vec2(0));
  rect.SetAnchoredPosition(Vec2(0));
}
