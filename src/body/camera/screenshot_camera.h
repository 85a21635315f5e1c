#pragma once
#include "body/camera/navigation.h"

// Takes pictures of the body for saved views and quiz results. It sees what the user's camera would
// see if no panel or menu took a part of the window, and draws only when it is asked to. Its object
// stands below the pivot.
class ScreenshotCamera : public Camera {
 public:
  static constexpr int order = CamNavigation::order + 1;
  FIELDS(Camera, navigation)
  Ref<CamNavigation> navigation;

  void OnEnable() override {}
  void OnDisable() override {}
  void OnLateFrame() override;
};
