#include "kit/events/quillary_button.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/event_system.h"
#include "utilities/media/screen.h"
#include "utilities/system/logging.h"

void QuillaryButton::OnPointerDown(const PointerEvent& event) {
  Control::OnPointerDown(event);
  pointerPositionStart_ = event.position;
  pointerTimeStart_ = now.game;
  if (OnLongPress.HasSubscribers()) longPress_ = StartRoutine(CountLongPress());
}

Routine QuillaryButton::CountLongPress() {
  for (float held = 0; held < longTabTriggerTimeSecs;) {
    held += now.gameDelta;
    co_await NextFrame{};
  }
  if (IsPressed() && IsInteractable()) OnLongPress();  // not while a list is dragged by it
}

void QuillaryButton::OnSubmit() {
  if (IsInteractable()) OnClick();
}

void QuillaryButton::OnPointerUp(const PointerEvent& event) {
  Control::OnPointerUp(event);
  StopRoutine(longPress_);
  if (event.isCancelled || !IsInteractable()) return;
  if (const auto* events = EventSystem::Current(); events && events->IsDragging()) return;

  const bool continuesRun = now.game - pointerTimeEnded_ < 0.25;
  pointerTimeEnded_ = now.game;
  if (continuesRun) {
    OnMultiClick(++clickCount_);
  } else {
    clickCount_ = 1;
    CheckClick(event.position);
  }
}

void QuillaryButton::CheckClick(Vec2 position) const {
  const Vec2 way = glm::abs(position - pointerPositionStart_);
  if (now.game - pointerTimeStart_ >= longTabTriggerTimeSecs) {
    if (Logging::all) Log::Info("time changed to much, no click event triggered");
  } else if (std::max(ScreenUtilities::PixelsToCm(way.x), ScreenUtilities::PixelsToCm(way.y)) >=
             0.25f) {
    if (Logging::all) Log::Info("position changed to much, no click event triggered");
  } else {
    OnClick();
  }
}
