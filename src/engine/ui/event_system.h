#pragma once
#include <functional>
#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/pointer_events.h"

class Control;

// Turns what the user's hands do into events of interface elements. A scene may have one or none.
class EventSystem : public Component {
 public:
  static constexpr int order = -1000;  // interface events come before all frame hooks

  static EventSystem* Current();  // of the loaded scenes, or nothing

  // The object that has the keyboard. The old and the new one are told.
  SceneObject* Selected() const { return selected_.Get(); }
  void Select(SceneObject* object);
  // The ring is shown only to those who move the focus by keys.
  bool FocusIsVisible() const { return focusIsVisible_; }

  // Also true while the release that ends a drag is told.
  bool IsDragging() const;
  bool IsPointerOverInterface(int pointer = PointerEvent::mouse) const;

  struct Hit {
    Ref<SceneObject> object;
    float distance = 0;  // 0 for interface elements
  };
  // All that is under a screen position, nearest first; interface elements topmost first.
  static std::vector<Hit> HitsAt(Vec2 position);
  static SceneObject* TopmostElementAt(Vec2 position);
  // Adds the enabled colliders under a position; whoever draws the 3D scene sets it.
  inline static std::function<void(Vec2 position, std::vector<Hit>& hits)> findColliders;

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  struct Pointer {
    PointerEvent event;
    Ref<SceneObject> hovered;  // the one that was told
    Ref<SceneObject> pressed, pressedHit;
    Ref<SceneObject> dragged;
    bool isDown = false, isDragging = false, isOver = false;
  };
  Pointer& PointerOf(int id, Vec2 position);
  void Move(Pointer& pointer, Vec2 position);
  void Press(Pointer& pointer);
  void Release(Pointer& pointer, bool cancelled);
  void Hover(Pointer& pointer, SceneObject* element);
  void StepKeys();
  void MoveFocus(Vec2 direction);
  void MoveFocusInOrder(int step);

  std::vector<Pointer> pointers_;
  Ref<SceneObject> selected_, selectedBefore_;
  bool focusIsVisible_ = false;
};
