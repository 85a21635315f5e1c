/*
 * Turns the single selected part and the category into the path of a list file, loads that list
 * and then has its files load their metadata. The metadata loads are all created before the first
 * is awaited, and each catches its own exceptions, so a bad file costs a warning and not the
 * request.
 */
#include "body/widgets/pointer_list_processor.h"

#include "body/selection/selection_manager.h"

namespace {

// One file without metadata doesn't cost the others theirs.
template <class Pointer>
Task<> TryToLoadMetadata(std::shared_ptr<Pointer> pointer, CancellationToken token) {
  try {
    co_await pointer->LoadMetadata(token);
  } catch (const std::exception& error) {
    // A cancelled load stays quiet here, because the request throws by itself once all loads are
    // through.
    if (!token.IsCancelled()) Log::Warning(std::string("could not get metadata: ") + error.what());
  }
}

// They load side by side.
std::vector<Task<>> LoadMetadata(const SelectionObjectFilePointerList& list,
                                 const CancellationToken& token) {
  std::vector<Task<>> loads;
  const auto start = [&](const auto& pointers) {
    // Pointer and token go in by value, so each coroutine keeps its own copies after this loop has
    // ended.
    for (const auto& pointer : pointers) loads.push_back(TryToLoadMetadata(pointer, token));
  };
  start(list.textFilePointers);
  start(list.imageFilePointers);
  start(list.audioFilePointers);
  start(list.videoFilePointers);
  start(list.assetBundleFilePointers);
  return loads;
}

}  // namespace

Task<std::shared_ptr<SelectionObjectFilePointerList>>
GetSelectionPointerListProcessor::ProcessRequest(CancellationToken token) {
  const SelectionObject* part = SelectionManager::Get().GetSingleSelection();
  if (!part) co_return nullptr;
  const PathManager& paths = PathManager::Get();
  const UniversalPath path = paths.GetAbsoluteSelectionObjectPathFromRelativePathUniversal(
      paths.GetRelativeSelectionObjectPointerlistFilePath(part,
                                                          paths.GetPointerListFileName(category)));
  const auto list = co_await SelectionObjectFilePointerList::Load(path, token);
  if (!list) co_return nullptr;
  auto loads = LoadMetadata(*list, token);
  for (auto& load : loads) co_await load;
  // Cancelled loads end normally, as their exceptions are caught, so without this check a
  // half-filled list would be returned.
  token.ThrowIfCancelled();
  co_return list;
}
