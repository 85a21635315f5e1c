#include "body/camera/navigation.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "body/camera/flight.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/render/colliders.h"
#include "engine/system/screen.h"
#include "utilities/media/cameras.h"

namespace {

std::vector<CamNavigation*> camNavManagers;  // in the order of creation

constexpr float usualFrameRate = 60;  // at which an easing speed means a share of each frame
constexpr float rest = 1e-3f;         // so near to its target, a move ends
constexpr float glideSpeed = 15;      // per second; the body is in its new middle within 0.4 s
constexpr float leastRoom = 0.5f;     // of the window, for a view to fit into
constexpr float leastRoomForAll = 0.3f, tall = 150;  // for one of most of the body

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
  disableInput ? hands_.LetGo() : hands_.Step();
  Apply();
}

const CamNavigationData* CamNavigation::Destination() {
  const auto* flights = AutoLocate_Manager::Instance();
  return flights ? flights->Destination() : nullptr;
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
  windowChanges_.Follow();
  const bool isFitted = IsFitted();
  if (isFitted) targetDistance = DistanceToFit(fittedFrustum_);
  targetDistance = Reachable(targetDistance);
  if (isFitted) fittedDistance_ = targetDistance;
}

// Bars come and go in a moment. The body follows them like a weight at a spring, but not while it
// is held.
void CamNavigation::StepMiddle() {
  const Vec2 goal = MiddleOfFreeView();
  if (middle == goal || Destination() || hands_.HoldBody()) {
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

// The other way round: the pivot goes at once, and the picture follows as it follows the bars.
void CamNavigation::Glide(Vec3 way) {
  const auto onScreen = [&](Vec3 point) { return Vec2(cam->WorldToScreen(point)); };
  middle += (onScreen(targetPosition + way) - onScreen(targetPosition)) /
            Vec2(screen.width, screen.height);
  targetPosition += way;
  Pivot().SetPosition(Pivot().Position() + way);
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
