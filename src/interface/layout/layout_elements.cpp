/*
 * Measures, sizes and places rectangles for a layout pass. Getters return a size, and zero if what
 * they measure is missing; setters add up, limit or subtract such sizes and write the result to a
 * rectangle; spacers then line rectangles up by their sizes. Most work is done at once, but a
 * picture on an active object is fitted at the end of the frame and hidden until then.
 */
#include "interface/layout/layout_elements.h"

#include <algorithm>
#include <limits>

#include "engine/core/log.h"
#include "engine/render/texture.h"
#include "engine/system/screen.h"
#include "interface/screen/safe_area.h"
#include "utilities/scene/scene_objects.h"

Vec2 GridLayoutSizeGetter::GetSize() {
  if (!gridLayoutGroup) return Vec2(0);
  // The content's height depends on the width it is given, so the grid's width must be settled
  // before this is asked.
  const float width = gridLayoutGroup->object->GetRect()->Width();
  return Vec2(width, gridLayoutGroup->ContentSize(width).y) + Vec2(padding);
}

Vec2 RichTextSizeGetter::GetSize() {
  if (!text || text->Text().empty()) return Vec2(0);
  return Vec2(text->PreferredWidth(), text->PreferredHeight()) + padding;
}

Vec2 RichTextInputSizeGetter::GetSize() {
  if (!inputfield) return Vec2(0);
  const std::string& text = inputfield->Text();
  const size_t end = text.find_last_not_of('\n') + 1;  // 0 if there are only line feeds
  // For "ab" and two line feeds, the size is 4 and end is 2, which makes two empty lines.
  const auto emptyLines = static_cast<float>(text.size() - end);
  const float height =
      inputfield->PreferredHeight() + emptyLines * inputfield->TextLabel().LastLineHeight();
  return Vec2(inputfield->PreferredWidth(), height) + padding;
}

Vec2 UnsafeScreenAreaSizeGetter::GetSize() {
  // The margins are left, bottom, right and top, in this order. Opposite sides add up: 20 below
  // and 30 above make a height of 50.
  const Vec4 margins = UnsafeMargins(Canvas::Of(*object));
  return {(left ? margins.x : 0) + (right ? margins.z : 0),
          (bottom ? margins.y : 0) + (top ? margins.w : 0)};
}

void RectSizeSetter::GetLayoutSizeGettersDynamically() {
  if (!rectToSet) return;
  SceneObjects nodes = TransformUtilities::GetDirectChildren(rectToSet->object.Get(), false);
  // Skips nulls and nodes already listed, so a child that is also in includeChildren counts once.
  const auto add = [&](SceneObject* node) {
    if (node && std::ranges::find(nodes, node) == nodes.end()) nodes.push_back(node);
  };
  for (const auto& node : includeChildren) add(node.Get());
  // A RectSizeGetter here may measure the very rectangle that is being set; its padding would then
  // make the rectangle grow at each pass.
  if (!object->Get<RectSizeGetter>()) add(object.Get());
  sizeGetters_.clear();
  for (const SceneObject* node : nodes) {
    auto* getter = node->IsActiveSelf() ? node->Get<ILayoutSizeGetter>() : nullptr;
    if (getter) sizeGetters_.emplace_back(getter);
  }
  gotSizeGetters_ = true;
}

void RectSizeSetter::SetSize() {
  // If dynamic is off, the getters are collected once, and children added later count only after
  // another call to GetLayoutSizeGettersDynamically.
  if (dynamic || !gotSizeGetters_) GetLayoutSizeGettersDynamically();
  if (!rectToSet) return;
  Vec2 size(0);
  for (const auto& getter : sizeGetters_) {
    // Sizes (100, 20) and (60, 50) give (160, 70) as a sum, or (100, 50) as the biggest, which is
    // taken for each axis separately.
    if (getter)
      size = onlyUseBiggest ? glm::max(size, getter->GetSize()) : size + getter->GetSize();
  }
  for (int axis = 0; axis < 2; ++axis) {
    if (size[axis] < minSize[axis]) {
      size[axis] = minSize[axis];
    } else if (maxSize[axis] > 0) {
      size[axis] = std::min(size[axis], maxSize[axis]);
    }
  }
  switch (setType) {
    case SetWidthHeightTypeEnum::width:
      return rectToSet->SetWidth(size.x);
    case SetWidthHeightTypeEnum::height:
      return rectToSet->SetHeight(size.y);
    case SetWidthHeightTypeEnum::both:
      return rectToSet->SetSizeDelta(size);
  }
}

void LeftOverRectSizeSetter::SetSize() {
  if (!totalRectSizeGetter || !rectToSet) return;
  Vec2 size = glm::abs(totalRectSizeGetter->GetSize());
  for (const auto& getter : dynamicRectSizeGetters.Get()) {
    if (getter) size -= glm::abs(getter->GetSize());
  }
  // The axis that isn't chosen gets its present value back, so the call below leaves it as it was.
  if (setType == SetWidthHeightTypeEnum::width) size.y = rectToSet->SizeDelta().y;
  if (setType == SetWidthHeightTypeEnum::height) size.x = rectToSet->SizeDelta().x;
  rectToSet->SetSizeDelta(size);
}

void RectTopSizeSetter::SetSize() {
  if (!rectToUseForTopValueContainer || !rectToSet) return;
  const float height = rectToUseForTopValueContainer->GetSize().y;
  // The offset counts upwards from the upper anchor, so a height of 80 puts the top edge 80 below
  // it.
  rectToSet->SetOffsetMax({rectToSet->OffsetMax().x, -height});
}

