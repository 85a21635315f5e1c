#include "settings/classes.h"

#include "engine/scene/classes.h"
#include "settings/camera_settings.h"
#include "settings/graphics_settings.h"
#include "settings/interface_settings.h"
#include "settings/setting_controls.h"
#include "settings/tag_settings.h"

void AddSettingsClasses() {
  CLASS(CameraRotationSpeedSetting);
  CLASS(IfSettingIsActive);
  CLASS(OnSettingsChangedEvent);
  CLASS(OnUISizeChanges);
  CLASS(ScrolldirectionSetting);
  CLASS(SetAmbientOcclusionSetting);
  CLASS(SetAndSaveSetting);
  CLASS(SetAntiAliasingSetting);
  CLASS(SetCamNavigationUndosSetting);
  CLASS(SetColorThemeSetting);
  CLASS(SetFPSSetting);
  CLASS(SetLanguage);
  CLASS(SetLanguageSetting);
  CLASS(SetShadowSetting);
  CLASS(SetShadowSettingPipeline);
  CLASS(SetUISizeSetting);
  CLASS(SettingDropdown);
  CLASS(SettingRow);
  CLASS(SettingSetter);
  CLASS(SettingToggle);
  CLASS(SettingsManager);
  CLASS(SilhouetteSetting);
  CLASS(SilhouetteSettingTarget);
  CLASS(TagSetting);
  CLASS(TagSettingManager);
  CLASS(TextureQualitySetting);
}
