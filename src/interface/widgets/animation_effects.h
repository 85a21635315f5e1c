#pragma once
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "kit/events/quillary_button.h"
#include "kit/values/value_assets.h"
#include "utilities/scene/transform_values.h"

// Small moves that decorate, or answer the user's hand. A new one ends its component's former ones.

// How one element drifts down the screen and sways.
class FallingUIElementData : public Component {
 public:
  FIELDS(Component, speed, randomizeSpeed, minSpeed, maxSpeed, rotationRange)
  float speed = 100;  // units per second
  bool randomizeSpeed = false;
  float minSpeed = 50, maxSpeed = 150;
  float rotationRange = 30;  // degrees to either side

  void Fall(float screenHeight) const;  // for one frame; from the lower edge it goes to the upper
  void OnCreate() override;

 private:
  float timeOffset_ = 0, rotationSpeed_ = 1, currentSpeed_ = 0;
};

class FallingUIElementManager : public Component {
 public:
  FIELDS(Component, elements)
  std::vector<Ref<FallingUIElementData>> elements;

  void OnCreate() override;
  void OnFrame() override;

 private:
  float screenHeight_ = 0;
};

// A frame that grows and fades in around a field while that has the keyboard.
class InputfieldAnimations : public Component {
 public:
  FIELDS(Component, image, inputfield, animationCurve, speed)
  Ref<Image> image;
  Ref<InputField> inputfield;  // nothing: that of its object
  AnimationCurveValue animationCurve;
  FloatValue speed{1};

  void SelectedInputfield() { Animate(true); }
  void DeSelectedInputfield() { Animate(false); }
  void OnCreate() override;
  void OnEnable() override;

 private:
  void Animate(bool in);

  RectTransformValue inOutValue_, targetValue_;
};

// While the mouse is over it: another scale, colour or rectangle, or an image that fades in.
class OnHoverAnimation : public Component, public virtual IHoverHandler {
 public:
  FIELDS(Component, transformToUse, hoverAnimationCurve, hoverSpeed, useOnHoverSize, onHoverSize,
         useOnHoverColor, onHoverColor, hoverColorImage, useAlpha, originalAlpha, alphaImage,
         useRect, hoverRect, hoverRectTarget, defaultRectTarget)
  OwnRef<Transform> transformToUse;
  AnimationCurveValue hoverAnimationCurve;
  FloatValue hoverSpeed{1};

  bool useOnHoverSize = true;
  Vec2 onHoverSize{1.2f};

  bool useOnHoverColor = false;
  ColorValue onHoverColor;
  Ref<Image> hoverColorImage;

  bool useAlpha = false;
  float originalAlpha = 0;  // 0: what the image has at the first hover
  Ref<Image> alphaImage;

  bool useRect = false;
  Ref<RectTransform> hoverRect, hoverRectTarget;
  bool defaultRectTarget = false;  // the target is the rectangle itself, a little drawn in

  void OnPointerEnter(const PointerEvent&) override { Hover(true); }
  void OnPointerExit(const PointerEvent&) override { Hover(false); }
  void OnCreate() override;
  void OnEnable() override;

 private:
  void Hover(bool in);
  void MoveColor(bool in);
  void MoveAlpha(bool in);

  Vec2 originalSize_{1};
  ColorValue originalColor_;
  RectTransformValue originalRectValue_, targetRectValue_;
  bool pointerHovering_ = false;
};

// Moves the texture of the image on its object, for ever.
class ScrollImageTexture : public Component {
 public:
  FIELDS(Component, scrollSpeed)
  Vec2 scrollSpeed{0};  // textures per second
  void OnFrame() override;

 private:
  Vec2 uvOffset_{0};
};

// A control that is used shrinks, swings beyond its size and comes to rest.
class ButtonPressedAnimation : public Component {
 public:
  FIELDS(Component, transformToUse, quillaryButton, toggle, button, usePressedSize,
         pressedAnimationCurve, pressedSpeed, OnPressSize, animateOnlyIfToggleON)
  OPERATIONS(Component, ClickAnimation)
  OwnRef<Transform> transformToUse;
  Ref<QuillaryButton> quillaryButton;  // for these three, nothing means that of its object
  Ref<Toggle> toggle;
  Ref<Button> button;
  bool usePressedSize = true;
  AnimationCurveValue pressedAnimationCurve;
  FloatValue pressedSpeed{1};
  Vec2 OnPressSize{0.8f};
  bool animateOnlyIfToggleON = true;

  bool IsTweening() const { return run_ && !run_->IsDone(); }
  void ClickAnimation();
  void ToggleChange(bool on);
  void OnCreate() override;
  void OnEnable() override { transformToUse->SetLocalScale({originalSize_, 1}); }

 private:
  Routine PressButton();
  RoutineRun ScaleTo(Vec2 size, float haste);

  Vec2 originalSize_{1};
  RoutineRun run_;
};

// One scale under the mouse, and another one while it is pressed.
class HoverScale : public Component, public virtual IHoverHandler, public virtual IPressHandler {
 public:
  FIELDS(Component, rectTransform, normalScale, hoverScale, pressedScale)
  OwnRef<RectTransform> rectTransform;
  Vec3 normalScale{1}, hoverScale{1}, pressedScale{0.9f, 0.9f, 1};

  void OnPointerEnter(const PointerEvent&) override { Hover(true); }
  void OnPointerExit(const PointerEvent&) override { Hover(false); }
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnDisable() override;

 private:
  void Hover(bool in);
  Routine ScaleTo(Vec3 target, float seconds);

  bool pointerDown_ = false, pointerHovering_ = false;
};
