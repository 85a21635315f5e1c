/*
 * Animates interface elements: falling decorations, frames around input fields, reactions to hover
 * and press, and scrolling textures. The reactions share one pattern: OnCreate stores the resting
 * look, an event stops the component's running routines, and new tweens lead to the target or back
 * to rest. The small helpers at the top build those tweens and write each step to the element.
 * Falling elements and textures are moved frame by frame from game time instead. Resting values
 * must be read before the first animation, or a half-finished look would become the norm.
 */
#include "interface/widgets/animation_effects.h"

#include <cmath>
#include <numbers>

#include "engine/core/log.h"
#include "engine/core/redraw.h"
#include "engine/render/material.h"
#include "engine/system/input.h"
#include "engine/system/screen.h"
#include "kit/tweens/tweeners.h"
#include "utilities/data/random.h"
#include "utilities/text/formats.h"

namespace {

constexpr float driftSpeed = 10;    // sideways, in units per second
constexpr float overshoot = 0.33f;  // of the way that a pressed control shrinks
constexpr float hoverSeconds = 0.1f;

// Sets the offsets instead of adding to them, so the result lies 6 units inside the anchors on
// each side, whatever the offsets were before.
RectTransformValue DrawnIn(RectTransformValue value) {
  value.offsetMin = Vec2(6);
  value.offsetMax = Vec2(-6);
  return value;
}

// Starts from the scale of the moment, so a move that interrupts another goes on without a jump.
Routine Scale(Ref<Transform> node, Vec2 size, float speed, const AnimationCurveValue& curve) {
  return Vector3Tweener::Tween(node->LocalScale(), {size, 0}, speed, curve.Value(),
                               [node](Vec3 scale) { node->SetLocalScale(scale); });
}

Routine Reshape(Ref<RectTransform> rect, const RectTransformValue& from,
                const RectTransformValue& to, float speed, const AnimationCurveValue& curve) {
  return RectTransformTweener::Tween(from, to, speed, curve.Value(),
                                     [rect](const auto& value) { value.ApplyTo(*rect); });
}

// An image that has faded out is hidden.
Routine Fade(Ref<Image> image, float from, float to, float speed,
             const AnimationCurveValue& curve) {
  return FloatTweener::Tween(from, to, speed, curve.Value(), [image, to](float alpha) {
    image->SetColor(image->GetColor().Get().WithAlpha(alpha));
    // Both tests are needed: a fade in also passes through alpha 0 and must not hide its image.
    if (to == 0 && alpha == 0) image->object->SetActive(false);
  });
}

}  // namespace

void FallingUIElementData::OnCreate() {
  // A random phase within one full wave, and a pace of its own below, keep the elements from
  // swaying in step.
  timeOffset_ = Random::Between(0, 2 * std::numbers::pi_v<float>);
  rotationSpeed_ = Random::Between(0.5f, 1.2f);
  currentSpeed_ = randomizeSpeed ? Random::Between(minSpeed, maxSpeed) : speed;
}

// One sine between -1 and 1 drives both tilt and drift. At 0.5, with a range of 30, the element
// leans 15 degrees and slides 5 units per second towards negative x, while it sinks at its own
// speed.
void FallingUIElementData::Fall(float screenHeight) const {
  RectTransform& rect = *object->GetRect();
  const auto sway = static_cast<float>(std::sin(now.game * rotationSpeed_ + timeOffset_));
  rect.SetAngles({0, 0, rotationRange * sway});
  Vec2 place = rect.AnchoredPosition() - now.gameDelta * Vec2(sway * driftSpeed, currentSpeed_);
  // Heights count from the middle: on a screen 1000 high, an element that falls below -500 goes on
  // from 500 and keeps its x.
  if (place.y < -screenHeight / 2) place.y = screenHeight / 2;
  rect.SetAnchoredPosition(place);
}

void FallingUIElementManager::OnCreate() { screenHeight_ = static_cast<float>(screen.height); }

void FallingUIElementManager::OnFrame() {
  for (const auto& element : elements) {
    if (element) element->Fall(screenHeight_);
  }
}

void InputfieldAnimations::OnCreate() {
  if (!image) return;
  image->object->SetActive(false);
  // The rectangle from the scene is the full frame; the drawn-in one, where the frame starts and
  // ends, is derived from it.
  targetValue_ = RectTransformValue(image->GetRect());
  inOutValue_ = DrawnIn(targetValue_);
}

