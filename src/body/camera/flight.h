#pragma once
#include <optional>
#include <vector>

#include "body/camera/view.h"
#include "kit/commands/command_manager.h"
#include "kit/values/value_assets.h"

// Flies the camera to stored views, and turns it like a turntable. It writes the targets of the
// camera's navigation, which does the rest.
class AutoLocate_Manager : public Component {
 public:
  FIELDS(Component, autoLocateCurve, autoLocateUnitsPerSec, autoRotateUnitsPerSec,
         autoZoomUnitsPerSec, autoLocateTimeUsed, progressCurve)
  OPERATIONS(Component, StopAnyCurrentAutolocationOperation, StartRotatingAroundFocusPoint,
             StopRotatingAroundFocusPoint, StartRampRotatingAroundFocusPoint,
             StopRampRotatingAroundFocusPoint)

  AnimationCurveValue autoLocateCurve{AnimationCurve{}};
  float autoLocateUnitsPerSec = 100, autoRotateUnitsPerSec = 220, autoZoomUnitsPerSec = 100;
  float autoLocateTimeUsed = 0.4f;                      // seconds of the present flight
  AnimationCurveValue progressCurve{AnimationCurve{}};  // of one turn

  static AutoLocate_Manager* Instance();  // the first on an active object, or nothing

  // The view that the camera heads for, as a new record.
  static CamView GetCamNavigationDataForCurrentState();

  // Nothing if the camera heads for that view already.
  void AutoNavigateCamTween(CamView camNavigationData, float autoLocateTime, bool zoomOutFirst);
  Task<> AutoNavigateCamTweenAsync(CamView camNavigationData, float autoLocateTime,
                                   bool zoomOutFirst);
  void AutoNavigateCamHardSet(const CamView& camNavigationData);
  void StopAnyCurrentAutolocationOperation() { StopAllRoutines(); }
  const CamNavigationData* Destination() const;  // of the present flight, or nothing

  void StartRotatingAroundFocusPoint();
  void StopRotatingAroundFocusPoint();
  void StartRampRotatingAroundFocusPoint(float durationSeconds);
  void StopRampRotatingAroundFocusPoint();

  // Seconds for a flight, by how far the camera has to go.
  float normalizeAutoLocateTime(std::optional<Vec3> targetPosition,
                                std::optional<Vec3> targetRotation,
                                std::optional<float> targetDistance);

  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  Routine Fly(CamNavigationData view, float seconds, bool zoomOutFirst);
  Routine Turn();
  Routine TurnByCurve(float durationSeconds);

  RoutineRun turntable_, flight_;
  CamNavigationData destination_;
};

// Flies to a view, or sets it at once, and back.
class SetToCamNavigationDataCommand : public ICommand {
 public:
  SetToCamNavigationDataCommand(CamView camNavigationDataFrom, CamView camNavigationDataTarget,
                                float autoLocateTime, bool hardSet)
      : SetToCamNavigationDataCommand(std::move(camNavigationDataFrom),
                                      std::move(camNavigationDataTarget), autoLocateTime, hardSet,
                                      false) {}
  void Do() override { GoTo(target_); }
  void Undo() override { GoTo(from_); }

 protected:
  SetToCamNavigationDataCommand(CamView from, CamView target, float seconds, bool hardSet,
                                bool zoomOutFirst)
      : from_(std::move(from)),
        target_(std::move(target)),
        seconds_(seconds),
        hardSet_(hardSet),
        zoomOutFirst_(zoomOutFirst) {}

 private:
  void GoTo(const CamView& view) const;

  CamView from_, target_;
  float seconds_;
  bool hardSet_, zoomOutFirst_;
};
class SetToCamNavigationDataZoomOutFirstCommand : public SetToCamNavigationDataCommand {
 public:
  SetToCamNavigationDataZoomOutFirstCommand(CamView camNavigationDataFrom,
                                            CamView camNavigationDataTarget, float autoLocateTime,
                                            bool hardSet)
      : SetToCamNavigationDataCommand(std::move(camNavigationDataFrom),
                                      std::move(camNavigationDataTarget), autoLocateTime, hardSet,
                                      true) {}
};

// Flies in answer to the user: as a step that can be undone, if camera moves are such steps.
// Nothing if the camera heads for that view already.
void FlyTo(const CamView& target, float seconds, bool zoomOutFirst = false);
