/*
 * Declares one interface for whatever can be played or paused, with pieces that drive an animator
 * or a texture, and a manager that passes both calls on to its group. As the manager is a piece
 * itself, groups can be nested and listeners needn't tell them apart. Listeners turn scene events
 * into these calls, either on one piece or on the managers with an id. The manager's static lists
 * join them: they hold what is enabled now and which state each id was left in.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/render/animator.h"
#include "engine/render/renderers.h"
#include "engine/scene/scene_object.h"
#include "kit/core/event_kit.h"
#include "kit/values/value_assets.h"

// Moving pieces of detail models, which play and pause alone or as groups.

class Animateable : public Component {
 public:
  OPERATIONS(Component, Play, Pause)
  virtual void Play() = 0;
  virtual void Pause() = 0;
};

// Leaves the motion to the animator's own states and only fires a trigger by name. Without an
// animator both calls do nothing.
class AnimationTriggerAnimateable : public Animateable {
 public:
  FIELDS(Animateable, animator, pauseTrigger, playTrigger)
  OwnRef<Animator> animator;
  std::string pauseTrigger = "pause", playTrigger = "play";
  void Play() override { SetTrigger(playTrigger); }
  void Pause() override { SetTrigger(pauseTrigger); }

 private:
  void SetTrigger(const std::string& trigger) {
    if (animator) animator->SetTrigger(trigger);
  }
};

// Speed 0 freezes the animator in its present pose, and 1 lets it go on from there. Play sets
// exactly 1, so another speed given to the animator before is lost.
class AnimatorSpeedAnimateable : public Animateable {
 public:
  FIELDS(Animateable, animator)
  OwnRef<Animator> animator;
  void Play() override { SetSpeed(1); }
  void Pause() override { SetSpeed(0); }

 private:
  void SetSpeed(float speed) {
    if (animator) animator->speed = speed;
  }
};

// Moves a texture over its surface: flowing arrows, a liquid.
class MoveTextureAnimatable : public Animateable {
 public:
  FIELDS(Animateable, targetRenderer, targetMaterial, texturePropertyName, direction, speed,
         scaleFactor, useCurve, movementCurve, loopOffset, loopingOffsetX, loopingOffsetY, offset,
         play)
  Ref<Renderer> targetRenderer;
  Ref<Material> targetMaterial;  // else the renderer's own
  std::string texturePropertyName = "_MainTex";
  Vec2 direction{1, 0};
  FloatValue speed, scaleFactor;
  bool useCurve = false;  // its value at the present time is the speed
  AnimationCurveValue movementCurve;
  bool loopOffset = true;
  Vec2 loopingOffsetX{-0.5f, 0.5f}, loopingOffsetY{-0.5f, 0.5f};  // from, to

  Vec2 offset{0};
  // Also a field, so a piece can be set to move without a call of Play.
  bool play = false;

  void Play() override { play = true; }
  void Pause() override { play = false; }
  void OnEnable() override;
  void OnFrame() override;
  // Brings an offset back between two bounds by whole turns.
  static float LoopOffset(float offset, float minBound, float maxBound);

 private:
  void FindProperty();
  // Stays false until FindProperty has seen the name among the material's textures; until then
  // OnFrame leaves the material alone.
  bool validPropertyName_ = false;
  // Pausing doesn't reset it, so the motion goes on where it stopped.
  float time_ = 0;
};

// A group of pieces. Those with the same id start as the last of them was left.
class AnimationManager : public Animateable {
 public:
  FIELDS(Animateable, id, animateablesParent, animateables, startPlayState)
  std::string id = "id";
  Ref<SceneObject> animateablesParent;
  std::vector<Ref<Animateable>> animateables;  // those below that join them while it is enabled
  bool startPlayState = true;

  inline static std::vector<Ref<AnimationManager>> activeAnimationManagersInScene;
  inline static std::vector<Ref<Animateable>> activeAnimateablesInScene;
  // Hold ids, not managers, and so outlast them. Play and Pause move an id from one list to the
  // other.
  inline static std::vector<std::string> setToPlayState, setToPauseState;
  // Raised at the end of enabling and disabling, when the lists are already up to date.
  inline static Event<> OnAnimateablesInSceneChanges;

  void Play() override;
  void Pause() override;
  static void PlayAllActiveAnimateablesInScene();
  static void PauseAllActiveAnimateablesInScene();
  static std::vector<Ref<AnimationManager>> WithId(const std::string& id);  // empty: all

  void OnEnable() override;
  void OnDisable() override;
};

// The call through the member pointer is virtual, so the piece's own Play or Pause runs.
template <void (Animateable::*Action)()>
class AnimateableListener : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, animateable)
  Ref<Animateable> animateable;
  void OnEventTriggered() override {
    if (animateable) ((*animateable).*Action)();
  }
};
class PlayAnimateable : public AnimateableListener<&Animateable::Play> {};
class PauseAnimateable : public AnimateableListener<&Animateable::Pause> {};

template <void (Animateable::*Action)()>
class AnimationManagersListener : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, id)
  std::string id;
  void OnEventTriggered() override {
    // Looked up at each event, so managers enabled since the last one are reached too.
    for (const auto& manager : AnimationManager::WithId(id)) ((*manager).*Action)();
  }
};
class PlayAnimationManagersWithID : public AnimationManagersListener<&Animateable::Play> {};
class PauseAnimationManagersWithID : public AnimationManagersListener<&Animateable::Pause> {};

// True if at least one enabled manager with the id holds a piece; an empty id asks about all
// managers.
class IfAnimateablesInScene : public MonoConditional {
 public:
  FIELDS(MonoConditional, id)
  std::string id;
  bool GetConditionalState() override;
};
class OnAnimateablesInSceneChanges : public MonoEvent {
 protected:
  void SubscribeToEvents() override { Hear(AnimationManager::OnAnimateablesInSceneChanges); }
};
