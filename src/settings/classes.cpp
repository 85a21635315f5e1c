/*
 * Registers the classes of the settings folder in one call, split into two lists: CLASS for the
 * first group and OFFERED for those that no shipped scene uses.
 */
#include "settings/classes.h"

#include "engine/scene/classes.h"
#include "settings/camera_settings.h"
#include "settings/graphics_settings.h"
#include "settings/interface_settings.h"
#include "settings/setting_controls.h"
#include "settings/tag_settings.h"

// Setting and NumberSetting stand in neither list: both have pure virtual methods, so no object of
// them can be made, and their concrete subclasses are listed instead.
void AddSettingsClasses() {
  CLASS(CameraRotationSpeedSetting);
  CLASS(ScrolldirectionSetting);
  CLASS(SetAmbientOcclusionSetting);
  CLASS(SetAntiAliasingSetting);
  CLASS(SetCamNavigationUndosSetting);
  CLASS(SetColorThemeSetting);
  CLASS(SetFPSSetting);
  CLASS(SetLanguageSetting);
  CLASS(SetShadowSettingPipeline);
  CLASS(SetUISizeSetting);
  CLASS(SettingDropdown);
  CLASS(SettingRow);
  CLASS(SettingToggle);
  CLASS(SettingsManager);
  CLASS(TagSetting);
  CLASS(TagSettingManager);
  CLASS(TextureQualitySetting);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(IfSettingIsActive);
  OFFERED(OnSettingsChangedEvent);
  OFFERED(OnUISizeChanges);
  OFFERED(SetAndSaveSetting);
  OFFERED(SetLanguage);
  OFFERED(SetShadowSetting);
  OFFERED(SettingSetter);
  // This one and SilhouetteSettingTarget belong together: the setting looks for a target in the
  // world and changes nothing if there is none.
  OFFERED(SilhouetteSetting);
  OFFERED(SilhouetteSettingTarget);
}
