#pragma once
#include "interface/screen/screen_events.h"

// Whether the panels and bars have left the whole screen to the 3D view. Who hears of a change
// still reads the former state.
struct UIEvents {
  inline static bool isFullScreenUI = false;
  inline static Event<> OnFullScreenUI, OnNormalSreenUI;

  static bool IsFullScreenUI() { return isFullScreenUI; }
  static void SetFullScreenUI() { Set(true); }
  static void SetDefaultScreenUI() { Set(false); }

 private:
  static void Set(bool isFull) {
    if (isFullScreenUI == isFull) return;
    (isFull ? OnFullScreenUI : OnNormalSreenUI)();
    isFullScreenUI = isFull;
  }
};

class SetFullScreenUI : public MonoEventListener {
 public:
  void OnEventTriggered() override { UIEvents::SetFullScreenUI(); }
};
class SetDefaultScreenUI : public MonoEventListener {
 public:
  void OnEventTriggered() override { UIEvents::SetDefaultScreenUI(); }
};
using OnFullScreenUIEvent = StaticEvent<UIEvents::OnFullScreenUI>;
using OnDefaultScreenUIEvent = StaticEvent<UIEvents::OnNormalSreenUI>;

class ifIsFullScreenUI : public MonoConditional {
 public:
  bool GetConditionalState() override { return UIEvents::IsFullScreenUI(); }
};
