/*
 * Turns touches, mouse and keyboard into calls on the components of interface elements. OnFrame
 * takes each pointer through Move, Press, Drag and Release, whose common state is a Pointer object
 * per finger or mouse, and then lets Return and Space submit; OnLateFrame moves the focus by keys
 * after that. A target is found by walking up from the element that was hit, and Tell calls its
 * enabled components. Handlers may change the scene, the pointers or the selection in the middle
 * of this, so loops around such calls run over copies and Select looks again after the first call.
 */
#include "engine/ui/event_system.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/render/colliders.h"
#include "engine/scene/world.h"
#include "engine/system/input.h"
#include "engine/system/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/event_trigger.h"
#include "engine/ui/list_view.h"
#include "engine/ui/picking.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"

namespace {

// In the order in which they were enabled. The front one is current, and when it is disabled the
// next takes its place.
std::vector<EventSystem*> enabledSystems;

using Kind = PointerEventKind;

// The events that a handler hears, for callbacks added at run time.
struct Kinds {
  // Both ends belong to the range, as Click to Click shows. BeginDrag to EndDrag relies on Drag
  // standing between them in the enum.
  Kind first, last;
};
// A handler type that is given to Handles or FindHandler needs a specialisation below, since this
// one holds just zero values. ISubmitHandler gets by without: it goes to Tell alone, which takes
// the kind as an argument.
template <class Handler>
constexpr Kinds kinds{};
template <>
constexpr Kinds kinds<IHoverHandler>{Kind::Enter, Kind::Exit};
template <>
constexpr Kinds kinds<IPressHandler>{Kind::Down, Kind::Up};
template <>
constexpr Kinds kinds<IClickHandler>{Kind::Click, Kind::Click};
template <>
constexpr Kinds kinds<IDragHandler>{Kind::BeginDrag, Kind::EndDrag};
template <>
constexpr Kinds kinds<IScrollHandler>{Kind::Scroll, Kind::Scroll};
template <>
constexpr Kinds kinds<ISelectHandler>{Kind::Select, Kind::Deselect};

template <class Handler>
bool Handles(const SceneObject& element) {
  return std::ranges::any_of(element.Components(), [](const auto& component) {
    // A disabled component doesn't count, so the search in FindHandler goes on to the parent.
    if (!component->IsActiveAndEnabled()) return false;
    if (dynamic_cast<Handler*>(component.get())) return true;
    const auto* trigger = dynamic_cast<EventTrigger*>(component.get());
    return trigger && trigger->Hears(kinds<Handler>.first, kinds<Handler>.last);
  });
}

template <class Handler>
SceneObject* FindHandler(SceneObject* element) {
  while (element && !Handles<Handler>(*element)) element = element->Parent();
  return element;
}

// What a tap on an element operates.
SceneObject* FindTapped(SceneObject* element) {
  // One walk for both kinds finds the nearer of the two; two separate searches wouldn't tell which
  // that is.
  while (element && !Handles<IClickHandler>(*element) && !Handles<IPressHandler>(*element)) {
    element = element->Parent();
  }
  return element;
}

template <class Handler, class Call>
void Tell(const Ref<SceneObject>& element, Kind kind, const PointerEvent& event, Call call) {
  if (!element) return;
  const auto components = element->Components();
  for (const auto& component : components) {
    // Asked anew for each component, because a handler called just before may have disabled this
    // one.
    if (!component->IsActiveAndEnabled()) continue;
    if (auto* handler = dynamic_cast<Handler*>(component.get())) call(*handler);
    if (auto* trigger = dynamic_cast<EventTrigger*>(component.get())) trigger->On(kind)(event);
  }
}

bool IsAnyHeld(std::initializer_list<Key> keys) {
  return std::ranges::any_of(keys, [](Key key) { return input.IsHeld(key); });
}

Vec2 CenterOf(const RectTransform& rect) {
  // Corners 0 and 2 lie opposite each other, so their mean is the centre of a turned rectangle
  // too.
  const auto corners = rect.WorldCorners();
  return Vec2(corners[0] + corners[2]) / 2.f;
}

bool IsOnTop(const SceneObject& element) {
  const Vec2 center = CenterOf(*element.GetRect());
  const Rect window{0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
  if (!window.Contains(center)) return false;  // a bar that has slid away
  const auto elements = ElementsAt(center);
  // What lies topmost at the centre may be a part of the element, such as its label. The centre
  // alone decides: an element covered there counts as hidden even if its edges can be seen.
  return !elements.empty() && elements.front()->IsBelow(element);
}

ScrollView* ViewAround(const SceneObject& element) {
  // Starts at the parent, so that a scroll view doesn't count as the view around itself. The loops
  // that climb from view to view would not end otherwise.
  return element.Parent() ? element.Parent()->GetAbove<ScrollView>() : nullptr;
}

// Whether a finger could touch it, or could after scrolling.
bool IsInReach(const SceneObject& element) {
  const ScrollView* view = ViewAround(element);
  // Inside a scroll view it is the view that has to be in sight, not the element. With nested
  // views this climbs to the outermost one, which has none around it and is tested itself.
  return view ? IsInReach(*view->object) : IsOnTop(element);
}

// The keyboard needs no bar to scroll.
bool IsReachable(const Control& control) {
  return control.IsActiveAndEnabled() && control.IsInteractable() &&
         !dynamic_cast<const ScrollBar*>(&control) && IsInReach(*control.object);
}

std::vector<Control*> ReachableControls() {
  std::vector<Control*> controls = world.GetAll<Control>(false);
  std::erase_if(controls, [](const Control* control) { return !IsReachable(*control); });
  return controls;
}

// Of a list, Tab visits the row that has the focus, or else the first one with a control in sight.
// High rows in a low list may have none in sight; then it is the first that has any.
const ListRow* RowForTab(const ListView& list, const SceneObject* focused) {
  if (focused && focused->IsActive() && focused->IsBelow(*list.object)) {
    if (const auto* row = focused->GetAbove<ListRow>()) return row;
  }
  const ListRow *first = nullptr, *firstInSight = nullptr;
  for (const Control* control : list.object->GetAllBelow<Control>(false)) {
    const auto* row = control->object->GetAbove<ListRow>();
    // The lowest index wins, whatever the order in which the controls are found.
    const auto isBefore = [&](const ListRow* other) { return !other || row->index < other->index; };
    if (row && isBefore(first)) first = row;
    if (row && isBefore(firstInSight) && IsOnTop(*control->object)) firstInSight = row;
  }
  return firstInSight ? firstInSight : first;
}

// A list is one stop, and so are toggles of which one is on: the arrow keys lead to the others.
bool IsTabStop(const Control& control, const SceneObject* focused) {
  if (!IsReachable(control)) return false;
  if (const auto* row = control.object->GetAbove<ListRow>()) {
    // All reachable controls of that one row are stops, so Tab passes through them and then leaves
    // the list. The rule for toggles below doesn't apply within rows. A ListRow has to stand under
    // a ListView here.
    return row == RowForTab(*row->object->GetAbove<ListView>(), focused);
  }
  const auto* toggle = dynamic_cast<const Toggle*>(&control);
  // While no active toggle of the group is on, each reachable one is a stop; otherwise Tab would
  // pass the whole group by.
  return !toggle || toggle->IsOn() || !toggle->Group() ||
         std::ranges::none_of(toggle->Group()->TogglesOn(), &Toggle::IsActiveAndEnabled);
}

bool IsLongPage(const ScrollView& view) {
  return view.vertical && view.content &&
         view.content->Height() > view.content->ParentRect()->Height() && IsInReach(*view.object);
}

// The page that holds the focus, or else the last one that can be seen.
ScrollView* PageToScroll(const SceneObject* focused) {
  ScrollView* page = nullptr;
  for (ScrollView* view : world.GetAll<ScrollView>(false)) {
    if (!IsLongPage(*view)) continue;
    // A page around the focus wins at once. Short pages were skipped above, so a long outer page
    // can serve for a short inner one.
    if (focused && focused->IsBelow(*view->object)) return view;
    page = view;
  }
  return page;
}

bool AreOfOneGroup(const Control& one, const Control& other) {
  const auto *first = dynamic_cast<const Toggle*>(&one),
             *second = dynamic_cast<const Toggle*>(&other);
  // Two toggles without a group would compare as equal, hence the test for null before it.
  return first && second && first->Group() && first->Group() == second->Group();
}

// What shares a page with the present control comes before all else, and sideways what shares its
// group: a page may have scrolled something nearer to below a switch. Sideways the focus leaves its
// group and its row only for something in sight.
Control* NearestControl(const Control& present, Vec2 direction) {
  const Vec2 from = CenterOf(*present.object->GetRect());
  const bool isSideways = direction.y == 0;
  const ScrollView* page = ViewAround(*present.object);
  Control* nearest = nullptr;
  std::pair<bool, float> least;
  for (Control* control : ReachableControls()) {
    const Vec2 way = CenterOf(*control->object->GetRect()) - from;
    // With the direction {1, 0}, a control at {30, 40} is 30 ahead and 40 aside. It counts, since
    // 30 > 20, with a distance of 30 + 2 * 40 = 110; one straight ahead at 100 beats it.
    const float ahead = glm::dot(way, direction);
    const float aside = glm::length(way - ahead * direction);
    // Leaves a cone of about 63 degrees to either side of the direction.
    if (control == &present || ahead <= aside * 0.5f) continue;
    const bool isOnPage = page && control->object->IsBelow(*page->object);
    const bool isStranger = isSideways ? !AreOfOneGroup(present, *control) : page && !isOnPage;
    const bool isInRow = isOnPage && page->horizontal;
    if (isSideways && isStranger && !isInRow && !IsOnTop(*control->object)) continue;
    // Pairs compare their first part first and false comes before true, so a stranger loses to one
    // that is none, however near it is.
    const std::pair distance(isStranger, ahead + 2 * aside);
    if (nearest && distance >= least) continue;
    nearest = control;
    least = distance;
  }
  return nearest;
}

// A press stops whatever scrolls around an element. True if something did.
bool StopScrolling(const SceneObject& element) {
  bool wasGliding = false;
  for (auto* view = element.GetAbove<ScrollView>(); view; view = ViewAround(*view->object)) {
    // Every view on the way up is stopped, also after one was found gliding.
    wasGliding |= view->IsGliding();
    view->Stop();
  }
  return wasGliding;
}

float PixelsOf(float centimetres) {
  // Where the screen reports no density, 320 is assumed; 0.25 cm are then 0.25 / 2.54 * 320, about
  // 31.5 pixels.
  const float dotsPerInch = screen.dotsPerInch > 0 ? screen.dotsPerInch : 320;
  return centimetres / 2.54f * dotsPerInch;
}

bool ReturnWentDown() { return input.WentDown(Key::Return) || input.WentDown(Key::KeypadEnter); }

constexpr float arrowStep = 0.15f, pageStep = 0.85f;  // of what can be seen of a page

}  // namespace

EventSystem* EventSystem::Current() {
  return enabledSystems.empty() ? nullptr : enabledSystems.front();
}
void EventSystem::OnEnable() { enabledSystems.push_back(this); }
void EventSystem::OnDisable() {
  std::erase(enabledSystems, this);
  pointers_.clear();
}

std::vector<EventSystem::Hit> EventSystem::HitsAt(Vec2 position) {
  std::vector<Hit> hits;
  for (SceneObject* element : ElementsAt(position, !input.touches.empty())) {
    hits.push_back({element, 0});
  }
  for (const RayHit& hit : CollidersAt(position)) {
    hits.push_back({hit.collider->object, hit.distance});
  }
  // Elements have the distance 0 and so come before colliders further away. The sort must be
  // stable, or the elements would lose their order from the topmost down.
  std::ranges::stable_sort(hits, {}, &Hit::distance);
  return hits;
}

SceneObject* EventSystem::TopmostElementAt(Vec2 position) {
  const auto elements = ElementsAt(position, !input.touches.empty());
  return elements.empty() ? nullptr : elements.front();
}

bool EventSystem::IsDragging() const {
  // A pointer has dragged set once it has gone far enough and found a handler, so a mere press
  // doesn't count.
  return std::ranges::any_of(pointers_,
                             [](const auto& each) { return static_cast<bool>(each->dragged); });
}

void EventSystem::Select(SceneObject* element) {
  if (selected_.Get() == element) return;
  // The new value is in place before OnDeselect runs, so a handler that asks for the selection, or
  // selects something itself, works with the present state.
  const auto old = std::exchange(selected_, element);
  Tell<ISelectHandler>(old, Kind::Deselect, {}, [](auto& handler) { handler.OnDeselect(); });
  if (selected_.Get() != element) return;  // who lost the keyboard has given it to somebody else
  Tell<ISelectHandler>(selected_, Kind::Select, {}, [](auto& handler) { handler.OnSelect(); });
}

void EventSystem::SelectQuietly(SceneObject* element) {
  // Set before Select, so that handlers called from there find it already.
  quiet_ = element;
  Select(element);
}

float EventSystem::DragDistance() { return PixelsOf(0.25f); }

bool EventSystem::IsSecondTap() const {
  // Press sets the gesture before OnPointerDown, and Release clears isDown before OnPointerUp and
  // OnPointerClick. So a pointer's second tap is reported in the first of these handlers but no
  // longer in the other two.
  return std::ranges::any_of(pointers_, [](const auto& each) {
    return each->isDown &&
           (each->gesture == Gesture::SecondTap || each->gesture == Gesture::LostTap);
  });
}
bool EventSystem::IsLostTap() const {
  return std::ranges::any_of(pointers_, [](const auto& each) {
    return each->isDown && each->gesture == Gesture::LostTap;
  });
}

// The caller shares ownership, so its pointer lives on if a handler disables this system and
// thereby clears the list.
std::shared_ptr<EventSystem::Pointer> EventSystem::PointerOf(int id, Vec2 position) {
  for (const auto& pointer : pointers_) {
    if (pointer->event.pointer == id) return pointer;
  }
  pointers_.push_back(std::make_shared<Pointer>());
  pointers_.back()->event.pointer = id;
  // Without this, the first Move would see a jump from the origin as movement.
  pointers_.back()->event.position = position;
  return pointers_.back();
}

void EventSystem::OnFrame() {
  // Noted before the handlers of this frame run; OnLateFrame compares with it.
  selectedBefore_ = selected_;
  StepTouches();
  StepMouse();
  // After the pointers, so that the key goes to what a press in this same frame has selected.
  if (ReturnWentDown() || input.WentDown(Key::Space)) Submit();
}

void EventSystem::StepTouches() {
  for (const auto touches = input.touches; const Touch& touch : touches) {
    const auto pointer = PointerOf(touch.id, touch.position);
    // Comes before Press, which relies on the hit that Move finds.
    Move(*pointer, touch.position);
    if (touch.phase == TouchPhase::Began) Press(*pointer);
    if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled) continue;
    Release(*pointer, touch.phase == TouchPhase::Cancelled);
    // A lifted finger is over nothing, so what it was over hears an exit before the pointer is
    // dropped.
    Hover(*pointer, nullptr);
    std::erase(pointers_, pointer);
  }
}

