/*
 * Carries stored camera preferences over to the cameras of the current scene and reads them back
 * from there. The rotation speed goes to all cameras, the other two settings to the single
 * instance. Without a camera nothing is applied and each state reads as false.
 */
#include "settings/camera_settings.h"

#include <algorithm>

#include "body/camera/navigation.h"
#include "engine/system/preferences.h"

namespace {

constexpr const char* undoKey = "undoCamnav";

CamNavigation* MainCamera() {
  CamNavigation* camera = CamNavigation::Instance();
  if (!camera) Log::Debug("cam nav not found in current scene");
  return camera;
}

}  // namespace

void CameraRotationSpeedSetting::Apply() {
  const auto cameras = CamNavigation::Instances();
  if (cameras.empty()) Log::Debug("cam nav not found in current scene");
  for (CamNavigation* camera : cameras) camera->rotationSpeed = static_cast<float>(rotationSpeed);
}
bool CameraRotationSpeedSetting::GetCurrentState() {
  const auto cameras = CamNavigation::Instances();
  if (cameras.empty()) Log::Debug("cam nav not found in current scene");
  // The exact comparison works because Apply assigns the same conversion of the same integer. Only
  // the first camera is asked.
  return !cameras.empty() && cameras.front()->rotationSpeed == static_cast<float>(rotationSpeed);
}

void ScrolldirectionSetting::Apply() {
  if (auto* camera = CamNavigation::Instance()) camera->reverseScroll = reverseZoomScroll;
}
bool ScrolldirectionSetting::GetCurrentState() {
  const auto* camera = CamNavigation::Instance();
  return camera && camera->reverseScroll == reverseZoomScroll;
}

Task<> SetCamNavigationUndosSetting::Load() {
  const int stored = Preferences::GetInt(undoKey, -1);
  // Here -1 stands for nothing stored, and the camera keeps its own value. A stored 1 turns undo
  // on, and other values turn it off.
  if (stored == -1) co_return;
  if (auto* camera = MainCamera()) camera->addChangesAsUndo = stored == 1;
}
void SetCamNavigationUndosSetting::Save() { Preferences::SetInt(undoKey, GetCurrentState()); }
Task<> SetCamNavigationUndosSetting::SetNow() {
  if (auto* camera = MainCamera()) camera->addChangesAsUndo = !camera->addChangesAsUndo;
  co_return;
}
bool SetCamNavigationUndosSetting::GetCurrentState() {
  const auto* camera = MainCamera();
  return camera && camera->addChangesAsUndo;
}
