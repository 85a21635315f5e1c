/*
 * Small components that move the camera or change what it draws. Flights start from a stored view,
 * from the present view turned round or from the selected part, while render layers and steady
 * rotation are written directly to the shared CamNavigation. The developer controls keep their
 * settings in fields that sliders and toggles update.
 */
#include "body/wiring/camera_setters.h"

#include <cmath>

#include "body/selection/selection_manager.h"
#include "body/selection/selection_object.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/render/colliders.h"

namespace {

constexpr int layerCount = 32;

}  // namespace

void SetToCamNavData::Set() {
  Log::Info("set to cam nav data");
  if (camNavigationData) FlyTo(camNavigationData->GetValue(), autoLocateTime, zoomOutThenIn);
}

void TurnCameraAround::Set() {
  const CamView view = AutoLocate_Manager::GetCamNavigationDataForCurrentState();
  if (!view) return;
  // Going all the way from 0 takes the short way round, so 350 becomes -10 and counts as 10
  // degrees from the front. That view turns to 180, and one at 170 turns to 0.
  const float fromFront = std::abs(InterpolateAngle(0, view->Rotation.y, 1));
  view->Rotation = {0, fromFront < 90 ? 180 : 0, 0};
  // From close by, the eye would be inside the body.
  constexpr float outside = 100;
  const Vec3 forward = RotationFromAngles(view->Rotation) * Vec3(0, 0, 1);
  // The ray starts 100 units behind the position, seen along the new direction, and its first hit
  // becomes the position. For a turn to 180, forward is (0, 0, -1), so it starts at z + 100.
  // Without a hit the position stays.
  if (const auto skin = CastRay({view->Position - forward * outside, forward}))
    view->Position = skin->point;
  FlyTo(view, autoLocateTime);
}

std::string RenderLayers::NameOf(int layer) {
  const auto* layers = Assets::Find<RenderLayers>("value:renderLayers");
  // A negative layer becomes a huge index, so the one comparison below covers both ends.
  const auto index = static_cast<size_t>(layer);
  return layers && index < layers->names.size() ? layers->names[index] : "";
}

void SetCameraRenderLayer::OnEnable() {
  if (AddEvent) ListenWhileEnabled<&SetCameraRenderLayer::AddLayer>(AddEvent->Notify());
  if (RemoveEvent) ListenWhileEnabled<&SetCameraRenderLayer::RemoveLayer>(RemoveEvent->Notify());
}

int SetCameraRenderLayer::GetLayerIndex(uint32_t layerMask) {
  // Expects a mask with a single bit: 32 gives 5. Zero is taken out first, as its logarithm is
  // minus infinity and has no int value.
  const int index = layerMask == 0 ? -1 : static_cast<int>(std::nearbyint(std::log2(layerMask)));
  if (index < 0 || index >= layerCount) {
    Log::Error("Invalid layer. Ensure your layer is set correctly.");
    return -1;
  }
  Log::Debug("layerNumber: " + std::to_string(index));
  return index;
}

bool SetCameraRenderLayer::LayerIndexIsValid(int layerIndex) {
  if (layerIndex < 0 || layerIndex >= layerCount) {
    Log::Error("Layer index is out of bounds. It must be between 0 and 31.");
    return false;
  }
  if (!RenderLayers::NameOf(layerIndex).empty()) return true;
  Log::Error("No layer found at index " + std::to_string(layerIndex) +
             ". Check your project's layer settings.");
  return false;
}

void SetCameraRenderLayer::ShowLayer(bool visible) const {
  const CamNavigation* navigation = CamNavigation::Instance();
  const int index = GetLayerIndex(layerToModify);
  // An invalid mask arrives as -1 and fails here, so the shift below gets 0 to 31.
  if (!navigation || !LayerIndexIsValid(index)) return;
  // With layers 0111 and index 1, others is 0101; showing gives 0111 again and hiding leaves 0101.
  const uint32_t layer = 1u << index, others = navigation->cam->layers & ~layer;
  navigation->cam->layers = visible ? others | layer : others;
}

void FocusOnCurrentSelectedSelectionObject_DevOptions::OnStart() {
  if (autoLocateTimeSlider) {
    // Set before connecting, so the slider's start value doesn't come back through the callback.
    autoLocateTimeSlider->SetValue(autoLocateTime);
    autoLocateTimeSlider->OnValueChanged.Connect(this,
                                                 [this](float value) { autoLocateTime = value; });
  }
  if (outFirstToggle) {
    outFirstToggle->OnValueChanged.Connect(this, [this](bool on) { outFirst = on; });
  }
}

void FocusOnCurrentSelectedSelectionObject_DevOptions::Focus() {
  const SelectionObject* part = SelectionManager::Get().GetSingleSelection();
  AutoLocate_Manager* flights = AutoLocate_Manager::Instance();
  if (part && flights)
    flights->AutoNavigateCamTween(part->camNavigationData, autoLocateTime, outFirst);
}

void RotateCamara_DevOptions::OnStart() {
  if (!rotationSpeedSlider) return;
  rotationSpeedSlider->SetValue(rotationSpeed);
  rotationSpeedSlider->OnValueChanged.Connect(this, [this](float value) { rotationSpeed = value; });
}

void RotateCamara_DevOptions::OnFrame() {
  CamNavigation* navigation = rotate ? CamNavigation::Instance() : nullptr;
  // Scaled by the frame's time, so the turn doesn't depend on the frame rate: a speed of 30 and a
  // delta of 0.02 add 0.6.
  if (navigation) navigation->targetRotation.y += rotationSpeed * now.gameDelta;
}
