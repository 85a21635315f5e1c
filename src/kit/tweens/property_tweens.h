/*
 * Binds the moves of Tweenable to real properties of labels, images, canvas groups, materials,
 * cameras and transforms. The classes in the middle supply either the three ends or the property,
 * and those derived from them fill in the rest. A move takes its start from GetInFrom, GetTarget
 * or GetCurrent, passes the steps to SetValue, and at its end reads the destination once more and
 * sets it. Since the ends are read at use, a change of the scene data counts from the next reading
 * on.
 */
#pragma once
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "kit/tweens/tweenable.h"

// The tweenables of scene data: where the three ends come from, and which property they move.

class ColorEnds : public TweenableColor {
 public:
  // The parent named here is TweenableBase, as the template between them declares no fields of its
  // own.
  FIELDS(TweenableBase, tweenInFromColor, tweenOutToColor, targetColor)
  ColorValue tweenInFromColor, tweenOutToColor, targetColor;

 protected:
  Color GetInFrom() override { return tweenInFromColor; }
  Color GetOutTo() override { return tweenOutToColor; }
  Color GetTarget() override { return targetColor; }
};
// The label is used without a check, so it has to be there before the first move, scrub or snap.
// The same holds for the image in the classes below.
class RichTextTweenableColor : public ColorEnds {
 public:
  FIELDS(ColorEnds, label)
  OwnRef<Label> label;

 protected:
  Color GetCurrent() override { return label->GetColor(); }
  void SetValue(const Color& value) override { label->SetColor(value); }
};
class TweenImageColor : public ColorEnds {
 public:
  FIELDS(ColorEnds, image)
  OwnRef<Image> image;

 protected:
  Color GetCurrent() override { return image->GetColor(); }
  void SetValue(const Color& value) override { image->SetColor(value); }
};

class FloatEnds : public TweenableFloat {
 public:
  // The defaults make a plain fade: in from 0 to 1, and out from 1 to 0. A scrub runs between
  // outTo and target, so with an outTo of 0.2 and a target of 1, position 0.5 gives 0.6.
  FIELDS(TweenableBase, infrom, outTo, target)
  float infrom = 0, outTo = 0, target = 1;

 protected:
  float GetInFrom() override { return infrom; }
  float GetOutTo() override { return outTo; }
  float GetTarget() override { return target; }
};
// Works without a canvas group, too: the alpha then reads as 0, values go nowhere, and the moves
// and their events still run.
class TweenCanvasGroupAlpha : public FloatEnds {
 public:
  FIELDS(FloatEnds, canvasGroup, showCanvasGroupOnTweenInStart, hideCanvasGroupOnTweenOutEnd)
  OwnRef<CanvasGroup> canvasGroup;
  bool showCanvasGroupOnTweenInStart = true, hideCanvasGroupOnTweenOutEnd = true;
  void OnEnable() override;

 protected:
  float GetCurrent() override { return canvasGroup ? canvasGroup->Alpha() : 0; }
  void SetValue(const float& value) override {
    if (canvasGroup) canvasGroup->SetAlpha(value);
  }

 private:
  // Called from the start event, before the routine sets its first alpha, so the group is already
  // active when it begins to fade in.
  void Show() {
    if (showCanvasGroupOnTweenInStart && canvasGroup) canvasGroup->object->SetActive(true);
  }
  // By the time the end event comes, the alpha has been set to outTo, so the group is not cut off
  // halfway through its fade. A snap out that changes something raises the same event and hides
  // the group as well.
  void Hide() {
    if (hideCanvasGroupOnTweenOutEnd && canvasGroup) canvasGroup->object->SetActive(false);
  }
};
class TweenImageAlpha : public FloatEnds {
 public:
  FIELDS(FloatEnds, image)
  OwnRef<Image> image;

 protected:
  float GetCurrent() override { return image->GetColor().Get().a; }
  void SetValue(const float& value) override {
    // The colour is read anew at each step and only its alpha replaced, so red, green and blue can
    // be changed by others during the move.
    image->SetColor(image->GetColor().Get().WithAlpha(value));
  }
};
class TweenImageFillAmount : public FloatEnds {
 public:
  FIELDS(FloatEnds, image)
  OwnRef<Image> image;

 protected:
  float GetCurrent() override { return image->FillAmount(); }
  void SetValue(const float& value) override { image->SetFillAmount(value); }
};

class TweenInOutBlurMaterial : public FloatEnds {
 public:
  FIELDS(FloatEnds, UIBlurMaterial)
  Ref<Material> UIBlurMaterial;

 protected:
  // The ends are values of the material's _Radius, so the defaults of FloatEnds move it between 0
  // and 1.
  float GetCurrent() override { return UIBlurMaterial->GetNumber("_Radius"); }
  void SetValue(const float& value) override { UIBlurMaterial->SetNumber("_Radius", value); }
};

// The part of the screen that a rectangle covers, from 0 to 1.
Rect GetNormalizedRect(const RectTransform& rectTransToUse);

class CameraRectTween : public TweenableRect {
 public:
  FIELDS(TweenableBase, camera)
  OwnRef<Camera> camera;

 protected:
  Rect GetCurrent() override { return camera->viewport; }
  void SetValue(const Rect& value) override { camera->viewport = value; }
};
class TweenCameraRect : public CameraRectTween {
 public:
  FIELDS(CameraRectTween, target, inFrom, outTo)
  Ref<RectTransform> target, inFrom, outTo;

