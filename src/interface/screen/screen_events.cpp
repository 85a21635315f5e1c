/*
 * Compares the screen once a frame with the stored values and fires an event for each difference;
 * the conditionals and MonoEvents build on those events and values. Listeners of the resolution
 * and window events still find the former value stored, while orientation and keyboard are stored
 * before theirs fire. One frame can fire OnAllScreenChanges up to three times: for resolution,
 * window and orientation.
 */
#include "interface/screen/screen_events.h"

#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "interface/screen/gui_scale.h"
#include "utilities/media/screen.h"

namespace {

bool IsPortrait(ScreenOrientation orientation) {
  return orientation == ScreenOrientation::Portrait ||
         orientation == ScreenOrientation::PortraitUpsideDown;
}
bool IsLandscape(ScreenOrientation orientation) {
  return orientation == ScreenOrientation::LandscapeLeft ||
         orientation == ScreenOrientation::LandscapeRight;
}

Resolution PresentResolution() {
  return {screen.displayWidth, screen.displayHeight, screen.refreshRate};
}
Vec2 WindowSize() { return {screen.width, screen.height}; }

}  // namespace

Ref<ScreenEvents> ScreenEvents::Instance() {
  static Ref<ScreenEvents> instance;
  // Searched again whenever the reference is empty. If the scene has none, the caller gets an
  // empty reference.
  if (!instance) instance = world.GetFirst<ScreenEvents>();
  if (!instance) Log::Error("no ScreenEvents found in scene, could not initialize");
  return instance;
}

void ScreenEvents::Initialize() {
  // A second call must not overwrite the values that OnFrame compares with, or a change in between
  // would go unnoticed.
  if (std::exchange(isInitialized_, true)) return;
  currentOrientation = screen.orientation;
  currentResolution = PresentResolution();
  currentScreenWindow = WindowSize();
}

void ScreenEvents::OnFrame() {
  if (screen.keyboardIsVisible != lastFrameKeyboardVisibility) {
    lastFrameKeyboardVisibility = screen.keyboardIsVisible;
    OnTouchKeyboardVisiblityChange(lastFrameKeyboardVisibility);
  }
  if (!PresentResolution().HasSizeOf(currentResolution)) {
    OnResolutionChange(currentResolution);
    OnAllScreenChanges();
    Log::Debug("screen resolution changed!");
    currentResolution = PresentResolution();
  }
  if (WindowSize() != currentScreenWindow) {
    OnWindowsSizeChange();
    OnAllScreenChanges();
    currentScreenWindow = WindowSize();
  }
  // The window's shape decides the kind, a square counting as landscape; the reported orientation
  // only picks within it. A window of 1920 by 1080 with Portrait reported becomes LandscapeLeft.
  // Undefined is of neither kind, so it is replaced here.
  const bool isLandscape = screen.width >= screen.height;
  const auto isOfClass = isLandscape ? IsLandscape : IsPortrait;
  if (isOfClass(currentOrientation)) return;
  const auto first = isLandscape ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
  currentOrientation = isOfClass(screen.orientation) ? screen.orientation : first;
  OnScreenOrientationChange(currentOrientation);
  OnAllScreenChanges();
}

bool IfScreenResolutionChanged::GetConditionalState() {
  const Resolution current = ScreenEvents::Instance()->currentResolution;
  // The refresh rate is not compared. The first question compares with 0 by 0, so it says yes for
  // any real size.
  return !std::exchange(previousResolution_, current).HasSizeOf(current);
}
bool IfWindowSizeChanged::GetConditionalState() {
  const Vec2 current = ScreenEvents::Instance()->currentScreenWindow;
  return std::exchange(previousWindowSize_, current) != current;
}
bool ifLandscape::GetConditionalState() {
  return ScreenUtilities::GetScreenOrientation() == ScreenOrientation::LandscapeLeft;
}

void ScreenAndSizeEvent::HearSizeChanges() {
  Hear<&ScreenAndSizeEvent::NotifyLater>(DynamicGUIScale::OnUIScaleChanged);
}
Routine ScreenAndSizeEvent::NotifyNextFrame() {
  co_await NextFrame{};
  NotifyNow();
}

void OnAllScreenChangesEvent::OnEnable() {
  MonoEvent::OnEnable();
  if (runOnEnable) NotifyNow();
}
void OnAllScreenChangesEvent::SubscribeToEvents() {
  Hear(ScreenEvents::OnAllScreenChanges);
  // With a DynamicGUIScale enabled, a change of the window's size then arrives twice: at once
  // through the event above, and a frame later through the scale that it updates.
  if (includeUISizeChanges) HearSizeChanges();
}

void OnScreenOrientationChangesEvent::OnEnable() {
  MonoEvent::OnEnable();
  if (checkOnEnable) Check(ScreenEvents::currentOrientation);
}
void OnScreenOrientationChangesEvent::SubscribeToEvents() {
  Hear<&OnScreenOrientationChangesEvent::Check>(ScreenEvents::OnScreenOrientationChange);
  // A size change does not pass through Check, so it fires whatever the orientation.
  if (runOnUISizeChanges) HearSizeChanges();
}
void OnScreenOrientationChangesEvent::Check(ScreenOrientation orientation) {
  const bool isChosen =
      (OnLandscapeLeft && orientation == ScreenOrientation::LandscapeLeft) ||
      (OnLandscapeRight && orientation == ScreenOrientation::LandscapeRight) ||
      (OnPortrait && orientation == ScreenOrientation::Portrait) ||
      (OnPortraitUpsideDown && orientation == ScreenOrientation::PortraitUpsideDown);
  if (isChosen) NotifyNow();
}
