#pragma once
#include <vector>

#include "interface/pages/pages.h"

// One page of a group, and what asks for it.
class PageSwitchItem : public Component {
 public:
  FIELDS(Component, switchEvent, page, pageDisplayer, tweener, state)
  Ref<MonoEvent> switchEvent;
  Ref<SceneObject> page;
  Ref<PageDisplayer> pageDisplayer;
  Ref<TweenableBase> tweener;
  bool state = false;  // it is the active one

  void SetActive();
  void SetDeactive();
  bool GetActiveState() const { return state; }
};

// Shows one page of a group at a time.
class PageSwitchManager : public Component {
 public:
  FIELDS(Component, pageSwitchers)
  std::vector<Ref<PageSwitchItem>> pageSwitchers;

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SwitchPage(PageSwitchItem& itemToSwitchTo);
  PageSwitchItem* ActiveItem(const PageSwitchItem* except = nullptr) const;
};