void InputfieldAnimations::OnEnable() {
  if (!inputfield) inputfield = object->Get<InputField>();
  if (!inputfield) return;
  ListenWhileEnabled<&InputfieldAnimations::SelectedInputfield>(inputfield->OnSelected);
  ListenWhileEnabled<&InputfieldAnimations::DeSelectedInputfield>(inputfield->OnDeselected);
  // Being disabled can cut a fade short and leave the frame visible, so it is hidden here unless
  // the field has the focus.
  if (image && !inputfield->HasFocus()) image->object->SetActive(false);
}

void InputfieldAnimations::Animate(bool in) {
  if (!image) return;
  if (in) image->object->SetActive(true);
  // Stops a fade out that is still running, which would otherwise hide the frame again at its end.
  StopAllRoutines();
  StartRoutine(Reshape(&image->GetRect(), in ? inOutValue_ : targetValue_,
                       in ? targetValue_ : inOutValue_, speed.Value(), animationCurve));
  StartRoutine(Fade(image, in ? 0 : 1, in ? 1 : 0, speed.Value(), animationCurve));
}

void OnHoverAnimation::OnCreate() {
  if (hoverColorImage) originalColor_ = hoverColorImage->GetColor();
  if (transformToUse) originalSize_ = Vec2(transformToUse->LocalScale());
  if (hoverRectTarget) targetRectValue_ = RectTransformValue(*hoverRectTarget);
  if (!hoverRect) return;
  originalRectValue_ = RectTransformValue(*hoverRect);
  // Set last, so with both kinds of target given, the drawn-in rectangle replaces that of
  // hoverRectTarget.
  if (defaultRectTarget) targetRectValue_ = DrawnIn(originalRectValue_);
}

void OnHoverAnimation::OnEnable() {
  pointerHovering_ = false;  // nobody tells a hidden element that the mouse has left
  if (useOnHoverSize && transformToUse) transformToUse->SetLocalScale({originalSize_, 1});
  if (alphaImage) alphaImage->object->SetActive(false);
}

void OnHoverAnimation::Hover(bool in) {
  // Touches are left out, as a finger does not hover, and a repeated enter or exit does not
  // restart the tweens.
  if (!transformToUse || !input.touches.empty() || pointerHovering_ == in) return;
  pointerHovering_ = in;
  StopAllRoutines();
  if (useOnHoverSize) {
    StartRoutine(Scale(transformToUse, in ? onHoverSize : originalSize_, hoverSpeed.Value(),
                       hoverAnimationCurve));
  }
  if (useOnHoverColor) MoveColor(in);
  if (useAlpha) MoveAlpha(in);
  if (useRect) {
    StartRoutine(Reshape(hoverRect, RectTransformValue(*hoverRect),
                         in ? targetRectValue_ : originalRectValue_, hoverSpeed.Value(),
                         hoverAnimationCurve));
  }
}

void OnHoverAnimation::MoveColor(bool in) {
  // The image may have been hidden by an earlier way back, so it is shown before its colour moves.
  if (in) hoverColorImage->object->SetActive(true);
  const auto show = [this, in](const Color& color) {
    hoverColorImage->SetColor(color);
    // Hidden only on the way back and only if the resting colour is fully transparent; any other
    // resting colour stays visible.
    if (!in && color.a == 0) hoverColorImage->object->SetActive(false);
  };
  StartRoutine(ColorTweener::Tween(hoverColorImage->GetColor(), in ? onHoverColor : originalColor_,
                                   hoverSpeed.Value(), hoverAnimationCurve.Value(), show));
}

void OnHoverAnimation::MoveAlpha(bool in) {
  const float present = alphaImage->GetColor().Get().a;
  if (in) alphaImage->object->SetActive(true);
  // Stored once. A later hover may find the image partly faded, and reading it again would lower
  // the target each time. A value set in the scene is kept.
  if (in && originalAlpha == 0) originalAlpha = present;
  StartRoutine(
      Fade(alphaImage, present, in ? originalAlpha : 0, hoverSpeed.Value(), hoverAnimationCurve));
}

