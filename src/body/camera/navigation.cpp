#include "body/camera/navigation.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "body/camera/flight.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/render/colliders.h"
#include "engine/system/input.h"
#include "engine/system/screen.h"
#include "engine/ui/event_system.h"
#include "kit/commands/command_manager.h"
#include "utilities/media/cameras.h"
#include "utilities/media/screen.h"

namespace {

std::vector<CamNavigation*> camNavManagers;  // in the order of creation

constexpr float steepest = 80;          // degrees up or down
constexpr float usualFrameRate = 60;    // at which an easing speed means a share of each frame
constexpr float rest = 1e-3f;           // so near to its target, a move ends
constexpr float recordSeconds = 0.35f;  // of a flight back to where the user came from
constexpr float glideSpeed = 15;        // per second; the body is in its new middle within 0.4 s
constexpr double wheelPause = 0.1;      // seconds without a notch that end a turn of the wheel
constexpr double windowRest = 0.25;     // seconds of one size, and nobody drags the window's edge
constexpr float bodyMargin = 0.15f;     // how far the body reaches into the view at least
constexpr float leastRoom = 0.5f;       // of the window, for a view to fit into
constexpr float leastRoomForAll = 0.3f, tall = 150;  // for one of most of the body
constexpr int turningMouse = -1, panningMouse = -2;  // beside the fingers' numbers

bool IsFinite(float value) { return std::isfinite(value); }
bool IsFinite(const Vec3& value) { return std::isfinite(value.x + value.y + value.z); }
template <class T>
void Guard(T& target, const T& lastGood) {
  if (!IsFinite(target)) target = lastGood;
}

// How much of the way to its target a value goes in this frame, so that it takes equally long at
// every frame rate.
float Share(bool isSmooth, float speed) {
  if (!isSmooth) return 1;
  const float left = 1 - std::clamp(speed / usualFrameRate, 0.f, 1.f);
  return 1 - std::pow(left, now.gameDelta * usualFrameRate);
}
// Of limits that are crossed, the lower one holds.
float Limited(float value, float least, float most) {
  return std::max(least, std::min(value, most));
}
float Ease(float from, float to, float share) {
  const float next = Interpolate(from, to, share);
  return std::abs(to - next) < rest ? to : next;
}
float EaseAngle(float from, float to, float share) {
  const float next = InterpolateAngle(from, to, share);
  return std::abs(InterpolateAngle(next, to, 1) - next) < rest ? to : next;
}

bool IsOverInterface(Vec2 position) { return EventSystem::TopmostElementAt(position) != nullptr; }

const CamNavigationData* Destination() {
  const auto* flights = AutoLocate_Manager::Instance();
  return flights ? flights->Destination() : nullptr;
}

void StopFlight() {
  if (auto* flights = AutoLocate_Manager::Instance()) {
    flights->StopAnyCurrentAutolocationOperation();
  }
}

// Around all fingers.
template <class Hands>
Vec2 MiddleOf(const Hands& hands) {
  return (hands.front().position + hands.back().position) / 2.f;
}
template <class Hands>
float SpreadOf(const Hands& hands) {
  return glm::distance(hands.front().position, hands.back().position);
}

// Calls visit for places all over what can be touched, until it returns true.
template <class Visit>
void VisitBody(const Visit& visit) {
  for (const Collider* collider : Shown<Collider>::All()) {
    const Mat4& toWorld = collider->object->GetTransform().ToWorld();
    const auto* shape = dynamic_cast<const MeshCollider*>(collider);
    if (!shape || !shape->mesh) {
      if (visit(Vec3(toWorld[3]))) return;
      continue;
    }
    for (const Mesh::Corner& corner : shape->mesh->Corners()) {
      if (visit(Vec3(toWorld * Vec4(corner.position, 1)))) return;
    }
  }
}

SceneObject& MakeHelper(const std::string& name, const Ref<SceneObject>& look) {
  SceneObject& helper = look ? SceneObject::Copy(*look) : SceneObject::Create(name);
  helper.name = name;
  return helper;
}

}  // namespace

