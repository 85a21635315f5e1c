/*
 * Converts the screen's safe area to canvas units and moves, stretches or anchors rectangles by
 * it. SafeArea applies itself when enabled and at each change of the window's size; the
 * SafeAreaAdditive kinds wait for their event or a direct call. Those record the layout at
 * creation and compute from that record, so repeated calls do not add up.
 */
#include "interface/screen/safe_area.h"

#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/system/screen.h"
#include "interface/screen/screen_events.h"

Vec4 UnsafeMargins(const Canvas* canvas) {
  if (!canvas) return Vec4(0);
  const Rect& safe = screen.safeArea;
  const auto width = static_cast<float>(screen.width), height = static_cast<float>(screen.height);
  // A window 1000 wide whose safe area spans 100 to 950, at scale factor 2, gives 50 on the left
  // and 25 on the right.
  return Vec4(safe.x, safe.y, width - safe.Right(), height - safe.Top()) / canvas->ScaleFactor();
}

void SafeArea::OnEnable() {
  ListenWhileEnabled<&SafeArea::Set>(ScreenEvents::OnWindowsSizeChange);
  Set();
}

void SafeArea::Set() {
  const Canvas* canvas = Canvas::Of(*object);
  if (!canvas || !setRectToSafeArea) return;
  const Vec4 margins = UnsafeMargins(canvas);
  setRectToSafeArea->SetOffsetMin({margins.x, margins.y});
  setRectToSafeArea->SetOffsetMax({-margins.z, -margins.w});
}

void SafeAreaAdditive::OnCreate() {
  if (setEvent) ListenForLife<&SafeAreaAdditive::Set>(setEvent->Notify());
  if (rectTransformToSet) original_ = RectTransformValue(*rectTransformToSet);
}

void AddUnsafeAreaMargins::SetNow() {
  const Canvas* canvas = Canvas::Of(*object);
  if (!canvas) {
    return Log::Warning("[AddUnsafeAreaMargins] no parent canvas found on " + object->name +
                        ", skipping.");
  }
  if (!rectTransformToSet) return;
  const Vec4 used = UsedSides(), margins = Margins(*canvas) * used;
  if (offsetPositionInstead) {
    // Opposite sides pull against each other: 30 on the left and 10 on the right move it 20 to the
    // right.
    return rectTransformToSet->SetAnchoredPosition(
        original_.anchoredPosition + Vec2(margins.x - margins.z, margins.y - margins.w));
  }
  // A used side starts from 0, or from its old offset when additive; an unused side has a margin
  // of 0 and keeps its offset. With an old left offset of 10 and a margin of 30, the left offset
  // becomes -30, or -20 when additive.
  const Vec4 kept = additive ? Vec4(1) : 1.f - used;  // of the offsets that it had
  rectTransformToSet->SetOffsetMin(original_.offsetMin * Vec2(kept.x, kept.y) -
                                   Vec2(margins.x, margins.y));
  rectTransformToSet->SetOffsetMax(original_.offsetMax * Vec2(kept.z, kept.w) +
                                   Vec2(margins.z, margins.w));
}

void AddUnsafeRectMaskMargins::OnCreate() {
  SafeAreaAdditive::OnCreate();
  if (rectMask) originalPadding_ = rectMask->Padding();
}

void AddUnsafeRectMaskMargins::SetNow() {
  const Canvas* canvas = Canvas::Of(*object);
  if (!canvas || !rectMask) return;
  const Vec4 kept = additive ? originalPadding_ : Vec4(0);
  rectMask->SetPadding((kept - Margins(*canvas)) * UsedSides());
}

void SetRectToSafeArea::SetNow() {
  if (!rectTransformToSet) return;
  ResetToOriginal();
  const Canvas* canvas = Canvas::Of(*rectTransformToSet->object);
  if (!canvas) return Log::Error("cant find canvas");
  const Rect& safe = screen.safeArea;
  const Vec2 size = canvas->Root().PixelRect().Size();
  // Anchors are fractions: 100 of 2000 pixels is 0.05. Zero size delta and position then lay the
  // edges exactly on them.
  rectTransformToSet->SetAnchorMin(Vec2(safe.x, safe.y) / size);
  rectTransformToSet->SetAnchorMax(Vec2(safe.Right(), safe.Top()) / size);
  rectTransformToSet->SetSizeDelta(Vec2(0));
  rectTransformToSet->SetAnchoredPosition(Vec2(0));
}

void ResetToOriginalRectSettings::OnCreate() {
  if (rect) originalRectValue_ = RectTransformValue(*rect);
}

void ResetToOriginalRectSettings::SetToOriginalvalue() {
  if (!rect) return;
  // A record still at its default counts as not taken, and the present layout becomes the
  // original.
  if (originalRectValue_.IsDefault()) originalRectValue_ = RectTransformValue(*rect);
  originalRectValue_.ApplyTo(*rect);
}

void ResetToOriginalRectSettingsList::SetToOriginalvalue() {
  for (const auto& entry : entries) {
    if (entry) entry->SetToOriginalvalue();
  }
}
