#include "body/classes.h"

#include "body/details/label_cloud.h"
#include "body/details/label_columns.h"
#include "body/details/model_animations.h"
#include "body/details/model_gallery.h"
#include "engine/scene/classes.h"

void AddBodyDetailsClasses() {
  CLASS(AnimationManager);
  CLASS(AssetBundleFielsPointerListResultHandler);
  CLASS(AssetDownloadButtonSetup);
  CLASS(AssetDownloadSetup);
  CLASS(LabelColumns);
  CLASS(MoveTextureAnimatable);
  CLASS(PointTag);
  CLASS(StepableModelGallery);
  CLASS(Tag);
  CLASS(TagBehavior);
  CLASS(TagLineBehaviour);
  CLASS(TagLineSimple);
  CLASS(TagManager);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(AnimationTriggerAnimateable);
  OFFERED(AnimatorSpeedAnimateable);
  OFFERED(AssetDownloadTest);
  OFFERED(AutoWrapRichText);
  OFFERED(IfAnimateablesInScene);
  OFFERED(IfTagsInScene);
  OFFERED(OnAnimateablesInSceneChanges);
  OFFERED(OnTagManagerTagChanges);
  OFFERED(PauseAnimateable);
  OFFERED(PauseAnimationManagersWithID);
  OFFERED(PlayAnimateable);
  OFFERED(PlayAnimationManagersWithID);
}