bool CamNavigationSettings::IsDifferentFrom(
    const CamNavigationSettings* camNavigationSettingsDifference) const {
  if (!camNavigationSettingsDifference) {
    Log::Info("null true");
    return true;
  }
  const CamNavigationSettings& other = *camNavigationSettingsDifference;
  return targetPos != other.targetPos || camRototation != other.camRototation ||
         targetDistance != other.targetDistance;
}

std::vector<CamNavigation*> CamNavigation::Instances() { return camNavManagers; }

CamNavigation* CamNavigation::Instance() {
  const auto found = std::ranges::find_if(
      camNavManagers, [](const CamNavigation* each) { return each->object->IsActive(); });
  return found == camNavManagers.end() ? nullptr : *found;
}

void CamNavigation::OnCreate() { camNavManagers.push_back(this); }
void CamNavigation::OnDestroy() { std::erase(camNavManagers, this); }

void CamNavigation::OnStart() {
  panLockHelper_ = &MakeHelper("panLockHelper", debugLocationObjs);
  SwipeLockCenter = &MakeHelper("SwipeLockCenter", debugLocationObjs);
  SwipeLockChild = &MakeHelper("SwipeLockChild", debugLocationObjs);
  SwipeLockChild->SetParent(SwipeLockCenter.Get());

  targetPosition = Pivot().Position();
  targetRotation = Pivot().Angles();
  targetDistance = glm::distance(cam->object->GetTransform().Position(), targetPosition);
  SwipeLockCenter->GetTransform().SetPosition(targetPosition);
  if (const CamView view = startView ? startView->GetValue() : nullptr) Show(*view);
  Pivot().SetPosition(targetPosition);
  currentRotation = targetRotation;
  currentDistance = targetDistance;
}

void CamNavigation::OnLateFrame() {
  if (disableInput) {
    press_.reset();
    hands_.clear();
  } else {
    StepHands();
    StepWheel();
  }
  Apply();
}

CamView CamNavigation::CurrentView() const {
  if (const CamNavigationData* view = Destination())
    return std::make_shared<CamNavigationData>(*view);
  CamNavigationData view{targetPosition, targetRotation, fittedFrustum_};
  if (!IsFitted()) {
    view.Frustum = CameraUtilities::GetFustrumSizeAtDistance(cam.Get(), targetDistance);
    view.Distance = targetDistance;
  }
  return std::make_shared<CamNavigationData>(view);
}

void CamNavigation::Show(const CamNavigationData& view) {
  targetPosition = fittedPosition_ = PositionFor(view);
  targetRotation = view.Rotation;
  targetDistance = fittedDistance_ = view.GetTargetDistance();
  fittedFrustum_ = view.Distance == 0 ? view.Frustum : Vec2(0);
  orbitTarget_.reset();
  if (SwipeLockCenter) SwipeLockCenter->GetTransform().SetPosition(targetPosition);
}

CamNavigation::Hands CamNavigation::FindHands() {
  Hands hands;
  for (const Touch& touch : input.touches) {
    const bool ends = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
    hands.push_back({touch.id, touch.position, ends});
  }
  const auto isUsed = [](int button) { return input.buttonHeld[button] || input.buttonUp[button]; };
  const bool left = isUsed(0), right = isUsed(1), middle = isUsed(2);
  if (!hands.empty() || middle || !(left || right)) return hands;
  const bool letsGo = !input.buttonHeld[0] && !input.buttonHeld[1];
  return {{right ? panningMouse : turningMouse, input.mousePosition, letsGo}};
}

// What a press began on has it to its end.
void CamNavigation::StepHands() {
  const Hands hands = FindHands();
  if (!hands.empty()) {
    const Vec2 position = hands.front().position;
    if (!press_) {
      EndWheel();
      press_ = {now.real, position, IsOverInterface(position), CurrentView()};
    }
    const double end = now.real - TabUtilities::SecondsLate();
    press_->mayBeTap &= hands.size() == 1 &&
                        TabUtilities::IsValidSingleTab(press_->time, end, press_->begin, position);
    if (!press_->isOnInterface && !(press_->mayBeTap && Destination())) Move(hands);
  }
  if (press_ && std::ranges::all_of(hands, &Hand::letsGo)) EndPress();
}

void CamNavigation::EndPress() {
  const Press press = *std::exchange(press_, std::nullopt);
  hands_.clear();
  if (press.isOnInterface || press.mayBeTap) return;
  EndGlide();
  Record(press.view);
}

