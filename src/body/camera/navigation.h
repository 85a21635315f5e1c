#pragma once
#include <optional>
#include <vector>

#include "body/camera/hands.h"
#include "body/camera/view.h"
#include "body/camera/window_changes.h"
#include "engine/render/camera.h"
#include "engine/scene/scene_object.h"

enum class CamMode { ThreeDimensional = 0, TwoDimension };
ENUMERATORS(CamMode, "3d", "2d");

struct CamNavigationSettings {
  Vec3 targetPos{0}, camRototation{0};
  float targetDistance = 0, orthoGraphicsize = 0, fov = 0;
  CamMode camMode = CamMode::ThreeDimensional;

  bool IsDifferentFrom(const CamNavigationSettings* camNavigationSettingsDifference) const;
};

// Where the camera stands before the body. The user's hands (hands.h), another size of the window
// (window_changes.h), flights and settings only write where the pivot is to stand, how it is to be
// turned and how far away the camera is to be; one step at the end of each frame takes it there.
class CamNavigation : public Component {
 public:
  static constexpr int order = -100;  // the camera stands before others look where things are
  FIELDS(Component, addChangesAsUndo, cam, target, startView, smoothRotation, rotationSpeed,
         smoothRotationSpeed, useSmoothPanning, smoothPanningSpeed, zoomSpeedMultiplier, zoomSpeed,
         smoothZoom, smoothZoomSpeed, maxZoom, minZoom, disableInput, reverseScroll,
         debugLocationObjs, debugRefPlane, currentCamMode, camTargetDistOrtho, roundRotationOnOrtho,
         targetOffset)
  OPERATIONS(Component, SwitchCamModeToTwoD, SwitchCamModeToThreeD)

  bool addChangesAsUndo = true;
  Ref<Camera> cam;                            // below the pivot
  Ref<SceneObject> target;                    // the pivot
  IGetableValueContainer<CamView> startView;  // else it starts where the scene puts the camera
  bool smoothRotation = true;
  float rotationSpeed = 20;        // degrees per centimetre that a finger moves
  float smoothRotationSpeed = 10;  // how much of the way it goes, per second
  bool useSmoothPanning = true;
  float smoothPanningSpeed = 20;
  float zoomSpeedMultiplier = 1, zoomSpeed = 10;
  bool smoothZoom = true;
  float smoothZoomSpeed = 10;
  float maxZoom = 200, minZoom = 6;
  bool disableInput = false;
  bool reverseScroll = false;
  Ref<SceneObject> debugLocationObjs, debugRefPlane;
  CamMode currentCamMode = CamMode::ThreeDimensional;
  float camTargetDistOrtho = 50;  // of the camera from the pivot in 2D
  bool roundRotationOnOrtho = true;
  Vec3 targetOffset{0};

  // How much of the window the device covers at the edges of the camera's part: left, bottom,
  // right, top. The pivot stands in the middle of the rest, and views fit into that.
  Vec4 covered{0};
  // Where the pivot stands in the window, from 0 to 1: in the middle of the free view, or on its
  // way there.
  Vec2 middle{0.5f};
  std::optional<Vec3> selectedPlace;  // of the selected point, while the body is shown

  Vec3 targetPosition{0}, targetRotation{0}, currentRotation{0};
  float targetDistance = 0, currentDistance = 0;
  Ref<SceneObject> SwipeLockCenter, SwipeLockChild;  // what it turns about, and the pivot there

  inline static Event<> OnUserNavigatingCam;

  static CamNavigation* Instance();  // the first on an active object, or nothing
  static std::vector<CamNavigation*> Instances();

  // The view that the camera heads for, as a new record. While it fits the window it has no
  // distance, since panels come and go.
  CamView CurrentView() const;
  // Heads for a view. If that gives no distance, it goes on fitting the window until somebody
  // moves or zooms it.
  void Show(const CamNavigationData& view);
  // Where the pivot stands to show a view. What that had in sight in a window of another form, the
  // selected point or else the body, is so in this one.
  Vec3 PositionFor(const CamNavigationData& view) const { return windowChanges_.PositionFor(view); }
  // From where a width and a height at the pivot fit the part of the window that the camera has.
  float DistanceToFit(Vec2 frustum) const;
  Vec2 MiddleOfFreeView() const;
  // A finger is down that may only tap: then the flight goes on later.
  bool HoldsFlight() const { return hands_.MayOnlyTap(); }

  void SwitchCamMode(CamMode setToCamMode);
  void SwitchCamModeToTwoD() { SwitchCamMode(CamMode::TwoDimension); }
  void SwitchCamModeToThreeD() { SwitchCamMode(CamMode::ThreeDimensional); }
  CamNavigationSettings GetCurrentCamSettings() const;
  void SetCamSettings(const CamNavigationSettings* settings, bool autolocate);

  bool IsVisibleOnScreen(Vec3 worldPosition) const;
  // The area is left, right, bottom and top, from 0 to 1.
  bool IsVisibleOnScreen(Vec3 worldPosition, Vec4 screenaArea, float distance) const;
  static bool IsVisibleForCam(const Camera& camera, Vec3 worldPosition);
  static float ClampAngle(float angle, float min, float max);

  void OnCreate() override;
  void OnStart() override;
  void OnLateFrame() override;
  void OnDestroy() override;

 private:
  friend CamHands;
  friend WindowChanges;

  // These two need it as well.
  static const CamNavigationData* Destination();  // of the present flight, or nothing
  Transform& Pivot() const { return target->GetTransform(); }
  bool IsFitted() const {
    return fittedFrustum_ != Vec2(0) && targetDistance == fittedDistance_ &&
           targetPosition == fittedPosition_;
  }
  float Reachable(float distance) const;
  Vec2 HalfSizeAt(float distance) const;
  Vec3 PointUnder(Vec2 position) const;
  void MovePivotToDepthOf(Vec3 point);
  void EndGlide();
  void Glide(Vec3 way);

  // The steps of each frame.
  void Apply();
  void GuardTargets();
  void FollowViewport();
  void StepMiddle();
  void StepPivot();
  void PlaceCamera();

  float Lens() const;
  Vec3 Aim(Quat rotation, float distance) const;
  Vec3 OrbitPosition() const;

  CamHands hands_{*this};
  WindowChanges windowChanges_{*this};
  bool isPlaced_ = false;            // it has been in a frame, whose panels it knows
  std::optional<Vec3> orbitTarget_;  // where the last orbit took the pivot
  Ref<SceneObject> panLockHelper_;   // marks what the wheel zooms towards
  Vec2 middleSpeed_{0};
  float viewHeight_ = 1;   // the share of the window's height that the lens is set for
  Vec2 fittedFrustum_{0};  // what goes on fitting the window while the next two are the targets
  float fittedDistance_ = 0;
  Vec3 fittedPosition_{0};
};
