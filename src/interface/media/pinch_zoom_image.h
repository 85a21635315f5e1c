#pragma once
#include <optional>
#include <vector>

#include "engine/scene/scene_object.h"

// Lets the user zoom and move a picture: with one or two fingers, or with the mouse and its wheel.
// A double tap puts it back, and so does hiding it. Part of it always stays within its parent.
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
  void OnDisable() override;

 private:
  struct Place {
    Vec2 position;  // from its anchor, so that it holds in a window of any size
    Vec3 scale;
  };
  Routine KeepPlace();
  bool IsDisabledAt(Vec2 position) const;
  void StepMouse();
  void StepTouches();
  void MoveTo(Vec2 position);

  std::optional<Place> start_;
  std::vector<int> fingers_;   // of the last frame
  bool tempDisabled_ = false;  // since the present press began
  Vec2 panStartPos_{0}, zoomStartPos_{0}, prevMousePosition_{0};
  float prevTouchDistDiff_ = 0;
  double lastClickTime_ = -1;
  Vec2 clickPlace_{0};
  bool zoomed_ = false, zooming_ = false;
};
