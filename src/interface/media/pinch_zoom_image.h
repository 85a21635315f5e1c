#pragma once
#include <optional>

#include "engine/scene/scene_object.h"

// Lets the user zoom and move a picture: with one or two fingers, or with the mouse and its wheel.
// A double tap puts it back.
class PinchZoomImage : public Component {
 public:
  FIELDS(Component, pinchGo, disableInRect, dontAllowSmallerThenStartSize, allowTwoFingerGestures,
         allowOneFingerGestures, allowMousePan, allowMouseZoom, allowMouseDoubleClickReset)
  OPERATIONS(Component, GetResetStateNow, ResetZoom)
  OwnRef<RectTransform> pinchGo;
  Ref<RectTransform> disableInRect;  // presses that begin there aren't for the picture
  bool dontAllowSmallerThenStartSize = false;
  bool allowTwoFingerGestures = true, allowOneFingerGestures = true;
  bool allowMousePan = true, allowMouseZoom = true, allowMouseDoubleClickReset = true;

  void GetResetStateNow();  // in the next frame, when it is laid out
  void ResetZoom();
  // Positions are screen pixels.
  void PanStart(Vec2 position) { panStartPos_ = position; }
  void PanUpdate(Vec2 position);
  void ZoomStart_Touch(Vec2 position01, Vec2 position02);
  void ZoomStart_Mouse(Vec2 position) { zoomStartPos_ = prevMousePosition_ = position; }
  void ZoomUpdate(float scaleFactor, Vec2 position);
  void OnZoomEnd();

  void OnEnable() override { GetResetStateNow(); }
  void OnLateFrame() override;

 private:
  struct Place {
    Vec3 position, scale;
  };
  Routine KeepPlace();
  bool IsDisabledAt(Vec2 position) const;
  void StepMouse();
  void StepTouches();

  std::optional<Place> start_;
  bool tempDisabled_ = false;  // since the present press began
  Vec2 panStartPos_{0}, zoomStartPos_{0}, prevMousePosition_{0};
  float prevTouchDistDiff_ = 0;
  double lastClickTime_ = -1;
  bool zoomed_ = false, zooming_ = false;
};
