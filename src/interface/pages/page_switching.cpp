/*
 * Shows one page of a set at a time and moves between them on events. The state flag of each item
 * says which page is the active one; it outlasts disabling, so the same page returns when the
 * manager is enabled again. Where an item has a tweener, its page is deactivated only at the end
 * of the move out.
 */
#include "interface/pages/page_switching.h"

#include <algorithm>

void PageSwitchItem::SetActive() {
  if (page) page->SetActive(true);
  if (pageDisplayer) pageDisplayer->Display();
}
void PageSwitchItem::SetDeactive() {
  if (page) page->SetActive(false);
  if (pageDisplayer) pageDisplayer->DeActivatePage();
}

void PageSwitchManager::OnCreate() {
  for (const auto& item : pageSwitchers) {
    if (!item) continue;
    if (item->switchEvent) {
      item->switchEvent->Notify().Connect(this, [this, item] { SwitchPage(*item); });
    }
    if (item->tweener) item->tweener->OnTweenOutEnd.Add<&PageSwitchItem::SetDeactive>(item.Get());
    // Active items are left alone here, since OnEnable shows them.
    if (item->state) continue;
    item->tweener ? item->tweener->HardSetTweenOut() : item->SetDeactive();
  }
}

PageSwitchItem* PageSwitchManager::ActiveItem(const PageSwitchItem* except) const {
  const auto found = std::ranges::find_if(
      pageSwitchers, [&](const auto& item) { return item->state && item.Get() != except; });
  return found == pageSwitchers.end() ? nullptr : found->Get();
}

void PageSwitchManager::OnEnable() {
  PageSwitchItem* item = ActiveItem();
  if (!item) return;
  item->SetActive();
  if (item->tweener) item->tweener->HardSetTweenIn();
}
void PageSwitchManager::OnDisable() {
  PageSwitchItem* item = ActiveItem();
  if (!item) return;
  item->SetDeactive();
  if (item->tweener) item->tweener->HardSetTweenOut();
}

void PageSwitchManager::SwitchPage(PageSwitchItem& itemToSwitchTo) {
  // Choosing the active page again does nothing. Otherwise two items have their flag set for a
  // moment, so the search below leaves out the new one: going from A to B, it finds A.
  if (std::exchange(itemToSwitchTo.state, true)) return;
  itemToSwitchTo.SetActive();
  if (PageSwitchItem* former = ActiveItem(&itemToSwitchTo)) {
    former->state = false;
    former->tweener ? former->tweener->TweenOutVoid() : former->SetDeactive();
  }
  if (itemToSwitchTo.tweener) itemToSwitchTo.tweener->TweenInVoid();
}
