#include "kit/events/input_events.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/system/input.h"
#include "engine/ui/event_trigger.h"
#include "engine/ui/screen_points.h"
#include "utilities/text/text.h"

void OnQuillaryButtonClickEvent::SubscribeToEvents() {
  if (!quillaryButton) return;
  Hear(quillaryButton->OnClick);
  Hear<&OnQuillaryButtonClickEvent::OnMultiClick>(quillaryButton->OnMultiClick);
}
void OnQuillaryButtonMutliClickEvent::SubscribeToEvents() {
  if (!quillaryButton) return;
  Hear<&OnQuillaryButtonMutliClickEvent::OnMultiClick>(quillaryButton->OnMultiClick);
}

Routine OnPointerDownTimeEvent::CountTime() {
  Log::Info("track time pressed");
  for (float held = 0; held < timeToTriggerSecs;) {
    held += now.gameDelta;
    co_await NextFrame{};
  }
  Log::Info("track time NOTIFY");
  Notify()();
}

void OnAnyKeyInput::OnFrame() {
  if (!input.keysDown.empty()) {
    OnAnyKeyPress(std::ranges::min(input.keysDown));
  } else if (std::ranges::find(input.buttonDown, true) != std::end(input.buttonDown)) {
    OnAnyKeyPress(Key::MouseLeft);
  }
}

// Whether the press that began in this frame lies in one of them; nothing if none began.
static std::optional<bool> IsPressInside(const std::vector<Ref<RectTransform>>& rects) {
  Vec2 position = input.mousePosition;
  if (!input.touches.empty()) {
    if (input.touches.front().phase != TouchPhase::Began) return {};
    position = input.touches.front().position;
  } else if (!input.buttonDown[0] && !input.buttonDown[1]) {
    return {};
  }
  return std::ranges::any_of(rects, [&](const auto& rect) {
    return rect->object->IsActive() && ContainsScreenPoint(*rect, position);
  });
}

void OnClickedOutsideRectEvent::OnFrame() {
  if (!IsPressInside(rectsToUse).value_or(true)) NotifyNow();
}
void OnClickedOutsideRect::OnFrame() {
  if (const auto isInside = IsPressInside(rectsToUse))
    (*isInside ? OnClickInSideRect : OnClickOutSideRect)();
}

void MouseOverAndMovingEvent::SetMouseOver(bool isOver) {
  if (input.hasMouse && input.touches.empty()) isMouseOver = isOver;
}
void MouseOverAndMovingEvent::OnFrame() {
  if (!isMouseOver) return;
  if (input.mousePosition != lastMousePosition_) NotifyNow();
  lastMousePosition_ = input.mousePosition;
}

void OnFontSizeChanges::OnFrame() {
  if (!text || text->FontSize() == currentFontSize_) return;
  NotifyNow();
  currentFontSize_ = text->FontSize();
}

void OnClickedLinkedTextEvent::OnPointerClick(const PointerEvent& event) {
  const int link = textTouse ? textTouse->LinkAt(event.position) : -1;
  if (link < 0) return;
  const auto wanted = ToLower(runOnlyIfLinkIDIs);
  const auto& text = textTouse->Layout()->links.at(static_cast<size_t>(link)).text;
  if (wanted != "all" && ToLower(text) != wanted) return;
  if (NotifyEvent) NotifyEvent->NotifyNow();
  NotifyNow();
}

void OnSliderReleased::SubscribeToEvents() {
  auto& trigger = slider->object->GetOrAdd<EventTrigger>();
  Hear<&OnSliderReleased::OnRelease>(trigger.On(PointerEventKind::Up));
}
void OnSliderReleased::OnRelease() {
  Log::Info("Released slider via code!");
  NotifyNow();
}

void OnToggleGroupAnyONEvent::SubscribeToEvents() {
  toggles_.clear();
  for (auto* toggle : toggleGroup->object->GetAllBelow<Toggle>(false)) {
    toggles_.emplace_back(toggle);
    Hear<&OnToggleGroupAnyONEvent::OnToggleChanged>(toggle->OnValueChanged);
  }
  currentAnyToggleOnState_ = IsAnyOn();
}
bool OnToggleGroupAnyONEvent::IsAnyOn() const {
  return std::ranges::any_of(toggles_, [](const auto& toggle) { return toggle && toggle->IsOn(); });
}
void OnToggleGroupAnyONEvent::OnToggleChanged() {
  if (IsAnyOn() == currentAnyToggleOnState_) return;
  currentAnyToggleOnState_ = !currentAnyToggleOnState_;
  if (currentAnyToggleOnState_ ? notifyOnAnyToggleON : notifyOnAllTogglesOFF) NotifyNow();
}
