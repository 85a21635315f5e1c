#include "services/catalogue/changelog_manager.h"

#include <algorithm>

#include "content/transfer/request_processors.h"
#include "engine/system/files.h"
#include "services/catalogue/cached_files.h"
#include "utilities/data/json.h"
#include "utilities/system/files.h"
#include "utilities/text/text.h"

namespace {

bool IsSameDate(const std::string& a, const std::string& b) {
  return ToUpper(Trim(a)) == ToUpper(Trim(b));
}

// These three log a failure and give nothing.
std::string ReadStored(const UniversalPath& file) {
  try {
    return Files::Exists(file.localPath) ? Files::ReadText(file.localPath) : "";
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to read a changelog file: ") + error.what());
    return "";
  }
}

Task<std::optional<std::string>> Fetch(UniversalPath file) {
  try {
    co_return co_await GetTextFromUrlProcessor(file.serverPath).ProcessRequest({});
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to get a changelog file: ") + error.what());
    co_return std::nullopt;
  }
}

std::optional<ChangelogItems> Parse(const std::string& text) {
  try {
    return Trim(text).empty() ? ChangelogItems() : ReadJson<ChangelogItems>(text);
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to parse a changelog: ") + error.what());
    return {};
  }
}

void DeleteCached(const ChangelogItem& item) {
  const auto& paths = PathManager::Get();
  const auto base = paths.GetFullPath(&paths.changelogDataFolder_relative, PathLocation::Local, "");
  for (const auto& relative : item.paths) {
    const auto path = IOUtilities::CombinePaths({base, relative});
    if (path.empty() || TouchesUserFiles(path)) {
      Log::Warning("the changelog names what is no cached file: " + relative);
      continue;
    }
    IOUtilities::Delete(path);
    Log::Debug("->delete for changelog: " + path);
  }
}

void HandleNewItems(const ChangelogItems& onServer, const ChangelogItems& handled) {
  if (handled.items.empty()) {
    Log::Debug("no locally store changelog items found yet, use entire server stores change log");
  }
  for (const auto& item : onServer.items) {
    const auto isSame = [&](const ChangelogItem& old) { return IsSameDate(old.date, item.date); };
    if (std::ranges::any_of(handled.items, isSame)) continue;
    Log::Debug("found new changelog item to handle: " + item.date);
    DeleteCached(item);
  }
}

}  // namespace

void ChangelogItem::SetCurrentDate() { date = ChangelogManager::GetCurrentDateString(); }

std::string ChangelogManager::GetCurrentDateString() {
  return FormatDate(DateTime::Now(), "M/d/yyyy h:mm:ss a");
}

Task<> ChangelogManager::Initialize() {
  StartChangeLogChecks();
  IsInitialized() = true;
  co_return;
}

Task<> ChangelogManager::Check() {
  const auto& paths = PathManager::Get();
  const auto* folder = &paths.changelogDataFolder_relative;
  const auto dateFile = paths.GetFullUniversalPath(folder, paths.changelogLastUpdated_filename);
  const auto listFile = paths.GetFullUniversalPath(folder, paths.changelogJson_filename);
  if (!dateFile.GotServerPath()) co_return;
  if (reachability() == Reachability::None) {
    co_return Log::Info("no internet, skipping changelog check");
  }
  Log::Debug("download and handle changelog");
  const auto storedDate = ReadStored(dateFile);
  const auto date = (co_await Fetch(dateFile)).value_or("");
  if (Trim(date).empty()) co_return Log::Debug("->no server last change date found, dont update");
  if (IsSameDate(date, storedDate)) co_return Log::Debug("->no new change date found, dont update");
  Log::Debug("->found changes for: " + dateFile.serverPath);

  const auto handled = Parse(ReadStored(listFile)).value_or(ChangelogItems());
  const auto list = co_await Fetch(listFile);
  const auto onServer = list ? Parse(*list) : std::nullopt;
  if (!onServer) co_return;  // the former date stays, so that the next start tries again
  if (onServer->items.empty() && storedDate.empty()) {
    Log::Warning("no server stored changelog file found, but last updated value changed..");
  }
  HandleNewItems(*onServer, handled);
  try {
    Files::Write(dateFile.localPath, date);
    Files::Write(listFile.localPath, *list);
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to store the changelog: ") + error.what());
  }
}