bool CamNavigation::HoldsFlight() const {
  return press_ && press_->mayBeTap && !press_->isOnInterface;
}

void CamNavigation::Move(const Hands& hands) {
  constexpr size_t mostFingers = 2;
  const bool isNew = !std::ranges::equal(hands, hands_, {}, &Hand::id, &Hand::id);
  if (isNew || hands.size() > mostFingers) {
    Hold(hands);
  } else if (!std::ranges::equal(hands, hands_, {}, &Hand::position, &Hand::position)) {
    OnUserNavigatingCam();
    if (!hasHold_) TakeHold();
    IsOrbiting() ? Orbit(hands.front().position - hands_.front().position) : Drag(hands);
    hands_ = hands;
  }
  // When one of two fingers lifts, the other one goes on from where it is.
  Hands staying = hands;
  std::erase_if(staying, &Hand::letsGo);
  if (!staying.empty() && staying.size() < hands.size()) Hold(std::move(staying));
}

void CamNavigation::Hold(Hands hands) {
  StopFlight();
  hands_ = std::move(hands);
  hasHold_ = false;
}

bool CamNavigation::IsOrbiting() const {
  return hands_.size() == 1 && hands_.front().id != panningMouse &&
         currentCamMode == CamMode::ThreeDimensional;
}

// It waits for the first movement, so that a press that rests changes nothing.
void CamNavigation::TakeHold() {
  hasHold_ = true;
  const Vec2 place = MiddleOf(hands_);
  const Vec3 contact = FindContact(place);
  if (!IsOrbiting()) {
    MovePivotToDepthOf(contact);
    held_ = PointUnder(place);
    heldDistance_ = targetDistance;
    heldSpread_ = SpreadOf(hands_);
    return;
  }
  if (const auto hit = CastRay(cam->RayThrough(cam->PixelRect().Center())))
    MovePivotToDepthOf(hit->point);
  if (targetRotation.x > 180) targetRotation.x -= 360;
  SwipeLockCenter->GetTransform().SetPosition(contact);
  SwipeLockCenter->GetTransform().SetAngles(targetRotation);
  SwipeLockChild->GetTransform().SetPosition(targetPosition);
}

// The body turns about the place that is touched.
void CamNavigation::Orbit(Vec2 moved) {
  const auto turn = [&](float pixels) {
    return ScreenUtilities::PixelsToCm(pixels) * rotationSpeed;
  };
  targetRotation.x = std::clamp(targetRotation.x - turn(moved.y), -steepest, steepest);
  targetRotation.y += turn(moved.x);
  SwipeLockCenter->GetTransform().SetAngles(targetRotation);
  targetPosition = SwipeLockChild->GetTransform().Position();
  orbitTarget_ = targetPosition;
}

// What is held stays under the hands, also while they zoom.
void CamNavigation::Drag(const Hands& hands) {
  if (hands.size() > 1) {
    const float zoom = heldSpread_ / std::max(SpreadOf(hands), 1.f);
    targetDistance = Reachable(heldDistance_ * zoom);
  }
  targetPosition += held_ - PointUnder(MiddleOf(hands));
  KeepBodyInSight();
}

void CamNavigation::StepWheel() {
  if (now.real - lastWheelTime_ >= wheelPause) EndWheel();
  const Vec2 place = input.mousePosition;
  if (input.wheel == 0 || press_ || IsOverInterface(place)) return;
  OnUserNavigatingCam();
  if (!viewBeforeWheel_) viewBeforeWheel_ = CurrentView();
  StopFlight();
  lastWheelTime_ = now.real;

  MovePivotToDepthOf(FindContact(place));
  const Vec3 seen = PointUnder(place);
  panLockHelper_->GetTransform().SetPosition(seen);
  const float farness = std::clamp(targetDistance / maxZoom, 0.f, 1.f);
  const float way = input.wheel * zoomSpeedMultiplier * zoomSpeed * farness;
  targetDistance = Reachable(targetDistance + (reverseScroll ? -way : way));
  targetPosition += seen - PointUnder(place);
  KeepBodyInSight();
}

void CamNavigation::EndWheel() {
  if (const CamView from = std::exchange(viewBeforeWheel_, nullptr)) Record(from);
}

