#include "localization/interface_localizers.h"

#include "utilities/scene/interface_elements.h"

void LocalizeUI::OnEnable() {
  auto* manager = LocalizationManager::Instance();
  if (!manager) return;
  ListenWhileEnabled<&LocalizeUI::StartLocalizeWhenInitialized>(manager->OnNewLanguageLoaded);
  StartLocalizeWhenInitialized();
}

// Before the first language there is nothing to do: its loading calls this again.
void LocalizeUI::StartLocalizeWhenInitialized() {
  if (!object || !object->IsActive() || !LocalizationManager::Get().IsInitialized()) return;
  Localize();  // so that this frame's layout has the right sizes already
  StartRoutine(LocalizeEndOfFrame());
}

Routine LocalizeUI::LocalizeEndOfFrame() {
  co_await EndOfFrame{};
  Localize();
  OnLocalized();
}

void LocalizeLabel::Localize() {
  if (localizeValue && object) UILabelUtilities::SetLabelText(object.Get(), localizeValue.Value());
}
void LocalizeImageWithSprite::Localize() {
  if (UI_image) UIImageUtilities::SetUIImage(*object, UI_image.Value().Get());
}
void LocalizeImageWithTexture::Localize() {
  if (UI_image) UIImageUtilities::SetUIImage(*object, UI_image.Value().Get());
}

void LocalizeLabelSetable::Set() {
  if (label && localizeValue) UILabelUtilities::SetLabelText(label.Get(), localizeValue.Value());
}
