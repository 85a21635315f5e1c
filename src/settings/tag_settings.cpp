/*
 * Keeps a list of tags with a shown or hidden state, applies it to the scene's objects and stores
 * it as JSON in a user file. Loading replaces the list from the file or the defaults, applies each
 * entry and then raises OnSettingsChange. A TagSetting asset is the switch for one tag: setting it
 * flips the manager's state and saves. The list is the state that the queries read; the objects
 * merely follow it.
 */
#include "settings/tag_settings.h"

#include <algorithm>

#include "collections/store/stored_records.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "kit/values/path_manager.h"
#include "utilities/data/json.h"

namespace {

UserFile StoredTags() {
  PathManager& paths = PathManager::Get();
  return {paths.GetFullPath(&paths.userSettings_relative, PathLocation::Local,
                            paths.tagSettingsJson_filename),
          "yourSettings", [] { TagSettingManager::Get().SaveTagSettings(); }};
}

// What is written holds all that the former file does, but that may be readable again.
void ReadAgainOrSetAside(const UserFile& file) {
  try {
    // The text is dropped, as only the attempt to read matters here. SaveTagSettings calls this
    // before it writes.
    if (WaitsToBeRead(file.path)) ReadStoredText(file, [](const std::string&) {});
  } catch (const Error&) {  // then it is set aside
  }
}

}  // namespace

Task<> TagSettingManager::Initialize() {
  LoadTagSettings();
  IsInitialized() = true;
  co_return;
}

bool TagSettingManager::GetTagState(const std::string& tag) const {
  const auto known = std::ranges::find(tagSettings, tag, &TagSetting::tag);
  return known == tagSettings.end() || known->state;
}

// Adds a tag that isn't in the list yet. It neither saves nor raises OnSettingsChange; TagSetting
// does both around it.
void TagSettingManager::SetTag(const std::string& tag, bool state) {
  const auto known = std::ranges::find(tagSettings, tag, &TagSetting::tag);
  if (known == tagSettings.end()) {
    tagSettings.push_back({tag, state});
  } else {
    known->state = state;
  }
  ApplyTagState(tag, state);
}

void TagSettingManager::ApplyTagState(const std::string& tag, bool state) {
  for (SceneObject* object : world.FindAllWithTag(tag)) object->SetActive(state);
}

// Changes the list and the objects but not the file, so LoadTagSettings can bring back the saved
// states. The event comes once, after the last tag, so listeners don't see a half-changed list.
void TagSettingManager::SetAllTags(bool state) {
  for (TagSetting& setting : tagSettings) {
    setting.state = state;
    ApplyTagState(setting.tag, state);
  }
  Setting::OnSettingsChange();
}

// The objects keep the state they have; from here on GetTagState answers true for the tag.
void TagSettingManager::RemoveTag(const std::string& tag) {
  std::erase_if(tagSettings, [&](const TagSetting& setting) { return setting.tag == tag; });
}

std::vector<std::string> TagSettingManager::GetAllManagedTags() const {
  std::vector<std::string> tags;
  for (const TagSetting& setting : tagSettings) tags.push_back(setting.tag);
  return tags;
}

void TagSettingManager::SaveTagSettings() {
  ReadAgainOrSetAside(StoredTags());
  WriteStoredRecords(StoredTags(), WriteJson(TagSettingsData{tagSettings}, JsonStyle::Indented));
}

// A tag that nobody manages could be that of any object, and without one it would be that of all.
void TagSettingManager::Take(std::vector<TagSetting> read) {
  // With defaults a and b and an equal current list, a file with a, b and c leaves a and b. The
  // test reads tagSettings, so it has to run before the list is replaced below.
  std::erase_if(read, [this](const TagSetting& setting) {
    const auto manages = [&](const auto& all) {
      return std::ranges::count(all, setting.tag, &TagSetting::tag) > 0;
    };
    return !manages(defaultTagSettings) && !manages(tagSettings);
  });
  tagSettings = std::move(read);
}

void TagSettingManager::LoadTagSettings() {
  try {
    const bool isThere = ReadStoredText(StoredTags(), [this](const std::string& text) {
      // Text without settings leaves the list as it was, unlike a missing file or an Error, which
      // both bring in the defaults.
      if (const auto data = ReadJson<TagSettingsData>(text); data.settings) Take(*data.settings);
    });
    if (!isThere) tagSettings = defaultTagSettings;
  } catch (const Error& error) {
    Log::Error(std::string("Failed to load tag settings: ") + error.what());
    tagSettings = defaultTagSettings;
  }
  // Runs on all paths, so the objects also match the list when the defaults had to step in.
  for (const TagSetting& setting : tagSettings) ApplyTagState(setting.tag, setting.state);
  Setting::OnSettingsChange();
}

// This is the asset, not the record of the same name inside TagSettingManager. Because it bypasses
// SetAndSave, it has to raise the event itself. That relies on SetNow having no wait in it:
// listeners read the state at once, and a wait added there could let them see the old one.
void TagSetting::Set() {
  SetNow().Forget();
  OnSettingsChange();
}

Task<> TagSetting::SetNow() {
  TagSettingManager& manager = TagSettingManager::Get();
  // A tag not in the list counts as shown, so the first setting adds it as false and hides its
  // objects; the second shows them again.
  const bool state = manager.GetTagState(tag);
  Log::Info(std::string("current tag state: ") + (state ? "True" : "False"));
  manager.SetTag(tag, !state);
  manager.SaveTagSettings();
  co_return;
}

bool TagSetting::GetCurrentState() {
  const TagSettingManager* manager = TagSettingManager::Instance();
  // Without a manager the answer is false, although the manager itself answers true for an unknown
  // tag.
  return manager && manager->GetTagState(tag);
}
