#include "collections/store/stored_records.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <optional>
#include <set>

#include "engine/core/log.h"
#include "engine/system/preferences.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "utilities/text/formats.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"
#include "utilities/text/translation.h"

namespace {

struct Change {
  std::string contents;
  std::optional<std::string> text;  // none: the file is to be deleted
};
std::map<std::string, Change> unwritten;    // by path
std::map<std::string, std::string> unread;  // contents by path

std::string CommonFolder(const std::set<std::string>& paths) {
  std::filesystem::path folder = *paths.begin();
  const auto holds = [&](const std::string& path) {
    return path.starts_with(folder.string() + "/");
  };
  while (folder.has_relative_path() && !std::ranges::all_of(paths, holds)) {
    folder = folder.parent_path();
  }
  return folder;
}

std::string Compose(const std::string& text, const std::vector<UserFile>& files) {
  std::set<std::string> names, paths;
  for (const auto& [path, contents] : files) {
    names.insert(Translate(contents));
    if (!path.empty()) paths.insert(path);
  }
  if (paths.size() > 1) {
    return Format(Translate("filesUnread"),
                  {Join({names.begin(), names.end()}, "<br>"), AsTyped(CommonFolder(paths))});
  }
  return Format(Translate(text),
                {Join({names.begin(), names.end()}, ", "), AsTyped(files.front().path)});
}

// Files are read before the first scene has popups and written while the last one goes. Several
// failures at once give one message.
Task<> TellSoon(std::string text, UserFile file) {
  static std::map<std::string, std::vector<UserFile>> all;  // by their texts
  const bool isFirst = all.empty();
  all[text].push_back(file);
  if (!isFirst) co_return;
  const struct Told {
    ~Told() { all.clear(); }
  } told;
  while (!NotificationManager::Instance()) co_await NextFrame{};
  co_await NextFrame{};
  co_await NextFrame{};
  std::vector<std::string> messages;
  for (const auto& [key, files] : all) messages.push_back(Compose(key, files));
  Tell(Join(messages, "<br><br>"));
}

void SetAsideIfUnread(const std::string& path) {
  const auto found = unread.find(path);
  if (found == unread.end()) return;
  try {
    const std::string kept = Files::SetAside(path);
    Log::Warning("an unreadable file is kept as " + kept);
    TellUnread({kept, found->second});
  } catch (const FileNotFound&) {
    Log::Info("an unreadable file is gone: " + path);
  }
  unread.erase(found);
}

void Write(const std::string& path, const std::optional<std::string>& text) {
  SetAsideIfUnread(path);
  text ? Files::Write(path, *text) : Files::Delete(path);
  Log::Debug((text ? "saved " : "deleted ") + path);
}

bool TryToWrite(const std::string& path, const Change& change) {
  try {
    Write(path, change.text);
    return true;
  } catch (const Error& error) {
    Log::Error(std::string("the user's change is not saved yet: ") + error.what());
    return false;
  }
}

void WriteAll() {
  std::erase_if(unwritten, [](const auto& entry) { return TryToWrite(entry.first, entry.second); });
}

bool Keep(const UserFile& file, std::optional<std::string> text) {
  if (file.path.empty()) return false;
  const bool isKnown = std::ranges::any_of(
      unwritten, [&](const auto& entry) { return entry.second.contents == file.contents; });
  unwritten[file.path] = {file.contents, std::move(text)};
  WriteAll();
  if (!unwritten.contains(file.path)) return true;
  if (!isKnown) TellUnwritten(file.contents);
  return false;
}

}  // namespace

bool ReadStoredText(const UserFile& file, const std::function<void(const std::string&)>& read) {
  if (const auto change = unwritten.find(file.path); change != unwritten.end()) {
    const auto text = change->second.text;
    if (text) read(*text);
    return text.has_value();
  }
  std::string text;
  try {
    text = Files::ReadText(file.path);
  } catch (const FileNotFound&) {
    unread.erase(file.path);
    return false;
  } catch (const Error&) {
    if (unread.emplace(file.path, file.contents).second) TellUnread(file);
    throw;
  }
  unread.erase(file.path);
  if (Trim(text).empty()) return false;
  try {
    read(text);
    return true;
  } catch (const Error&) {
    unread.emplace(file.path, file.contents);
    try {
      SetAsideIfUnread(file.path);
    } catch (const Error&) {
      TellUnread(file);
    }
    throw;
  }
}

bool WaitsToBeRead(const std::string& path) {
  return unread.contains(path) && !unwritten.contains(path);
}

bool WriteStoredRecords(const UserFile& file, const std::string& json) { return Keep(file, json); }
bool DeleteStoredRecords(const UserFile& file) {
  std::erase_if(unwritten, [&](auto& entry) { return entry.first.starts_with(file.path + "/"); });
  return Keep(file, std::nullopt);
}

void ReplaceStoredFile(const std::string& path, const std::string& text) {
  Write(path, text);
  unwritten.erase(path);
}

void DeleteStoredFile(const std::string& path) {
  Write(path, std::nullopt);
  unwritten.erase(path);
}

std::vector<std::string> ListStoredFiles(const UserFile& folder) {
  std::vector<std::string> paths;
  try {
    paths = Files::ListFiles(folder.path, Files::Depth::AllLevels);
  } catch (const Error& error) {
    Log::Error(error.what());
    TellUnread(folder);
  }
  for (const auto& [path, change] : unwritten) {
    if (!path.starts_with(folder.path + "/")) continue;
    std::erase(paths, path);
    if (change.text) paths.push_back(path);
  }
  return paths;
}

std::map<std::string, std::optional<std::string>> UnwrittenFiles() {
  std::map<std::string, std::optional<std::string>> files;
  for (const auto& [path, change] : unwritten) files[path] = change.text;
  return files;
}

std::string WriteAllStored() {
  WriteAll();
  std::set<std::string> left;
  for (const auto& [path, change] : unwritten) left.insert(Translate(change.contents));
  if (!Preferences::AreSaved()) left.insert(Translate("yourSettings"));
  return Join({left.begin(), left.end()}, "<br>");
}

void ForgetUnwritten() {
  unwritten.clear();
  unread.clear();
}

void TellUnwritten(const std::string& contents) {
  TellSoon("fileUnwritten", {"", contents}).Forget();
}
void TellUnread(const UserFile& file) { TellSoon("fileUnread", file).Forget(); }
