/*
 * Passes the kit's tween classes to the CLASS macro, one line each, with no arguments, result or
 * state of its own.
 */
#include "engine/scene/classes.h"
#include "kit/classes.h"
#include "kit/tweenable_list.h"
#include "kit/tweenables.h"

// The names run in byte order, so TweenCameraRect stands before TweenCameraRectManual.
void AddTweenClasses() {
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
