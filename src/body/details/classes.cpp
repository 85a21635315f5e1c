#include "body/classes.h"

#include "body/details/label_cloud.h"
#include "body/details/model_animations.h"
#include "engine/scene/classes.h"

void AddBodyDetailsClasses() {
  CLASS(AnimationManager);
  CLASS(AnimationTriggerAnimateable);
  CLASS(AnimatorSpeedAnimateable);
  CLASS(AutoWrapRichText);
  CLASS(IfAnimateablesInScene);
  CLASS(IfTagsInScene);
  CLASS(MoveTextureAnimatable);
  CLASS(OnAnimateablesInSceneChanges);
  CLASS(OnTagManagerTagChanges);
  CLASS(PauseAnimateable);
  CLASS(PauseAnimationManagersWithID);
  CLASS(PlayAnimateable);
  CLASS(PlayAnimationManagersWithID);
  CLASS(Tag);
  CLASS(TagBehavior);
  CLASS(TagLineBehaviour);
  CLASS(TagLineSimple);
  CLASS(TagManager);
}