void EventSystem::StepMouse() {
  if (!input.hasMouse) return;
  const auto pointer = PointerOf(PointerEvent::mouse, input.mousePosition);
  Move(*pointer, input.mousePosition);
  if (input.buttonDown[0]) Press(*pointer);
  // Reached in every frame with the button up; Release returns at once if no press was under way.
  // If the button is up without an event for it in this frame, the press counts as cancelled and
  // clicks nothing.
  if (!input.buttonHeld[0] && !input.buttonDown[0]) Release(*pointer, !input.buttonUp[0]);
  if (input.wheel == 0) return;
  // A copy, so that the wheel's value doesn't stay in the pointer's own event.
  PointerEvent event = pointer->event;
  event.wheel = input.wheel;
  Tell<IScrollHandler>(FindHandler<IScrollHandler>(event.hit.Get()), Kind::Scroll, event,
                       [&](auto& handler) { handler.OnScroll(event); });
}

void EventSystem::Move(Pointer& pointer, Vec2 position) {
  PointerEvent& event = pointer.event;
  event.movement = position - event.position;
  event.position = position;
  // What lies under a resting pointer changes rarely: a look now and then is enough.
  const bool isResting = event.movement == Vec2(0) && !input.buttonDown[0] && !input.buttonUp[0];
  // A button that goes down or up forces a fresh look, because Press and Release decide by
  // event.hit.
  if (!isResting || event.IsTouch() || !event.hit || now.frame % 8 == 0) {
    const auto elements = ElementsAt(position, event.IsTouch());
    event.hit = elements.empty() ? nullptr : elements.front();
    Hover(pointer, event.hit.Get());
  }
  if (pointer.isDown && event.movement != Vec2(0)) Drag(pointer);
}

