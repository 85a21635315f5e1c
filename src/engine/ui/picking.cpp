/*
 * Finds the elements under a screen position by walking the canvas layers from last to first and,
 * within each, children before their parent and later siblings before earlier ones. Exact hits
 * gather in touched_, while near_ holds at most one control that a finger has narrowly missed
 * until Add or Touched decides about it.
 */
#include "engine/ui/picking.h"

#include <algorithm>
#include <ranges>

#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/screen_points.h"

namespace {

constexpr float fingerSize = 44;

Rect Widened(const Rect& rect) {
  // A rectangle of 20 x 60 gets 12 on the left and right and nothing above or below, which makes
  // it 44 x 60.
  const float x = std::max(0.f, fingerSize - rect.width) / 2;
  const float y = std::max(0.f, fingerSize - rect.height) / 2;
  return {rect.x - x, rect.y - y, rect.width + 2 * x, rect.height + 2 * y};
}

class Picker {
 public:
  Picker(Vec2 position, bool forFinger) : position_(position), forFinger_(forFinger) {}

  void VisitLayer(const Canvas& canvas) {
    // Visit starts at the canvas itself and would not notice an untouchable group further up.
    for (auto* node = canvas.object->Parent(); node; node = node->Parent()) {
      const auto* group = node->Get<CanvasGroup>();
      if (group && !group->touchable) return;
    }
    worldToScreen_ = canvas.WorldToScreen();
    Visit(*canvas.object, true);
  }

  std::vector<SceneObject*> Touched() {
    if (near_) touched_.push_back(near_);
    return std::move(touched_);
  }

 private:
  void Visit(SceneObject& element, bool isLayer) {
    if (!element.IsActiveSelf() || !element.GetRect()) return;
    const VisualParts parts(element);
    // A nested layer is left to its own VisitLayer, or it would be found twice and in the wrong
    // order.
    if (!isLayer && parts.canvas && parts.canvas->IsLayer()) return;
    if (parts.group && !parts.group->touchable) return;

    Vec2 local;
    const RectTransform& rect = *element.GetRect();
    const bool isSeen = ScreenToLocal(worldToScreen_ * rect.ToWorld(), position_, local);
    // A mask cuts off its children only; without one, children outside their parent's rectangle
    // are still found.
    if (!parts.mask || (isSeen && parts.mask->LocalRect().Contains(local))) {
      for (const auto& child : std::views::reverse(element.Children())) Visit(*child, false);
    }
    if (!isSeen || std::ranges::none_of(parts.graphics, &Graphic::raycastTarget)) return;
    if (rect.LocalRect().Contains(local)) {
      const auto* opening = element.Get<ILetsTouchesThrough>();
      if (opening && opening->LetsThrough(position_)) return;
      // Only the first near miss counts, and only while nothing in front of it has been hit
      // exactly.
      Add(element);
    } else if (forFinger_ && !near_ && touched_.empty() &&
               Widened(rect.LocalRect()).Contains(local) && element.Get<Control>()) {
      near_ = &element;
    }
  }

  // What lies exactly under the finger counts before the margin of a neighbour, but not what only
  // holds that neighbour or lies behind it.
  void Add(SceneObject& element) {
    if (near_) {
      // Beside a small button, a hit on the plain panel behind keeps the button, which goes in
      // first; a hit on another button drops it, unless that one contains it.
      const auto* control = element.GetAbove<Control>();
      const bool isNeighbour = control && !near_->IsBelow(*control->object);
      if (!isNeighbour) touched_.push_back(near_);
      near_ = nullptr;
    }
    touched_.push_back(&element);
  }

  Vec2 position_;
  bool forFinger_;
  Mat4 worldToScreen_{1};
  SceneObject* near_ = nullptr;
  std::vector<SceneObject*> touched_;
};

}  // namespace

std::vector<SceneObject*> ElementsAt(Vec2 position, bool forFinger) {
  Picker picker(position, forFinger);
  for (const Canvas* canvas : std::views::reverse(Canvas::Layers())) picker.VisitLayer(*canvas);
  return picker.Touched();
}
