#pragma once
#include "engine/scene/scene_object.h"
#include "kit/core/event_kit.h"

// A step on the way back, by Escape or a phone's back key. Put one on whatever can be closed or
// left: of all that are active, only the one that is drawn on top makes its calls.
//   BackStep: {calls: [{object: ".#MenuLayer", operation: Close}]}
// Open popups come before all steps. Without any step, the key goes to KeyEvents' listeners.
// When its object closes, the keyboard goes back to where it was.
class BackStep : public Component {
 public:
  static constexpr int order = -1;  // before a form takes the keyboard for itself
  FIELDS(Component, calls, conditional, blocksUndo)
  OPERATIONS(Component, Take)
  Callbacks calls;                   // without any, the key does nothing while this is on top
  Ref<MonoConditional> conditional;  // the step counts only while it says yes
  bool blocksUndo = false;           // the keys for undo and redo don't act behind it

  void Take() { calls(); }
  static bool TakeTopmost();  // false if there is none
  static bool IsUndoBlocked();

  // If the element was in a form that has closed meanwhile, what had opened the form gets it.
  static void GiveKeyboardTo(SceneObject* element, bool isQuiet);

  void OnEnable() override;
  void OnDisable() override;

 private:
  Ref<SceneObject> focusBefore_;
  bool isOpenedByKey_ = false;
  bool isOnlyHidden_ = false;  // by a mode, such as drawing, and not closed
};
