/*
 * Moves and resizes rectangles in answer to pointer events, or to the size of another rectangle. A
 * drag keeps the distance between pointer and rectangle that OnPointerDown measured, and OnEndDrag
 * compares the result with the place that OnBeginDrag noted to decide whether there is a move to
 * record. A resize works in the rectangle's own space, from a starting point and size that Begin
 * takes.
 */
#include "interface/widgets/movable_rects.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/ui/event_trigger.h"
#include "engine/ui/screen_points.h"
#include "kit/commands/commands.h"

namespace {

// From the middle of a rectangle.
Vec2 DirectionOf(PivotCorner corner) {
  // The order is that of PivotCorner, whose values are the indices: topleft is 3 and gives (-1,
  // 1).
  constexpr Vec2 directions[] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
  return directions[static_cast<int>(corner)];
}

// Scene data may give limits that contradict each other, which std::clamp doesn't allow.
float Limited(float value, float least, float most) {
  // With least 500 and most 250, a value of 300 gives 500 and a value of 600 gives 250.
  return value < least ? least : std::min(value, most);
}

}  // namespace

// What it lies on may itself move during the drag.
bool DraggableUI::ToParent(const PointerEvent& event, Vec2& point) const {
  const RectTransform* parent = rectTransformToDrag->ParentRect();
  return parent && ScreenToLocal(*parent, event.position, point);
}

void DraggableUI::OnPointerDown(const PointerEvent& event) {
  if (!IsAllowed()) return;
  if (Vec2 point; ToParent(event, point)) offset_ = rectTransformToDrag->AnchoredPosition() - point;
  OnPointerDownAction();
}

void DraggableUI::OnPointerUp(const PointerEvent&) {
  if (IsAllowed()) OnPointerUpAction();
}

void DraggableUI::OnBeginDrag(const PointerEvent&) {
  if (!IsAllowed()) return;
  startAnchoredPosition_ = rectTransformToDrag->AnchoredPosition();
  OnBeginDragAction();
}

void DraggableUI::OnDrag(const PointerEvent& event) {
  Vec2 point;
  if (!IsAllowed() || !ToParent(event, point)) return;
  // A press at 10 on a rectangle at 30 gives an offset of 20, so a pointer at 15 puts it at 35 and
  // it doesn't jump to the pointer.
  rectTransformToDrag->SetAnchoredPosition(point + offset_);
  OnDraggingAction();
}

void DraggableUI::OnEndDrag(const PointerEvent&) {
  if (!IsAllowed()) return;
  // These listeners run before the end position is read, so a place they correct is the one that
  // is recorded.
  OnEndDraggingAction();
  const Vec2 end = rectTransformToDrag->AnchoredPosition(), way = end - startAnchoredPosition_;
  // A squared length of 1e-10 is a distance of 0.00001, so a drag that comes back to its start
  // adds no command.
  if (addAsCommands && glm::dot(way, way) >= 1e-10f) {
    Log::Debug("add drag command");
    const auto move = std::make_shared<AnchoredPositionCommand>(startAnchoredPosition_, end,
                                                                rectTransformToDrag.Get());
    CommandManager::Get().AddCommand(move, context);
  }
  OnEndDragAction();
}

void ResizableUI::OnStart() {
  const auto connect = [this](const Ref<Button>& handle, PivotCorner corner) {
    auto& trigger = handle->object->GetOrAdd<EventTrigger>();
    ListenForLife<&ResizableUI::Begin>(trigger.On(PointerEventKind::BeginDrag));
    trigger.On(PointerEventKind::Drag).Connect(this, [this, corner](const PointerEvent& event) {
      Resize(corner, event);
    });
  };
  connect(topLeftButton, PivotCorner::topleft);
  connect(topRightButton, PivotCorner::topright);
  connect(bottomLeftButton, PivotCorner::bottomleft);
  connect(bottomRightButton, PivotCorner::bottomright);
}

Vec2 ResizableUI::LocalPointer(const PointerEvent& event) const {
  Vec2 local{0};
  ScreenToLocal(*object->GetRect(), event.position, local);
  return local;
}

void ResizableUI::Begin(const PointerEvent& event) {
  originalLocalPointerPosition_ = LocalPointer(event);
  originalSizeDelta_ = object->GetRect()->SizeDelta();
}

void ResizableUI::Resize(PivotCorner corner, const PointerEvent& event) {
  // Local points count from the pivot, so moving it makes the noted pointer position worthless.
  // This event only starts the measuring anew, and the next one changes the size.
  if (corner != currentPivotCornerSet_) {
    MovePivotOpposite(corner);
    return Begin(event);
  }
  const Vec2 way = LocalPointer(event) - originalLocalPointerPosition_;
  // The signs turn a move outwards into growth: at the bottom left, a way of (-10, -5) adds (10,
  // 5).
  object->GetRect()->SetSizeDelta(originalSizeDelta_ + way * DirectionOf(corner));
}

// The rectangle stays where it is.
void ResizableUI::MovePivotOpposite(PivotCorner corner) {
  currentPivotCornerSet_ = corner;
  RectTransform& rect = *object->GetRect();
  const Vec2 pivot = (Vec2(1) - DirectionOf(corner)) / 2.f;
  // This must be worked out before SetPivot, while ToParent still belongs to the old pivot. In a
  // rectangle of 200 by 100, going from pivot (0.5, 0.5) to (0, 0) gives the local point (-100,
  // -50).
  const Vec3 inParent = rect.ToParent() * Vec4((pivot - rect.Pivot()) * rect.Size(), 0, 1);
  rect.SetPivot(pivot);
  rect.SetLocalPosition(inParent);
}

void ClampRectHeight::OnFrame() {
  RectTransform& own = *object->GetRect();
  own.SetSizeDelta({own.SizeDelta().x, Limited(getHeightFromRect->Height(), minHeight, maxHeight)});
}

void ClampRectWidth::OnFrame() {
  RectTransform& own = *object->GetRect();
  own.SetSizeDelta({Limited(getHeightFromRect->Width(), minWidth, maxWidth), own.SizeDelta().y});
}
