/*
 * Polls the keys once a frame and raises the static events of KeyEvents. Escape and undo are first
 * checked against open popups and back steps; Tab, Control and Return are passed on regardless.
 */
#include "interface/popups/key_events.h"

#include "engine/system/input.h"
#include "interface/popups/back_steps.h"
#include "interface/popups/popups.h"
#include "utilities/system/platform.h"

void KeyEvents::OnFrame() {
  if (input.WentDown(Key::Tab)) OnTabKeyPressed();
  const bool controlWentDown =
      input.WentDown(Key::LeftControl) || input.WentDown(Key::RightControl);
  if (controlWentDown) OnControlKeyPressed();
  if (input.WentDown(static_cast<Key>('Z'))) CheckUndo(controlWentDown);
  // TakeTopmost acts as well as answers, so it must stay behind the popup test: otherwise one
  // press would also close what lies under the popup.
  if (input.WentDown(Key::Escape) && !Popup::IsAnyOpen() && !BackStep::TakeTopmost()) {
    OnReturnKeyPressed();
  }
  if (input.WentDown(Key::Return)) OnEnterKeyPressed();
}

// A Control key that goes down together with Z counts on every platform, and whichever it is.
void KeyEvents::CheckUndo(bool controlWentDown) const {
  if (Popup::IsAnyOpen() || BackStep::IsUndoBlocked()) return;
  const Key modifier = currentPlatform == Platform::osx ? Key::LeftCommand : Key::LeftControl;
  // Redo is tested first, since its keys also satisfy the test for undo.
  if (input.IsHeld(modifier) && input.IsHeld(Key::LeftShift)) return OnRedoKeyCombinationPressed();
  if (input.IsHeld(modifier) || controlWentDown) OnUndoKeyCombinationPressed();
}