void EventSystem::Hover(Pointer& pointer, SceneObject* element) {
  SceneObject* next = FindHandler<IHoverHandler>(element);
  // Moving between two children of the same handler ends here, without an exit and an enter.
  if (pointer.hovered.Get() == next) return;
  const auto old = std::exchange(pointer.hovered, next);
  const PointerEvent event = pointer.event;
  Tell<IHoverHandler>(old, Kind::Exit, event, [&](auto& handler) { handler.OnPointerExit(event); });
  Tell<IHoverHandler>(next, Kind::Enter, event,
                      [&](auto& handler) { handler.OnPointerEnter(event); });
}

void EventSystem::Press(Pointer& pointer) {
  pointer.event.pressPosition = pointer.event.position;
  const Canvas* canvas = pointer.event.hit ? Canvas::Of(*pointer.event.hit) : nullptr;
  pointer.event.pressCamera = canvas ? canvas->GetCamera() : nullptr;
  pointer.isDown = true;
  SceneObject* element = pointer.event.hit.Get();
  pointer.pressedOn = element;
  // These can be three different ancestors of the hit: pressed hears down and up, clicked has to
  // be under the pointer again at the release, and tapped is compared with the target of the tap
  // before.
  pointer.pressed = FindHandler<IPressHandler>(element);
  pointer.clicked = FindHandler<IClickHandler>(element);
  pointer.tapped = FindTapped(element);
  // A finger only holds what it has flung. A mouse means the row under it, also after the wheel.
  if (element && StopScrolling(*element) && pointer.event.IsTouch()) pointer.clicked = nullptr;

  constexpr double secondTapSeconds = 0.35;
  constexpr float secondTapCentimetres = 0.5f;
  // On a bare part of the interface; but it may close the keyboard, and much moves then.
  const bool isMiss = element && !pointer.tapped && !screen.keyboardIsVisible;
  pointer.gesture = isMiss ? Gesture::Miss : Gesture::Tap;
  if (lastTap_.time >= 0 && now.real - lastTap_.time < secondTapSeconds &&
      glm::distance(pointer.event.position, lastTap_.position) < PixelsOf(secondTapCentimetres)) {
    // A quick tap at the same place but on another target is a lost one: its press is held back
    // and told only if it turns into a drag.
    const bool isSame = pointer.tapped.Get() == lastTap_.tapped.Get();
    pointer.gesture = isSame ? Gesture::SecondTap : Gesture::LostTap;
    // Keeps the first target, so that a third quick tap is compared with that one too.
    pointer.tapped = lastTap_.tapped;
  }
  keysAreUsed_ = false;
  if (IsHeldByOther(pointer)) {  // this one can only move what is around it
    pointer.gesture = Gesture::Tap;
    // Starting from the parent, a drag can still reach a scroll view around the held control,
    // while the control itself hears nothing of this finger.
    pointer.pressedOn = pointer.pressed->Parent();
    pointer.pressed = pointer.clicked = nullptr;
  } else if (pointer.gesture != Gesture::LostTap) {
    TellPress(pointer);
  }
}