// The user has moved there already.
void CamNavigation::Record(const CamView& from) const {
  const CamView to = CurrentView();
  if (!addChangesAsUndo || !from->IsDifferent(to.get())) return;
  if (CommandManager* manager = CommandManager::Instance()) {
    manager->AddCommand(
        std::make_shared<SetToCamNavigationDataCommand>(from, to, recordSeconds, false), "global");
  }
}

void CamNavigation::Apply() {
  GuardTargets();
  FollowViewport();
  StepMiddle();
  const bool isFirst = !std::exchange(isPlaced_, true);
  const bool eases = smoothZoom && !isFirst;
  currentDistance = Ease(currentDistance, targetDistance, Share(eases, smoothZoomSpeed));
  StepPivot();
  PlaceCamera();
}

void CamNavigation::GuardTargets() {
  Guard(targetPosition, Pivot().Position());
  Guard(targetRotation, currentRotation);
  Guard(targetDistance, currentDistance);
}

// Panels may cover a part of the window. The body keeps its size and perspective in what is left,
// and a stored view goes on fitting it.
void CamNavigation::FollowViewport() {
  const float height = cam->viewport->height;
  if (height <= 0 || cam->viewport->width <= 0) return;
  if (height != viewHeight_) {
    const float half = std::tan(glm::radians(cam->fieldOfView.Get()) / 2) / viewHeight_ * height;
    cam->fieldOfView = glm::degrees(2 * std::atan(half));
    viewHeight_ = height;
  }
  FollowWindow();
  const bool isFitted = IsFitted();
  if (isFitted) targetDistance = DistanceToFit(fittedFrustum_);
  targetDistance = Reachable(targetDistance);
  if (isFitted) fittedDistance_ = targetDistance;
  frustum_ = 2.f * HalfSizeAt(1);
}

// It always starts from what the user chose, so that a phone that is turned to and fro shows the
// same as before.
void CamNavigation::FollowWindow() {
  const Vec2 window(screen.width, screen.height), former = std::exchange(window_, window);
  if (former == window) {
    if (mayBeCovered_ && now.real - resizeTime_ >= windowRest && !Destination()) Uncover();
    return;
  }
  resizeTime_ = now.real;
  mayBeCovered_ = false;
  middle = MiddleOfFreeView();
  if (!isPlaced_ || Destination() || IsFitted()) return;
  const CamView present = CurrentView();
  const bool isChosen = present->IsDifferent(&adapted_);
  if (isChosen) {
    chosen_ = *present;
    chosen_.Frustum = frustum_ * targetDistance;
    chosenIn_ = former;
  }
  const bool isTurned = window == Vec2(former.y, former.x);
  if (isChosen || isTurned) aside_ = Vec3(0);
  Show(chosen_);
  targetDistance = Reachable(targetDistance);
  targetPosition += aside_;
  Pivot().SetPosition(Pivot().Position() + targetPosition - present->Position);
  adapted_ = *CurrentView();
  mayBeCovered_ = true;
}

// The bars stand elsewhere in another window. The body makes way once the size has rested, or it
// would shake while somebody drags the window's edge.
void CamNavigation::Uncover() {
  mayBeCovered_ = false;
  if (CurrentView()->IsDifferent(&adapted_)) return;
  Vec3 aside{0};
  if (selectedPlace && window_ != chosenIn_) {
    const Vec2 place(cam->WorldToScreen(*selectedPlace + aside_)), center = middle * window_;
    for (const float share : {1.f, 0.5f, 0.25f}) {
      const Vec2 nearer = glm::mix(center, place, share);
      if (IsOverInterface(nearer)) continue;
      aside = PointUnder(place) - PointUnder(nearer);
      break;
    }
  }
  const Vec3 way = aside - std::exchange(aside_, aside);
  const auto onScreen = [&](Vec3 point) { return Vec2(cam->WorldToScreen(point)); };
  // It glides there as it follows the bars.
  middle += (onScreen(targetPosition + way) - onScreen(targetPosition)) / window_;
  targetPosition += way;
  Pivot().SetPosition(Pivot().Position() + way);
  adapted_ = *CurrentView();
}

