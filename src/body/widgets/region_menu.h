#pragma once
#include <vector>

#include "body/camera/view.h"
#include "body/wiring/camera_setters.h"
#include "body/wiring/region_events.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"

// A small menu of body regions that takes the camera to their front or back.

enum class QuickNavigationLocateMode { front = 0, back };
ENUMERATORS(QuickNavigationLocateMode, "front", "back");
enum class QuickNavigationMode { autolocate = 0, isolate };
ENUMERATORS(QuickNavigationMode, "autolocate", "isolate");

class QuickNavigationBodypartItem : public Component {
 public:
  FIELDS(Component, toggle, button, camNavigationData_front, camNavigationData_back, activeState,
         inactiveState, region_front, region_back)
  Ref<Toggle> toggle;
  Ref<Button> button;
  IGetableValueContainer<CamView> camNavigationData_front, camNavigationData_back;
  Ref<SceneObject> activeState, inactiveState;      // shown while the toggle is on, or off
  Ref<BodypartCategory> region_front, region_back;  // what these views show

  Event<QuickNavigationBodypartItem*> OnActivated;

  CamView GetCamNavigationData(QuickNavigationLocateMode locateMode) const;  // or nothing
  void OnToggleValueChanged(bool state);
  void OnClickButton();

  void OnStart() override;
  void OnEnable() override;

 private:
  void ShowState(bool isOn) const;
};

class QuickNavigationManager : public Component {
 public:
  FIELDS(Component, quickNavigationMode, locateMode, quickNavBodyPartItems, autoLocTime,
         popupTweener)
  QuickNavigationMode quickNavigationMode = QuickNavigationMode::autolocate;
  QuickNavigationLocateMode locateMode = QuickNavigationLocateMode::front;
  std::vector<Ref<QuickNavigationBodypartItem>> quickNavBodyPartItems;
  float autoLocTime = 2;
  Ref<TweenableBase> popupTweener;

  void ActivatedItem(QuickNavigationBodypartItem* item);
  void AutoLocate(const CamView& camNavigationData);

  void OnStart() override;
};

class SetQuickNavigationLocateMode : public Component {
 public:
  FIELDS(Component, quickNavigationManager, SetEvent, locateModeToSet)
  OPERATIONS(Component, SetLocateMode)
  Ref<QuickNavigationManager> quickNavigationManager;
  Ref<MonoEvent> SetEvent;
  QuickNavigationLocateMode locateModeToSet = QuickNavigationLocateMode::front;

  void SetLocateMode() { quickNavigationManager->locateMode = locateModeToSet; }
  void OnStart() override;
};

// The switch of that menu that shows only the region that was chosen last, or all again. While it
// is on, each choice is shown alone. It marks that region's item.
class OnlyThisRegion : public Component, public virtual IGetableValue<CamView> {
 public:
  FIELDS(Component, toggle, menu, setter)
  Ref<Toggle> toggle;
  OwnRef<QuickNavigationManager> menu;
  OwnRef<SetBodyPart> setter;  // asks this component for its view

  CamView GetValue() override;
  void OnCreate() override;
  void OnEnable() override;

 private:
  void OnChosen(QuickNavigationBodypartItem* item);
  void OnToggled(bool on);
  void Isolate(bool chosenAlone);
  void ShowState();
  void SetMode() const;
  BodypartCategory* RegionOf(const QuickNavigationBodypartItem& item) const;

  Ref<QuickNavigationBodypartItem> chosen_;
};

// Flies to a view of the whole body, and shows all regions if some are hidden.
class ShowWholeBody : public SetToCamNavData {
 public:
  FIELDS(SetToCamNavData, allRegions)
  OwnRef<SetBodyPart> allRegions;
  void Set() override;
};
