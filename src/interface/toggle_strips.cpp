/*
 * Works out where a scroll view must stand to centre an item, and moves it there at once or
 * through a tween. The item is either named by the caller or found as the first toggle that is on.
 * Both ways pass through TargetFor, and the animated ones go on to TweenNormalization. The toggle
 * version listens to each toggle in its list, so the list should be replaced through Setup, which
 * moves the listeners along.
 */
#include "interface/toggle_strips.h"

#include <algorithm>

#include "engine/core/log.h"
#include "kit/tweeners.h"
#include "utilities/interface_elements.h"
#include "utilities/scene_objects.h"

Vec2 CenteringItem::TargetFor(const RectTransform& item) const {
  const Vec2 target = ScrollviewUtilities::GetHorizontalNomalPositionToCenterItem(
      *scrollRect, *scrollRect->content, item);
  // Items near either end cannot reach the middle without scrolling past the content, so the view
  // stops at the edge, 0 or 1.
  return glm::clamp(target, Vec2(0), Vec2(1));
}

Routine CenteringItem::TweenNormalization(Vec2 target) {
  const Vec2 end = glm::clamp(reverse ? -target : target, Vec2(0), Vec2(1));
  const auto move = StartRoutine(
      Vector2Tweener::Tween(scrollRect->NormalizedPosition(), end, speed.Value(), curve.Value(),
                            [this](const Vec2& at) { scrollRect->SetNormalizedPosition(at); }));
  if (move) co_await move;
}

void CenterOnChildItem::CenterOnItem(const RectTransform* item) {
  if (!item || !object->IsActive()) return;
  // A tween still under way would go on writing the position and pull against the new one.
  StopAllRoutines();
  StartRoutine(TweenNormalization(TargetFor(*item)));
}

// Starts no routine, so unlike CenterOnItem it also works while the object is inactive.
void CenterOnChildItem::HardSetCenterOnItem(const RectTransform* item) {
  if (!item) return Log::Error("No item to center");
  StopAllRoutines();
  scrollRect->SetNormalizedPosition(TargetFor(*item));
}

void CenterToggledChildItem::AttachListeners() {
  for (const auto& toggle : toggles) {
    if (toggle) toggle->OnValueChanged.Add<&CenterToggledChildItem::CenterToggledItem>(this);
  }
}
void CenterToggledChildItem::DetachListeners() {
  for (const auto& toggle : toggles) {
    if (toggle) toggle->OnValueChanged.Remove<&CenterToggledChildItem::CenterToggledItem>(this);
  }
}
void CenterToggledChildItem::Setup(std::vector<Ref<Toggle>> newToggles) {
  // The old toggles must be released while the list still holds them. This also keeps a toggle
  // that is in both lists from being listened to twice.
  DetachListeners();
  toggles = std::move(newToggles);
  AttachListeners();
}

const RectTransform* CenterToggledChildItem::FindToggled() const {
  const auto found = std::ranges::find_if(
      toggles, [](const Ref<Toggle>& toggle) { return toggle && toggle->IsOn(); });
  return found == toggles.end() ? nullptr : (*found)->object->GetRect();
}

// Runs on every change, including a toggle going off, so it looks up the toggle that is on instead
// of relying on the sender. With none on, the view stays where it is.
void CenterToggledChildItem::CenterToggledItem() {
  const RectTransform* item = FindToggled();
  if (item && object->IsActive()) StartRoutine(TweenNormalization(TargetFor(*item)));
}

void CenterToggledChildItem::HardSetCenterToggledItem() {
  const RectTransform* item = FindToggled();
  if (!item) return Log::Error("no active toggle to center");
  scrollRect->SetNormalizedPosition(TargetFor(*item));
}

// Hands over the toggles as they are now. Children added later are not followed until Set runs
// again.
void SetCenterToggledChildTogglesUsed::Set() {
  if (getTogglesFrom == SetUsedTogglesFrom::GetFromManualList) {
    // Setup takes its list by value, so manualToggles keeps its entries for the next call.
    return centerToggledChildItem->Setup(manualToggles);
  }
  std::vector<Ref<Toggle>> toggles;
  for (Toggle* toggle :
       TransformUtilities::GetDirectChildren<Toggle>(centerToggledChildItem->object.Get(), true)) {
    toggles.emplace_back(toggle);
  }
  centerToggledChildItem->Setup(std::move(toggles));
}
