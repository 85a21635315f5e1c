/*
 * Turns drags, arrow keys and presses into the position of one row, from which the width and
 * opacity of the areas follow. OnBeginDrag decides once whether a drag belongs to the row or to
 * the list, and OnDrag and OnEndDrag keep to that. Settle changes the open flags at once and
 * leaves it to Slide to bring the row there over the next frames. The slide and the icon animation
 * are both stopped by StopAllRoutines, so the order in which they are started matters.
 */
#include "interface/widgets/swipeable_element.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/system/input.h"
#include "engine/ui/event_system.h"
#include "engine/ui/screen_points.h"
#include "kit/tweens/tweeners.h"

namespace {

// In widths of the open area.
constexpr float openingWay = 0.1f, fullSwipeWay = 1.66f;
constexpr float slideSeconds = 0.1f;

// While there are touches the mouse isn't asked, and only the first finger counts.
std::optional<Vec2> PressOfThisFrame() {
  if (input.touches.empty()) {
    if (input.buttonDown[0] || input.buttonDown[1]) return input.mousePosition;
  } else if (input.touches.front().phase == TouchPhase::Began) {
    return input.touches.front().position;
  }
  return std::nullopt;
}

bool HasKeyboard(const SceneObject& row) {
  const auto* events = EventSystem::Current();
  return events && events->FocusIsVisible() && events->Selected() &&
         events->Selected()->IsBelow(row);
}

// A list that scrolls or is filled anew puts other items into its rows, also into the focused one.
bool IsInSight(const SceneObject& row) {
  // Corners 0 and 2 lie opposite each other, so their mean is the middle of the row. A row that is
  // covered there by something else isn't in sight.
  const auto corners = row.GetRect()->WorldCorners();
  const SceneObject* topmost = EventSystem::TopmostElementAt(Vec2(corners[0] + corners[2]) / 2.f);
  return topmost && topmost->IsBelow(row);
}

void GiveKeyboardTo(const RectTransform& element) {
  if (auto* control = element.object->Get<Control>()) EventSystem::Current()->Focus(*control);
}

}  // namespace

// Both areas are of one type, so each of their fields gets a name with its side in it here.
void SwipeableElement::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("animationCurve", animationCurve);
  visit("animationSpeed", animationSpeed);
  visit("listItem", listItem);
  visit("allowRightSwipes", right_.allowSwipes);
  visit("allowFullRightSwipes", right_.allowFullSwipes);
  visit("rightAreaRect", right_.rect);
  visit("rightAreaTargetRect", right_.targetRect);
  visit("rightAreaIconRect", right_.iconRect);
  visit("rightAreaIconTargetRect", right_.iconTargetRect);
  visit("rightAreaCanvasGroup", right_.canvasGroup);
  visit("rightAreaEvent", right_.event);
  visit("allowLeftSwipes", left_.allowSwipes);
  visit("allowFullLeftSwipes", left_.allowFullSwipes);
  visit("leftAreaRect", left_.rect);
  visit("leftAreaTargetRect", left_.targetRect);
  visit("leftAreaIconRect", left_.iconRect);
  visit("leftAreaIconTargetRect", left_.iconTargetRect);
  visit("leftAreaCanvasGroup", left_.canvasGroup);
  visit("leftAreaEvent", left_.event);
  visit("passEventToScrollRect", passEventToScrollRect);
  visit("recyclingListView", recyclingListView);
  visit("mouseButtons", mouseButtons);
}

// A covered area is inactive, so that neither a finger nor the keyboard reaches its button.
void SwipeableElement::Area::SetWidth(float width) const {
  rect->SetWidth(width);
  rect->object->SetActive(width > 0);
}

void SwipeableElement::Setup(ScrollView* scrollRect, ListView* listView) {
  Setup(scrollRect);
  Setup(listView);
}

void SwipeableElement::OnCreate() {
  // Everything is measured from this place, and OnEnable puts the row back there, so it has to be
  // read before anything moves the row.
  initialPosition_ = listItem->AnchoredPosition();
  for (Area* area : {&left_, &right_}) {
    // From here on, allowFullSwipes implies allowSwipes. The icon rectangles are used only where
    // it is set, so an area without full swipes can do without them.
    area->allowFullSwipes = area->allowFullSwipes && area->allowSwipes;
    if (!area->allowFullSwipes) continue;
    area->iconAtRest = RectTransformValue(*area->iconRect);
    area->iconArmed = RectTransformValue(*area->iconTargetRect);
  }
}

