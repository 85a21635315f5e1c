/*
 * Declares the components around a strip with one item in the middle. StripCentering holds the
 * scroll view and the manner of moving for two kinds: one is told its item by a call or through
 * CenterOnChildItemNow, the other finds it among its toggles. SetCenterToggledChildTogglesUsed
 * supplies those toggles, while StripSpacing works on the row alone.
 */
#pragma once
#include <vector>

#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"
#include "kit/values/value_assets.h"

// Scrolls a strip so that one of its items stands in the middle.
class StripCentering : public Component {
 public:
  FIELDS(Component, speed, curve, scrollRect, reverse)
  FloatValue speed{5};  // moves per second
  AnimationCurveValue curve{AnimationCurve{}};
  OwnRef<ScrollView> scrollRect;
  bool reverse = false;

  // Takes a normalized position, clamped to 0 to 1 on both axes. The caller has to start the
  // routine.
  Routine TweenNormalization(Vec2 targetPosition);

 protected:
  // Needs a scroll view with content; neither is tested.
  Vec2 PositionFor(const RectTransform& item) const;
};

class CenterOnChildItem : public StripCentering {
 public:
  void CenterOnItem(const RectTransform* item);
  // Unlike CenterOnItem, this also works while the object is inactive, and logs an error if there
  // is no item.
  void HardSetCenterOnItem(const RectTransform* item);
};

// Spaces its items so that an odd number of them fills the strip: one stands in the middle.
class StripSpacing : public Component {
 public:
  FIELDS(Component, row, itemWidth)
  Ref<Stack> row;
  // Has to match the real width of the items, which is not measured.
  float itemWidth = 60;
  void OnRectChanged() override;
};

class CenterOnChildItemNow : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, centerOnChildItemManager, centerOnItem)
  Ref<CenterOnChildItem> centerOnChildItemManager;
  OwnRef<RectTransform> centerOnItem;
  void OnEventTriggered() override {
    if (centerOnItem) centerOnChildItemManager->CenterOnItem(centerOnItem.Get());
  }
};

// Follows whichever of its toggles is on.
class CenterToggledChildItem : public StripCentering {
 public:
  FIELDS(StripCentering, toggles)
  OPERATIONS(StripCentering, CenterToggledItem, HardSetCenterToggledItem)
  std::vector<Ref<Toggle>> toggles;

  // Moves the listeners along with the list; toggles put straight into the field after OnCreate
  // are not heard.
  void Setup(std::vector<Ref<Toggle>> togglesToUse);
  void CenterToggledItem();
  void HardSetCenterToggledItem();
  void OnCreate() override { AttachListeners(); }
  void OnRectChanged() override;
  void OnLateFrame() override;

 private:
  void AttachListeners();
  void DetachListeners();
  Toggle* FindToggled() const;

  // Starts at 0, so the first width measured counts as a change and centers without a glide.
  float length_ = 0;  // of all items
  RoutineRun glide_;
};

enum class SetUsedTogglesFrom { GetDynamicallyFromDirectChildren = 0, GetFromManualList };
ENUMERATORS(SetUsedTogglesFrom, "children", "list");

class SetCenterToggledChildTogglesUsed : public Component, public virtual IUISetter {
 public:
  FIELDS(Component, centerToggledChildItem, getTogglesFrom, manualToggles)
  OPERATIONS(Component, Set)
  OwnRef<CenterToggledChildItem> centerToggledChildItem;
  SetUsedTogglesFrom getTogglesFrom = SetUsedTogglesFrom::GetDynamicallyFromDirectChildren;
  std::vector<Ref<Toggle>> manualToggles;
  // Takes the toggles as they are now; call it again when children come or go.
  void Set() override;
};
