/*
 * Lays out tags of text in rows that wrap at the width of a rectangle, and switches the tags on
 * and off. SetItems and Remove both end in RepositionItems, which sizes each tag before it places
 * it and then gives the rectangle the height of the rows. A tag hands its deletion to its cloud,
 * so Setup has to run before the delete event can fire.
 */
#include "interface/widgets/button_clouds.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/layout.h"

namespace {

void Discard(const Ref<ButtonCloudItemLayout>& tag) {
  if (!tag) return;
  tag->object->SetActive(false);
  tag->object->Destroy();
}

}  // namespace

void ButtonCloudItemLayout::OnEnable() {
  using Tag = ButtonCloudItemLayout;
  if (ActivateDeactiveEvent) ListenWhileEnabled<&Tag::SwitchOver>(ActivateDeactiveEvent->Notify());
  if (clickEvent) ListenWhileEnabled<&Tag::OnClicked>(clickEvent->Notify());
  if (deleteEvent) ListenWhileEnabled<&Tag::DeleteTagItem>(deleteEvent->Notify());
  ShowState();
}

void ButtonCloudItemLayout::Setup(ButtonCloudLayout* cloud) { buttonCloudLayout_ = cloud; }
void ButtonCloudItemLayout::DeleteTagItem() { buttonCloudLayout_->DeleteItem(this); }

void ButtonCloudItemLayout::SetActiveState(bool state) {
  // The exchange stores the new state and yields the old one, so setting the same state again
  // neither redraws nor raises OnActivated.
  if (std::exchange(activeState, state) == state) return;
  ShowState();
  OnActivated();
}

void ButtonCloudItemLayout::ShowState() const {
  if (showOnActiveState) showOnActiveState->SetActive(activeState);
  if (showOnInActiveState) showOnInActiveState->SetActive(!activeState);
}

// The width comes first: the text's height depends on it.
void ButtonCloudItemLayout::SetLayout() {
  itemRect->SetWidth(std::ceil(label->PreferredWidth()) + padding.x);
  Layout::Run(*itemRect->object);
  itemRect->SetHeight(label->PreferredHeight() + padding.y);
}

void ButtonCloudLayout::OnEnable() {
  if (!turnOnOffAllItems) return;
  ListenWhileEnabled<&ButtonCloudLayout::SetActiveStateAllItems>(turnOnOffAllItems->OnValueChanged);
}

void ButtonCloudLayout::SetItems(Items newItems) {
  std::ranges::for_each(std::exchange(items, std::move(newItems)), Discard);
  RepositionItems();
}

void ButtonCloudLayout::DeleteItem(ButtonCloudItemLayout* tag) {
  Remove(tag);
  OnTagDeleted(tag);
}

void ButtonCloudLayout::Remove(ButtonCloudItemLayout* tag) {
  std::erase(items, Ref(tag));
  Discard(tag);
  RepositionItems();
}

void ButtonCloudLayout::SetActiveStateAllItems(bool state) {
  Log::Debug(std::string("SetActiveStateAllItems: ") + (state ? "True" : "False"));
  // The loop runs over a copy, because a listener to OnActivated may add or delete tags and so
  // change items meanwhile.
  for (const Items tags = items; const auto& tag : tags) {
    if (tag) tag->SetActiveState(state);
  }
}

void ButtonCloudLayout::FollowWidth() {
  if (parentRectTransform && std::abs(parentRectTransform->Width() - lastParentWidth_) > 0.1f) {
    RepositionItems();
  }
}

void ButtonCloudLayout::RepositionItems() {
  if (!parentRectTransform || items.empty()) return;
  // Noted before the height is set below, so a rectangle change that this causes finds the same
  // width in FollowWidth and does not lay out again.
  lastParentWidth_ = parentRectTransform->Width();
  Vec2 place(0);
  float rowHeight = 0;
  for (const auto& tag : items) {
    if (!tag) continue;
    tag->SetLayout();
    const Vec2 size = tag->itemRect->Size();
    // With a width of 100, a spacing of 10 and tags of 60 x 20 and 40 x 20, the second would end
    // at 70 + 40 = 110, so it moves to x 0, y -30. The final height is 20 + 30 = 50.
    if (place.x + size.x > lastParentWidth_) {
      place = {0, place.y - std::exchange(rowHeight, 0) - spacing.y};
    }
    tag->itemRect->SetAnchoredPosition(place);
    place.x += size.x + spacing.x;
    rowHeight = std::max(rowHeight, size.y);
  }
  parentRectTransform->SetHeight(rowHeight - place.y);
}
