#pragma once
#include <memory>
#include <string>

#include "engine/core/errors.h"
#include "engine/system/files.h"
#include "kit/values/categorized.h"
#include "utilities/data/json.h"

// The file of a categorised list of the user's own records; an empty list without one. What can't
// be read is kept under another name, so that the next save doesn't replace it, and then it throws.
template <class List>
std::shared_ptr<List> ReadStoredRecords(const std::string& path) {
  auto list = std::make_shared<List>();
  if (!Files::Exists(path)) return list;
  try {
    const std::string text = Files::ReadText(path);
    if (!Trim(text).empty()) AddFromJson(text, *list);
  } catch (const Error&) {
    Files::SetAside(path);
    throw;
  }
  for (auto& entry : list->items) ListExtensions::RemoveEmptyIndexes(entry.item);
  return list;
}

// Writes such a file. If that fails, the user is told; the list is still in memory then, and the
// next change writes all of it.
void WriteStoredRecords(const std::string& path, const std::string& json);
