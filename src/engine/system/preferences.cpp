/*
 * Keeps small values by key in memory and mirrors them in one JSON file. The first use reads the
 * file; setters change only the memory and raise hasNews, and Save writes when there is news.
 * Before it writes, it reads the file again and merges what has changed on either side, for which
 * stored remembers the last known state. A file that can't be used is set aside and reported.
 */
#include "engine/system/preferences.h"

#include <cstdio>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/core/errors.h"
#include "engine/core/json_text.h"
#include "engine/core/log.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"

namespace {

using Values = nlohmann::ordered_json;

struct Store {
  Values values = Values::object();
  Values stored = Values::object();  // as they were last read or written
  bool isRead = false;
  bool isUnreadable = false;  // there is a file, but for now it can't be read
  bool hasNews = false;       // since the last try to write
  bool isWritten = true;
};
Store store;

std::string FilePath() { return folders.preferences + "/preferences.json"; }

void TellUnread(const std::string& path, const std::string& reason) {
  Log::Error("the preferences can't be read, and are kept as " + path + ": " + reason);
  if (Preferences::tellUnread) Preferences::tellUnread(path);
}

// Damaged content is set aside and yields an empty object. Failures of the reading itself, such as
// a missing file, pass through to the callers, who treat them differently.
Values ReadFile() {
  std::string reason = "they are damaged";
  const std::string text = Files::ReadText(FilePath());
  try {
    auto values = ParseJson(text);
    if (values.is_object()) return values;
  } catch (const Error& error) {
    reason = error.what();
  }
  TellUnread(Files::SetAside(FilePath()), reason);
  return Values::object();
}

Values& Read() {
  // The flag is set before the attempt, so a failed read isn't repeated at every access.
  if (std::exchange(store.isRead, true) || folders.preferences.empty()) return store.values;
  try {
    store.values = store.stored = ReadFile();
  } catch (const FileNotFound&) {
  } catch (const Error& error) {
    store.isUnreadable = true;
    TellUnread(FilePath(), error.what());
  }
  return store.values;
}

// The file may be readable only now, or another one: a disk was mounted, or somebody copied it.
// What has changed here since goes into it, and what it lacks; all else stays as it says.
void ReadAgain() {
  Values latest = ReadFile();
  // An empty file has nothing to merge, and an unchanged one needs none: the values here already
  // build on it.
  if (latest.empty() || latest == store.stored) return;
  // With {a:1, b:2} stored, a set to 5 here and {a:1, b:3, c:4} in the file now, the result is
  // {a:5, b:3, c:4}.
  const Values former = std::exchange(store.stored, latest);
  for (const auto& [key, value] : store.values.items()) {
    const bool isNew = !former.contains(key) || former[key] != value;
    if (isNew || !latest.contains(key)) latest[key] = value;
  }
  // A key that was known before and is gone here was deleted here, so it must not come back from
  // the file.
  for (const auto& [key, value] : former.items()) {
    if (!store.values.contains(key)) latest.erase(key);
  }
  store.values = std::move(latest);
}

void WriteFile() {
  // Text that isn't valid UTF-8 gets replacement characters; by default the library would throw
  // instead.
  Files::Write(FilePath(), store.values.dump(2, ' ', false, Values::error_handler_t::replace));
}

void ReplaceFile() {
  try {
    ReadAgain();
  } catch (const FileNotFound&) {
  } catch (const Error& error) {
    const std::string kept = Files::SetAside(FilePath());
    try {
      WriteFile();
    } catch (const Error&) {
      std::rename(kept.c_str(), FilePath().c_str());  // nothing has replaced it
      throw;
    }
    return TellUnread(kept, error.what());
  }
  WriteFile();
}

// The pointer holds only until the values change, since a new key may move them all.
const Values* Find(const std::string& key) {
  const auto found = Read().find(key);
  return found == store.values.end() ? nullptr : &*found;
}

void Set(const std::string& key, Values value) {
  auto& place = Read()[key];
  // The library finds 1 and 1.0 equal. Without comparing the kinds, a float set over an integer
  // would be dropped, and GetFloat would go on giving its fallback.
  if (place == value && place.type() == value.type()) return;
  place = std::move(value);
  store.hasNews = true;
}

}  // namespace

int Preferences::GetInt(const std::string& key, int fallback) {
  const auto* value = Find(key);
  return value && value->is_number_integer() ? value->get<int>() : fallback;
}
float Preferences::GetFloat(const std::string& key, float fallback) {
  const auto* value = Find(key);
  return value && value->is_number_float() ? value->get<float>() : fallback;
}
std::string Preferences::GetText(const std::string& key, const std::string& fallback) {
  const auto* value = Find(key);
  return value && value->is_string() ? value->get<std::string>() : fallback;
}

void Preferences::SetInt(const std::string& key, int value) { Set(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Set(key, value); }
void Preferences::SetText(const std::string& key, const std::string& value) { Set(key, value); }

bool Preferences::Has(const std::string& key) { return Find(key) != nullptr; }
void Preferences::Delete(const std::string& key) { store.hasNews |= Read().erase(key) > 0; }
void Preferences::DeleteAll() {
  store.hasNews |= !Read().empty();
  store.values = Values::object();
}

void Preferences::Save() {
  if (!store.hasNews || folders.preferences.empty()) return;
  // Cleared before the attempt, so a failing disk isn't tried again with each frame, only after
  // another change or by SaveAgain.
  store.hasNews = false;
  try {
    ReplaceFile();
    store.isUnreadable = false;
    store.stored = store.values;
    store.isWritten = true;
  } catch (const Error& error) {
    Log::Error(std::string("the preferences can't be saved: ") + error.what());
    // Tells the user at the first failure in a row, not at each one.
    if (std::exchange(store.isWritten, false) && tellUnwritten) tellUnwritten();
  }
}

void Preferences::SaveAgain() {
  store.hasNews |= !store.isWritten;
  Save();
}

bool Preferences::CanBeRead() {
  Read();
  if (!store.isUnreadable) return true;
  try {
    // A file that is gone by now counts as readable: there is nothing left to lose.
    ReadAgain();
  } catch (const FileNotFound&) {
  } catch (const Error&) {
    return false;
  }
  store.isUnreadable = false;
  return true;
}

bool Preferences::AreSaved() { return store.isWritten && !store.hasNews; }

void Preferences::Reload() { store = {}; }
