#include "body/widgets/model_viewer.h"

#include "body/details/model_animations.h"
#include "body/selection/selection_manager.h"
#include "interface/screen/full_screen.h"

namespace {

bool IsPaused() {
  return std::ranges::any_of(AnimationManager::WithId(""), [](const auto& group) {
    return std::ranges::count(AnimationManager::setToPauseState, group->id) > 0;
  });
}

}  // namespace

void ModelViewer::OnCreate() {
  ListenForLife<&ModelViewer::ShowPlayState>(AnimationManager::OnAnimateablesInSceneChanges);
}

// The next scene would otherwise begin without its panels.
void ModelViewer::OnDestroy() {
  if (isOpen_) UIEvents::isFullScreenUI = false;
}

void ModelViewer::Open() {
  if (UIEvents::IsFullScreenUI() || !SelectionManager::Get().GotSelection() ||
      gallery->GetTotalNrOfSteps() == 0)
    return;
  isOpen_ = true;
  pagePosition_ = page->NormalizedPosition();
  UIEvents::SetFullScreenUI();  // first, so that the panel doesn't take the deselection for its end
  isolation->EnterIsolationMode();
  for (const auto& button : stepButtons) button->SetInteractable(gallery->GetTotalNrOfSteps() > 1);
  tweener->TweenInVoid();
  gallery->Display();
}

void ModelViewer::Close() {
  if (!std::exchange(isOpen_, false)) return;
  gallery->modelDownloadSetup->ResetAsset();
  tweener->TweenOutVoid();
  isolation->ExitIsolationMode();
  StartRoutine(ComeBack());
}

Routine ModelViewer::ComeBack() {
  constexpr int framesToAppear = 5;
  co_await EndOfFrame{};
  co_await NextFrame{};  // the part is selected again
  UIEvents::SetDefaultScreenUI();
  // A page that comes up goes to its top.
  for (int frame = 0; frame < framesToAppear && !page->object->IsActive(); ++frame)
    co_await NextFrame{};
  page->SetNormalizedPosition(pagePosition_);
}

void ModelViewer::PlayOrPause() {
  const bool plays = IsPaused();
  for (const auto& group : AnimationManager::WithId("")) plays ? group->Play() : group->Pause();
  ShowPlayState();
}

// Between two models the button stays as it is.
void ModelViewer::ShowPlayState() {
  if (AnimationManager::WithId("").empty()) return;
  playIcon->SetActive(IsPaused());
  pauseIcon->SetActive(!IsPaused());
}
