#pragma once
#include <string>

// Small values that outlive the run, by keys of any characters. A value that was stored as another
// kind counts as missing. Changes are written by Save, which the app also calls when it loses the
// focus, is paused or ends.
namespace Preferences {

int GetInt(const std::string& key, int fallback = 0);
float GetFloat(const std::string& key, float fallback = 0);
std::string GetText(const std::string& key, const std::string& fallback = "");
void SetInt(const std::string& key, int value);
void SetFloat(const std::string& key, float value);
void SetText(const std::string& key, const std::string& value);

bool Has(const std::string& key);
void Delete(const std::string& key);
void DeleteAll();

void Save();    // does nothing when nothing changed
void Reload();  // forgets what wasn't saved and reads the file at the next use

}  // namespace Preferences
