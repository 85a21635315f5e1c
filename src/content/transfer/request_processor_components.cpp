/*
 * Reads paths and values from the scene references at the time of a run and hands them to the
 * plain processors, which do the loading and saving. Most components add little to that. The
 * exceptions are the one that remembers its last text, the one that gathers several texts by
 * category and the image loader with an optional delay.
 */
#include "content/transfer/request_processor_components.h"

#include "content/transfer/request_processors.h"
#include "utilities/data/random.h"
#include "utilities/system/files.h"
#include "utilities/system/logging.h"
#include "utilities/system/web_requests.h"
#include "utilities/text/translation.h"

namespace {

// Makes a reference optional: one that isn't set gives an empty path.
std::string PathOf(const IPathContainer& path) { return path ? path->GetPath() : ""; }

}  // namespace

Task<std::string> GetTextFromPathProcessor_Mono::ProcessRequest(CancellationToken token) {
  const auto path = gotPathContainer->GetPath();
  if (Logging::all) Log::Info("try to load text from path: " + path);
  try {
    GetTextFromPathProcessor processor(path);
    // Awaited inside the try, since returning the task itself would let a failure of the load pass
    // by the catch. The error is logged and thrown on, so the request still sees it.
    co_return co_await processor.ProcessRequest(token);
  } catch (const std::exception& error) {
    Log::Error(ClassName(typeid(error)));
    Log::Error(error.what());
    throw;
  }
}

Task<bool> SaveTextToPathProcessor_Mono::ProcessRequest(CancellationToken token) {
  // A run that is already cancelled stops before the value is fetched and anything is written.
  token.ThrowIfCancelled();
  SaveTextToFilePathProcessor processor(gotPathContainer->GetPath(),
                                        getableStringValueToSaveContainer->GetValue(), overwrite);
  co_return co_await processor.ProcessRequest(token);
}

Task<std::string> GetTextFromUrlProcessor_Mono::ProcessRequest(CancellationToken token) {
  return GetTextFromUrlProcessor(gotPathContainer->GetPath()).ProcessRequest(std::move(token));
}

Task<std::string> GetTextFromUrlOrPathAndSaveProcessor_Mono::ProcessRequest(
    CancellationToken token) {
  // The paths are taken once, before the await, so the result is later stored with the places it
  // was really asked from, even if the references change meanwhile.
  const UniversalPath path{PathOf(globlPath), PathOf(localPath), PathOf(streamingAssetsPath)};
  // Reuse needs a remembered text and the same server and local path. An empty text is never
  // reused, so after one the next run loads again.
  if (resuseResultIfSamePath && !lastProcessedRequestData_.empty() &&
      lastProcessedRequestData_globalPath_ == path.serverPath &&
      lastProcessedRequestData_localPath_ == path.localPath) {
    Log::Debug("reuse last gotten processor data");
    co_return lastProcessedRequestData_;
  }
  const auto text = co_await GetTextFromUrlOrPathAndSaveProcessor(path).ProcessRequest(token);
  // Reached only after a successful load. If it throws, the earlier text and its paths stay as
  // they were.
  lastProcessedRequestData_ = text;
  lastProcessedRequestData_localPath_ = path.localPath;
  lastProcessedRequestData_globalPath_ = path.serverPath;
  co_return text;
}

Task<std::shared_ptr<ICategorized<std::string>>>
GetCategorizedTextFromUrlOrPathAndSaveProcessor_Mono::ProcessRequest(CancellationToken token) {
  const auto texts = std::make_shared<CategorizedString>();
  // Published before the texts arrive, so during a run it holds just those loaded so far. It is
  // the same object that the run returns.
  categories = texts;
  // Goes through a copy, because the scene's list could change during the awaits and invalidate
  // the loop. The items load one after another, and one that throws ends the whole run.
  for (const CategoryFileItem& item : std::vector(searchableFilesToUse)) {
    if (item.categoryName.empty()) continue;
    const auto text = co_await GetText(item, token);
    // A category without text is left out, so the result may have fewer entries than the list.
    if (!text.empty()) texts->AddCategory(Translate(item.categoryName), text, true);
  }
  co_return texts;
}

Task<std::string> GetCategorizedTextFromUrlOrPathAndSaveProcessor_Mono::GetText(
    CategoryFileItem item, CancellationToken token) {
  const auto relativePath = item.relativePath->GetPath();
  const auto path = IOUtilities::CombinePaths({item.localPath->GetPath(), relativePath});
  // Without a server folder the text comes from the device alone. With one, the same relative path
  // is joined to both folders.
  if (!item.globlPath) return GetTextFromPathProcessor(path).ProcessRequest(std::move(token));
  const auto url = IOUtilities::CombinePaths({item.globlPath->GetPath(), relativePath});
  Log::Info(url);
  return GetTextFromUrlOrPathAndSaveProcessor(url, path).ProcessRequest(std::move(token));
}

Task<TexturePointer> GetImgFromUrlProcessor_Mono::ProcessRequest(CancellationToken token) {
  const auto url = gotPath->GetPath();
  // The address was read before the wait, so a change during it doesn't affect this run. The delay
  // adds at least half a second.
  if (addExtraTimeTesting) co_await Milliseconds(500 + Random::Below(1500));
  co_return co_await GetImgFromUrlProcessor(url).ProcessRequest(token);
}

Task<TexturePointer> GetImgFromUrlOrPathAndSaveProcssor_Mono::ProcessRequest(
    CancellationToken token) {
  const auto url = PathOf(globalPath);
  // With the flag set the localPath reference is ignored and the place on the device is worked out
  // from the address.
  const auto path = replaceServerPartByLocalStorage
                        ? WebRequestUtilities::ReplaceServerPartWithPersistantDataPath(url)
                        : PathOf(localPath);
  return GetImgFromUrlOrPathAndSaveProcessor(url, path, PathOf(streamingAssetsPath))
      .ProcessRequest(std::move(token));
}

Task<std::string> GetTextFromUrlWithFormProcessor_Mono::ProcessRequest(CancellationToken token) {
  return GetTextFromUrlWithFormProcessor(gotPathContainer->GetPath(), gotFormContainer->GetForm())
      .ProcessRequest(std::move(token));
}