// Whoever takes a press hears of no other finger until that one is released.
bool EventSystem::IsHeldByOther(const Pointer& pointer) const {
  return pointer.pressed && std::ranges::any_of(pointers_, [&](const auto& other) {
           return other.get() != &pointer && other->isDown && other->pressed == pointer.pressed;
         });
}

void EventSystem::TellPress(Pointer& pointer) {
  PointerEvent event = pointer.event;
  // For a lost tap this comes late, out of Drag, when the finger has already moved on; handlers
  // still get the place where it went down.
  event.position = event.pressPosition;
  // If nothing there can be selected, this passes null and takes the focus from whatever had it.
  Select(FindHandler<ISelectHandler>(pointer.pressedOn.Get()));
  Tell<IPressHandler>(pointer.pressed, Kind::Down, event,
                      [&](auto& handler) { handler.OnPointerDown(event); });
}

void EventSystem::Drag(Pointer& pointer) {
  PointerEvent event = pointer.event;
  if (!pointer.dragged) {
    const Vec2 way = event.position - event.pressPosition;
    // The longer axis decides: at a distance of 31.5 pixels, 25 sideways and 25 up are not a drag
    // yet, though the way is 35 long.
    if (std::max(std::abs(way.x), std::abs(way.y)) < DragDistance()) return;
    // From here on it is no longer a tap for Release, even if nobody takes the drag; a click
    // remains possible in that case.
    if (std::exchange(pointer.gesture, Gesture::Drag) == Gesture::LostTap) TellPress(pointer);
    pointer.dragged = FindHandler<IDragHandler>(pointer.pressedOn.Get());
    if (!pointer.dragged) return;
    auto* pressed = pointer.pressed ? pointer.pressed->Get<Control>() : nullptr;
    // A control in a scroll view lets go when the view takes the drag. One that handles the drag
    // itself stays pressed.
    if (pressed && pointer.pressed != pointer.dragged) pressed->EndPress();
    TakeOver(pointer);
    // The first movement is the whole way since the press, so that what is dragged catches up with
    // the finger.
    event.movement = way;
    Tell<IDragHandler>(pointer.dragged, Kind::BeginDrag, event,
                       [&](auto& handler) { handler.OnBeginDrag(event); });
  }
  Tell<IDragHandler>(pointer.dragged, Kind::Drag, event,
                     [&](auto& handler) { handler.OnDrag(event); });
}

