#include "body/classes.h"

#include "body/camera/flight.h"
#include "body/camera/navigation.h"
#include "body/camera/screenshot_camera.h"
#include "body/camera/view.h"
#include "engine/scene/classes.h"

void AddBodyCameraClasses() {
  CLASS(AutoLocate_Manager);
  CLASS(CamNavigation);
  CLASS(SceneObjectCamNavigationData);
  CLASS(ScreenshotCamera);
}
