#pragma once
#include "body/selection/tappable.h"
#include "engine/scene/scene_object.h"

// Turns presses into taps on what lies under them, and tells its components.
class TabEventSystem : public Component {
 public:
  inline static Event<> OnSingleTabNothingHitEvent;
  inline static Event<SceneObject*> OnSingleTabSomethingHitEvent;
  inline static Ref<TabEventSystem> instance;

  Ref<SceneObject> prevTabbedObject;  // of the tap before
  int tabCount = 0;
  double lastTabEndTime = 0, tabBeganTime = 0;
  Vec2 tabBeginInputPostion{0};
  Ref<SceneObject> tabbedObject;  // under the present press

  void tabBegin(Vec2 position);
  void tabEnd(Vec2 position);

  // The element of the interface under a position, or else the part of the body that is meant, or
  // nothing: bare skin can't be tapped.
  static SceneObject* GetTopRayHit(Vec2 position);
  static bool IsUIHit(Vec2 position);

  static void SingleTabbed(SceneObject& object);
  static void MultiTabbed(SceneObject& object, int amount);
  static void LongTabbed(SceneObject& object, float time);

  void OnCreate() override { instance = this; }
  void OnFrame() override;

 private:
  bool isSecondTap_ = false;
  bool metNothing_ = false;  // what it met may be gone by its end
};
