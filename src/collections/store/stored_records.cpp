#include "collections/store/stored_records.h"

#include <set>

#include "engine/core/log.h"
#include "interface/popups/questions.h"
#include "utilities/text/text.h"
#include "utilities/text/translation.h"

namespace {

// Files that could be neither read nor renamed. They are set aside before they are changed.
std::set<std::string> unreadFiles;

void SetAsideIfUnread(const std::string& path) {
  if (!unreadFiles.contains(path)) return;
  if (Files::Exists(path)) Log::Warning("a damaged file is kept as " + Files::SetAside(path));
  unreadFiles.erase(path);
}

// Files are read while a scene is being made and written while it goes, when no popup can open.
// Several failures at once give one message.
Task<> TellSoon(std::string key) {
  static std::set<std::string> waiting;
  if (!waiting.insert(key).second) co_return;
  const struct Waiting {
    const std::string& key;
    ~Waiting() { waiting.erase(key); }
  } waits{key};
  co_await NextFrame{};
  co_await NextFrame{};
  Tell(Translate(key));
}

bool Change(const std::string& path, OnFailure onFailure, const std::function<void()>& change) {
  try {
    SetAsideIfUnread(path);
    change();
    return true;
  } catch (const Error& error) {
    Log::Error(std::string("the user's change is not saved: ") + error.what());
    if (onFailure == OnFailure::TellTheUser) TellSoon("fileNotSaved").Forget();
    return false;
  }
}

}  // namespace

bool ReadStoredText(const std::string& path, const std::function<void(const std::string&)>& read) {
  unreadFiles.erase(path);
  if (!Files::Exists(path)) return false;
  try {
    const std::string text = Files::ReadText(path);
    if (Trim(text).empty()) return false;
    read(text);
    return true;
  } catch (const Error&) {
    unreadFiles.insert(path);
    TellSoon("fileDamaged").Forget();
    SetAsideIfUnread(path);
    throw;
  }
}

bool WriteStoredRecords(const std::string& path, const std::string& json, OnFailure onFailure) {
  return Change(path, onFailure, [&] {
    Files::Write(path, json);
    Log::Debug("saved " + path);
  });
}

bool DeleteStoredRecords(const std::string& path, OnFailure onFailure) {
  return Change(path, onFailure, [&] { Files::Delete(path); });
}