 protected:
  // The rectangles are measured at each use. If the target is laid out anew during a move, the
  // steps still head for its old place, and the end value then puts the camera on the new one.
  Rect GetInFrom() override { return GetNormalizedRect(*inFrom); }
  Rect GetOutTo() override { return GetNormalizedRect(*outTo); }
  Rect GetTarget() override { return GetNormalizedRect(*target); }
};
class TweenCameraRectManual : public CameraRectTween {
 public:
  // These are viewport parts already and are used without conversion: a position of (0, 0) with a
  // size of (1, 1) fills the screen.
  FIELDS(CameraRectTween, target, inFrom, outTo)
  Rect target, inFrom, outTo;

 protected:
  Rect GetInFrom() override { return inFrom; }
  Rect GetOutTo() override { return outTo; }
  Rect GetTarget() override { return target; }
};

class VectorEnds : public TweenableVector3 {
 public:
  FIELDS(TweenableBase, rectTransform, target, inFrom, outTo)
  OwnRef<RectTransform> rectTransform;
  // For vectors, position 0 of a scrub or snap is inFrom, not outTo as for the other types. With
  // an inFrom of (0, -200, 0) and an outTo of (0, 300, 0), a snap out lands at -200, while a move
  // out ends at 300.
  Vec3 target{0}, inFrom{0}, outTo{0};

 protected:
  Vec3 GetInFrom() override { return inFrom; }
  Vec3 GetOutTo() override { return outTo; }
  Vec3 GetTarget() override { return target; }
};
// Its ends are measured from where the rectangle stood when it was created, unless that is ignored.
class TweenInOutRectTransformPosition : public VectorEnds {
 public:
  FIELDS(VectorEnds, ignoreX, ignoreY, ignoreStartvalue)
  bool ignoreX = false, ignoreY = false;  // that axis stays as it is
  // When set, the ends are anchored positions as they stand, and ignored axes keep their present
  // value instead of the one from creation.
  bool ignoreStartvalue = false;
  // Taken once, before a move can shift the rectangle. Taken later, it would include the offset of
  // a move and push the ends further away.
  void OnCreate() override { startingValue_ = rectTransform->AnchoredPosition(); }

 protected:
  // The inverse of SetValue, which adds the origin again. From an origin of (100, 50), a rectangle
  // at (100, -150) reads as (0, -200, 0), and setting that value leaves it where it is.
  Vec3 GetCurrent() override { return Vec3(rectTransform->AnchoredPosition() - Origin(), 0); }
  void SetValue(const Vec3& value) override;

 private:
  Vec2 Origin() const { return ignoreStartvalue ? Vec2(0) : startingValue_; }
  Vec2 startingValue_{0};
};
// The ends are angles as they stand; the rotation at creation is not added to them.
class TweenInOutRectTransformRotation : public VectorEnds {
 protected:
  Vec3 GetCurrent() override { return rectTransform->Angles(); }
  void SetValue(const Vec3& value) override { rectTransform->SetAngles(value); }
};
// The inherited target of 0 would shrink the rectangle to nothing at the end of a move in, so it
// has to be set, to 1 for the natural size.
class TweenInOutRectTransformScale : public VectorEnds {
 protected:
  Vec3 GetCurrent() override { return rectTransform->LocalScale(); }
  void SetValue(const Vec3& value) override { rectTransform->SetLocalScale(value); }
};

class TweenInOutRectTransformReferenced : public TweenableRectTransform {
 public:
  FIELDS(TweenableRectTransform, InFrom, OutTo, target)
  Ref<RectTransform> InFrom, OutTo;
  // Gives the shown layout; what moves is rectTransformToTween of the base.
  OwnRef<RectTransform> target;

 protected:
  RectTransformValue GetInFrom() override { return RectTransformValue(*InFrom); }
  RectTransformValue GetOutTo() override { return RectTransformValue(*OutTo); }
  RectTransformValue GetTarget() override { return RectTransformValue(*target); }
};
// Comes from a place that lies some screens away, and leaves to one.
class TweenInOutRectTransformScreenPercentage : public TweenableRectTransform {
 public:
  FIELDS(TweenableRectTransform, target, screenPercentageToTweenFrom, screenPercentageToTweenTo)
  OwnRef<RectTransform> target;  // as it is laid out when this is created
  // 100 is one whole screen, so (-100, 0) comes from, or leaves to, one screen width to the left.
  Vec2 screenPercentageToTweenFrom{0}, screenPercentageToTweenTo{0};
  // A copy is kept because the rectangle itself may be what moves. Read live, the target would
  // shift along with it, and the offsets in Moved would add up. Moves depend on this having run.
  void OnCreate() override { targetValue_ = RectTransformValue(*target); }

 protected:
  RectTransformValue GetInFrom() override { return Moved(screenPercentageToTweenFrom, "infrom"); }
  RectTransformValue GetOutTo() override { return Moved(screenPercentageToTweenTo, "out"); }
  RectTransformValue GetTarget() override { return targetValue_; }

 private:
  RectTransformValue Moved(Vec2 percentage, const char* name) const;
  RectTransformValue targetValue_;
};

class TweenInOutTransformReferenced : public TweenableTransform {
 public:
  FIELDS(TweenableTransform, InFrom, OutTo, target, position, scale, rotation)
  Ref<Transform> InFrom, OutTo, target;
  // A part that is switched off is still read with the ends, but not written, so other code can
  // drive it during the move.
  bool position = true, scale = true, rotation = true;  // what is moved

 protected:
  TransformValue GetInFrom() override { return TransformValue(*InFrom); }
  TransformValue GetOutTo() override { return TransformValue(*OutTo); }
  TransformValue GetTarget() override { return TransformValue(*target); }
  TransformValue GetCurrent() override { return TransformValue(*transformToTween); }
  void SetValue(const TransformValue& value) override;
};