// Of several fingers on one list, the last one that moves it has it.
void EventSystem::TakeOver(const Pointer& pointer) {
  for (const auto pointers = pointers_; const auto& other : pointers) {
    if (other.get() == &pointer || other->dragged != pointer.dragged) continue;
    // Without pressedOn, the other finger finds no drag handler at its next movement and can't
    // take the list straight back. Without clicked, its release clicks nothing.
    other->pressedOn = other->clicked = nullptr;
    Tell<IDragHandler>(std::exchange(other->dragged, nullptr), Kind::EndDrag, other->event,
                       [&](auto& handler) { handler.OnEndDrag(other->event); });
  }
}

void EventSystem::Release(Pointer& pointer, bool isCancelled) {
  if (!std::exchange(pointer.isDown, false)) return;
  PointerEvent event = pointer.event;
  event.isCancelled = isCancelled;
  // Cleared first, so that a drag, a miss or a cancelled press leaves no first tap behind for the
  // next press to pair with.
  lastTap_ = {};
  const bool isTap = pointer.gesture != Gesture::Drag && pointer.gesture != Gesture::Miss;
  if (isTap && !isCancelled) {
    lastTap_ = {pointer.tapped, event.pressPosition, now.real};
  }
  // Its press was not told, so neither the release nor a click may be.
  if (pointer.gesture == Gesture::LostTap) return;
  Tell<IPressHandler>(pointer.pressed, Kind::Up, event,
                      [&](auto& handler) { handler.OnPointerUp(event); });
  // The pointer may have left and come back: what counts is that the hit leads to the same click
  // handler at the release.
  const bool isOnIt =
      pointer.clicked && FindHandler<IClickHandler>(event.hit.Get()) == pointer.clicked.Get();
  if (isOnIt && !pointer.dragged && !isCancelled) {
    Tell<IClickHandler>(pointer.clicked, Kind::Click, event,
                        [&](auto& handler) { handler.OnPointerClick(event); });
  }
  Tell<IDragHandler>(pointer.dragged, Kind::EndDrag, event,
                     [&](auto& handler) { handler.OnEndDrag(event); });
  // Cleared after the call, so IsDragging still holds within OnEndDrag.
  pointer.dragged = nullptr;
}

