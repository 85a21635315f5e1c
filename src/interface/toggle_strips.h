/*
 * Declares components that keep a chosen item of a scroll view in sight, built on one base that
 * holds the view, speed and curve. CenterOnChildItem is driven by calls, CenterOnChildItemNow
 * forwards an event to it, and CenterToggledChildItem reacts to its toggles.
 * SetCenterToggledChildTogglesUsed fills that toggle list from children or from a fixed list.
 */
#pragma once
#include <vector>

#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "kit/event_kit.h"
#include "kit/value_assets.h"

// Scroll a view so that an item stands in its middle.
class CenteringItem : public Component {
 public:
  FIELDS(Component, speed, curve, scrollRect, reverse)
  FloatValue speed{1};
  AnimationCurveValue curve;
  OwnRef<ScrollView> scrollRect;
  bool reverse = false;

  Routine TweenNormalization(Vec2 target);

 protected:
  Vec2 TargetFor(const RectTransform& item) const;
};

// The item that its caller names.
class CenterOnChildItem : public CenteringItem {
 public:
  void CenterOnItem(const RectTransform* item);
  void HardSetCenterOnItem(const RectTransform* item);  // at once
};

// Joins an event to a fixed item, so scene data can trigger the centring without code. An unset
// item makes the event do nothing.
class CenterOnChildItemNow : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, centerOnChildItemManager, centerOnItem)
  Ref<CenterOnChildItem> centerOnChildItemManager;
  OwnRef<RectTransform> centerOnItem;
  void OnEventTriggered() override {
    if (centerOnItem) centerOnChildItemManager->CenterOnItem(centerOnItem.Get());
  }
};

// The first of its toggles that is on, whenever one changes.
class CenterToggledChildItem : public CenteringItem {
 public:
  FIELDS(CenteringItem, toggles)
  OPERATIONS(CenteringItem, CenterToggledItem, HardSetCenterToggledItem)
  std::vector<Ref<Toggle>> toggles;

  // Replaces the list and its listeners together; assigning toggles directly would leave the
  // listeners on the old ones.
  void Setup(std::vector<Ref<Toggle>> newToggles);
  void CenterToggledItem();
  void HardSetCenterToggledItem();
  void AttachListeners();
  void DetachListeners();
  // Toggles already listed in the scene are listened to from the start, without a call to Setup.
  void OnCreate() override { AttachListeners(); }

 private:
  const RectTransform* FindToggled() const;
};

enum class SetUsedTogglesFrom { GetDynamicallyFromDirectChildren, GetFromManualList };
ENUMERATORS(SetUsedTogglesFrom, "children", "listed");

class SetCenterToggledChildTogglesUsed : public Component {
 public:
  FIELDS(Component, centerToggledChildItem, getTogglesFrom, manualToggles)
  OPERATIONS(Component, Set)
  OwnRef<CenterToggledChildItem> centerToggledChildItem;
  // By default manualToggles is ignored and the direct children of the centring component's object
  // are used.
  SetUsedTogglesFrom getTogglesFrom = SetUsedTogglesFrom::GetDynamicallyFromDirectChildren;
  std::vector<Ref<Toggle>> manualToggles;
  void Set();
};