// Bars come and go in a moment. The body follows them like a weight at a spring, but not while it
// is held.
void CamNavigation::StepMiddle() {
  const Vec2 goal = MiddleOfFreeView();
  if (middle == goal || Destination() || !hands_.empty()) {
    middleSpeed_ = Vec2(0);
    return;
  }
  const Vec2 behind = middle - goal, pull = middleSpeed_ + behind * glideSpeed;
  const float left = std::exp(-glideSpeed * now.gameDelta);
  middle = goal + (behind + pull * now.gameDelta) * left;
  middleSpeed_ = (middleSpeed_ - pull * glideSpeed * now.gameDelta) * left;
  if (glm::length(middle - goal) + glm::length(middleSpeed_) < rest) middle = goal;
}

// What the user has taken somewhere stays there: the rest of the way becomes one of the pivot.
void CamNavigation::EndGlide() {
  const Quat rotation = RotationFromAngles(targetRotation);
  const Vec3 before = Aim(Pivot().Rotation(), currentDistance);
  const Vec3 targetBefore = Aim(rotation, targetDistance);
  middle = MiddleOfFreeView();
  Pivot().SetPosition(Pivot().Position() + before - Aim(Pivot().Rotation(), currentDistance));
  targetPosition += targetBefore - Aim(rotation, targetDistance);
}

void CamNavigation::StepPivot() {
  const bool orbits = orbitTarget_ == targetPosition;
  const auto goal = [&] { return orbits ? OrbitPosition() : targetPosition; };
  Vec3 behind = Pivot().Position() - goal();
  const float turn = Share(smoothRotation, smoothRotationSpeed);
  currentRotation = {EaseAngle(currentRotation.x, targetRotation.x, turn),
                     EaseAngle(currentRotation.y, targetRotation.y, turn),
                     smoothRotation ? 0 : targetRotation.z};
  behind *= 1 - Share(useSmoothPanning, smoothPanningSpeed);
  if (glm::length(behind) < rest) behind = Vec3(0);
  Pivot().SetPosition(goal() + behind);
  Pivot().SetAngles(currentRotation);
}

// Where the pivot is while the view turns about the touched place, so that this place stands still.
Vec3 CamNavigation::OrbitPosition() const {
  const Transform& center = SwipeLockCenter->GetTransform();
  const Vec3 way = SwipeLockChild->GetTransform().Position() - center.Position();
  return center.Position() + RotationFromAngles(currentRotation) * center.DirectionFromWorld(way);
}

void CamNavigation::PlaceCamera() {
  Transform& place = cam->object->GetTransform();
  if (cam->isOrthographic) cam->orthographicSize = currentDistance * viewHeight_;
  const float distance = cam->isOrthographic ? camTargetDistOrtho : currentDistance;
  const Vec3 aim = Aim(Pivot().Rotation(), currentDistance);
  place.SetPosition(Pivot().Position() + aim - distance * place.Forward());
}

// Half the height that the whole window shows at a distance of one.
float CamNavigation::Lens() const {
  if (cam->isOrthographic) return 1;
  return std::tan(glm::radians(cam->fieldOfView.Get()) / 2) / viewHeight_;
}

// From farther away, a part of the window can show as much as all of it, or the whole body.
float CamNavigation::Reachable(float distance) const {
  const float room =
      std::clamp(cam->viewport->height - covered.y - covered.w, leastRoomForAll, 1.f);
  const CamView all = startView ? startView->GetValue() : nullptr;
  const float forAll = all ? DistanceToFit(all->Frustum) : 0;
  return Limited(distance, minZoom, std::max(maxZoom / room, forAll));
}

Vec2 CamNavigation::HalfSizeAt(float distance) const {
  const float height = Lens() * viewHeight_ * distance;
  return {height * cam->Aspect(), height};
}

Vec2 CamNavigation::MiddleOfFreeView() const {
  return cam->viewport->Center() + Vec2(covered.x - covered.z, covered.y - covered.w) / 2.f;
}

