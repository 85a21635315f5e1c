/*
 * Brings an item of a scrolled strip to the middle, gliding or at once, and spaces the items to
 * suit. Both ways take their target from PositionFor. CenterToggledChildItem glides when one of
 * its toggles changes, but jumps when its rectangle changes or the content gets another width
 * outside a glide. StripSpacing finishes its layout at once, so positions asked for afterwards are
 * measured with the new spacing.
 */
#include "interface/layout/strip_centering.h"

#include <algorithm>
#include <utility>

#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "kit/tweens/tweeners.h"
#include "utilities/scene/interface_elements.h"

Vec2 StripCentering::PositionFor(const RectTransform& item) const {
  const Vec2 position = ScrollviewUtilities::GetHorizontalNomalPositionToCenterItem(
      *scrollRect, *scrollRect->content, item);
  // An item near either end can't reach the middle; the strip then stops at its end.
  return glm::clamp(position, Vec2(0), Vec2(1));
}

Routine StripCentering::TweenNormalization(Vec2 targetPosition) {
  if (reverse) targetPosition = -targetPosition;
  return Vector2Tweener::Tween(
      scrollRect->NormalizedPosition(), glm::clamp(targetPosition, Vec2(0), Vec2(1)), speed.Value(),
      curve.Value(), [this](Vec2 position) { scrollRect->SetNormalizedPosition(position); });
}

void CenterOnChildItem::CenterOnItem(const RectTransform* item) {
  if (!item || !object->IsActive()) return;
  // An earlier glide would go on writing the position against the new one.
  StopAllRoutines();
  StartRoutine(TweenNormalization(PositionFor(*item)));
}

void CenterOnChildItem::HardSetCenterOnItem(const RectTransform* item) {
  if (!item) return Log::Error("No item to center");
  StopAllRoutines();
  scrollRect->SetNormalizedPosition(PositionFor(*item));
}

void StripSpacing::OnRectChanged() {
  constexpr float usualSpacing = 8, closest = 1, farthestOut = 13;
  const float width = object->GetRect()->Width();
  const int fitting = static_cast<int>(width / (itemWidth + usualSpacing));
  // Three may come closer and reach out of the strip on both sides: the edges of most don't show.
  const float outside = std::max(0.f, (3 * itemWidth + 2 * closest - width) / 2);
  const int least = outside <= farthestOut ? 3 : 1;
  // With items of 60, a width of 300 fits 4, made 3 with gaps of 40. A width of 160 fits 2, but
  // three overhang by only 11 on each side, so 3 are kept at the closest gap. At 150 they would
  // overhang by 16, so one is left.
  const int count = std::max(least, fitting % 2 == 0 ? fitting - 1 : fitting);
  row->spacing = std::max(closest, width / static_cast<float>(count) - itemWidth);
  // A single item gets half the gap on each side; otherwise the row starts as far outside as it
  // overhangs.
  const float edge = count == 1 ? row->spacing / 2 : -outside;
  row->padding.x = row->padding.z = edge;
  object->GetOrAdd<RectMask>().SetPadding({std::min(edge, 0.f), 0, std::min(edge, 0.f), 0});
  Layout::Run(*row->object);  // for whoever brings an item to the middle now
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

void CenterToggledChildItem::Setup(std::vector<Ref<Toggle>> togglesToUse) {
  // Must come before the list is replaced, or toggles that are dropped would keep calling this
  // object.
  DetachListeners();
  toggles = std::move(togglesToUse);
  AttachListeners();
}

Toggle* CenterToggledChildItem::FindToggled() const {
  const auto found =
      std::ranges::find_if(toggles, [](const auto& toggle) { return toggle && toggle->IsOn(); });
  return found == toggles.end() ? nullptr : found->Get();
}

void CenterToggledChildItem::CenterToggledItem() {
  const Toggle* toggle = object->IsActive() ? FindToggled() : nullptr;
  // The run is kept so that OnLateFrame can tell a glide from a strip at rest.
  if (toggle) glide_ = StartRoutine(TweenNormalization(PositionFor(*toggle->object->GetRect())));
}

void CenterToggledChildItem::HardSetCenterToggledItem() {
  const Toggle* toggle = FindToggled();
  if (!toggle) return Log::Error("no active toggle to center");
  scrollRect->SetNormalizedPosition(PositionFor(*toggle->object->GetRect()));
}

// The panel has another size, or the device was turned.
void CenterToggledChildItem::OnRectChanged() {
  // A glide under way aims at a position measured for the old size.
  StopAllRoutines();
  // Having no toggle on is normal here, so the error of the call is avoided.
  if (FindToggled()) HardSetCenterToggledItem();
}

// Another language makes the items wider or narrower. So does a choice, but it glides.
void CenterToggledChildItem::OnLateFrame() {
  const float length = scrollRect->content->Width();
  const bool isGliding = glide_ && !glide_->IsDone();
  // The exchange comes first so that a new length is stored during a glide too; otherwise the
  // strip would jump once the glide ends.
  if (std::exchange(length_, length) != length && !isGliding) OnRectChanged();
}

void SetCenterToggledChildTogglesUsed::Set() {
  auto toggles = manualToggles;
  if (getTogglesFrom == SetUsedTogglesFrom::GetDynamicallyFromDirectChildren) {
    const auto children = centerToggledChildItem->object->GetInChildren<Toggle>();
    toggles.assign(children.begin(), children.end());
  }
  centerToggledChildItem->Setup(std::move(toggles));
}
