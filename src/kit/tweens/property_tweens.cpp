/*
 * Converts between screen, canvas and rectangle measures for the property tweens, and writes those
 * values of which a part can be left alone. SetValue runs at the steps, the scrubs and the end of
 * a move.
 */
#include "kit/tweens/property_tweens.h"

#include "engine/core/log.h"
#include "engine/system/screen.h"
#include "utilities/text/formats.h"

void TweenCanvasGroupAlpha::OnEnable() {
  TweenableBase::OnEnable();
  ListenWhileEnabled<&TweenCanvasGroupAlpha::Show>(OnTweenInStart);
  ListenWhileEnabled<&TweenCanvasGroupAlpha::Hide>(OnTweenOutEnd);
}

Rect GetNormalizedRect(const RectTransform& rectTransToUse) {
  const auto corners = rectTransToUse.WorldCorners();
  const Vec2 size(screen.width, screen.height);
  // On a screen of 1920 by 1080, corners at (480, 270) and (1440, 810) give the position (0.25,
  // 0.25) and the size (0.5, 0.5).
  const Vec2 low = Vec2(corners[0]) / size, high = Vec2(corners[2]) / size;
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void TweenInOutRectTransformPosition::SetValue(const Vec3& value) {
  const Vec2 kept = ignoreStartvalue ? rectTransform->AnchoredPosition() : startingValue_;
  // With an origin of (100, 50), a value of (30, -200) goes to (130, -150), or to (100, -150) if x
  // is ignored.
  Vec2 position = Vec2(value) + Origin();
  if (ignoreX) {
    position.x = kept.x;
  } else if (ignoreY) {
    position.y = kept.y;
  }
  rectTransform->SetAnchoredPosition(position);
}

RectTransformValue TweenInOutRectTransformScreenPercentage::Moved(Vec2 percentage,
                                                                  const char* name) const {
  const Canvas* canvas = Canvas::Of(*object);
  // Pixels are divided by the canvas scale to get canvas units: 100 percent of 1920 pixels at
  // scale 2 is an offset of 960.
  const Vec2 size = Vec2(screen.width, screen.height) / (canvas ? canvas->ScaleFactor() : 1);
  const Vec2 offset = percentage / 100.f * size;
  Log::Info(Format("relativeOffset {0}: ({1}, {2})", {name, offset.x, offset.y}));
  RectTransformValue value = targetValue_;
  value.anchoredPosition += offset;
  return value;
}

void TweenInOutTransformReferenced::SetValue(const TransformValue& value) {
  if (position) transformToTween->SetLocalPosition(value.position);
  if (scale) transformToTween->SetLocalScale(value.scale);
  if (rotation) transformToTween->SetRotation(value.rotation);
}
