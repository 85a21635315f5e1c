#include "body/classes.h"

#include "body/details/label_cloud.h"
#include "body/details/label_columns.h"
#include "body/details/model_animations.h"
#include "body/details/model_gallery.h"
#include "engine/scene/classes.h"

void AddBodyDetailsClasses() {
  CLASS(AnimationManager);
  CLASS(AnimationTriggerAnimateable);
  CLASS(AnimatorSpeedAnimateable);
  CLASS(AssetBundleFielsPointerListResultHandler);
  CLASS(AssetDownloadButtonSetup);
  CLASS(AssetDownloadSetup);
  CLASS(AssetDownloadTest);
  CLASS(AutoWrapRichText);
  CLASS(IfAnimateablesInScene);
  CLASS(IfTagsInScene);
  CLASS(LabelColumns);
  CLASS(MoveTextureAnimatable);
  CLASS(OnAnimateablesInSceneChanges);
  CLASS(OnTagManagerTagChanges);
  CLASS(PauseAnimateable);
  CLASS(PauseAnimationManagersWithID);
  CLASS(PlayAnimateable);
  CLASS(PlayAnimationManagersWithID);
  CLASS(PointTag);
  CLASS(StepableModelGallery);
  CLASS(Tag);
  CLASS(TagBehavior);
  CLASS(TagLineBehaviour);
  CLASS(TagLineSimple);
  CLASS(TagManager);
}