// An enlarged panel may leave only a strip of the window: then a part of the view is enough.
float CamNavigation::DistanceToFit(Vec2 frustum) const {
  const Rect& viewport = cam->viewport.Get();
  const float windowAspect = cam->Aspect() * viewport.height / viewport.width;
  const Vec2 clear = viewport.Size() - Vec2(covered.x + covered.z, covered.y + covered.w);
  const Vec2 room = glm::max(clear, Vec2(frustum.y > tall ? leastRoomForAll : leastRoom));
  const Vec2 needed = frustum / (room * Vec2(windowAspect, 1));
  return std::max(needed.x, needed.y) / 2 / Lens();
}

// From the pivot to where the camera points, as far away.
Vec3 CamNavigation::Aim(Quat rotation, float distance) const {
  const Vec2 aside = 2.f * (cam->viewport->Center() - middle) / cam->viewport->Size();
  const Vec3 shift(aside * HalfSizeAt(distance), 0);
  return cam->isOrthographic ? targetOffset + rotation * shift
                             : rotation * (Vec3(targetOffset.x, 0, 0) + shift);
}

// What will be under a screen position when the camera has come to rest, as far away as the pivot.
Vec3 CamNavigation::PointUnder(Vec2 position) const {
  const Rect view = cam->PixelRect();
  const Vec2 place = (position - view.Center()) / view.Size() * 2.f * HalfSizeAt(targetDistance);
  const Quat rotation = RotationFromAngles(targetRotation);
  return targetPosition + Aim(rotation, targetDistance) + rotation * Vec3(place, 0);
}

// One that was chosen in a window of another form could lose what it showed beside its middle.
Vec3 CamNavigation::PositionFor(const CamNavigationData& view) const {
  const Vec2 before = view.Frustum / 2.f, half = HalfSizeAt(view.Distance);
  const bool fits = view.Distance == 0 || before == Vec2(0);
  if (fits || glm::distance(before, half) < rest) return view.Position;
  constexpr float halfway = 0.5f, edge = 0.9f;  // from the middle
  const Vec3 thing = FindThingSeen(view);
  const Vec2 most = half * glm::clamp(glm::abs(Vec2(thing)) / before, halfway, edge);
  const Vec2 way = Vec2(thing) - glm::clamp(Vec2(thing), -most, most);
  return view.Position + RotationFromAngles(view.Rotation) * Vec3(way * thing.z, 0);
}

// The selected point or else the middle of what shows of the body: where it is seen at the view's
// pivot, and how much larger that is where it stands.
Vec3 CamNavigation::FindThingSeen(const CamNavigationData& view) const {
  const Quat toView = glm::inverse(RotationFromAngles(view.Rotation));
  const auto find = [&](Vec3 point) -> std::optional<Vec3> {
    const Vec3 place = toView * (point - view.Position);
    const float scale = cam->isOrthographic ? 1 : 1 + place.z / view.Distance;
    const Vec2 seen = Vec2(place) / scale;
    const bool isSeen = scale > 0 && glm::all(glm::lessThan(glm::abs(seen), view.Frustum / 2.f));
    return isSeen ? std::optional(Vec3(seen, scale)) : std::nullopt;
  };
  if (const auto selected = selectedPlace ? find(*selectedPlace) : std::nullopt) return *selected;
  std::vector<Vec3> body;
  Vec3 low(view.Frustum, 0), high(-low);
  VisitBody([&](Vec3 point) {
    if (const auto seen = find(point)) {
      body.push_back(*seen);
      low = glm::min(low, *seen);
      high = glm::max(high, *seen);
    }
    return false;
  });
  const auto middle = std::ranges::min_element(
      body, {}, [&](Vec3 each) { return glm::distance(Vec2(each), Vec2(low + high) / 2.f); });
  return middle == body.end() ? Vec3(0) : *middle;
}

// The body under a screen position or else, beside the body, what the user turned it about last.
Vec3 CamNavigation::FindContact(Vec2 position) const {
  if (const auto hit = CastRay(cam->RayThrough(position))) return hit->point;
  const Vec3 center = SwipeLockCenter->GetTransform().Position();
  if (IsVisibleOnScreen(center)) return center;
  if (const auto hit = CastRay(cam->RayThrough(cam->PixelRect().Center()))) return hit->point;
  return {0, Pivot().Position().y, 0};
}

