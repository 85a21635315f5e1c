#include "kit/core/singleton_asset.h"

#include <algorithm>

#include "engine/scene/scenes.h"
#include "utilities/text/text.h"

namespace {

std::string NameOf(const SingletonAsset<>& manager) { return ClassName(typeid(manager)); }

bool BelongsToScene(const SingletonAsset<>& manager) {
  return manager.initializeInEveryScene ||
         ToUpper(Scenes::ActiveName()).starts_with(ToUpper(manager.initializeOnSceneName));
}

}  // namespace

Task<> SingletonAssetsCatelogue::Initialize() {
  Log::Debug("->initialize singleton catelogue");
  const int cycle = cycle_;
  auto managers = singletonAssets;
  std::erase_if(managers, [](const auto& manager) { return !manager; });
  std::ranges::stable_sort(managers, {},
                           [](const auto& manager) { return manager->initializeIndex; });

  for (const auto& manager : managers) {
    if (std::ranges::count(alreadyInitializedsingletonAssets_, manager)) continue;
    if (!BelongsToScene(*manager)) continue;
    if (manager->IsInitialized()) {
      Log::Info("--->ALREADY initialized from catelogue: " + NameOf(*manager));
      continue;
    }
    Log::Info("--->initialize from catelogue: " + NameOf(*manager));
    co_await manager->Initialize();
    if (cycle != cycle_) co_return;  // taken down meanwhile, and perhaps on its way up again
    alreadyInitializedsingletonAssets_.push_back(manager);
  }
  OnInitialized()();
  IsInitialized() = true;
}

void SingletonAssetsCatelogue::DeInitialize() {
  Log::Debug("->DE-initializate singleton catelogue");
  ++cycle_;
  alreadyInitializedsingletonAssets_.clear();
  for (const auto& manager : singletonAssets) {
    if (!manager) continue;
    Log::Info("---->DE-initialize from catelogue: " + NameOf(*manager));
    manager->DeInitialize();
  }
  IsInitialized() = false;
}

void SingletonAssetsCatelogue::RemoveAssetFromCatelogueByName(const std::string& name) {
  const auto cleanName = ReplaceAll(name, ".asset", "");
  Log::Debug("try to remove from singleton catelogue: " + cleanName);
  std::erase_if(singletonAssets,
                [&](const auto& manager) { return manager && manager->name == cleanName; });
}
