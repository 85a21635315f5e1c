/*
 * Makes the tweenable classes known for use in scene data. A new tweenable has to be added here as
 * well: under CLASS, or under OFFERED as long as no shipped scene uses it.
 */
#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/tweens/property_tweens.h"
#include "kit/tweens/tweenable_list.h"

void AddKitTweensClasses() {
  CLASS(ReverseTweenable);
  CLASS(TweenCanvasGroupAlpha);
  CLASS(TweenInOutRectTransformPosition);
  CLASS(TweenTweenableList);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(RichTextTweenableColor);
  OFFERED(TweenCameraRect);
  OFFERED(TweenCameraRectManual);
  OFFERED(TweenImageAlpha);
  OFFERED(TweenImageColor);
  OFFERED(TweenImageFillAmount);
  OFFERED(TweenInOutBlurMaterial);
  OFFERED(TweenInOutRectTransformReferenced);
  OFFERED(TweenInOutRectTransformRotation);
  OFFERED(TweenInOutRectTransformScale);
  OFFERED(TweenInOutRectTransformScreenPercentage);
  OFFERED(TweenInOutTransformReferenced);
}
