/*
 * Moves a content inside its parent's rectangle by changing its anchored position. Drags place it
 * directly, while the wheel only adds to wheelWay_; OnLateFrame then lets Glide work off that way
 * and the remaining velocity_, and reports a change through OnMoved. WayBack measures how far the
 * content is beyond an edge, for all the movements that respect edges. Drags and wheel turns
 * without use here go to the next view outside. ScrollBar works through the normalized position
 * alone.
 */
#include "engine/ui/scroll_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/clock.h"
#include "engine/scene/scene_object.h"
#include "engine/system/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/screen_points.h"

namespace {

bool IsDown(int pointer) {
  if (pointer == PointerEvent::mouse) return input.buttonHeld[0];
  return std::ranges::count(input.touches, pointer, &Touch::id) > 0;
}

}  // namespace

Rect ScrollView::Window() const { return content->ParentRect()->LocalRect(); }

Rect ScrollView::ContentRect() const {
  Rect rect = content->LocalRect();
  const Vec3 place = content->LocalPosition();
  rect.x += place.x;
  rect.y += place.y;
  return rect;
}

ScrollView* ScrollView::Outer() const {
  const SceneObject* parent = object->Parent();
  return parent ? parent->GetAbove<ScrollView>() : nullptr;
}

bool ScrollView::HasUseFor(Vec2 movement) const {
  // The larger part of the movement decides; equal parts count as vertical.
  const bool isSideways = std::abs(movement.x) > std::abs(movement.y);
  if (isSideways ? !horizontal : !vertical) return false;
  const Vec2 hidden = content->Size() - Window().Size();
  return (isSideways ? hidden.x : hidden.y) > 0;
}

// A content that is smaller than the window stands at its upper left.
Vec2 ScrollView::WayBack() const {
  const Rect window = Window(), rect = ContentRect();
  Vec2 way(0);
  // With a window from 0 to 100 and a content 300 high whose lower edge is at 20, the way is -20
  // in y. Directions that don't scroll get 0.
  if (rect.x > window.x || rect.width <= window.width) {
    way.x = window.x - rect.x;
  } else if (rect.Right() < window.Right()) {
    way.x = window.Right() - rect.Right();
  }
  if (rect.Top() < window.Top() || rect.height <= window.height) {
    way.y = window.Top() - rect.Top();
  } else if (rect.y > window.y) {
    way.y = window.y - rect.y;
  }
  return way * Vec2(horizontal, vertical);
}

