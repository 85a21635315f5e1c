#pragma once
#include <string>

#include "engine/core/geometry.h"

class AnyLabel;
class SceneObject;

// What the user can see and reach of the scene.
namespace OnScreen {
Rect ScreenRect(const SceneObject& element);  // in pixels from the lower left
bool IsVisible(const SceneObject& object);    // active, not faded out, and inside the window
bool IsInReach(const SceneObject& element);   // and nothing covers its middle
// Where a finger touches an element or a part of the body. Throws if it is hidden or covered.
Vec2 PlaceOf(const SceneObject& object);
std::string TextOf(const AnyLabel& label);  // without its markup
// The last visible label that reads so, anywhere or below an object. Throws if there is none.
SceneObject& FindText(const std::string& text, const SceneObject* within = nullptr);
}  // namespace OnScreen
