#include "body/camera/hands.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "body/camera/flight.h"
#include "body/camera/navigation.h"
#include "body/camera/sight.h"
#include "engine/core/clock.h"
#include "engine/system/input.h"
#include "engine/ui/event_system.h"
#include "kit/commands/command_manager.h"
#include "utilities/media/screen.h"

namespace {

constexpr float steepest = 80;          // degrees up or down
constexpr float recordSeconds = 0.35f;  // of a flight back to where the user came from
constexpr double wheelPause = 0.1;      // seconds without a notch that end a turn of the wheel
constexpr float bodyMargin = 0.15f;     // how far the body reaches into the view at least
constexpr int turningMouse = -1, panningMouse = -2;  // beside the fingers' numbers

bool IsOverInterface(Vec2 position) { return EventSystem::TopmostElementAt(position) != nullptr; }

void StopFlight() {
  if (auto* flights = AutoLocate_Manager::Instance()) {
    flights->StopAnyCurrentAutolocationOperation();
  }
}

}  // namespace

void CamHands::Step() {
  StepPress();
  StepWheel();
}

void CamHands::LetGo() {
  press_.reset();
  hands_.clear();
}

CamHands::Hands CamHands::Find() {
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

// Around all fingers.
Vec2 CamHands::MiddleOf(const Hands& hands) {
  return (hands.front().position + hands.back().position) / 2.f;
}
float CamHands::SpreadOf(const Hands& hands) {
  return glm::distance(hands.front().position, hands.back().position);
}

// What a press began on has it to its end.
void CamHands::StepPress() {
  const Hands hands = Find();
  if (!hands.empty()) {
    const Vec2 position = hands.front().position;
    if (!press_) {
      EndWheel();
      press_ = {now.real, position, IsOverInterface(position), camera_.CurrentView()};
    }
    const double end = now.real - TabUtilities::SecondsLate();
    press_->mayBeTap &= hands.size() == 1 &&
                        TabUtilities::IsValidSingleTab(press_->time, end, press_->begin, position);
    if (!press_->isOnInterface && !(press_->mayBeTap && CamNavigation::Destination())) Move(hands);
  }
  if (press_ && std::ranges::all_of(hands, &Hand::letsGo)) EndPress();
}

void CamHands::EndPress() {
  const Press press = *std::exchange(press_, std::nullopt);
  hands_.clear();
  if (press.isOnInterface || press.mayBeTap) return;
  camera_.EndGlide();
  Record(press.view);
}

void CamHands::Move(const Hands& hands) {
  constexpr size_t mostFingers = 2;
  const bool isNew = !std::ranges::equal(hands, hands_, {}, &Hand::id, &Hand::id);
  if (isNew || hands.size() > mostFingers) {
    Hold(hands);
  } else if (!std::ranges::equal(hands, hands_, {}, &Hand::position, &Hand::position)) {
    CamNavigation::OnUserNavigatingCam();
    if (!hasHold_) TakeHold();
    AreOrbiting() ? Orbit(hands.front().position - hands_.front().position) : Drag(hands);
    hands_ = hands;
  }
  // When one of two fingers lifts, the other one goes on from where it is.
  Hands staying = hands;
  std::erase_if(staying, &Hand::letsGo);
  if (!staying.empty() && staying.size() < hands.size()) Hold(std::move(staying));
}

void CamHands::Hold(Hands hands) {
  StopFlight();
  hands_ = std::move(hands);
  hasHold_ = false;
}

bool CamHands::AreOrbiting() const {
  return hands_.size() == 1 && hands_.front().id != panningMouse &&
         camera_.currentCamMode == CamMode::ThreeDimensional;
}

// It waits for the first movement, so that a press that rests changes nothing.
void CamHands::TakeHold() {
  hasHold_ = true;
  const Vec2 place = MiddleOf(hands_);
  const Vec3 contact = FindContact(place);
  if (!AreOrbiting()) {
    camera_.MovePivotToDepthOf(contact);
    held_ = camera_.PointUnder(place);
    heldDistance_ = camera_.targetDistance;
    heldSpread_ = SpreadOf(hands_);
    return;
  }
  if (const auto hit = CastRay(camera_.cam->RayThrough(camera_.cam->PixelRect().Center())))
    camera_.MovePivotToDepthOf(hit->point);
  if (camera_.targetRotation.x > 180) camera_.targetRotation.x -= 360;
  camera_.SwipeLockCenter->GetTransform().SetPosition(contact);
  camera_.SwipeLockCenter->GetTransform().SetAngles(camera_.targetRotation);
  camera_.SwipeLockChild->GetTransform().SetPosition(camera_.targetPosition);
}

// The body turns about the place that is touched.
void CamHands::Orbit(Vec2 moved) {
  const auto turn = [&](float pixels) {
    return ScreenUtilities::PixelsToCm(pixels) * camera_.rotationSpeed;
  };
  camera_.targetRotation.x =
      std::clamp(camera_.targetRotation.x - turn(moved.y), -steepest, steepest);
  camera_.targetRotation.y += turn(moved.x);
  camera_.SwipeLockCenter->GetTransform().SetAngles(camera_.targetRotation);
  camera_.targetPosition = camera_.SwipeLockChild->GetTransform().Position();
  camera_.orbitTarget_ = camera_.targetPosition;
}

// What is held stays under the hands, also while they zoom.
void CamHands::Drag(const Hands& hands) {
  if (hands.size() > 1) {
    const float zoom = heldSpread_ / std::max(SpreadOf(hands), 1.f);
    camera_.targetDistance = camera_.Reachable(heldDistance_ * zoom);
  }
  camera_.targetPosition += held_ - camera_.PointUnder(MiddleOf(hands));
  KeepBodyInSight();
}

void CamHands::StepWheel() {
  if (now.real - lastWheelTime_ >= wheelPause) EndWheel();
  const Vec2 place = input.mousePosition;
  if (input.wheel == 0 || press_ || IsOverInterface(place)) return;
  CamNavigation::OnUserNavigatingCam();
  if (!viewBeforeWheel_) viewBeforeWheel_ = camera_.CurrentView();
  StopFlight();
  lastWheelTime_ = now.real;

  camera_.MovePivotToDepthOf(FindContact(place));
  const Vec3 seen = camera_.PointUnder(place);
  camera_.panLockHelper_->GetTransform().SetPosition(seen);
  const float farness = std::clamp(camera_.targetDistance / camera_.maxZoom, 0.f, 1.f);
  const float way = input.wheel * camera_.zoomSpeedMultiplier * camera_.zoomSpeed * farness;
  camera_.targetDistance =
      camera_.Reachable(camera_.targetDistance + (camera_.reverseScroll ? -way : way));
  camera_.targetPosition += seen - camera_.PointUnder(place);
  KeepBodyInSight();
}

void CamHands::EndWheel() {
  if (const CamView from = std::exchange(viewBeforeWheel_, nullptr)) Record(from);
}

// The user has moved there already.
void CamHands::Record(const CamView& from) const {
  const CamView to = camera_.CurrentView();
  if (!camera_.addChangesAsUndo || !from->IsDifferent(to.get())) return;
  if (CommandManager* manager = CommandManager::Instance()) {
    manager->AddCommand(
        std::make_shared<SetToCamNavigationDataCommand>(from, to, recordSeconds, false), "global");
  }
}

// The body under a screen position or else, beside the body, what the user turned it about last.
Vec3 CamHands::FindContact(Vec2 position) const {
  if (const auto hit = CastRay(camera_.cam->RayThrough(position))) return hit->point;
  const Vec3 center = camera_.SwipeLockCenter->GetTransform().Position();
  if (camera_.IsVisibleOnScreen(center)) return center;
  if (const auto hit = CastRay(camera_.cam->RayThrough(camera_.cam->PixelRect().Center())))
    return hit->point;
  return {0, camera_.Pivot().Position().y, 0};
}

// Takes back as much of a move as would lose the body.
void CamHands::KeepBodyInSight() const {
  const Quat rotation = RotationFromAngles(camera_.targetRotation), toView = glm::inverse(rotation);
  const Vec3 eye = camera_.PointUnder(camera_.cam->PixelRect().Center()) -
                   rotation * Vec3(0, 0, camera_.targetDistance);
  if (CastRay({eye, rotation * Vec3(0, 0, 1)})) return;
  const Vec2 seen = camera_.HalfSizeAt(1) * (1 - 2 * bodyMargin);
  std::optional<Vec2> nearest;
  VisitBody([&](Vec3 point) {
    const Vec3 place = toView * (point - eye);
    if (place.z <= 0) return false;
    const Vec2 edge = seen * (camera_.cam->isOrthographic ? camera_.targetDistance : place.z);
    const Vec2 outside = Vec2(place) - glm::clamp(Vec2(place), -edge, edge);
    if (!nearest || glm::length(outside) < glm::length(*nearest)) nearest = outside;
    return outside == Vec2(0);
  });
  if (nearest) camera_.targetPosition += rotation * Vec3(*nearest, 0);
}
