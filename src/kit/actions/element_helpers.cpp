/*
 * Answers questions about images, labels and the pointer, and makes small changes to interface
 * elements that are assigned as fields. Where an element may be unassigned, the public entry
 * points check for it first; the scroll view is used without such a check. SetRawImageAlpha and
 * MouseScrollElasticToggle also remember something between calls: the alpha before the first
 * change, and whether a drag is going on.
 */
#include "kit/actions/element_helpers.h"

#include "engine/core/log.h"
#include "engine/render/texture.h"
#include "engine/system/input.h"
#include "engine/ui/screen_points.h"
#include "kit/displays/displayables.h"
#include "utilities/scene/interface_elements.h"

bool ifImageColorsMatch::GetConditionalState() {
  // A missing image counts as no match, even if both are missing.
  if (!image01 || !image02) return false;
  const Color one = image01->GetColor(), other = image02->GetColor();
  const Vec4 difference(one.r - other.r, one.g - other.g, one.b - other.b, one.a - other.a);
  // This is the squared distance over all four channels. A single step of 1/255 in one channel
  // gives about 0.000015 and is already a difference.
  return glm::dot(difference, difference) < 1e-10f;
}

bool ifLabelIsEmpty::GetConditionalState() {
  // A label that isn't assigned counts as empty.
  return !label || UILabelUtilities::GetLabelText(*label).empty();
}

bool ifPointerPositionWithinRect::GetConditionalState() {
  if (!rectTransform) {
    Log::Error("the rectangle is not assigned");
    return false;
  }
  // While there are touches, the first finger stands for the pointer.
  const Vec2 pointer = input.touches.empty() ? input.mousePosition : input.touches[0].position;
  return ContainsScreenPoint(*rectTransform, pointer);
}

void AddGamestateCategory::AddCategory() {
  if (!categoryToAdd || !dropdown) return;
  const std::string category = UILabelUtilities::GetLabelText(*categoryToAdd);
  if (category.empty()) return;
  Log::Debug("add category to drop down");
  auto options = UIDropDownUtilities::GetDropDownOptions(*dropdown);
  options.push_back(category);
  UIDropDownUtilities::SetDropDownOptions(*dropdown, options);
  // The new option has to be in the drop down before it can be chosen by its text.
  if (setToNewAddedCategory) UIDropDownUtilities::SetToDropDownOption(*dropdown, category);
  if (tweener) tweener->TweenOutVoid();
}

void DestroyUIImage::DestroyImage() {
  // If DestroyPicture reports false, the element keeps its picture.
  if (!UIImage || !DestroyPicture(UIImageUtilities::GetUIImage(*UIImage))) return;
  // They keep the memory of what they show.
  if (auto* raw = UIImage->Get<RawImage>()) raw->SetTexture(nullptr);
  if (auto* image = UIImage->Get<Image>()) image->SetSprite(std::shared_ptr<Sprite>());
}

void SetRawImageAlpha::Set() {
  if (!rawImage) return;
  // A negative value means that none has been kept yet. Later calls must not overwrite it, since
  // by then the image has the changed alpha.
  if (originalAlpha < 0) originalAlpha = rawImage->GetColor().Get().a;
  SetAlpha(alpha);
}

void SetRawImageAlpha::SetAlpha(float share) const {
  rawImage->SetColor(rawImage->GetColor().Get().WithAlpha(share));
}

void SetFontStyle::SetStyle() {
  if (!textComponent) return;
  UILabelUtilities::SetStyle(*textComponent, selectedStyle, overwriteCurrentStyles);
}

void SetFontStyle::RemoveStyle() {
  if (textComponent) UILabelUtilities::RemoveStyle(*textComponent, selectedStyle);
}

void SetTextAlignement::Set() {
  if (!textComponent) return;
  // The whole style is read, changed in one point and written back, so that its other settings
  // survive.
  TextStyle style = textComponent->Style();
  style.alignment = selectedAlignment;
  textComponent->SetStyle(style);
  textComponent->SetVerticalAlignment(selectedVerticalAlignment);
}

void SetFontSizeWithSlider::OnStart() {
  if (!fontSizeSlider) return;
  // The event only tells of later changes, so the present value is applied by hand.
  SetFontSize(fontSizeSlider->Value());
  ListenForLife<&SetFontSizeWithSlider::SetFontSize>(fontSizeSlider->OnValueChanged);
}

void SetUIImageSizeBasedOnTexture::SetSize() {
  const Texture* texture = rawImage ? rawImage->GetTexture() : nullptr;
  // A height of zero would be divided by below.
  if (!texture || texture->Height() == 0) {
    return Log::Warning("cannot set size of texture, is null");
  }
  RectTransform& rect = rawImage->GetRect();
  const Vec2 size(texture->Width(), texture->Height());
  // With SetRelative, a texture of 400 by 200 in a rectangle 50 high gives a width of 100. Without
  // it, the rectangle becomes 400 by 200.
  if (!SetRelative) rect.SetHeight(size.y);
  rect.SetWidth(size.x / size.y * rect.Height());
}

void MouseScrollElasticToggle::OnScroll(const PointerEvent&) {
  // Scrolling stays clamped after this until SetDragging puts the original movement back, which it
  // does at the start of a drag as well as at its end.
  if (input.hasMouse && !isDragging_) scrollRect->movement = ScrollMovement::Clamped;
}

void MouseScrollElasticToggle::SetDragging(bool isDragging) {
  isDragging_ = isDragging;
  scrollRect->movement = originalMovementType_;
}
