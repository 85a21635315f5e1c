#include "body/classes.h"

#include "body/camera_flight.h"
#include "body/camera_navigation.h"
#include "body/camera_setters.h"
#include "body/quick_navigation.h"
#include "body/quick_selection.h"
#include "engine/scene/classes.h"

void AddBodyClasses() {
  CLASS(AutoLocate_Manager);
  CLASS(CamNavigation);
  CLASS(FocusOnCurrentSelectedSelectionObject_DevOptions);
  CLASS(QuickNavigationBodypartItem);
  CLASS(QuickNavigationItemSelectionCategory);
  CLASS(QuickNavigationItemSelectionObject);
  CLASS(QuickNavigationManager);
  CLASS(QuickSelectionCategoryManager);
  CLASS(QuickSelectionNavigationManager);
  CLASS(RotateCamara_DevOptions);
  CLASS(SceneObjectCamNavigationData);
  CLASS(SelectNextPreviousSelectionObject);
  CLASS(SetCameraRenderLayer);
  CLASS(SetQuickNavigationLocateMode);
  CLASS(SetToCamNavData);
  CLASS(TurnCameraAround);
}