// Along the line of sight, so that the picture stays as it is.
void CamNavigation::MovePivotToDepthOf(Vec3 point) {
  const Vec3 forward = Pivot().Forward();
  float way = glm::dot(point - Pivot().Position(), forward);
  if (!cam->isOrthographic) {
    way = Reachable(targetDistance + way) - targetDistance;
  }
  const auto step = [&](Quat rotation, float& distance) {
    const Vec3 aim = Aim(rotation, distance);
    if (!cam->isOrthographic) distance += way;
    return rotation * Vec3(0, 0, way) + aim - Aim(rotation, distance);
  };
  Pivot().SetPosition(Pivot().Position() + step(Pivot().Rotation(), currentDistance));
  targetPosition += step(RotationFromAngles(targetRotation), targetDistance);
  if (!debugRefPlane) return;
  debugRefPlane->GetTransform().SetPosition(point);
  debugRefPlane->GetTransform().SetAngles(Pivot().Angles() - Vec3(90, 0, 0));
}

// Takes back as much of a move as would lose the body.
void CamNavigation::KeepBodyInSight() {
  const Quat rotation = RotationFromAngles(targetRotation), toView = glm::inverse(rotation);
  const Vec3 eye =
      targetPosition + Aim(rotation, targetDistance) - rotation * Vec3(0, 0, targetDistance);
  if (CastRay({eye, rotation * Vec3(0, 0, 1)})) return;
  const Vec2 seen = HalfSizeAt(1) * (1 - 2 * bodyMargin);
  std::optional<Vec2> nearest;
  VisitBody([&](Vec3 point) {
    const Vec3 place = toView * (point - eye);
    if (place.z <= 0) return false;
    const Vec2 edge = seen * (cam->isOrthographic ? targetDistance : place.z);
    const Vec2 outside = Vec2(place) - glm::clamp(Vec2(place), -edge, edge);
    if (!nearest || glm::length(outside) < glm::length(*nearest)) nearest = outside;
    return outside == Vec2(0);
  });
  if (nearest) targetPosition += rotation * Vec3(*nearest, 0);
}

void CamNavigation::SwitchCamMode(CamMode setToCamMode) {
  if (currentCamMode == setToCamMode) return;
  currentCamMode = setToCamMode;
  const bool isFlat = setToCamMode == CamMode::TwoDimension;
  cam->isOrthographic = false;
  const float lens = Lens();
  cam->isOrthographic = isFlat;
  currentDistance = targetDistance = isFlat ? targetDistance * lens : currentDistance / lens;
  if (!isFlat) return;
  cam->orthographicSize = currentDistance * viewHeight_;
  if (!roundRotationOnOrtho) return;
  const auto straighten = [](float angle) { return std::nearbyint(angle / 90) * 90; };
  targetRotation = {straighten(currentRotation.x), straighten(currentRotation.y), 0};
  currentRotation = targetRotation;
}

CamNavigationSettings CamNavigation::GetCurrentCamSettings() const {
  return {targetPosition,        targetRotation,   targetDistance,
          cam->orthographicSize, cam->fieldOfView, currentCamMode};
}

void CamNavigation::SetCamSettings(const CamNavigationSettings* settings, bool autolocate) {
  if (!settings || autolocate) return;
  SwitchCamMode(settings->camMode);  // first, since it converts the distance and rounds the angles
  targetDistance = settings->targetDistance;
  targetRotation = settings->camRototation;
  targetPosition = settings->targetPos;
}

bool CamNavigation::IsVisibleOnScreen(Vec3 worldPosition) const {
  return IsVisibleOnScreen(worldPosition, {0, 1, 0, 1}, std::numeric_limits<float>::infinity());
}
bool CamNavigation::IsVisibleOnScreen(Vec3 worldPosition, Vec4 screenaArea, float distance) const {
  const Vec3 place = cam->WorldToViewport(worldPosition);
  return place.x > screenaArea.x && place.x < screenaArea.y && place.y > screenaArea.z &&
         place.y < screenaArea.w && place.z > 0 && place.z < distance;
}

bool CamNavigation::IsVisibleForCam(const Camera& camera, Vec3 worldPosition) {
  const Vec3 way = camera.object->GetTransform().Position() - worldPosition;
  return !CastRay({worldPosition, glm::normalize(way)});
}

float CamNavigation::ClampAngle(float angle, float min, float max) {
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return Limited(angle, min, max);
}