void SwipeableElement::OnEnable() {
  using This = SwipeableElement;
  if (right_.event) ListenWhileEnabled<&This::OnRightAreaTapped>(right_.event->Notify());
  if (left_.event) ListenWhileEnabled<&This::OnLeftAreaTapped>(left_.event->Notify());
  // A row may have been disabled halfway through a swipe or with an area open, so it starts closed
  // each time.
  listItem->SetAnchoredPosition(initialPosition_);
  isOpenForKeyboard_ = false;
  for (Area* area : {&left_, &right_}) {
    area->isOpen = area->isArmed = false;
    if (!area->allowSwipes) continue;
    area->canvasGroup->SetAlpha(0);
    area->SetWidth(0);
    if (area->allowFullSwipes) area->iconAtRest.ApplyTo(*area->iconRect);
  }
}

void SwipeableElement::OnFrame() {
  StepKeys();
  if (mouseButtons) mouseButtons->SetActive(IsUnderMouse());
  if (!left_.isOpen && !right_.isOpen) return;
  const auto press = PressOfThisFrame();
  // A press inside the row leaves the area open, so that its button can still get the tap.
  if (!press || ContainsScreenPoint(*object->GetRect(), *press)) return;
  Settle(left_.isOpen ? left_ : right_, false);
}

bool SwipeableElement::IsUnderMouse() const {
  const bool isAtRest = listItem->AnchoredPosition() == initialPosition_;
  if (!input.hasMouse || !isAtRest || EventSystem::Current()->IsDragging()) return false;
  if (!ContainsScreenPoint(*object->GetRect(), input.mousePosition)) return false;
  // Something that lies over the row, such as a popup, takes the mouse away from it.
  const SceneObject* topmost = EventSystem::TopmostElementAt(input.mousePosition);
  return topmost && topmost->IsBelow(*object);
}

void SwipeableElement::StepKeys() {
  if (!HasKeyboard(*object)) {
    // A press inside the row may be meant for the open area, and one outside closes it anyway.
    const auto* events = EventSystem::Current();
    if (isOpenForKeyboard_ && events && events->FocusIsVisible()) CloseForKeyboard();
    return;
  }
  if (input.WentDown(Key::Left)) MoveFocus(left_);
  if (input.WentDown(Key::Right)) MoveFocus(right_);
  // This needs no open area. CloseForKeyboard does nothing if the keyboard hasn't opened one.
  if (input.WentDown(Key::Delete) && right_.allowSwipes && IsInSight(*object)) OnRightAreaTapped();
}

void SwipeableElement::MoveFocus(Area& towards) {
  // While the right area is open, Left only closes it and returns the focus to the row. A second
  // Left then opens the left area.
  if (isOpenForKeyboard_ && !towards.isOpen) return CloseForKeyboard();
  if (!towards.allowSwipes) return;
  // A slide that is still running would go on moving the row after it is placed here.
  StopAllRoutines();
  listItem->SetAnchoredPosition({towards.sign * towards.targetRect->Width(), initialPosition_.y});
  // Both areas follow, since one may have to be covered while the other opens. This also makes the
  // opened one active before it gets the focus.
  FollowRow(left_);
  FollowRow(right_);
  left_.isOpen = right_.isOpen = false;
  towards.isOpen = isOpenForKeyboard_ = true;
  GiveKeyboardTo(*towards.rect);
}

void SwipeableElement::CloseForKeyboard() {
  if (!isOpenForKeyboard_) return;
  // If the focus has already gone to something outside the row, it is left there.
  if (HasKeyboard(*object)) GiveKeyboardTo(*listItem);
  Settle(left_.isOpen ? left_ : right_, false);
}

// A question or a form gives the keyboard back to who had it, and that must be the row.
void SwipeableElement::OnRightAreaTapped() {
  CloseForKeyboard();
  onRightAreaEvent();
}
void SwipeableElement::OnLeftAreaTapped() {
  CloseForKeyboard();
  onLeftAreaEvent();
}

// A list view only hands drags to its scroll view, which must get each of them once.
ScrollView* SwipeableElement::List() const {
  return recyclingListView ? recyclingListView->scrollView.Get() : passEventToScrollRect.Get();
}

void SwipeableElement::OnBeginDrag(const PointerEvent& event) {
  left_.isArmed = right_.isArmed = false;
  // A drag that is exactly diagonal goes to the list.
  isSwiping_ = std::abs(event.movement.x) > std::abs(event.movement.y);
  if (!isSwiping_) {
    if (auto* list = List()) list->OnBeginDrag(event);
    return;
  }
  StopAllRoutines();
  for (Area* area : {&left_, &right_}) {
    // Stopping the routines may have left an icon halfway between its two poses.
    if (area->allowFullSwipes) area->iconAtRest.ApplyTo(*area->iconRect);
  }
  dragStartListPosition_ = listItem->AnchoredPosition();
}

