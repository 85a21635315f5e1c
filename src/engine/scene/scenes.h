#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.h"

enum class SceneLoadMode { Single = 0, Additive = 1 };

// A load under way. Its progress stays at 0.9 until activation is allowed; then the old scene goes,
// with all its hooks, before the first hook of the new one.
class SceneLoad {
 public:
  float Progress() const { return progress_; }
  bool IsDone() const { return progress_ >= 1; }
  void AllowActivation() { activationAllowed_ = true; }

 private:
  friend class Scenes;
  std::string scene_;
  float progress_ = 0;
  bool activationAllowed_ = false;
  bool isUrgent_ = false;
};

// Scenes by name, as they stand in scene data.
class Scenes {
 public:
  static void Load(const std::string& name);  // at the end of this frame
  static std::shared_ptr<SceneLoad> LoadAsync(const std::string& name, bool holdActivation);
  static bool IsLoading();
  static const std::string& ActiveName();
  static int ActiveIndex();
  static std::vector<std::string> Names();  // by name; their places are the build indexes

  inline static Event<const std::string&, SceneLoadMode> OnLoaded;
  inline static Event<const std::string&> OnUnloaded;

  static void Step();  // goes on with loads; once a frame
  static void Stop();  // between runs: there is no scene, and none is on its way
};
