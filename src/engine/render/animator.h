#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/curve.h"
#include "engine/scene/asset.h"
#include "engine/scene/component.h"

// Moves of an object and of what hangs on it. Its name is that of the state which plays it.
class AnimationClip : public Asset {
 public:
  FIELDS(Asset, seconds, loops, tracks)
  enum class Property { Position, Rotation, Scale };
  struct Track {
    std::string child;  // by its path; empty for the object itself
    Property property = Property::Position;
    AnimationCurve x, y, z;  // over 0 to 1 of the clip
    RECORD_FIELDS(child, property, x, y, z)
  };
  float seconds = 1;
  bool loops = false;
  std::vector<Track> tracks;
};
ENUMERATORS(AnimationClip::Property, "position", "rotation", "scale");

// Plays one of its states at a time, from the first on.
class Animator : public Component {
 public:
  FIELDS(Component, states, speed)
  struct State {
    Ref<AnimationClip> clip;
    std::string trigger;  // that starts it
    Callbacks atEnd;
    RECORD_FIELDS(clip, trigger, atEnd)
  };
  std::vector<State> states;
  float speed = 1;  // 0 stands still

  void Play(const std::string& state);  // from its beginning
  void SetTrigger(const std::string& trigger);
  void SetNumber(const std::string& name, float value) { numbers_[name] = value; }
  float GetNumber(const std::string& name) const;
  const std::string& PresentState() const;

  void OnStart() override;
  void OnFrame() override;

 private:
  void Start(size_t state);
  void Apply(const AnimationClip& clip, float part) const;

  size_t present_ = 0;
  float time_ = 0;
  bool isPlaying_ = false;
  std::unordered_map<std::string, float> numbers_;
};