void EventSystem::Submit() {
  const auto* control = selected_ ? selected_->Get<Control>() : nullptr;
  const bool isTyping = control && control->IsTyping();
  // While typing, Return submits and Space doesn't, whether the focus shows or not. Otherwise both
  // do, but only with a visible focus.
  if (isTyping ? !ReturnWentDown() : !FocusIsVisible()) return;
  if (!isTyping && control && !IsInReach(*selected_)) return;  // something has come over it
  Tell<ISubmitHandler>(selected_, Kind::Submit, {}, [](auto& handler) { handler.OnSubmit(); });
}

// Whoever moved the focus during this frame, such as a form with an order of its own, has handled
// the key.
void EventSystem::OnLateFrame() {
  if (selected_ != selectedBefore_) return;
  // With Control or Alt held, the keys are left to others.
  if (IsAnyHeld({Key::LeftControl, Key::RightControl, Key::LeftAlt, Key::RightAlt})) return;
  if (input.IsStruck(Key::Tab)) {
    return MoveFocusInOrder(IsAnyHeld({Key::LeftShift, Key::RightShift}) ? -1 : 1);
  }
  // A step of 0.85 leaves 0.15 of what was in sight still visible, unless the page ends before.
  if (input.IsStruck(Key::PageDown)) return ScrollPage(pageStep);
  if (input.IsStruck(Key::PageUp)) return ScrollPage(-pageStep);
  constexpr std::pair<Key, Vec2> arrows[] = {
      {Key::Up, {0, 1}}, {Key::Down, {0, -1}}, {Key::Left, {-1, 0}}, {Key::Right, {1, 0}}};
  for (const auto& [key, direction] : arrows) {
    if (input.IsStruck(key)) return MoveFocusTowards(direction);
  }
}

