#include "body/camera/window_changes.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "body/camera/navigation.h"
#include "body/camera/sight.h"
#include "engine/core/clock.h"
#include "engine/system/screen.h"
#include "engine/ui/event_system.h"

namespace {

constexpr float sameSize = 1e-3f;    // up to this difference, a view fits its window
constexpr double windowRest = 0.25;  // seconds of one size, and nobody drags the window's edge

}  // namespace

void WindowChanges::Follow() {
  const Vec2 window(screen.width, screen.height), former = std::exchange(window_, window);
  const Vec2 formerFrustum = std::exchange(frustum_, 2.f * camera_.HalfSizeAt(1));
  const Vec2 middle = camera_.MiddleOfFreeView(), formerMiddle = std::exchange(middle_, middle);
  const bool isFlying = CamNavigation::Destination();
  if (former == window) {
    const bool isMoving = isFlying || camera_.hands_.HoldBody() || camera_.middle != middle;
    if (mayBeCovered_ && now.real - resizeTime_ >= windowRest && !isMoving) Uncover();
    return;
  }
  resizeTime_ = now.real;
  const bool isFirst = former == Vec2(0);
  // Somebody may drag the window's edge on while the body still glides to its place.
  const bool glides = !isFirst && !IsTurned(former);
  camera_.middle = glides ? camera_.middle + middle - formerMiddle : middle;
  mayBeCovered_ = !isFirst && !isFlying && !camera_.IsFitted();
  if (mayBeCovered_) Adapt(former, formerFrustum);
}

// It always starts from what the user chose, so that a phone that is turned to and fro shows the
// same as before.
void WindowChanges::Adapt(Vec2 former, Vec2 formerFrustum) {
  const CamView present = camera_.CurrentView();
  const bool isChosen = present->IsDifferent(&adapted_);
  if (isChosen) {
    chosen_ = *present;
    chosen_.Frustum = formerFrustum * camera_.targetDistance;
    chosenIn_ = former;
  }
  // A turned phone has its bars elsewhere at once.
  if (isChosen || IsTurned(former)) aside_ = Vec3(0);
  camera_.Show(chosen_);
  camera_.targetDistance = camera_.Reachable(camera_.targetDistance);
  camera_.targetPosition += aside_;
  Transform& pivot = camera_.Pivot();
  pivot.SetPosition(pivot.Position() + camera_.targetPosition - present->Position);
  adapted_ = *camera_.CurrentView();
}

// The bars stand elsewhere in another window. The body makes way once the size has rested, or it
// would shake while somebody drags the window's edge.
void WindowChanges::Uncover() {
  mayBeCovered_ = false;
  if (camera_.CurrentView()->IsDifferent(&adapted_)) return;  // the user has moved on
  const Camera& cam = *camera_.cam;
  Vec3 aside{0};
  if (camera_.selectedPlace && window_ != chosenIn_) {
    const Vec2 place(cam.WorldToScreen(*camera_.selectedPlace + aside_));
    const Vec2 center = camera_.middle * window_;
    for (const float share : {1.f, 0.5f, 0.25f}) {
      const Vec2 nearer = glm::mix(center, place, share);
      if (EventSystem::TopmostElementAt(nearer)) continue;
      aside = camera_.PointUnder(place) - camera_.PointUnder(nearer);
      break;
    }
  }
  const Vec3 way = aside - std::exchange(aside_, aside);
  camera_.Glide(way);
  adapted_ = *camera_.CurrentView();
}

// A view that was chosen in a window of another form could lose what it showed beside its middle.
Vec3 WindowChanges::PositionFor(const CamNavigationData& view) const {
  const Vec2 before = view.Frustum / 2.f, half = camera_.HalfSizeAt(view.Distance);
  const bool fits = view.Distance == 0 || before == Vec2(0);
  if (fits || glm::distance(before, half) < sameSize) return view.Position;
  constexpr float halfway = 0.5f, edge = 0.9f;  // from the middle
  const Vec3 thing = FindThingSeen(view);
  const Vec2 most = half * glm::clamp(glm::abs(Vec2(thing)) / before, halfway, edge);
  const Vec2 way = Vec2(thing) - glm::clamp(Vec2(thing), -most, most);
  return view.Position + RotationFromAngles(view.Rotation) * Vec3(way * thing.z, 0);
}

// The selected point or else the middle of what shows of the body: where it is seen at the view's
// pivot, and how much larger that is where it stands.
Vec3 WindowChanges::FindThingSeen(const CamNavigationData& view) const {
  const Quat toView = glm::inverse(RotationFromAngles(view.Rotation));
  const auto find = [&](Vec3 point) -> std::optional<Vec3> {
    const Vec3 place = toView * (point - view.Position);
    const float scale = camera_.cam->isOrthographic ? 1 : 1 + place.z / view.Distance;
    const Vec2 seen = Vec2(place) / scale;
    const bool isSeen = scale > 0 && glm::all(glm::lessThan(glm::abs(seen), view.Frustum / 2.f));
    return isSeen ? std::optional(Vec3(seen, scale)) : std::nullopt;
  };
  const auto& selected = camera_.selectedPlace;
  if (const auto point = selected ? find(*selected) : std::nullopt) return *point;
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
