/*
 * Runs one state's clip at a time and writes its curves into the transforms of the object and its
 * children. Play, SetTrigger and OnStart all go through Start, which rewinds; OnFrame then turns
 * the elapsed time into a part of the clip and applies it. A clip that doesn't loop ends by
 * calling the state's callbacks.
 */
#include "engine/render/animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/scene/scene_object.h"

namespace {

const std::string speedNumber = "AnimationSpeed";  // slows or hastens all states

}  // namespace

void Animator::Play(const std::string& state) {
  const auto found = std::ranges::find_if(
      states, [&](const State& one) { return one.clip && one.clip->name == state; });
  if (found != states.end()) Start(static_cast<size_t>(found - states.begin()));
}

void Animator::SetTrigger(const std::string& trigger) {
  // The first state with this trigger starts at once, even if it is already playing; an unknown
  // trigger changes nothing.
  const auto found = std::ranges::find(states, trigger, &State::trigger);
  if (found != states.end()) Start(static_cast<size_t>(found - states.begin()));
}

float Animator::GetNumber(const std::string& name) const {
  const auto found = numbers_.find(name);
  return found == numbers_.end() ? 0 : found->second;
}

const std::string& Animator::PresentState() const {
  static const std::string none;
  return isPlaying_ && states[present_].clip ? states[present_].clip->name : none;
}

void Animator::OnStart() {
  // A state that was started earlier is kept.
  if (!isPlaying_ && !states.empty()) Start(0);
}

void Animator::Start(size_t state) {
  present_ = state;
  time_ = 0;
  isPlaying_ = true;
}

void Animator::OnFrame() {
  if (!isPlaying_ || !states[present_].clip) return;
  const AnimationClip& clip = *states[present_].clip;
  // GetNumber gives 0 for a missing number, which would halt the animation.
  const float hasten = numbers_.contains(speedNumber) ? GetNumber(speedNumber) : 1;
  if (speed * hasten == 0) return;
  time_ += now.gameDelta * speed * hasten;
  const float part = clip.seconds > 0 ? time_ / clip.seconds : 1;
  // At 5 s a clip of 2 s has part 2.5 and shows 0.5. Backwards, -0.25 becomes 0.75.
  if (clip.loops) return Apply(clip, part - std::floor(part));
  Apply(clip, std::clamp(part, 0.f, 1.f));
  if (part < 1) return;
  // Cleared before the callbacks, or it would undo a Start of theirs. They are copied, as they may
  // change the states.
  isPlaying_ = false;
  const Callbacks atEnd = states[present_].atEnd;  // they may start the next state
  atEnd();
}

void Animator::Apply(const AnimationClip& clip, float part) const {
  for (const AnimationClip::Track& track : clip.tracks) {
    SceneObject* target = track.child.empty() ? object.Get() : object->FindChild(track.child);
    if (!target) continue;
    const Vec3 value(track.x.Evaluate(part), track.y.Evaluate(part), track.z.Evaluate(part));
    Transform& transform = target->GetTransform();
    switch (track.property) {
      case AnimationClip::Property::Position:
        transform.SetLocalPosition(value);
        break;
      case AnimationClip::Property::Rotation:
        transform.SetLocalAngles(value);
        break;
      case AnimationClip::Property::Scale:
        transform.SetLocalScale(value);
        break;
    }
  }
}
