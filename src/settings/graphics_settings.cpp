/*
 * Carries out the choices that decide how the picture is drawn. Apply, which NumberSetting::SetNow
 * calls, writes the numbers of one choice into live state: graphicsSettings, the application, the
 * lights, a render effect or the silhouette object. GetCurrentState compares that live state with
 * the choice, not what is stored, so a change made elsewhere counts too. Storing and loading stay
 * with NumberSetting, which works from Values().
 */
#include "settings/graphics_settings.h"

#include <algorithm>
#include <fmt/format.h>

#include "engine/core/redraw.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "utilities/scene/rendering.h"

namespace {

// Pairs the write with a request for a new draw, so that a changed value doesn't wait for some
// other reason to redraw. The int reference lets one helper serve the different fields of
// graphicsSettings.
void Change(int& live, int value) {
  live = value;
  RequestSceneDraw();
}

}  // namespace

RenderEffect* SetAmbientOcclusionSetting::FindEffect() {
  RenderEffect* effect = RendererUtilities::GetRendererFeature("Occlusion");
  if (!effect) Log::Error("could not find ambient oclussion render feature");
  return effect;
}
void SetAmbientOcclusionSetting::Apply() {
  if (RenderEffect* effect = FindEffect()) effect->isActive = enable;
  RequestSceneDraw();
}
// Without the effect the answer is false for both values of enable, so neither the choice "on" nor
// the choice "off" counts as in force.
bool SetAmbientOcclusionSetting::GetCurrentState() {
  const RenderEffect* effect = FindEffect();
  return effect && effect->isActive == enable;
}

void SetAntiAliasingSetting::Apply() {
  Log::Debug(fmt::format("set anti aliasing setting: {}", setToAliasing));
  Change(graphicsSettings.samples, setToAliasing);
}
bool SetAntiAliasingSetting::GetCurrentState() { return graphicsSettings.samples == setToAliasing; }

void SetFPSSetting::Apply() {
  Log::Debug(fmt::format("set fps setting: {}", setToFPS));
  // Written directly and not through Change: the frame rate alters the pace of the frames, not
  // what one shows, so no draw is requested.
  application.targetFrameRate = setToFPS;
}
bool SetFPSSetting::GetCurrentState() { return application.targetFrameRate == setToFPS; }

// Sets the two values in graphicsSettings and leaves the lights alone, unlike
// SetShadowSettingPipeline. As IsDefault is false here, Load applies this choice only if both
// numbers are stored and both match.
void SetShadowSetting::Apply() {
  Change(graphicsSettings.shadowMode, shadowQuality);
  Change(graphicsSettings.shadowResolution, shadowResolution);
}
bool SetShadowSetting::GetCurrentState() {
  return graphicsSettings.shadowMode == shadowQuality &&
         graphicsSettings.shadowResolution == shadowResolution;
}

void SetShadowSettingPipeline::Apply() {
  Log::Debug(fmt::format(">set shadow setting \n-resolution: {}\n-cascadeCound: {}\n-shadows: {}",
                         lightShadowResolution, shadowCascadeCount, lightShadows));
  Change(graphicsSettings.shadowCascades, shadowCascadeCount);
  // The values go into the Light objects themselves, so this loop reaches just the lights that the
  // world returns at this moment.
  for (Light* light : world.GetAll<Light>()) {
    light->shadowResolution = lightShadowResolution;
    light->shadowType = lightShadows;
    Log::Debug(fmt::format("set light: {} | shadows: {}", light->object->name, lightShadows));
  }
}
bool SetShadowSettingPipeline::GetCurrentState() {
  // One light that differs is enough for false, for example one with shadowType 2 while
  // lightShadows is 0.
  return std::ranges::all_of(world.GetAll<Light>(), [this](const Light* light) {
    return graphicsSettings.shadowCascades == shadowCascadeCount &&
           light->shadowResolution == lightShadowResolution && light->shadowType == lightShadows;
  });
}

void TextureQualitySetting::Apply() {
  Log::Info(fmt::format("set globalTextureMipmapLimit to: {} | currently is: {}",
                        globalTextureMipmapLimit, graphicsSettings.skippedMipmaps));
  // The log line above has to come first, since this overwrites the old value that it prints.
  Change(graphicsSettings.skippedMipmaps, globalTextureMipmapLimit);
  Log::Info(fmt::format("now is: {}", graphicsSettings.skippedMipmaps));
}
bool TextureQualitySetting::GetCurrentState() {
  return graphicsSettings.skippedMipmaps == globalTextureMipmapLimit;
}

bool SilhouetteSettingTarget::GetState() const { return object->IsActiveSelf(); }
void SilhouetteSettingTarget::SetState(bool state) { object->SetActive(state); }

SilhouetteSettingTarget* SilhouetteSetting::FindTarget() {
  // The world is searched again as long as the reference is empty, so a target that appears after
  // a failed search is still found.
  if (!silhouetteSettingTarget_) {
    silhouetteSettingTarget_ = world.GetFirst<SilhouetteSettingTarget>();
  }
  return silhouetteSettingTarget_.Get();
}
void SilhouetteSetting::Apply() {
  if (auto* target = FindTarget()) target->SetState(silhouetteOn);
}
bool SilhouetteSetting::GetCurrentState() {
  const auto* target = FindTarget();
  // A missing target counts as switched off: the choice with silhouetteOn false is then in force
  // and the one with true is not.
  return (target && target->GetState()) == silhouetteOn;
}
