/*
 * Turns changes of the information panel, and of rectangles in general, into events and conditions
 * for scene data. Two events subscribe to signals of the InformationTweeningManager and pass them
 * on through a shared check of the screen's orientation. The rectangle event has no signal to hear
 * and compares on frames instead, while the condition reads the panel's static level whenever it
 * is asked.
 */
#pragma once
#include <vector>

#include "engine/ui/toggle.h"
#include "interface/pages/pages.h"
#include "shell/information_tweening_manager.h"
#include "utilities/media/screen.h"

// What scene data learns about the information panel.

class InformationEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, informationTweeningManager, ignoreOnPortrait)
  Ref<InformationTweeningManager> informationTweeningManager;
  bool ignoreOnPortrait = true;

 protected:
  // Silent only if ignoreOnPortrait is set and the screen is upright, either way up. With the flag
  // off, each signal is passed on in any orientation.
  void Check() {
    const auto orientation = ScreenUtilities::GetScreenOrientation();
    const bool isPortrait = orientation == ScreenOrientation::Portrait ||
                            orientation == ScreenOrientation::PortraitUpsideDown;
    if (!(ignoreOnPortrait && isPortrait)) NotifyNow();
  }
};
class OnInformationAreaResizing : public InformationEvent {
 protected:
  void SubscribeToEvents() override {
    // The manager is used without a test, so informationTweeningManager must be assigned before
    // the subscription.
    Hear<&OnInformationAreaResizing::Check>(informationTweeningManager->OnResizing);
  }
};
class OnInformationTweeningLevelChanges : public InformationEvent {
 protected:
  void SubscribeToEvents() override {
    Hear<&OnInformationTweeningLevelChanges::Check>(informationTweeningManager->OnSetToLevel);
  }
};

class OnRectSizeChanging : public MonoEvent {
 public:
  FIELDS(MonoEvent, rectTransform, frameSkip)
  Ref<RectTransform> rectTransform;
  int frameSkip = 0;  // so many frames pass from one look to the next

  void OnFrame() override {
    // With frameSkip 2 the counter lets the frames at 0 and 1 pass and looks at the third, then
    // starts again; with 0 it looks on each frame.
    if (frameCounter_++ < frameSkip) return;
    frameCounter_ = 0;
    const Rect rect = rectTransform->LocalRect();
    if (rect == previousRect_) return;
    NotifyNow();
    // Keeps the rectangle measured before the listeners ran. If one of them resizes it, the next
    // look sees a difference and fires again.
    previousRect_ = rect;
  }

 private:
  // All zeros, so the first look fires unless the rectangle is all zeros too.
  Rect previousRect_{0, 0, 0, 0};
  int frameCounter_ = 0;
};

enum class LevelConditionType { SameLevel = 0, NotSameLevel };
ENUMERATORS(LevelConditionType, "SameLevel", "NotSameLevel");
class ConditionalIfInformationLevelOpen : public MonoConditional {
 public:
  FIELDS(MonoConditional, conditionType, level)
  LevelConditionType conditionType = LevelConditionType::SameLevel;
  int level = 0;
  bool GetConditionalState() override {
    // Compares two truths, so that one line serves both types. With level 1 and the panel at 1,
    // SameLevel gives true and NotSameLevel false; with the panel at 0 it is the other way round.
    // The level is static, so no reference to a manager is needed.
    return (level == InformationTweeningManager::currentLevelTweened) ==
           (conditionType == LevelConditionType::SameLevel);
  }
};

// Only keeps what belongs to the panel, for others.
class InformationDisplayerManager : public Component {
 public:
  FIELDS(Component, setLoadingStateEvent, DisplayInformationEvent, HideInformationEvent, tg,
         informationAreaPage, informationAreaLoadingPage, activeParent, inactiveParent,
         acupunctureDataDisplayers, activeDataDisplayer)
  Ref<MonoEvent> setLoadingStateEvent, DisplayInformationEvent, HideInformationEvent;
  Ref<ToggleGroup> tg;
  Ref<SceneObject> informationAreaPage, informationAreaLoadingPage, activeParent, inactiveParent;
  std::vector<Ref<PageDisplayer>> acupunctureDataDisplayers;
  // Nothing in this class checks that it is one of acupunctureDataDisplayers; whoever sets it has
  // to see to that.
  Ref<PageDisplayer> activeDataDisplayer;
};
