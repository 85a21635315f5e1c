/*
 * Carries one scene load at a time from request to activation. LoadAsync only records the request;
 * Step, called once a frame, builds the objects outside the world and then swaps them in. Progress
 * below 0.9 means building, 0.9 built and waiting, 1 active.
 */
#include "engine/scene/scenes.h"

#include <algorithm>
#include <filesystem>
#include <optional>

#include "engine/core/clock.h"
#include "engine/scene/asset.h"
#include "engine/scene/scene_data.h"
#include "engine/scene/world.h"

namespace {

std::string active;
std::shared_ptr<SceneLoad> load;
std::optional<SceneBuilder> builder;

// A load goes on for this long in each frame, so that the loading scene keeps moving.
constexpr double secondsPerFrame = 0.012;

}  // namespace

// A new request replaces one under way, and what that one had built is dropped.
std::shared_ptr<SceneLoad> Scenes::LoadAsync(const std::string& name, bool holdActivation) {
  load = std::make_shared<SceneLoad>();
  load->scene_ = name;
  load->activationAllowed_ = !holdActivation;
  builder.reset();
  return load;
}

void Scenes::Load(const std::string& name) { LoadAsync(name, false)->isUrgent_ = true; }

void Scenes::Step() {
  if (!load) return;
  const auto current = load;
  if (current->progress_ < 0.9f) {
    if (!builder) builder.emplace(SceneBuilder::OfScene(current->scene_));
    const bool isAtOnce = current->isUrgent_ || !now.isReal;
    const bool isBuilt = builder->Step(isAtOnce ? 1e9 : secondsPerFrame);
    // The builder's share is scaled, so 0.5 shows as 0.45. The cap of 0.89 keeps an unfinished
    // build from reaching 0.9, which is the test for a finished one.
    current->progress_ = isBuilt ? 0.9f : std::min(0.89f, builder->Progress() * 0.9f);
  }
  if (current->progress_ < 0.9f || !current->activationAllowed_) return;
  // The roots are copied, since the builder goes next. Load and builder are cleared before
  // Replace, so that a load requested by a hook in there survives.
  const auto roots = builder->Roots();
  builder.reset();
  load = nullptr;
  const std::string former = std::exchange(active, current->scene_);
  world.Replace(roots, [&] {
    if (!former.empty()) OnUnloaded(former);
  });
  current->progress_ = 1;
  OnLoaded(active, SceneLoadMode::Single);
}

void Scenes::Stop() {
  load = nullptr;
  builder.reset();
  active.clear();
}

bool Scenes::IsLoading() { return load != nullptr; }

const std::string& Scenes::ActiveName() { return active; }

std::vector<std::string> Scenes::Names() {
  std::vector<std::string> names;
  std::error_code none;
  // With the error code, a folder that can't be opened gives an empty list instead of an
  // exception.
  for (const auto& file : std::filesystem::directory_iterator(Assets::Folder() + "/scenes", none)) {
    names.push_back(file.path().stem());
  }
  std::ranges::sort(names);
  return names;
}
int Scenes::ActiveIndex() {
  const auto names = Names();
  const auto place = std::ranges::find(names, active);
  return place == names.end() ? -1 : static_cast<int>(place - names.begin());
}