// The offset grows with game time: at 0.1 textures per second it reaches one whole texture after
// 10 seconds. A RawImage with a texture takes it as its texture area, otherwise an Image passes it
// to its material.
void ScrollImageTexture::OnFrame() {
  uvOffset_ += scrollSpeed * now.gameDelta;
  if (auto* raw = object->Get<RawImage>(); raw && raw->GetTexture()) {
    const Rect area = raw->TextureArea();
    raw->SetTextureArea({uvOffset_.x, uvOffset_.y, area.width, area.height});
  } else if (const auto* image = object->Get<Image>(); image && image->material) {
    // At zero speed nothing moves, so no redraw is asked for on every frame.
    if (scrollSpeed == Vec2(0)) return;
    image->material->SetTextureOffset("_MainTex", uvOffset_);
    RequestDraw();
  }
}

// The three sources are optional; each one missing is looked up on the object itself, and those
// found all lead to ClickAnimation. They are heard for life, even while the component is disabled.
void ButtonPressedAnimation::OnCreate() {
  using This = ButtonPressedAnimation;
  if (!quillaryButton) quillaryButton = object->Get<QuillaryButton>();
  if (!toggle) toggle = object->Get<Toggle>();
  if (!button) button = object->Get<Button>();
  if (quillaryButton) ListenForLife<&This::ClickAnimation>(quillaryButton->OnClick);
  if (toggle) ListenForLife<&This::ToggleChange>(toggle->OnValueChanged);
  if (button) ListenForLife<&This::ClickAnimation>(button->OnClick);
  originalSize_ = Vec2(transformToUse->LocalScale());
}

void ButtonPressedAnimation::ToggleChange(bool on) {
  // Switching on always animates; switching off does so only when animateOnlyIfToggleON is false.
  if (on || !animateOnlyIfToggleON) ClickAnimation();
}

void ButtonPressedAnimation::ClickAnimation() {
  StopAllRoutines();
  // Clicks are heard for life, so the object may be inactive here. The run is kept for IsTweening.
  if (usePressedSize && object->IsActive()) run_ = StartRoutine(PressButton());
}

RoutineRun ButtonPressedAnimation::ScaleTo(Vec2 size, float haste) {
  return StartRoutine(
      Scale(transformToUse, size, pressedSpeed.Value() * haste, pressedAnimationCurve));
}

// Each step waits for the one before. With a resting size of 1 and a pressed size of 0.8, the
// control goes to 0.8, then to 1 + 0.2 * 0.33 = 1.066, then back to 1, at 1, 1.2 and 1.8 times the
// speed.
Routine ButtonPressedAnimation::PressButton() {
  co_await ScaleTo(OnPressSize, 1);
  co_await ScaleTo(originalSize_ + (originalSize_ - OnPressSize) * overshoot, 1.2f);
  co_await ScaleTo(originalSize_, 1.8f);
}

void HoverScale::Hover(bool in) {
  // Stores the new state and leaves if it was the same already, so a repeated event does not
  // restart the tween.
  if (std::exchange(pointerHovering_, in) == in) return;
  Log::Info((in ? "scale in: " : "scale out: ") + object->name);
  StopAllRoutines();
  StartRoutine(ScaleTo(in ? hoverScale : normalScale, hoverSeconds));
}

void HoverScale::OnPointerDown(const PointerEvent&) {
  if (std::exchange(pointerDown_, true)) return;
  Log::Info("pointer down: " + object->name);
  // A hover tween still running would overwrite the pressed scale, which is set at once without a
  // tween.
  StopAllRoutines();
  rectTransform->SetLocalScale(pressedScale);
}

void HoverScale::OnPointerUp(const PointerEvent&) {
  pointerDown_ = false;
  rectTransform->SetLocalScale(normalScale);
}

// A button that hides itself with its click hears neither of the release nor of the mouse again.
void HoverScale::OnDisable() {
  if ((pointerDown_ || pointerHovering_) && rectTransform)
    rectTransform->SetLocalScale(normalScale);
  // Cleared so that the next enter or press after enabling counts as new; a flag left true would
  // make it be ignored.
  pointerDown_ = pointerHovering_ = false;
}

// The tween takes a speed, so the duration is inverted: 0.1 seconds becomes 10. The last line sets
// the target exactly, whatever the final step wrote.
Routine HoverScale::ScaleTo(Vec3 target, float seconds) {
  Log::Info(Format("scale to: ({0:F2}, {1:F2}, {2:F2})", {target.x, target.y, target.z}));
  co_await StartRoutine(
      Vector3Tweener::Tween(rectTransform->LocalScale(), target, 1 / seconds,
                            [this](Vec3 scale) { rectTransform->SetLocalScale(scale); }));
  rectTransform->SetLocalScale(target);
}
