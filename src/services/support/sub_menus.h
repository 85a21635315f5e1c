#pragma once
#include <vector>

#include "engine/ui/toggle.h"
#include "kit/tweens/tweenable.h"

// Ways to switch between the pages of a menu.

// Any number of pages. The event of one shows it alone.
class SubMenuTweeningManager : public Component {
 public:
  struct Item {
    Ref<MonoEvent> monoEvent;
    Ref<TweenableBase> tweener;
    RECORD_FIELDS(monoEvent, tweener)
  };
  FIELDS(Component, items, defaultActiveIndex)
  OPERATIONS(Component, ForceExclusive)
  std::vector<Item> items;
  int defaultActiveIndex = -1;

  void ForceExclusive(int showIndex);

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::vector<Disconnect> handlers_;
};

// The tutorials and the contact page, by their toggles.
class SupportManager : public Component {
 public:
  FIELDS(Component, supportToggle, tutorialToggle, tutorialsPageTweener, contactPageTweener)
  OPERATIONS(Component, OnTutorialsToggleState, OnSupportToggleState)
  Ref<Toggle> supportToggle, tutorialToggle;
  Ref<TweenableBase> tutorialsPageTweener, contactPageTweener;

  void OnTutorialsToggleState(bool on);
  void OnSupportToggleState(bool on);

  void OnCreate() override { SnapToToggles(); }
  void OnEnable() override;

 private:
  void SnapToToggles() const;
};

// A list, which is there at first, and a page that takes its place. Each has an event.
class ListAndPageSwitch : public Component {
 public:
  void OnCreate() override;

 protected:
  void OpenList();
  void OpenPage();

  Ref<MonoEvent> listEvent_, pageEvent_;
  Ref<TweenableBase> list_, page_;
};

class SupportMenuTweeningManager : public ListAndPageSwitch {
 public:
  void VisitFields(FieldVisitor& visit) override;
  OPERATIONS(Component, OpentutorialsListPage, OpenEmailPage)
  void OpentutorialsListPage() { OpenList(); }
  void OpenEmailPage() { OpenPage(); }
};

class OtherappsTweeningManager : public ListAndPageSwitch {
 public:
  void VisitFields(FieldVisitor& visit) override;
  OPERATIONS(Component, OpenOtherAppsListPage, OpenAppDetailPage)
  void OpenOtherAppsListPage() { OpenList(); }
  void OpenAppDetailPage() { OpenPage(); }
};
