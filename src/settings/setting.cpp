/*
 * Runs the life of a setting: loading at the start, applying and saving on a tap, and telling the
 * controls. SettingsManager::Initialize lets its settings load one after another, and each decides
 * for itself whether it applies. Later, Set leads to SetAndSave, which calls SetNow, then Save,
 * then raises OnSettingsChange, on which SettingSetter refreshes its marker.
 */
#include "settings/setting.h"

#include <algorithm>

#include "engine/system/preferences.h"
#include "utilities/system/platform.h"

Task<Ref<LoadingScreen<std::string>>> ShowLoadingScreen(std::string text) {
  const auto manager = LoadingScreenManager::Instance();
  if (!manager || !manager->defaultStringLoadingScreen) co_return nullptr;
  co_return co_await manager->defaultStringLoadingScreen->ShowAsync(text);
}

Task<> Setting::SetAndSave() {
  const auto* manager = SettingsManager::Instance();
  const std::string text =
      manager && manager->loadingSettingsText ? manager->loadingSettingsText.Value() : "Loading...";
  const auto screen = co_await ShowLoadingScreen(text);
  // A coroutine can't co_await inside a catch block, so the exception is kept, the loading screen
  // is hidden, and only then is it thrown again. Without this, a failure would leave the screen
  // covered.
  std::exception_ptr failure;
  try {
    // The order matters: if SetNow throws, nothing is saved and no listener is told. Listeners run
    // last and find the choice both applied and stored.
    co_await SetNow();
    Save();
    OnSettingsChange();
  } catch (...) {
    failure = std::current_exception();
  }
  if (screen) co_await screen->HideAsync();
  if (failure) std::rethrow_exception(failure);
}

bool Setting::IsDefault() const {
  switch (PlatformUtilities::GetCurrentPlatform()) {
    case Platform::android:
      return isDefaultAndroid;
    case Platform::ios:
      return isDefaultIos;
    case Platform::osx:
      return isDefaultMacos;
    case Platform::windows:
    case Platform::unknown:
      return isDefaultWindows;
    default:
      return false;
  }
}

Task<> NumberSetting::Load() {
  bool isStored = true, isThis = true;
  for (const Stored& each : Values()) {
    const int stored = Preferences::GetInt(each.key, each.absent);
    // One negative number is enough to make the whole choice count as not stored, and IsDefault
    // decides. With absent at -1, a missing key gives that. SilhouetteSetting gives 1 instead:
    // with nothing stored, 1 >= 0 counts as stored, so silhouetteOn true applies and the platform
    // flags aren't asked.
    isStored &= stored >= 0;
    isThis &= stored == each.value;
  }
  if (isStored ? isThis : IsDefault()) co_await SetNow();
}
void NumberSetting::Save() {
  for (const Stored& each : Values()) Preferences::SetInt(each.key, each.value);
}

Task<> SettingsManager::Initialize() {
  // A copy, because Load may suspend: a change to settings in the meantime would invalidate the
  // iterators of the loop.
  const auto inOrder = settings;
  for (const auto& setting : inOrder) {
    if (setting) co_await setting->Load();
  }
  IsInitialized() = true;
}

void SettingSetter::OnEnable() {
  if (SetAndSaveEvent) ListenWhileEnabled<&SettingSetter::SetAndSave>(SetAndSaveEvent->Notify());
  ListenWhileEnabled<&SettingSetter::OnSettingsChanged>(Setting::OnSettingsChange);
  // Catches up with changes made while this was disabled, when neither listener was connected.
  SetCurrentStateUI();
}
void SettingSetter::SetAndSave() {
  if (setting) setting->Set();
}
void SettingSetter::SetCurrentStateUI() {
  if (!setting || !showHide_ifActive) return;
  if (setting->GetCurrentState()) {
    showHide_ifActive->Set();
  } else {
    showHide_ifActive->Reverse();
  }
}
