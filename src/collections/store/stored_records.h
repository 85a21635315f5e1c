#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/errors.h"
#include "engine/system/files.h"
#include "utilities/data/json.h"
#include "utilities/data/lists.h"

// The one way to the files of what the user has written. Nothing that can't be read is ever
// replaced or deleted, and the user hears of whatever goes wrong.

// Hands a file's text to its reader; false if there is no file, or a blank one. If the file can't
// be read or the reader throws, it is set aside under another name, the user is told, and the Error
// goes on to the caller.
bool ReadStoredText(const std::string& path, const std::function<void(const std::string&)>& read);

// The same for a record or a categorised list of records; an empty one without a file.
template <class Records>
std::shared_ptr<Records> ReadStoredRecords(const std::string& path) {
  auto records = std::make_shared<Records>();
  ReadStoredText(path, [&](const std::string& text) { AddFromJson(text, *records); });
  if constexpr (requires { records->GetAllItems(); }) {
    for (auto& entry : records->items) ListExtensions::RemoveEmptyIndexes(entry.item);
  }
  return records;
}

enum class OnFailure { TellTheUser, OnlyLog };  // the latter for callers with words of their own

// False if it failed: the file is as it was then, and nobody may announce a success.
bool WriteStoredRecords(const std::string& path, const std::string& json,
                        OnFailure onFailure = OnFailure::TellTheUser);
// A file, or a folder with all in it. What isn't there counts as deleted.
bool DeleteStoredRecords(const std::string& path, OnFailure onFailure = OnFailure::TellTheUser);
