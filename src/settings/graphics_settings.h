#pragma once
#include <vector>

#include "settings/setting.h"

// How the picture is drawn. What the engine holds once for all stands in graphicsSettings.

class RenderEffect;

class SetAmbientOcclusionSetting : public NumberSetting {
 public:
  FIELDS(NumberSetting, enable)
  bool enable = true;
  bool GetCurrentState() override;

 protected:
  std::vector<Stored> Values() const override {
    return {{"ambientOcclusionPipelineSetting", enable}};
  }
  void Apply() override;

 private:
  static RenderEffect* FindEffect();
};

class SetAntiAliasingSetting : public NumberSetting {
 public:
  FIELDS(NumberSetting, setToAliasing)
  int setToAliasing = 2;  // samples per pixel
  bool GetCurrentState() override;

 protected:
  std::vector<Stored> Values() const override { return {{"antiAliasingSetting", setToAliasing}}; }
  void Apply() override;
};

class SetFPSSetting : public NumberSetting {
 public:
  FIELDS(NumberSetting, setToFPS)
  int setToFPS = 60;
  bool GetCurrentState() override;

 protected:
  std::vector<Stored> Values() const override { return {{"fpsSetting", setToFPS}}; }
  void Apply() override;
};

// What lights may do at most, and how fine the shadow is of those that don't say it themselves.
class SetShadowSetting : public NumberSetting {
 public:
  FIELDS(NumberSetting, shadowQuality, shadowResolution)
  int shadowQuality = 0;     // 0 none, 1 hard, 2 soft
  int shadowResolution = 0;  // 0 low to 3 very high
  bool GetCurrentState() override;
  bool IsDefault() const override { return false; }

 protected:
  std::vector<Stored> Values() const override {
    return {{"shadowQualitySetting", shadowQuality}, {"shadowResolutionSetting", shadowResolution}};
  }
  void Apply() override;
};

// The shadow of every light in the scene.
class SetShadowSettingPipeline : public NumberSetting {
 public:
  FIELDS(NumberSetting, shadowCascadeCount, lightShadows, lightShadowResolution)
  int shadowCascadeCount = 1;
  int lightShadows = 0;           // 0 none, 1 hard, 2 soft
  int lightShadowResolution = 0;  // 0 low to 3 very high; -1 as SetShadowSetting says
  bool GetCurrentState() override;

 protected:
  std::vector<Stored> Values() const override {
    return {{"shadowCascadeCountSetting", shadowCascadeCount},
            {"lightShadowsSetting", lightShadows},
            {"lightShadowResolutionSetting", lightShadowResolution}};
  }
  void Apply() override;
};

class TextureQualitySetting : public NumberSetting {
 public:
  FIELDS(NumberSetting, globalTextureMipmapLimit)
  int globalTextureMipmapLimit = 1;  // 0 the full resolution, 1 half of it, and so on
  bool GetCurrentState() override;

 protected:
  std::vector<Stored> Values() const override {
    return {{"globalTextureMipmapLimit", globalTextureMipmapLimit}};
  }
  void Apply() override;
};

// Stands on the silhouette behind the body.
class SilhouetteSettingTarget : public Component {
 public:
  bool GetState() const;
  void SetState(bool state);
};

class SilhouetteSetting : public NumberSetting {
 public:
  FIELDS(NumberSetting, silhouetteOn)
  bool silhouetteOn = true;
  bool GetCurrentState() override;

 protected:
  std::vector<Stored> Values() const override { return {{"silhouetteSetting", silhouetteOn, 1}}; }
  void Apply() override;

 private:
  SilhouetteSettingTarget* FindTarget();
  Ref<SilhouetteSettingTarget> silhouetteSettingTarget_;  // kept, since it may be switched off
};
