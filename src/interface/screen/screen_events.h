#pragma once
#include <utility>

#include "engine/system/screen.h"
#include "kit/core/event_kit.h"

struct Resolution {
  int width = 0, height = 0, refreshRate = 0;
  bool HasSizeOf(const Resolution& other) const {
    return width == other.width && height == other.height;
  }
};

// Looks at the screen once a frame and tells everybody what has changed. A scene has one.
class ScreenEvents : public Component {
 public:
  static constexpr int order = -1500;  // canvases fit the window already, nobody else has read it

  inline static Event<Resolution> OnResolutionChange;  // with the former one
  inline static Event<> OnWindowsSizeChange;
  inline static Event<bool> OnTouchKeyboardVisiblityChange;
  // Between portrait and landscape only, not between the two of a kind.
  inline static Event<ScreenOrientation> OnScreenOrientationChange;
  inline static Event<> OnAllScreenChanges;  // after each of the others but the keyboard's

  inline static ScreenOrientation currentOrientation = ScreenOrientation::Undefined;
  bool lastFrameKeyboardVisibility = false;
  Resolution currentResolution;
  Vec2 currentScreenWindow{0};

  static Ref<ScreenEvents> Instance();  // of the scene
  void Initialize();
  void OnCreate() override { Initialize(); }
  void OnFrame() override;

 private:
  bool isInitialized_ = false;
};

// True once for each change, whoever asks first after it.
class IfScreenResolutionChanged : public MonoConditional {
 public:
  bool GetConditionalState() override;

 private:
  Resolution previousResolution_;
};
class IfWindowSizeChanged : public MonoConditional {
 public:
  bool GetConditionalState() override;

 private:
  Vec2 previousWindowSize_{0};
};
template <ScreenOrientation first>
class OrientationChangeConditional : public MonoConditional {
 public:
  bool GetConditionalState() override {
    const ScreenOrientation current = ScreenEvents::currentOrientation;
    return std::exchange(previousOrientation_, current) != current;
  }

 private:
  ScreenOrientation previousOrientation_ = first;
};
using IfScreenOrientationChanged = OrientationChangeConditional<ScreenOrientation::Portrait>;
using ifScreenOrientationChanged = OrientationChangeConditional<ScreenOrientation::Undefined>;

class ifLandscape : public MonoConditional {  // by the window's shape at this moment
 public:
  bool GetConditionalState() override;
};
template <ScreenOrientation orientation>
class OrientationConditional : public MonoConditional {
 public:
  bool GetConditionalState() override { return ScreenEvents::currentOrientation == orientation; }
};
using ifLandscapeLeftOrientation = OrientationConditional<ScreenOrientation::LandscapeLeft>;
using ifLandscapeRightOrientation = OrientationConditional<ScreenOrientation::LandscapeRight>;
using ifPortraitDefaultOrientation = OrientationConditional<ScreenOrientation::Portrait>;
using ifPortraitUpsideDownOrientation =
    OrientationConditional<ScreenOrientation::PortraitUpsideDown>;

// Pass on an event that has no owner.
template <auto& source>
class StaticEvent : public MonoEvent {
 protected:
  void SubscribeToEvents() override { Hear(source); }
};
using OnResolutionChanges = StaticEvent<ScreenEvents::OnResolutionChange>;
using OnWindowSizeChanges = StaticEvent<ScreenEvents::OnWindowsSizeChange>;
using OnAllScreenOrientationChanges = StaticEvent<ScreenEvents::OnScreenOrientationChange>;

// Those that also fire when elements get another size do so a frame later, when the canvas has it.
class ScreenAndSizeEvent : public MonoEvent {
 protected:
  void HearSizeChanges();

 private:
  void NotifyLater() { StartRoutine(NotifyNextFrame()); }
  Routine NotifyNextFrame();
};
class OnAllScreenChangesEvent : public ScreenAndSizeEvent {
 public:
  static constexpr int order = afterListeners;
  FIELDS(MonoEvent, runOnEnable, includeUISizeChanges)
  bool runOnEnable = false, includeUISizeChanges = true;
  void OnEnable() override;

 protected:
  void SubscribeToEvents() override;
};
class OnScreenOrientationChangesEvent : public ScreenAndSizeEvent {
 public:
  static constexpr int order = afterListeners;
  FIELDS(MonoEvent, checkOnEnable, runOnUISizeChanges, OnLandscapeLeft, OnLandscapeRight,
         OnPortrait, OnPortraitUpsideDown)
  bool checkOnEnable = false, runOnUISizeChanges = true;
  bool OnLandscapeLeft = false, OnLandscapeRight = false;
  bool OnPortrait = false, OnPortraitUpsideDown = false;
  void OnEnable() override;

 protected:
  void SubscribeToEvents() override;

 private:
  void Check(ScreenOrientation orientation);
};

// Fires when the screen comes into one of these orientations.
template <ScreenOrientation... orientations>
class OrientationEvent : public MonoEvent {
 public:
  static constexpr int order = afterListeners;
  FIELDS(MonoEvent, checkOnEnable)
  bool checkOnEnable = false;
  void OnEnable() override {
    MonoEvent::OnEnable();
    if (checkOnEnable) Check(ScreenEvents::currentOrientation);
  }

 protected:
  void SubscribeToEvents() override {
    Hear<&OrientationEvent::Check>(ScreenEvents::OnScreenOrientationChange);
  }

 private:
  void Check(ScreenOrientation orientation) {
    for (const ScreenOrientation each : {orientations...}) {
      if (each == orientation) NotifyNow();
    }
  }
};
using OnLandscapeLeftScreenOrientation = OrientationEvent<ScreenOrientation::LandscapeLeft>;
using OnLandscapeRightScreenOrientation = OrientationEvent<ScreenOrientation::LandscapeRight>;
using OnLandscapeScreenOrientation =
    OrientationEvent<ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight>;
using OnPortraitDefaultScreenOrientation = OrientationEvent<ScreenOrientation::Portrait>;
using OnPortraitUpsideDownScreenOrientation =
    OrientationEvent<ScreenOrientation::PortraitUpsideDown>;
