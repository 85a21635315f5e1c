#pragma once
#include <vector>

#include "engine/ui/canvas.h"
#include "kit/core/event_kit.h"
#include "utilities/scene/transform_values.h"

// Keep rectangles clear of what the device covers at the window's edges, or stretch them below it.

// How far that reaches into a canvas, in its units: left, bottom, right, top. Nothing without a
// canvas.
Vec4 UnsafeMargins(const Canvas* canvas);

// Insets a rectangle that fills its canvas.
class SafeArea : public Component {
 public:
  FIELDS(Component, setRectToSafeArea)
  OPERATIONS(Component, Set)
  OwnRef<RectTransform> setRectToSafeArea;
  virtual void Set();
  void OnEnable() override;
  void OnStart() override { Set(); }  // the canvas knows its scale by now
};

// Base of those that act when their event fires.
class SafeAreaAdditive : public Component {
 public:
  FIELDS(Component, setEvent, rectTransformToSet)
  OPERATIONS(Component, Set, ResetToOriginal)
  Ref<MonoEvent> setEvent;
  OwnRef<RectTransform> rectTransformToSet;

  void Set() { SetNow(); }
  virtual void SetNow() = 0;
  void ResetToOriginal() {  // as it was created
    if (rectTransformToSet) original_.ApplyTo(*rectTransformToSet);
  }
  void OnCreate() override;

 protected:
  RectTransformValue original_;
};

// Which sides follow the margins, and by how much more.
class UnsafeMarginAdapter : public SafeAreaAdditive {
 public:
  FIELDS(SafeAreaAdditive, useLeftMargin, useRightMargin, useTopMargin, useBottomMargin, additive,
         addLeft, addRight, addTop, addBottom)
  bool useLeftMargin = false, useRightMargin = false, useTopMargin = false, useBottomMargin = false;
  bool additive = false;  // on top of what the element was created with
  float addLeft = 0, addRight = 0, addTop = 0, addBottom = 0;

 protected:
  Vec4 UsedSides() const { return {useLeftMargin, useBottomMargin, useRightMargin, useTopMargin}; }
  Vec4 Margins(const Canvas& canvas) const {
    return UnsafeMargins(&canvas) + Vec4(addLeft, addBottom, addRight, addTop);
  }
};

// Stretches a rectangle out below the margins, or moves it away from them.
class AddUnsafeAreaMargins : public UnsafeMarginAdapter {
 public:
  FIELDS(UnsafeMarginAdapter, offsetPositionInstead)
  bool offsetPositionInstead = false;
  void SetNow() override;
};

// Widens a mask by the margins.
class AddUnsafeRectMaskMargins : public UnsafeMarginAdapter {
 public:
  FIELDS(UnsafeMarginAdapter, rectMask)
  OwnRef<RectMask> rectMask;
  void SetNow() override;
  void OnCreate() override;

 private:
  Vec4 originalPadding_{0};
};

// Anchors a rectangle to the safe part of its canvas.
class SetRectToSafeArea : public SafeAreaAdditive {
 public:
  void SetNow() override;
};

class ResetToOriginalRectSettings : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, rect)
  OwnRef<RectTransform> rect;
  void SetToOriginalvalue();
  void OnEventTriggered() override { SetToOriginalvalue(); }
  void OnCreate() override;

 private:
  RectTransformValue originalRectValue_;
};
class ResetToOriginalRectSettingsList : public MonoEventListener {
 public:
  void VisitFields(FieldVisitor& visit) override {
    MonoEventListener::VisitFields(visit);
    visit("ResetToOriginalRectSettings", entries);
  }
  std::vector<Ref<ResetToOriginalRectSettings>> entries;
  void SetToOriginalvalue();
  void OnEventTriggered() override { SetToOriginalvalue(); }
};
