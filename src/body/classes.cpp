#include "body/classes.h"

#include "body/camera_flight.h"
#include "body/camera_navigation.h"
#include "engine/scene/classes.h"

void AddBodyClasses() {
  CLASS(AutoLocate_Manager);
  CLASS(CamNavigation);
  CLASS(SceneObjectCamNavigationData);
}