Vec2 ScrollView::NormalizedPosition() const {
  if (!content) return {0, 1};
  const Rect window = Window(), rect = ContentRect();
  const Vec2 hidden = rect.Size() - window.Size();
  // With 200 units hidden and the content's lower edge 50 below the window's, y is 0.25. If
  // nothing is hidden, the result means left and top.
  return {hidden.x > 0 ? (window.x - rect.x) / hidden.x : 0,
          hidden.y > 0 ? (window.y - rect.y) / hidden.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  if (!content) return;
  const Rect window = Window(), rect = ContentRect();
  const Vec2 hidden = glm::max(rect.Size() - window.Size(), Vec2(0));
  const Vec2 corner = Vec2(window.x, window.y) - position * hidden;
  const Vec2 way = (corner - Vec2(rect.x, rect.y)) * Vec2(horizontal, vertical);
  Stop();
  content->SetAnchoredPosition(content->AnchoredPosition() + way);
  // Without hidden size the corner above is the lower left; moving by nothing applies WayBack,
  // which puts a small content at the upper left instead.
  if (hidden.x <= 0 || hidden.y <= 0) MoveBy(Vec2(0));
}

void ScrollView::MoveBy(Vec2 units) {
  if (!content) return;
  content->SetAnchoredPosition(content->AnchoredPosition() + units * Vec2(horizontal, vertical));
  if (movement == ScrollMovement::Unrestricted) return;
  // The full step is taken first and whatever went beyond an edge is then taken back.
  content->SetAnchoredPosition(content->AnchoredPosition() + WayBack());
}

void ScrollView::Reveal(const RectTransform& element) { Reveal(element, element.LocalRect()); }

void ScrollView::Reveal(const RectTransform& element, const Rect& part) {
  if (!content || !element.object->IsBelow(*content->object)) return;
  const auto inParent = [&](float x, float y) {
    return content->ParentRect()->PointFromWorld(element.PointToWorld({x, y, 0}));
  };
  constexpr float ring = 4;  // of the keyboard's focus
  const Vec3 low = inParent(part.x, part.y) - Vec3(ring);
  const Vec3 high = inParent(part.Right(), part.Top()) + Vec3(ring);
  const Rect window = Window();
  // The later tests overrule the earlier ones, so of a part that sticks out at both ends the right
  // or top edge is brought in.
  Vec2 way(0);
  if (low.x < window.x) way.x = window.x - low.x;
  if (high.x > window.Right()) way.x = window.Right() - high.x;
  if (low.y < window.y) way.y = window.y - low.y;
  if (high.y > window.Top()) way.y = window.Top() - high.y;
  Stop();
  MoveBy(way);
}

// The content starts to follow where the drag began to count, so it doesn't jump.
void ScrollView::OnBeginDrag(const PointerEvent& event) {
  if (!content) return;
  PointerEvent former = event;
  // The outer view ignores events of any finger but its own, so the drag handed to it before must
  // end under the former finger's id.
  former.pointer = std::exchange(finger_, event.pointer);
  if (dragsOuter_) dragsOuter_->OnEndDrag(former);
  dragsOuter_ = HasUseFor(event.movement) ? nullptr : Outer();
  if (dragsOuter_) return dragsOuter_->OnBeginDrag(event);
  const Vec2 way = event.position - event.pressPosition;
  const float length = std::max({std::abs(way.x), std::abs(way.y), 1.f});
  // With a drag distance of 10 and 30 pixels already covered, the start is 10 pixels from the
  // press, and the content follows for the other 20. A length of at least 1 prevents a division by
  // zero.
  const Vec2 start =
      event.pressPosition + way * std::min(1.f, EventSystem::DragDistance() / length);
  if (!ScreenToLocal(*content->ParentRect(), start, pressPoint_)) return;
  Stop();
  isDragged_ = true;
  pressPosition_ = lastPosition_ = content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (event.pointer != finger_) return;
  if (dragsOuter_) return dragsOuter_->OnDrag(event);
  Vec2 point;
  if (!isDragged_ || !content || !ScreenToLocal(*content->ParentRect(), event.position, point)) {
    return;
  }
  // Counted from the start of the drag rather than step by step, so the content meets the finger
  // again when it returns from beyond an edge.
  const Vec2 way = (point - pressPoint_) * Vec2(horizontal, vertical);
  content->SetAnchoredPosition(pressPosition_ + way);
  if (movement == ScrollMovement::Unrestricted) return;
  const Vec2 back = WayBack();
  Vec2 position = content->AnchoredPosition() + back;
  if (movement == ScrollMovement::Elastic) {  // beyond an edge it follows less and less
    const Vec2 window = Window().Size();
    for (int axis = 0; axis < 2; ++axis) {
      const float beyond = std::abs(back[axis]), room = std::max(1.f, window[axis]);
      // In a window of 400, pulling 100 beyond the edge shows about 48; the result approaches the
      // window's size but doesn't reach it.
      const float stretched = (1 - 1 / (beyond * 0.55f / room + 1)) * room;
      position[axis] -= std::copysign(stretched, back[axis]);
    }
  }
  content->SetAnchoredPosition(position);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
  if (event.pointer != finger_) return;
  // The velocity stays, so that the content glides on after it is let go.
  isDragged_ = false;
  if (dragsOuter_) dragsOuter_->OnEndDrag(event);
  dragsOuter_ = nullptr;
}
void ScrollView::OnDisable() {
  isDragged_ = false;
  Stop();
}

void ScrollView::OnScroll(const PointerEvent& event) {
  ScrollView* outer = Outer();
  // The wheel is asked about as vertical movement. A view that only scrolls sideways therefore
  // hands it outwards, and uses it for its own direction only if there is no outer view.
  if (content && outer && !HasUseFor({0, event.wheel})) return outer->OnScroll(event);
  constexpr float unitsPerNotch = 80, notch = 0.1f;
  // A wheel value of 0.1 makes 80 units: downwards for the content, or to the right in a sideways
  // view.
  const float way = -event.wheel / notch * unitsPerNotch;
  if (vertical) {
    wheelWay_.y += way;
  } else {
    wheelWay_.x -= way;
  }
}

void ScrollView::OnLateFrame() {
  if (!content) return;
  isDragged_ = isDragged_ && IsDown(finger_);  // whoever hands it on may be gone at its end
  const float seconds = now.realDelta;
  if (isDragged_) {
    const Vec2 way = content->AnchoredPosition() - lastPosition_;
    // Smoothed over several frames: at 60 frames per second a third of each new value counts, so
    // holding still before letting go takes the speed away.
    if (seconds > 0) velocity_ = glm::mix(velocity_, way / seconds, std::min(1.f, seconds * 20));
  } else {
    Glide(seconds);
  }
  if (content->AnchoredPosition() == lastPosition_) return;
  lastPosition_ = content->AnchoredPosition();
  OnMoved();
}

void ScrollView::Glide(float seconds) {
  if (wheelWay_ != Vec2(0)) {
    // About a quarter of the remaining way per frame at 60 frames per second; the last unit is
    // taken at once, or it would never end.
    const Vec2 step =
        glm::length(wheelWay_) < 1 ? wheelWay_ : wheelWay_ * std::min(1.f, seconds * 16);
    wheelWay_ -= step;
    MoveBy(step);
  }
  if (velocity_ != Vec2(0)) {
    constexpr float keptPerSecond = 0.12f, slowest = 12;
    // The power makes the braking independent of the frame rate: 1000 units per second become 120
    // after one second.
    velocity_ *= std::pow(keptPerSecond, seconds);
    if (glm::length(velocity_) < slowest) velocity_ = Vec2(0);
    content->SetAnchoredPosition(content->AnchoredPosition() + velocity_ * seconds);
  }
  if (movement == ScrollMovement::Unrestricted) return;
  const Vec2 back = WayBack();
  if (back == Vec2(0)) return;
  // An elastic content eases back and jumps the last half unit; a clamped one returns at once.
  const bool jumps = movement == ScrollMovement::Clamped || glm::length(back) < 0.5f;
  content->SetAnchoredPosition(content->AnchoredPosition() +
                               (jumps ? back : back * std::min(1.f, seconds * 12)));
  for (int axis = 0; axis < 2; ++axis) {
    // Only the direction that is beyond an edge loses speed; the other glides on.
    if (back[axis] != 0) velocity_[axis] *= jumps ? 0 : std::max(0.f, 1 - seconds * 20);
  }
}

void ScrollBar::OnLateFrame() {
  if (!view || !view->content || !handle) return;
  const float window = view->content->ParentRect()->Height(), length = view->content->Height();
  const bool isNeeded = length > window + 0.5f && window > 0;
  handle->object->SetActive(isNeeded);
  if (!isNeeded) return;
  constexpr float shortest = 32;
  const float track = handle->ParentRect()->Height();
  // A window of 200 on a content of 1000 gives a share of 0.2, but on a track of 100 the shortest
  // handle needs 0.32. At the top, low is then 0.68.
  const float size = std::min(1.f, std::max(window / length, shortest / std::max(1.f, track)));
  // Clamped, since an elastic content can be beyond its edges.
  const float low = std::clamp(view->NormalizedPosition().y, 0.f, 1.f) * (1 - size);
  handle->SetAnchorMin({handle->AnchorMin().x, low});
  handle->SetAnchorMax({handle->AnchorMax().x, low + size});
}

void ScrollBar::OnDrag(const PointerEvent& event) {
  if (!view || !handle) return;
  // The handle's free way stands for the whole range: on a track of 200 with a handle of 50, a
  // movement of 15 units changes the position by 0.1. Pointer movement is in pixels and needs the
  // canvas scale first.
  const float free = handle->ParentRect()->Height() - handle->Height();
  const float way = event.movement.y / Canvas::Of(*object)->ScaleFactor();
  if (free <= 0) return;
  const Vec2 position = view->NormalizedPosition();
  view->SetNormalizedPosition({position.x, std::clamp(position.y + way / free, 0.f, 1.f)});
}