void EventSystem::Focus(Control& control) {
  keysAreUsed_ = true;
  quiet_ = nullptr;
  // From the inner view outwards: scrolling the inner one moves the control, and the outer one has
  // to reveal it where it is then.
  for (auto* view = ViewAround(*control.object); view; view = ViewAround(*view->object)) {
    view->Reveal(*control.object->GetRect());
  }
  Select(&*control.object);
  // Select does nothing if the control was selected already, but its ring may have to appear now.
  RequestDraw();
}

// It goes on from where the focus is, also if that control is hidden by now.
void EventSystem::MoveFocusInOrder(int step) {
  auto controls = world.GetAll<Control>(true);
  if (step < 0) std::ranges::reverse(controls);
  const auto present = std::ranges::find_if(
      controls, [&](const Control* each) { return each->object == selected_; });
  // Puts the present control last and its successor first: with B present, A B C D becomes C D A
  // B, and backwards, D C B A becomes A D C B. If nothing in the list is selected, the search
  // starts at the front.
  if (present != controls.end()) std::ranges::rotate(controls, present + 1);
  const auto next = std::ranges::find_if(
      controls, [&](const Control* each) { return IsTabStop(*each, selected_.Get()); });
  if (next != controls.end()) Focus(**next);
}

// Where the focus has nowhere to go, up and down scroll.
void EventSystem::MoveFocusTowards(Vec2 direction) {
  auto* present = selected_ ? selected_->Get<Control>() : nullptr;
  // A control that is typed into gets the arrows even when it is covered. Others need a visible
  // focus and must be in reach, or else up and down scroll the page.
  if (present && (present->IsTyping() || (FocusIsVisible() && IsReachable(*present)))) {
    // The control itself comes first; the focus moves on only if it had no use for the key.
    if (present->OnArrowKey(direction)) return;
    if (Control* nearest = NearestControl(*present, direction)) return Focus(*nearest);
  }
  // Up has y = 1 and so gives -0.15 of a window; left and right scroll nothing here.
  if (direction.y != 0) ScrollPage(-direction.y * arrowStep);
}

void EventSystem::ScrollPage(float windows) const {
  if (ScrollView* page = PageToScroll(selected_.Get())) {
    // PageToScroll returns pages with content only, so it can be used unchecked. In a window 600
    // high, 0.85 moves the page by 510.
    page->MoveBy({0, windows * page->content->ParentRect()->Height()});
  }
}
