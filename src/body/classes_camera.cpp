#include "body/camera_flight.h"
#include "body/camera_navigation.h"
#include "body/camera_navigation_data.h"
#include "body/camera_setters.h"
#include "body/classes.h"
#include "body/label_cloud.h"
#include "body/model_animations.h"
#include "body/quick_navigation.h"
#include "body/quick_selection.h"
#include "engine/scene/classes.h"

void AddCameraClasses() {
  CLASS(AnimationManager);
  CLASS(AnimationTriggerAnimateable);
  CLASS(AnimatorSpeedAnimateable);
  CLASS(AutoLocate_Manager);
  CLASS(AutoWrapRichText);
  CLASS(CamNavigation);
  CLASS(FocusOnCurrentSelectedSelectionObject_DevOptions);
  CLASS(IfAnimateablesInScene);
  CLASS(IfTagsInScene);
  CLASS(MoveTextureAnimatable);
  CLASS(OnAnimateablesInSceneChanges);
  CLASS(OnTagManagerTagChanges);
  CLASS(PauseAnimateable);
  CLASS(PauseAnimationManagersWithID);
  CLASS(PlayAnimateable);
  CLASS(PlayAnimationManagersWithID);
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
  CLASS(Tag);
  CLASS(TagBehavior);
  CLASS(TagLineBehaviour);
  CLASS(TagLineSimple);
  CLASS(TagManager);
  CLASS(TurnCameraAround);
}
