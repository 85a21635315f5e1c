#include "kit/lifecycle/start_up.h"

namespace {

void SetActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (const auto& object : objects) {
    if (object) object->SetActive(active);
  }
}

}  // namespace

Task<> InitializeAssetsCatelogue::Initialize() {
  SetActive(hideOnStartup, false);
  if (inTweener) {
    inTweener->HardSetTweenOut();
    co_await Milliseconds(100);
    co_await inTweener->TweenInAsync();
  }
  try {
    co_await singletonCatelogue->Initialize();
  } catch (...) {
    if (showOnFailure) showOnFailure->SetActive(true);
    throw;
  }
  if (!singletonCatelogue->IsInitialized()) co_return;  // taken down meanwhile, with this scene
  IsInitialized() = true;
  SetActive(hideOnStartup, true);
  if (outTweener) {
    co_await Milliseconds(100);
    co_await outTweener->TweenOutAsync();
  }
  OnInitialized()();
}

void InitializeAssetsCatelogue::Deinitialize() {
  if (singletonCatelogue) singletonCatelogue->DeInitialize();
}
