/*
 * Writes and reads the user's files so that neither a failed write nor a file from elsewhere costs
 * any text. A change first enters unwritten, then WriteAll tries everything in there, and what
 * fails stays for the next attempt. Reading and listing look at unwritten before the disk, so
 * callers see their own changes at once. The marks in unread and the hashes in known decide
 * whether a file on disk is set aside before it is replaced. Messages are collected and shown
 * together by TellSoon.
 */
#include "collections/store/stored_records.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <optional>
#include <set>

#include "engine/core/log.h"
#include "engine/core/utf8.h"
#include "engine/system/preferences.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "utilities/text/formats.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"
#include "utilities/text/translation.h"

namespace {

// A path has one change at most, as a later one replaces it. An empty text is still a text to
// write, not a deletion.
struct Change {
  UserFile file;
  std::optional<std::string> text;  // none: the file is to be deleted
};
std::map<std::string, Change> unwritten;  // by path
// Reading these failed, or their text made no sense and they couldn't be set aside.
std::set<std::string> unread;             // paths
// What the app last read or wrote, as the hash of its text; nothing where no file was.
std::map<std::string, std::optional<size_t>> known;  // by path

// HasComeSince compares this with the hash of what ReadText returns. Both must agree for an
// untouched file, or the next write would set it aside as changed.
void Know(const std::string& path, const std::optional<std::string>& text) {
  known[path] = text ? std::optional(std::hash<std::string>()(RepairUtf8(*text))) : std::nullopt;
}

// While the app runs, a disk may be mounted, or somebody may copy files.
bool HasComeSince(const std::string& path) {
  const auto former = known.find(path);
  if (former == known.end() || !Files::Exists(path)) return false;
  try {
    // Where no file was known, the empty optional differs from every hash, so a file that has
    // appeared counts as new.
    return former->second != std::hash<std::string>()(Files::ReadText(path));
  } catch (const Error&) {
    // One that can't be read might hold anything, so it counts as changed.
    return true;
  }
}

// Needs at least one path. From "/a/b/x" and "/a/c/y" it climbs over "/a/b", which doesn't hold
// the second, to "/a". The slash keeps "/a/b" from holding "/a/bc/x", and the climb ends at the
// root.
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
  for (const auto& file : files) {
    names.insert(Translate(file.contents));
    if (!file.path.empty()) paths.insert(file.path);
  }
  // Unwritten files come with an empty path and so take the single form, however many there are.
  if (paths.size() > 1) {
    return Format(Translate(text == "fileUnread" ? "filesUnread" : "filesChanged"),
                  {Join({names.begin(), names.end()}, "<br>"), AsTyped(CommonFolder(paths))});
  }
  return Format(Translate(text),
                {Join({names.begin(), names.end()}, ", "), AsTyped(files.front().path)});
}

// Files are read before the first scene has popups and written while the last one goes. Several
// failures at once give one message.
Task<> TellSoon(std::string text, UserFile file) {
  static std::map<std::string, std::vector<UserFile>> all;  // by their texts
  // The first caller waits and tells for all; later ones only add their file and leave.
  const bool isFirst = all.empty();
  all[text].push_back(file);
  if (!isFirst) co_return;
  // Clears the list even if the routine is destroyed while it waits. Otherwise no later call would
  // be the first, and nothing would be told again.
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

// Its new path, or nothing if there is no such file.
std::string SetAsideIfUnread(const std::string& path) {
  if (!unread.contains(path) && !HasComeSince(path)) return "";
  try {
    return Files::SetAside(path);
  } catch (const FileNotFound&) {
    Log::Info("an unread file is gone: " + path);
    return "";
  }
}

// Call it only after the file has been dealt with, as it takes away the mark that protects an
// unread one.
void TellSetAside(const UserFile& file, const std::string& kept) {
  const bool wasUnread = unread.erase(file.path) > 0;
  if (kept.empty()) return;
  Log::Warning("an unread file is kept as " + kept);
  TellSoon(wasUnread ? "fileUnread" : "fileChanged", {kept, file.contents}).Forget();
}

// Setting aside comes first, since afterwards the foreign text would be gone. On an error the
// marks are still as they were, so the next attempt protects the file again.
void Write(const UserFile& file, const std::optional<std::string>& text) {
  const std::string kept = SetAsideIfUnread(file.path);
  try {
    text ? Files::Write(file.path, *text) : Files::Delete(file.path);
  } catch (const Error&) {
    if (!kept.empty()) std::rename(kept.c_str(), file.path.c_str());  // nothing has replaced it
    throw;
  }
  TellSetAside(file, kept);
  Know(file.path, text);
  Log::Debug((text ? "saved " : "deleted ") + file.path);
}

bool TryToWrite(const Change& change) {
  try {
    Write(change.file, change.text);
    return true;
  } catch (const Error& error) {
    Log::Error(std::string("the user's change is not saved yet: ") + error.what());
    return false;
  }
}

void WriteAll() {
  // Collected first, because saveAgain may change unwritten, which would disturb the loop over it.
  std::vector<UserFile> lists;
  for (const auto& [path, change] : unwritten) {
    const bool isList = change.file.saveAgain && !unread.contains(path);
    if (isList && HasComeSince(path)) lists.push_back(change.file);
  }
  for (const auto& list : lists) {
    // The waiting text is older than the file, so it is dropped and its owner saves anew. If an
    // earlier saveAgain has already removed the entry, there is nothing left to do.
    if (unwritten.erase(list.path)) list.saveAgain();
  }
  std::erase_if(unwritten, [](const auto& entry) { return TryToWrite(entry.second); });
}

bool Keep(const std::vector<UserFile>& files, const std::optional<std::string>& text) {
  std::set<std::string> told;
  // While a change of the same contents is still waiting from before, the user has heard of it and
  // isn't told again.
  for (const auto& [path, change] : unwritten) told.insert(change.file.contents);
  for (const auto& file : files) {
    // A folder that was to go has a use again.
    std::erase_if(unwritten, [&](const auto& entry) {
      return text && !entry.second.text && file.path.starts_with(entry.first + "/");
    });
    unwritten[file.path] = {file, text};
  }
  WriteAll();
  bool isWritten = true;
  for (const auto& file : files) {
    if (!unwritten.contains(file.path)) continue;
    isWritten = false;
    if (told.insert(file.contents).second) TellUnwritten(file.contents);
  }
  return isWritten;
}

}  // namespace

