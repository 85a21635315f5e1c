#include "kit/lifecycle/loadables.h"

#include "engine/core/log.h"
#include "engine/scene/scenes.h"
#include "engine/system/preferences.h"
#include "kit/core/singleton_asset.h"
#include "utilities/scene/interface_elements.h"

void DEInitializeDeinitializeables::DeInitialize() {
  if (OnBeforeDeInitialization) OnBeforeDeInitialization->NotifyNow();
  for (const auto& target : DeInitializeables) {
    if (target) target->DeInitialize();
  }
  if (OnAfterDeInitialization) OnAfterDeInitialization->NotifyNow();
}

Task<> LoadLoadables::Load() {
  Log::Debug("1load loadables");
  const auto loadables = loadableContainers.Get();
  Log::Debug("2load loadables");
  for (const auto& loadable : loadables) {
    if (!loadable) continue;
    ILoadable& target = *loadable;
    Log::Info("load: " + ClassName(typeid(target)));
    co_await target.Load();
  }
  Log::Debug("DONE load loadables");
  if (OnLoadedList) OnLoadedList->NotifyNow();
}

Task<> Preference_UILabel::Load() {
  UILabelUtilities::SetLabelText(label.Get(), Preferences::GetText(preferenceKey));
  co_return;
}
void Preference_UILabel::Save() {
  Preferences::SetText(preferenceKey, UILabelUtilities::GetLabelText(*label));
}

Task<> SceneLoader::Load() {
  const auto load = Scenes::LoadAsync(Scenes::Names().at(static_cast<size_t>(sceneIndex_)), false);
  while (!load->IsDone()) co_await NextFrame{};
}
