#pragma once
#include "interface/screen/screen_events.h"
#include "utilities/system/platform.h"

// Turns keys into events for the whole app. Escape, which is also the back key of phones, belongs
// to an open popup as long as there is one, and then to the topmost BackStep.
class KeyEvents : public Component {
 public:
  static constexpr int order = 1000;  // the element that a key is meant for comes first

  inline static Event<> OnReturnKeyPressed;  // Escape, with nothing left to close
  inline static Event<> OnEnterKeyPressed;   // Return
  inline static Event<> OnTabKeyPressed, OnControlKeyPressed;
  inline static Event<> OnUndoKeyCombinationPressed, OnRedoKeyCombinationPressed;

  Platform currentPlatform = Platform::unknown;
  void OnCreate() override { currentPlatform = PlatformUtilities::GetCurrentPlatform(); }
  void OnFrame() override;

 private:
  void CheckUndo(bool controlWentDown) const;
};
using OnRetunKeyEvent = StaticEvent<KeyEvents::OnReturnKeyPressed>;
using OnEnterKeyEvent = StaticEvent<KeyEvents::OnEnterKeyPressed>;
using OnTabKeyEvent = StaticEvent<KeyEvents::OnTabKeyPressed>;
using OnUndoKeyCombinationEvent = StaticEvent<KeyEvents::OnUndoKeyCombinationPressed>;
using OnRedoKeyCombinationEvent = StaticEvent<KeyEvents::OnRedoKeyCombinationPressed>;