// False means that read was not called: there is no file, it is blank, or its deletion is waiting.
// Errors from the disk and from read are passed on.
bool ReadStoredText(const UserFile& file, const std::function<void(const std::string&)>& read) {
  if (const auto change = unwritten.find(file.path); change != unwritten.end()) {
    change->second.file = file;  // after a new start, whoever is to save it again is another one
    const auto text = change->second.text;
    if (text) read(*text);
    return text.has_value();
  }
  std::string text;
  try {
    text = Files::ReadText(file.path);
  } catch (const FileNotFound&) {
    unread.erase(file.path);
    Know(file.path, std::nullopt);
    return false;
  } catch (const Error&) {
    // Told at the first failure only, until a read succeeds or the file is gone.
    if (unread.insert(file.path).second) TellUnread(file);
    throw;
  }
  unread.erase(file.path);
  Know(file.path, text);
  if (Trim(text).empty()) return false;
  try {
    read(text);
    return true;
  } catch (const Error&) {
    // The hash is known by now, so without this mark SetAsideIfUnread would leave the file in
    // place. If setting it aside fails, the mark remains for the next write.
    unread.insert(file.path);
    try {
      TellSetAside(file, SetAsideIfUnread(file.path));
    } catch (const Error&) {
      TellUnread(file);
    }
    throw;
  }
}

// A waiting change wins, because ReadStoredText would return that and not the file.
bool WaitsToBeRead(const std::string& path) {
  return (unread.contains(path) || HasComeSince(path)) && !unwritten.contains(path);
}

bool WriteStoredRecords(const UserFile& file, const std::string& json) {
  return !file.path.empty() && Keep({file}, json);
}

bool DeleteStoredRecords(const UserFile& file) {
  return !file.path.empty() && DeleteAllStored({file});
}

bool DeleteAllStored(const std::vector<UserFile>& files) {
  for (const auto& file : files) {
    const std::string folder = file.path + "/";
    // A path may be a folder. Changes waiting below it would bring its files back after the
    // deletion.
    std::erase_if(unwritten, [&](const auto& entry) { return entry.first.starts_with(folder); });
  }
  return Keep(files, std::nullopt);
}

// Goes past the queue and throws on failure; the waiting change is dropped only once the new text
// is on disk.
void ReplaceStoredFile(const UserFile& file, const std::string& text) {
  Write(file, text);
  unwritten.erase(file.path);
}

// Unlike Write, this sets nothing aside.
void DeleteStoredFile(const std::string& path) {
  Files::Delete(path);
  Know(path, std::nullopt);
  unread.erase(path);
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
    // Removed first, so a waiting text isn't listed twice and a waiting deletion not at all. This
    // also works on an empty listing after an error.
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

// Tries once more and names what is still unsaved; an empty result means that nothing is left.
std::string WriteAllStored() {
  WriteAll();
  std::set<std::string> left;
  for (const auto& [path, change] : unwritten) left.insert(Translate(change.file.contents));
  if (!Preferences::AreSaved()) left.insert(Translate("yourSettings"));
  return Join({left.begin(), left.end()}, "<br>");
}

// Waiting changes are dropped unwritten. Without hashes, HasComeSince is false for a path until it
// is read or written again.
void ForgetUnwritten() {
  unwritten.clear();
  unread.clear();
  known.clear();
}

void TellUnwritten(const std::string& contents) {
  TellSoon("fileUnwritten", {"", contents}).Forget();
}
void TellUnread(const UserFile& file) { TellSoon("fileUnread", file).Forget(); }
