#pragma once
#include <optional>
#include <string>
#include <vector>

#include "kit/core/singleton_asset.h"
#include "kit/values/path_manager.h"
#include "utilities/data/record.h"

// Files and folders below "data" that have changed on the server.
struct ChangelogItem {
  std::string date;  // only compared: it names the entry
  std::vector<std::string> paths;
  RECORD(ChangelogItem, date, paths)
  void SetCurrentDate();
};
struct ChangelogItems {
  std::vector<ChangelogItem> items;
  RECORD(ChangelogItems, items)
};

// At each start, deletes the cached files that the server's changelog has named since the last
// check. They are fetched again when a page asks for them. The start doesn't wait for it.
class ChangelogManager : public SingletonAsset<ChangelogManager> {
 public:
  Task<> Initialize() override;
  void DeInitialize() override { IsInitialized() = false; }

  void StartChangeLogChecks() { Check().Forget(); }
  static std::string GetCurrentDateString();

 private:
  static Task<> Check();
};
