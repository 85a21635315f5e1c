#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/tweens/property_tweens.h"
#include "kit/tweens/tweenable_list.h"

void AddKitTweensClasses() {
  CLASS(ReverseTweenable);
  CLASS(RichTextTweenableColor);
  CLASS(TweenCameraRect);
  CLASS(TweenCameraRectManual);
  CLASS(TweenCanvasGroupAlpha);
  CLASS(TweenImageAlpha);
  CLASS(TweenImageColor);
  CLASS(TweenImageFillAmount);
  CLASS(TweenInOutBlurMaterial);
  CLASS(TweenInOutRectTransformPosition);
  CLASS(TweenInOutRectTransformReferenced);
  CLASS(TweenInOutRectTransformRotation);
  CLASS(TweenInOutRectTransformScale);
  CLASS(TweenInOutRectTransformScreenPercentage);
  CLASS(TweenInOutTransformReferenced);
  CLASS(TweenTweenableList);
}
