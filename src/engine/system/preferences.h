#pragma once
#include <functional>
#include <string>

// Small values that outlive the run, by keys of any characters. A value that was stored as another
// kind counts as missing. Changes are written by Save, which the app calls with each frame.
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

void Save();       // what has changed since the last try
void SaveAgain();  // also what couldn't be written then
bool AreSaved();

// Tries again if the file could not be read. Until it can, the app must note nothing for itself:
// the first change sets the file aside.
bool CanBeRead();
void Reload();  // forgets what wasn't saved and reads the file at the next use

// The app plugs in how the user hears that they can't be written, or not be read and where the file
// is kept.
inline std::function<void()> tellUnwritten;
inline std::function<void(const std::string& path)> tellUnread;

}  // namespace Preferences
