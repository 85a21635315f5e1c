#include "engine/system/preferences.h"

#include <nlohmann/json.hpp>

#include "engine/core/errors.h"
#include "engine/core/json_text.h"
#include "engine/core/log.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"

namespace {

using Values = nlohmann::ordered_json;

struct Store {
  Values values = Values::object();
  bool isRead = false;
  bool hasChanged = false;
};
Store store;

std::string FilePath() { return folders.preferences + "/preferences.json"; }

Values ReadFile() {
  const auto path = FilePath();
  if (folders.preferences.empty() || !Files::Exists(path)) return Values::object();
  std::string reason = "they are damaged";
  try {
    auto values = ParseJson(Files::ReadText(path));
    if (values.is_object()) return values;
  } catch (const Error& error) {
    reason = error.what();
  }
  Log::Error("the preferences start anew, and the old ones are kept as " + Files::SetAside(path) +
             ": " + reason);
  return Values::object();
}

Values& Read() {
  if (store.isRead) return store.values;
  store.isRead = true;
  try {
    store.values = ReadFile();
  } catch (const Error& error) {
    Log::Error(std::string("the preferences can't be read: ") + error.what());
  }
  return store.values;
}

const Values* Find(const std::string& key) {
  const auto found = Read().find(key);
  return found == store.values.end() ? nullptr : &*found;
}

void Set(const std::string& key, Values value) {
  auto& place = Read()[key];
  if (place == value && place.type() == value.type()) return;
  place = std::move(value);
  store.hasChanged = true;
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
void Preferences::Delete(const std::string& key) { store.hasChanged |= Read().erase(key) > 0; }
void Preferences::DeleteAll() {
  store.hasChanged |= !Read().empty();
  store.values = Values::object();
}

void Preferences::Save() {
  if (!store.hasChanged || folders.preferences.empty()) return;
  store.hasChanged = false;  // after a failure, the next change tries again
  try {
    Files::Write(FilePath(), store.values.dump(2, ' ', false, Values::error_handler_t::replace));
  } catch (const Error& error) {
    Log::Error(std::string("the preferences can't be saved: ") + error.what());
  }
}

void Preferences::Reload() { store = {}; }
