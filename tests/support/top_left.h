#pragma once
#include "engine/scene/scene_object.h"

// Puts an element at a place that counts from the upper left of its parent.
inline void PlaceFromTopLeft(SceneObject& element, const Rect& place) {
  RectTransform& rect = *element.GetRect();
  rect.SetAnchorMin({0, 1});
  rect.SetAnchorMax({0, 1});
  rect.SetPivot({0, 1});
  rect.SetSizeDelta(place.Size());
  rect.SetAnchoredPosition({place.x, -place.y});
}
