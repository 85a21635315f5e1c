/*
 * Turns the screen's diagonal into the resolution that the canvas scalers are to assume, again at
 * each change of the window's size. UpdateUIScale computes both targets, hands the scalers the one
 * for the present orientation and only then announces the change, so listeners find the new values
 * set.
 */
#include "interface/screen/gui_scale.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/system/screen.h"
#include "interface/screen/screen_events.h"
#include "utilities/media/screen.h"

DynamicGUIScale* DynamicGUIScale::Instance() {
  static Ref<DynamicGUIScale> instance;
  if (instance) return instance.Get();
  const auto all = world.GetAll<DynamicGUIScale>();
  if (all.empty()) {
    Log::Error("no dynamicGUIScale found in scene, could not initialize");
    return nullptr;
  }
  instance = all.front();
  return instance.Get();
}

void DynamicGUIScale::OnEnable() {
  ListenWhileEnabled<&DynamicGUIScale::UpdateUIScale>(ScreenEvents::OnWindowsSizeChange);
}

void DynamicGUIScale::UpdateUIScale() {
  getUIScale();
  SetUIScale();
  OnUIScaleChanged();
}

void DynamicGUIScale::getUIScale() {
  const float diagonal = ScreenUtilities::GetScreenDiagonalSizeInInch();
  // With the defaults, 10 inches against 5 give 2^0.6 = 1.52, so the canvas holds about half as
  // many units again, not twice as many.
  const float scale =
      baseMultiplier * std::pow(diagonal / standardScreenSize, exponent) * multiplier;
  targetResolution_landscape = desiredResolution_landscape * scale;
  targetResolution_portrait = desiredResolution_portrait * scale;
}

void DynamicGUIScale::SetUIScale() const {
  const bool isLandscape = screen.orientation == ScreenOrientation::LandscapeLeft ||
                           screen.orientation == ScreenOrientation::LandscapeRight;
  for (const auto& scaler : canvasScalersToSet) {
    if (!scaler) continue;
    scaler->SetReferenceResolution(isLandscape ? targetResolution_landscape
                                               : targetResolution_portrait);
  }
}

bool ifUISizeChanged::GetConditionalState() {
  const auto* scale = DynamicGUIScale::Instance();
  // The stored multiplier starts at 0, so the first question says yes unless the multiplier is 0
  // too. Without an instance the answer is no and nothing is stored.
  return scale && std::exchange(previousUIMultiplier_, scale->multiplier) != scale->multiplier;
}