void SwipeableElement::OnDrag(const PointerEvent& event) {
  if (!isSwiping_) {
    if (auto* list = List()) list->OnDrag(event);
    return;
  }
  // Pointer positions are in screen pixels and the row's in canvas units: 200 pixels at a scale
  // factor of 2 move it by 100.
  const float way = (event.position.x - event.pressPosition.x) / Canvas::Of(*object)->ScaleFactor();
  float x = dragStartListPosition_.x + way;
  const Area& area = AreaAt(x);
  // Towards a side that may not be uncovered, the row stays where the last event put it.
  if (!area.allowSwipes) return;
  const float beyond = std::abs(x) - area.targetRect->Width();
  // For a row that rests at 0 and an area 80 wide, a drag of 120 to the right puts the row at 100,
  // and one to the left at -100.
  if (beyond > 0) x -= area.sign * beyond / 2;  // like a rubber band
  listItem->SetAnchoredPosition({x, dragStartListPosition_.y});
  // One drag can cross from one side to the other, and the area it leaves must shrink to nothing.
  FollowRow(right_);
  FollowRow(left_);
}

float SwipeableElement::Uncovered(const Area& area) const {
  // With the row 30 to the left of its resting place, the right area gets 30 and the left one 0.
  return std::max(0.f, area.sign * (listItem->AnchoredPosition().x - initialPosition_.x));
}

void SwipeableElement::FollowRow(Area& area) {
  if (!area.allowSwipes) return;
  const float width = Uncovered(area), openWidth = area.targetRect->Width();
  area.SetWidth(width);
  area.canvasGroup->SetAlpha(std::clamp(width / openWidth, 0.f, 1.f));
  // An open width of 80 arms the area beyond 132.8. Since the row follows at half speed past 80,
  // that takes a drag of more than 185.6.
  if (area.allowFullSwipes) Arm(area, width > fullSwipeWay * openWidth);
}

void SwipeableElement::Arm(Area& area, bool armed) {
  // Only a change goes further; otherwise each drag event would start the icon animation over
  // again.
  if (std::exchange(area.isArmed, armed) == armed) return;
  StopAllRoutines();
  StartRoutine(RectTransformTweener::Tween(
      RectTransformValue(*area.iconRect), armed ? area.iconArmed : area.iconAtRest,
      animationSpeed.Value(), animationCurve.Value(),
      [icon = area.iconRect](const RectTransformValue& pose) { pose.ApplyTo(*icon); }));
}

void SwipeableElement::OnEndDrag(const PointerEvent& event) {
  if (!isSwiping_) {
    if (auto* list = List()) list->OnEndDrag(event);
    return;
  }
  const float x = listItem->AnchoredPosition().x;
  Area& area = AreaAt(x);
  if (!area.allowSwipes) return;
  // This is read before Arm clears the flag. Going back below the limit before letting go has
  // already disarmed the area, and a cancelled drag never takes the action.
  const bool isFull = area.isArmed && !event.isCancelled;
  // This comes before Settle because Arm stops all routines, and would stop the slide too.
  Arm(area, false);
  if (isFull) {
    Settle(area, false);
    return (&area == &left_ ? OnFullSwipeLeft : OnFullSwipeRight)();  // the row may be gone then
  }
  const float openWidth = area.targetRect->Width();
  const bool wasOpen = left_.isOpen || right_.isOpen;
  // With an open width of 80, a closed row opens once it is more than 8 away, while an open one
  // stays open only at 80 or more, so a small drag back closes it.
  Settle(area, wasOpen ? std::abs(x) >= openWidth : std::abs(x) > openingWay * openWidth);
}

void SwipeableElement::Settle(Area& area, bool open) {
  // Clearing the flags at once keeps OnFrame from settling the row again at a press during the
  // slide.
  left_.isOpen = right_.isOpen = isOpenForKeyboard_ = false;
  area.isOpen = open;
  StartRoutine(Slide(&area, open));
}

Routine SwipeableElement::Slide(const Area* area, bool open) {
  const Vec2 from = listItem->AnchoredPosition();
  const Vec2 to(open ? area->sign * area->targetRect->SizeDelta().x : initialPosition_.x,
                initialPosition_.y);
  const float alpha = area->canvasGroup->Alpha();
  // The first pass has a share of 0 and leaves the row in place. After 0.05 seconds the share is
  // 0.5, and a long frame is cut off at 1.
  for (float time = 0;; time += now.gameDelta) {
    const float share = std::min(1.f, time / slideSeconds);
    // The last step sets the target itself, since IsUnderMouse compares the position with the
    // resting place exactly.
    listItem->SetAnchoredPosition(share < 1 ? Interpolate(from, to, share) : to);
    area->canvasGroup->SetAlpha(std::lerp(alpha, open ? 1.f : 0.f, share));
    // When the row closes, the last pass gives a width of 0, which makes the area inactive.
    area->SetWidth(Uncovered(*area));
    if (share == 1) co_return;
    co_await NextFrame{};
  }
}
