#include "kit/displays/displayables.h"

#include "engine/render/render_texture.h"
#include "utilities/scene/interface_elements.h"

namespace {

// What is drawn anew each frame is no picture.
Texture* PictureOn(const Ref<RawImage>& rawImage) {
  Texture* texture = rawImage ? rawImage->GetTexture() : nullptr;
  return dynamic_cast<RenderTexture*>(texture) ? nullptr : texture;
}

}  // namespace

bool DestroyPicture(Texture* picture) {
  if (!picture || Assets::IsAsset(picture)) return false;
  picture->MarkDead();
  return true;
}

void DisplayableString::Display(std::string text) {
  DisplayString(text);
  if (invokeAfterDisplayed) invokeAfterDisplayed->InvokeNow();
  if (eventAfterDisplayed) eventAfterDisplayed->NotifyNow();
}

void DisplayableString_RichText::DisplayString(const std::string& text) {
  if (label) label->SetText(text);
}
void DisplayableString_RichTextInputfield::DisplayString(const std::string& text) {
  Log::Info("display string: " + text);
  if (inputField) inputField->SetText(text);
}

void DisplayableStringList::Display(std::string text) {
  for (const auto& displayable : list) {
    if (displayable) displayable->Display(text);
  }
}

void DisplayGetableString_RichText::Display() {
  if (getableValue && label) label->SetText(getableValue->GetValue());
}

void DisplayableTexture2D::Display(TexturePointer texture) {
  if (destroyCurrTextureOnDisplay && GetCurrentDisplayedTexture() != texture.get()) {
    DestroyCurrentTexture();
  }
  DisplayTexture(texture.get());
}
void DisplayableTexture2D::OnDisable() {
  if (destroyCurrTextureOnDisable) DestroyCurrentTexture();
}
void DisplayableTexture2D::OnDestroy() {
  if (destroyCurrTextureOnDestroy) DestroyCurrentTexture();
}
void DisplayableTexture2D::DestroyCurrentTexture() {
  if (DestroyPicture(GetCurrentDisplayedTexture()))
    DisplayTexture(nullptr);  // lets go of its memory
}

void DisplayableTexture2D_RawImage::DisplayTexture(Texture* texture) {
  if (rawImage) rawImage->SetTexture(texture);
}
Texture* DisplayableTexture2D_RawImage::GetCurrentDisplayedTexture() const {
  return PictureOn(rawImage);
}

void DestroyTexture2D_RawImage::OnEventTriggered() {
  if (DestroyPicture(PictureOn(rawImage))) rawImage->SetTexture(nullptr);
}

void Texture2DTypeDisplayer::Display(TexturePointer texture) {
  if (imgGoToDislayOn) UIImageUtilities::SetUIImage(*imgGoToDislayOn, texture.get());
}
