/*
 * Moves textures and runs groups of animated pieces. When a manager is enabled, it gathers the
 * pieces below its parent, enters itself and them in lists shared by the whole scene, and plays or
 * pauses them by what was last recorded for its id. Disabling takes the entries out but leaves
 * that record, so the next manager with the id goes on in the same state.
 */
#include "body/details/model_animations.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "utilities/data/lists.h"
#include "utilities/scene/scene_objects.h"

namespace {

template <class T>
void AddOnce(std::vector<T>& list, const T& item) {
  if (std::ranges::count(list, item) == 0) list.push_back(item);
}

void LogCount() {
  Log::Debug(fmt::format("nr of active animateables in scene: {}",
                         AnimationManager::activeAnimateablesInScene.size()));
}

// A piece may end others while it is played.
void ForEach(const std::vector<Ref<Animateable>>& list, void (Animateable::*action)()) {
  // Runs over a copy, since a call may disable a manager and so change the very list that is being
  // played.
  for (const auto pieces = list; const auto& piece : pieces) {
    if (piece) ((*piece).*action)();
  }
}

}  // namespace

void MoveTextureAnimatable::OnEnable() {
  if (targetMaterial) FindProperty();
}

void MoveTextureAnimatable::FindProperty() {
  const auto names = targetMaterial->TextureProperties();
  validPropertyName_ = std::ranges::count(names, texturePropertyName) > 0;
  for (const std::string& name : names) Log::Info("item: " + name);
}

void MoveTextureAnimatable::OnFrame() {
  if (!play) return;
  // The renderer's material is fetched at the first frame that plays and then kept, so this runs
  // once.
  if (!targetMaterial && targetRenderer) {
    targetMaterial = &targetRenderer->OwnMaterial();
    FindProperty();
  }
  if (!targetMaterial || !validPropertyName_) return;
  time_ += now.gameDelta * speed.Value();
  if (useCurve) {
    // Wraps the time so that the curve repeats: 1.2 becomes 0.2.
    time_ = std::fmod(time_, 1.f);
    offset += direction * movementCurve.Value().Evaluate(time_) * scaleFactor.Value();
  } else {
    // Worked out anew from the total time, so the wrapping below never adds up.
    offset = direction * time_ * scaleFactor.Value();
  }
  if (loopOffset) {
    offset = {LoopOffset(offset.x, loopingOffsetX.x, loopingOffsetX.y),
              LoopOffset(offset.y, loopingOffsetY.x, loopingOffsetY.y)};
  }
  targetMaterial->SetTextureOffset(texturePropertyName, offset);
}

float MoveTextureAnimatable::LoopOffset(float offset, float minBound, float maxBound) {
  const float turn = maxBound - minBound;
  // Equal or reversed bounds would mean a division by zero or turns the wrong way.
  if (!(turn > 0)) return offset;
  // From -0.5 to 0.5 a turn is 1: 1.2 lies 0.7 too far, takes one turn and gives 0.2.
  if (offset > maxBound) return offset - turn * std::ceil((offset - maxBound) / turn);
  if (offset < minBound) return offset + turn * std::ceil((minBound - offset) / turn);
  return offset;
}

void AnimationManager::OnEnable() {
  AddOnce(activeAnimationManagersInScene, Ref(this));
  for (Animateable* piece :
       TransformUtilities::GetAllChildrenOfType<Animateable>(animateablesParent.Get(), false)) {
    // A manager is a piece too, and holding itself would make Play call itself without end.
    if (piece != this) AddOnce(animateables, Ref(piece));
  }
  for (const auto& piece : animateables) {
    if (piece) AddOnce(activeAnimateablesInScene, piece);
  }
  ListExtensions::DebugLogList(setToPlayState, "play state:", true);
  ListExtensions::DebugLogList(setToPauseState, "pause state:", true);
  // A recorded state beats startPlayState, which counts only while the id is in neither list.
  const bool plays = std::ranges::count(setToPlayState, id) > 0 ||
                     (std::ranges::count(setToPauseState, id) == 0 && startPlayState);
  plays ? Play() : Pause();
  OnAnimateablesInSceneChanges();
  LogCount();
}

void AnimationManager::OnDisable() {
  std::erase(activeAnimationManagersInScene, Ref(this));
  for (const auto& piece : animateables) std::erase(activeAnimateablesInScene, piece);
  // Cleared only now, because the loop above needs it to find the entries to remove.
  animateables.clear();
  OnAnimateablesInSceneChanges();
  LogCount();
}

void AnimationManager::Play() {
  AddOnce(setToPlayState, id);
  std::erase(setToPauseState, id);
  ForEach(animateables, &Animateable::Play);
}
void AnimationManager::Pause() {
  AddOnce(setToPauseState, id);
  std::erase(setToPlayState, id);
  ForEach(animateables, &Animateable::Pause);
}

void AnimationManager::PlayAllActiveAnimateablesInScene() {
  ForEach(activeAnimateablesInScene, &Animateable::Play);
}
void AnimationManager::PauseAllActiveAnimateablesInScene() {
  ForEach(activeAnimateablesInScene, &Animateable::Pause);
}

std::vector<Ref<AnimationManager>> AnimationManager::WithId(const std::string& id) {
  auto managers = activeAnimationManagersInScene;
  // Drops empty references too, so callers may use each manager without a check.
  std::erase_if(managers, [&](const auto& manager) {
    return !manager || (!id.empty() && manager->id != id);
  });
  return managers;
}

bool IfAnimateablesInScene::GetConditionalState() {
  return std::ranges::any_of(AnimationManager::WithId(id),
                             [](const auto& manager) { return !manager->animateables.empty(); });
}
