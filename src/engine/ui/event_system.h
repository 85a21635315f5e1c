#pragma once
#include <memory>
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
  void Select(SceneObject* element);
  void Focus(Control& control);  // as the keys do
  // The keys go on from there, but it has no ring until they move the focus.
  void SelectQuietly(SceneObject* element);
  // The ring is shown only to those who move the focus by keys.
  bool FocusIsVisible() const { return keysAreUsed_ && selected_ != quiet_; }
  bool KeysAreUsed() const { return keysAreUsed_; }  // and no pointer since

  // A pointer drags an element or scrolls; also while the release that ends it is told.
  bool IsDragging() const;

  // How far a pointer moves on an axis, in pixels, before it drags: as far as a finger feels.
  static float DragDistance();

  // A tap right after another one, and beside it, belongs to what that one hit, although something
  // else may have come there meanwhile. That one does nothing then: the tap is lost. All this ends
  // when the press becomes a drag, and a first tap that did nothing claims no second one.
  bool IsSecondTap() const;  // the present press
  bool IsLostTap() const;
  void ForgetTap() { lastTap_ = {}; }  // for whoever knows that it did nothing

  struct Hit {
    Ref<SceneObject> object;
    float distance = 0;  // 0 for interface elements
  };
  // All elements and colliders under a screen position, nearest first, elements topmost first.
  static std::vector<Hit> HitsAt(Vec2 position);
  static SceneObject* TopmostElementAt(Vec2 position);

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  enum class Gesture { Tap, Miss, SecondTap, LostTap, Drag };
  struct Pointer {
    PointerEvent event;
    Ref<SceneObject> hovered, pressedOn, pressed, clicked, dragged;  // who was or will be told
    Ref<SceneObject> tapped;  // what the tap, or the first of several, belongs to
    bool isDown = false;
    Gesture gesture = Gesture::Tap;  // of the press
  };
  // An element may end the event system while it hears of a pointer.
  std::shared_ptr<Pointer> PointerOf(int id, Vec2 position);
  void Move(Pointer& pointer, Vec2 position);
  static void Hover(Pointer& pointer, SceneObject* element);
  void Drag(Pointer& pointer);
  void TakeOver(const Pointer& pointer);
  bool IsHeldByOther(const Pointer& pointer) const;
  void Press(Pointer& pointer);
  void TellPress(Pointer& pointer);
  void Release(Pointer& pointer, bool isCancelled);
  void StepMouse();
  void StepTouches();
  void Submit();
  void MoveFocusInOrder(int step);
  void MoveFocusTowards(Vec2 direction);
  void ScrollPage(float windows) const;

  std::vector<std::shared_ptr<Pointer>> pointers_;
  struct {
    Ref<SceneObject> tapped;
    Vec2 position{0};
    double time = -1;
  } lastTap_;
  Ref<SceneObject> selected_, selectedBefore_, quiet_;
  bool keysAreUsed_ = false;
};
