#pragma once
#include <string>
#include <vector>

#include "interface/popups/loading_screens.h"
#include "kit/core/event_kit.h"
#include "kit/core/singleton_asset.h"
#include "localization/type_localizers.h"

// Covers the interface with a text while something takes its time. The result hides it again; it is
// empty where no loading screen can be shown.
Task<Ref<LoadingScreen<std::string>>> ShowLoadingScreen(std::string text);

// One choice of an option, as an asset: "dark" of the colour theme, "60" of the frames per second.
// It applies itself at the start of the app if it is what the user chose last or, while nothing is
// stored, if it is the platform's default.
class Setting : public Asset,
                public virtual IUISetter,
                public virtual ISaveable,
                public virtual ILoadable {
 public:
  FIELDS(Asset, isDefaultAndroid, isDefaultIos, isDefaultWindows, isDefaultMacos)
  OPERATIONS(Asset, Set)
  bool isDefaultAndroid = false, isDefaultIos = false, isDefaultMacos = false;
  bool isDefaultWindows = false;  // and of any other desktop

  inline static Event<> OnSettingsChange;  // one was applied and saved

  void Set() override { SetAndSave().Forget(); }
  Task<> SetAndSave();  // behind a loading screen
  virtual Task<> SetNow() = 0;
  virtual bool GetCurrentState() = 0;  // whether this choice is the one in force
  virtual bool IsDefault() const;
};

// A choice that is stored as whole numbers.
class NumberSetting : public Setting {
 public:
  Task<> Load() override;
  void Save() override;
  Task<> SetNow() override {
    Apply();
    co_return;
  }

 protected:
  struct Stored {
    const char* key;
    int value;
    int absent = -1;  // what counts if nothing is stored; below 0 the default applies
  };
  virtual std::vector<Stored> Values() const = 0;
  virtual void Apply() = 0;
};

class SettingsManager : public SingletonAsset<SettingsManager> {
 public:
  FIELDS(SingletonAsset<>, settings, loadingSettingsText)
  std::vector<Ref<Setting>> settings;  // loaded in this order
  LocalizeableStringValue loadingSettingsText;

  Task<> Initialize() override;
  void DeInitialize() override { IsInitialized() = false; }
};

// One choice on the settings page, with a marker that shows while it is in force.
class SettingSetter : public Component {
 public:
  FIELDS(Component, setting, SetAndSaveEvent, showHide_ifActive)
  OPERATIONS(Component, SetAndSave)
  Ref<Setting> setting;
  Ref<MonoEvent> SetAndSaveEvent;
  Ref<MonoEventListenerSetResetReverse> showHide_ifActive;

  void SetAndSave();
  void OnSettingsChanged() { SetCurrentStateUI(); }
  void SetCurrentStateUI();
  void OnEnable() override;
};

class SetAndSaveSetting : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, setting)
  OPERATIONS(MonoEventListener, SetAndSave)
  Ref<Setting> setting;
  void OnEventTriggered() override { SetAndSave(); }
  void SetAndSave() { setting->Set(); }
};

class IfSettingIsActive : public MonoConditional {
 public:
  FIELDS(MonoConditional, settingToCheck)
  Ref<Setting> settingToCheck;
  bool GetConditionalState() override {
    return settingToCheck && settingToCheck->GetCurrentState();
  }
};

class OnSettingsChangedEvent : public MonoEvent {
 protected:
  void SubscribeToEvents() override { Hear(Setting::OnSettingsChange); }
};
