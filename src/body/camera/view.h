#pragma once
#include <memory>

#include "engine/scene/component.h"
#include "kit/core/interfaces.h"
#include "utilities/data/record.h"

// A view of the body: which place the camera looks at, from where, and how much of it shows. The
// names of its fields stand in the users' saved views.
struct CamNavigationData {
  Vec3 Position{0};    // the camera's pivot
  Vec3 Rotation{0};    // degrees
  Vec2 Frustum{0};     // width and height of what is seen at the pivot
  float Distance = 0;  // 0: as far away as the frustum needs to fit the window
  AUTHORED_RECORD(CamNavigationData, Position, Rotation, Frustum, Distance)

  // By more than a hair. Angles aren't wrapped: after a full turn it is another view.
  bool IsDifferent(const CamNavigationData* other) const;
  float GetTargetDistance() const;
  bool GotData() const;
  void Copy(const CamNavigationData& dataToCopy) { *this = dataToCopy; }
  void Mirror();  // to the body's other side
  void ResetValues();
  void LogData() const;
};

// Whoever keeps a view shares it: a later change reaches the commands that lead to it.
using CamView = std::shared_ptr<CamNavigationData>;
template <>
struct FieldOperations<CamView> {
  static void Read(CamView& field, const Json& data, const References& references);
  static void Copy(CamView& to, const CamView& from, const Twins&) {
    to = from ? std::make_shared<CamNavigationData>(*from) : nullptr;
  }
  static void Complete(CamView&, const References&) {}
  static std::string Show(const CamView& field) { return field ? "set" : ""; }
};

// Keeps a view for other components.
class SceneObjectCamNavigationData : public Component, public virtual IGetableValue<CamView> {
 public:
  FIELDS(Component, camNavigationData)
  CamView camNavigationData;
  CamView GetValue() override { return camNavigationData; }
};
