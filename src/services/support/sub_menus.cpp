/*
 * Switches menu pages by tweening one in and the others out. Creation puts the pages in their
 * first positions without an animation, and events or toggles move them afterwards. The manager of
 * many pages and the one with toggles connect while enabled, whereas the list and page pair
 * listens for life. The checks in BringIn and TakeOut keep repeated requests from restarting a
 * movement.
 */
#include "services/support/sub_menus.h"

namespace {

// A page that is where it should be, or on its way there, is left alone.
void BringIn(TweenableBase& page) {
  if (page.IsTweenedOut() || page.IsCurrentlyTweeningOut()) page.TweenInVoid();
}
void TakeOut(TweenableBase& page) {
  if (page.IsTweenedIn() || page.IsCurrentlyTweeningIn()) page.TweenOutVoid();
}

}  // namespace

void SubMenuTweeningManager::OnCreate() {
  for (int i = 0; i < std::ssize(items); ++i) {
    // With the default index of -1 no item matches, so all pages start out of view.
    if (items[i].tweener) items[i].tweener->HardSetTween(i == defaultActiveIndex);
  }
}

void SubMenuTweeningManager::OnEnable() {
  for (int i = 0; i < std::ssize(items); ++i) {
    if (!items[i].monoEvent) continue;
    handlers_.push_back(
        items[i].monoEvent->Notify().Connect(this, [this, i] { ForceExclusive(i); }));
  }
}

void SubMenuTweeningManager::OnDisable() {
  // OnEnable only appends, so the list is emptied here; otherwise old handlers would pile up with
  // each enabling.
  for (const auto& disconnect : std::exchange(handlers_, {})) disconnect();
}

// An index that matches no item, such as -1, takes all pages out.
void SubMenuTweeningManager::ForceExclusive(int showIndex) {
  for (int i = 0; i < std::ssize(items); ++i) {
    if (items[i].tweener) (i == showIndex ? BringIn : TakeOut)(*items[i].tweener);
  }
}

void SupportManager::SnapToToggles() const {
  contactPageTweener->HardSetTween(supportToggle->IsOn());
  tutorialsPageTweener->HardSetTween(tutorialToggle->IsOn());
}

void SupportManager::OnEnable() {
  SnapToToggles();  // a new catalogue may have taken the tutorials away meanwhile
  ListenWhileEnabled<&SupportManager::OnSupportToggleState>(supportToggle->OnValueChanged);
  ListenWhileEnabled<&SupportManager::OnTutorialsToggleState>(tutorialToggle->OnValueChanged);
}

void SupportManager::OnTutorialsToggleState(bool on) {
  // Switching off needs no action, because the toggle that goes on moves both pages.
  if (!on) return;
  TakeOut(*contactPageTweener);
  BringIn(*tutorialsPageTweener);
}

void SupportManager::OnSupportToggleState(bool on) {
  if (!on) return;
  TakeOut(*tutorialsPageTweener);
  BringIn(*contactPageTweener);
}

void ListAndPageSwitch::OnCreate() {
  if (listEvent_) ListenForLife<&ListAndPageSwitch::OpenList>(listEvent_->Notify());
  if (pageEvent_) ListenForLife<&ListAndPageSwitch::OpenPage>(pageEvent_->Notify());
  list_->HardSetTweenIn();
  page_->HardSetTweenOut();
}

void ListAndPageSwitch::OpenList() {
  list_->TweenInVoid();
  TakeOut(*page_);
}

void ListAndPageSwitch::OpenPage() {
  page_->TweenInVoid();
  TakeOut(*list_);
}

// Ties the base's four references to this menu's own field names; the class below ties the same
// four to others.
void SupportMenuTweeningManager::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("OpenTutorialsListEvent", listEvent_);
  visit("OpenEmailPageEvent", pageEvent_);
  visit("tutorialsListTweener", list_);
  visit("emailPageTweener", page_);
}

void OtherappsTweeningManager::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("OpenOtherAppsListEvent", listEvent_);
  visit("OpenAppDetailsEvent", pageEvent_);
  visit("otherAppsListTweener", list_);
  visit("appDetailsTweener", page_);
}
