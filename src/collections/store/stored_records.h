#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/errors.h"
#include "engine/system/files.h"
#include "utilities/data/json.h"
#include "utilities/data/lists.h"

// The one way to the files of what the user has written.
//
// What can't be written stays as the user wants it: reading gives it back, and it is written again
// with the next change, whenever the app saves, and at its end. Nothing that the app hasn't read is
// ever replaced or deleted: damaged content is set aside under another name at once; what is
// unreadable, or was put there by somebody else since, stays in its place, and is set aside only
// when it would be replaced. The user hears of each.

struct UserFile {
  std::string path;
  std::string contents;  // the key of a text such as "Your groups"
  // Of a list that waits to be written where somebody else has put another one since: reads that
  // one again and writes both. Without this, the other one is set aside.
  std::function<void()> saveAgain = {};
};

// Hands a file's text to its reader; false if there is no file, or a blank one. If the file can't
// be read or the reader throws, the Error goes on to the caller.
bool ReadStoredText(const UserFile& file, const std::function<void(const std::string&)>& read);

// The same for a record or a categorised list of records.
template <class Records>
bool ReadStoredRecords(const UserFile& file, Records& records) {
  constexpr bool isList = requires { records.GetAllItems(); };
  const bool isThere = ReadStoredText(file, [&](const std::string& text) {
    if (isList && !json_data::FindMember(*json_data::Parse(text), "items")) {
      throw Error("the list is missing");
    }
    AddFromJson(text, records);
  });
  if constexpr (isList) {
    for (auto& entry : records.items) ListExtensions::RemoveEmptyIndexes(entry.item);
  }
  return isThere;
}

template <class Records>
std::shared_ptr<Records> ReadStoredRecords(const UserFile& file) {  // empty ones without a file
  auto records = std::make_shared<Records>();
  ReadStoredRecords(file, *records);
  return records;
}

// Its file could not be read so far, or is another one than was read or written last. Read it again
// before you change what it holds, and keep what the user has added meanwhile.
bool WaitsToBeRead(const std::string& path);

// Both are false if it has to be tried again; then nobody may announce a success. The second takes
// a folder, too, and what isn't there counts as deleted.
bool WriteStoredRecords(const UserFile& file, const std::string& json);
bool DeleteStoredRecords(const UserFile& file);
bool DeleteAllStored(const std::vector<UserFile>& files);

// For callers with words of their own, who keep what can't be written by themselves: these throw an
// Error, and the file is as it was. The second also deletes what the app hasn't read.
void ReplaceStoredFile(const UserFile& file, const std::string& text);
void DeleteStoredFile(const std::string& path);

// All files in a folder and those below it, as they are once all has been written.
std::vector<std::string> ListStoredFiles(const UserFile& folder);

// What isn't on the disk yet: texts by path, and none for what is to be deleted.
std::map<std::string, std::optional<std::string>> UnwrittenFiles();

// Tries again. What then still can't be written is told by the texts of its contents, a line each.
std::string WriteAllStored();
void ForgetUnwritten();  // as the end of the process does: between tests

// Popups for what is kept elsewhere but by the same rule.
void TellUnwritten(const std::string& contents);
void TellUnread(const UserFile& file);