void FitRawImageInParentWithAspect::SetSize() {
  if (!rawImage || !rawImage->GetTexture() || !FitInto) return;
  if (!object->IsActive()) return Fit();
  // Keeps the first color: a second call before the end of the frame would otherwise store the
  // transparent one, and the picture would stay hidden.
  if (!hiddenColor_) hiddenColor_ = rawImage->GetColor();
  rawImage->SetColor(transparent);
  StartRoutine(FitLater());
}

Routine FitRawImageInParentWithAspect::FitLater() {
  co_await EndOfFrame{};
  Fit();
  Unhide();
}

// Runs after the fit and also from OnDisable, so a picture disabled while it waits gets its color
// back. The reset makes a further call do nothing.
void FitRawImageInParentWithAspect::Unhide() {
  if (hiddenColor_ && rawImage) rawImage->SetColor(*hiddenColor_);
  hiddenColor_.reset();
}

Vec2 FitRawImageInParentWithAspect::FittedSize(Vec2 picture) const {
  const Vec2 room = FitInto->Size();
  const float aspect = picture.x / picture.y;
  const auto ofHeight = [&](float height) { return Vec2(height * aspect, height); };
  const auto ofWidth = [&](float width) { return Vec2(width, width / aspect); };
  // A 400 by 200 picture in a room of 100 by 100 becomes 100 by 50 here; without alwaysFit it
  // becomes 200 by 100 and sticks out at the sides.
  if (alwaysFit) {
    const Vec2 size = ofHeight(std::min(picture.y, room.y));
    return size.x > room.x ? ofWidth(std::min(picture.x, room.x)) : size;
  }
  const Vec2 size = ofHeight(room.y);
  return size.x < room.x ? ofWidth(room.x) : size;
}

void FitRawImageInParentWithAspect::Fit() const {
  const Texture* texture = rawImage ? rawImage->GetTexture() : nullptr;
  if (!texture || !FitInto || texture->Height() == 0) return;
  const Vec2 picture(texture->Width(), texture->Height());
  // Must come before FittedSize, which reads the parent's size as its room. At height 300, a 400
  // by 200 picture makes the parent 600 wide.
  if (SetParentAspectToImageAspectFirst_heightBased) {
    const float height = FitInto->SizeDelta().y;
    FitInto->SetSizeDelta({height * picture.x / picture.y, height});
  }
  RectTransform& rect = FitThisRect ? *FitThisRect : *rawImage->object->GetRect();
  // With both anchors on one point, the size delta set below is the full size and doesn't depend
  // on the parent's.
  rect.SetAnchorMin(Vec2(0.5f));
  rect.SetAnchorMax(Vec2(0.5f));
  rect.SetPivot(Vec2(0.5f));
  rect.SetAnchoredPosition(Vec2(0));
  rect.SetSizeDelta(FittedSize(picture));
  rect.object->MakeFirst();
}

void LayoutSpacer::GetLayoutSizeSettersDynamically() {
  using enum GetListDynamicallyTypeEnum;
  // A list filled by hand is kept; in the other modes it is built anew at each pass.
  if (recttransformToUse == ManuallyAdd) return;
  recttransformToUseList.clear();
  for (const SceneObject* node : recttransformToUse == GetDynamicallyFromAllChildren
                                     ? TransformUtilities::GetAllChildren(object.Get(), true)
                                     : TransformUtilities::GetDirectChildren(object.Get(), true)) {
    if (node->IsActiveSelf() && node->GetRect())
      recttransformToUseList.emplace_back(node->GetRect());
  }
}

void LayoutSpacer::SpaceLayout() {
  GetLayoutSizeSettersDynamically();
  const Vec2 direction = Direction();
  const int axis = direction.x != 0 ? 0 : 1;
  float place = 0;
  for (const auto& rect : recttransformToUseList) {
    // Lists filled by hand may hold empty or inactive entries; they are passed over and leave no
    // gap.
    if (!rect || !rect->object->IsActiveSelf()) continue;
    Vec2 position = alignElements ? Vec2(0) : rect->AnchoredPosition();
    // Sizes 100 and 50 with a Spacing of 10 stand at 0 and 110; a direction of -1 makes that -110.
    position[axis] = place * direction[axis];
    rect->SetAnchoredPosition(position);
    place += rect->Size()[axis] + Spacing;
  }
}

void SetLeftRightOffsetRectTransform::OnEventTriggered() {
  // Both fields are insets: the right one is negated because offsets count to the right, so 10
  // ends the rectangle 10 before its right anchor.
  rectTransform->SetOffsetMin({left, rectTransform->OffsetMin().y});
  rectTransform->SetOffsetMax({-right, rectTransform->OffsetMax().y});
}

void OverlayRectTransform::Overlay() {
  if (!from || !to) return;
  from->SetSizeDelta(to->Size());
  const auto corners = to->WorldCorners();
  // Corners 0 and 2 lie opposite each other, so their mean is the center.
  const Vec3 center = (corners[0] + corners[2]) / 2.f;
  const Vec2 share = Vec2(center) / Vec2(screen.width, screen.height);
  from->SetAnchorMin(share);
  from->SetAnchorMax(share);
  // Set after the anchors, so that the rectangle ends up on the center even if the new anchors
  // moved it.
  from->SetPosition(center);
  Log::Info("overlay");
}
