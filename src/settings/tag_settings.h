#pragma once
#include <optional>
#include <string>
#include <vector>

#include "settings/setting.h"
#include "utilities/data/record.h"

// Shows and hides all objects of the scene that have a tag, such as the names of the points.
class TagSettingManager : public SingletonAsset<TagSettingManager> {
 public:
  struct TagSetting {
    std::string tag;
    bool state = true;  // its objects are shown
    AUTHORED_RECORD(TagSetting, tag, state)
  };
  struct TagSettingsData {
    std::optional<std::vector<TagSetting>> settings;
    RECORD(TagSettingsData, settings)
  };

  FIELDS(SingletonAsset<TagSettingManager>, defaultTagSettings)
  std::vector<TagSetting> defaultTagSettings;
  std::vector<TagSetting> tagSettings;

  Task<> Initialize() override;
  void DeInitialize() override { IsInitialized() = false; }

  bool GetTagState(const std::string& tag) const;  // true for one that isn't managed
  void SetTag(const std::string& tag, bool state);
  static void ApplyTagState(const std::string& tag, bool state);
  void SetAllTags(bool state);
  void RemoveTag(const std::string& tag);
  std::vector<std::string> GetAllManagedTags() const;

  // The file holds what the user has chosen. A quiz hides everything and loads it again.
  void SaveTagSettings();
  void LoadTagSettings();

 private:
  void Take(std::vector<TagSetting> read);
};

// Each time it is set it changes to the other state, which is saved at once.
class TagSetting : public Setting {
 public:
  FIELDS(Setting, tag)
  std::string tag;

  void Set() override;  // takes no time, so no loading screen catches the next tap
  Task<> SetNow() override;
  bool GetCurrentState() override;
  void Save() override {}
  Task<> Load() override { co_return; }
};
