/*
 * Judges the scene as a user would see it, from places in screen pixels. IsVisible looks at
 * activity, fading and the window; IsInReach and PlaceOf build on it and ask the picking what lies
 * at an element's middle. FindText uses it to pass over labels that can't be seen.
 */
#include "tests/support/on_screen.h"

#include <stdexcept>

#include "engine/render/camera.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/world.h"
#include "engine/system/screen.h"
#include "engine/text/fonts.h"
#include "engine/ui/canvas.h"
#include "engine/ui/label.h"
#include "engine/ui/picking.h"

// Built from two opposite corners: (10, 20) and (110, 60) give a width of 100 and a height of 40.
// The element needs a rect.
Rect OnScreen::ScreenRect(const SceneObject& element) {
  const auto corners = element.GetRect()->WorldCorners();
  return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

bool OnScreen::IsVisible(const SceneObject& object) {
  if (!object.IsActive()) return false;
  for (auto* node = &object; node; node = node->Parent()) {
    const auto* group = node->Get<CanvasGroup>();
    // Each group is judged alone, the object's own included. Alphas aren't multiplied, so two
    // nested groups of 0.05 still count as visible.
    if (group && group->Alpha() < 0.01f) return false;
  }
  // Without a rect there is nothing to compare with the window, so a part of the body counts as
  // visible wherever it is.
  if (!object.GetRect()) return true;
  const Rect window{0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
  const Rect seen = ScreenRect(object).Intersect(window);
  return seen.width > 1 && seen.height > 1;
}

bool OnScreen::IsInReach(const SceneObject& element) {
  if (!IsVisible(element)) return false;
  const auto touched = ElementsAt(ScreenRect(element).Center());
  // A child on top still counts as the element, such as the label of a button.
  return !touched.empty() && touched.front()->IsBelow(element);
}

Vec2 OnScreen::PlaceOf(const SceneObject& object) {
  if (!IsVisible(object)) throw std::runtime_error(object.Path() + " is not visible");
  if (!object.GetRect()) {
    return Vec2(Ref(Camera::Main())->WorldToScreen(object.GetTransform().Position()));
  }
  const Vec2 center = ScreenRect(object).Center();
  const auto elements = ElementsAt(center, true);
  // The front element may also be a parent of the object, for example when a label is asked for
  // but its button takes the touch.
  const bool isReached =
      !elements.empty() && (elements.front()->IsBelow(object) || object.IsBelow(*elements.front()));
  if (!isReached) throw std::runtime_error(object.Path() + " is covered or cut off in its middle");
  return center;
}

std::string OnScreen::TextOf(const AnyLabel& label) {
  // The huge width keeps lines from being wrapped to fit.
  return Fonts::Layout(label.Text(), label.Style(), 1e9f)->visibleText;
}

SceneObject& OnScreen::FindText(const std::string& text, const SceneObject* within) {
  const auto labels = within ? within->GetAllBelow<AnyLabel>(false) : world.GetAll<AnyLabel>(false);
  // Searching from the back finds the last match. The whole text has to be equal.
  const auto found = std::find_if(labels.rbegin(), labels.rend(), [&](const AnyLabel* label) {
    return IsVisible(*label->object) && TextOf(*label) == text;
  });
  if (found == labels.rend()) throw std::runtime_error("no visible label reads \"" + text + "\"");
  return *(*found)->object;
}
