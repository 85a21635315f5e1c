#pragma once
#include "engine/core/geometry.h"

class RectTransform;
class SceneObject;

// Leads from world coordinates to screen pixels for what stands on an object's canvas.
Mat4 WorldToScreen(const SceneObject& object);

// The point of a plane under a screen position; false if the plane is seen edge-on or lies behind.
// It works while the scale on z is 0.
bool ScreenToLocal(const Mat4& localToScreen, Vec2 position, Vec2& local);
bool ScreenToLocal(const RectTransform& rect, Vec2 position, Vec2& local);
bool ContainsScreenPoint(const RectTransform& rect, Vec2 position);
