#include "body/camera/view.h"

#include <fmt/format.h>
#include <glm/gtx/norm.hpp>

#include "body/camera/navigation.h"
#include "engine/core/log.h"

namespace {

constexpr float hair = 0.001f;
constexpr float nothing = 1e-10f;

}  // namespace

bool CamNavigationData::IsDifferent(const CamNavigationData* other) const {
  if (!other) return true;
  if (glm::distance2(Position, other->Position) >= hair) return true;
  if (glm::distance2(Rotation, other->Rotation) >= hair) return true;
  return std::abs(other->GetTargetDistance() - GetTargetDistance()) >= hair;
}

float CamNavigationData::GetTargetDistance() const {
  if (Distance != 0) return Distance;
  const CamNavigation* navigation = CamNavigation::Instance();
  return navigation ? navigation->DistanceToFit(Frustum) : 0;
}

bool CamNavigationData::GotData() const {
  return glm::length2(Position) >= nothing || glm::length2(Rotation) >= nothing ||
         glm::length2(Frustum) >= nothing;
}

void CamNavigationData::Mirror() {
  Position.x = -Position.x;
  Rotation.y = -Rotation.y;
}

void CamNavigationData::ResetValues() {
  Position = Rotation = Vec3(0);
  Frustum = Vec2(0);
}

void CamNavigationData::LogData() const {
  const auto write = [](const Vec3& value) {
    return fmt::format("({}, {}, {})", value.x, value.y, value.z);
  };
  Log::Info("Position: " + write(Position));
  Log::Info("Rotation: " + write(Rotation));
  Log::Info(fmt::format("Frustum: ({}, {})", Frustum.x, Frustum.y));
  Log::Info(fmt::format("Distance: {}", Distance));
}

void FieldOperations<CamView>::Read(CamView& field, const Json& data,
                                    const References& references) {
  field = std::make_shared<CamNavigationData>();
  FieldOperations<CamNavigationData>::Read(*field, data, references);
}
