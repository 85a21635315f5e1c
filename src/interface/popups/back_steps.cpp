/*
 * Finds the open step that is drawn on top and runs it, and gives the keyboard back when a step's
 * object closes. OnEnable notes what was selected and OnDisable returns it through GiveKeyboardTo.
 * The static queries collect the open steps anew at each call, so there is no list to keep up to
 * date.
 */
#include "interface/popups/back_steps.h"

#include <algorithm>

#include "engine/scene/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "interface/popups/popups.h"

namespace {

// In the order of drawing.
std::vector<BackStep*> OpenSteps() {
  auto steps = world.GetAll<BackStep>(false);
  std::erase_if(steps, [](const BackStep* step) {
    return !step->IsEnabled() || (step->conditional && !step->conditional->GetConditionalState());
  });
  // Stable, so that steps with equal sorting orders stay as GetAll gave them. With orders 0, 5, 0
  // the step at 5 ends up last, where TakeTopmost looks.
  std::ranges::stable_sort(steps, {}, [](const BackStep* step) {
    const Canvas* canvas = Canvas::Of(*step->object);
    return canvas ? canvas->SortingOrder() : 0;
  });
  return steps;
}

}  // namespace

bool BackStep::TakeTopmost() {
  const auto steps = OpenSteps();
  if (steps.empty()) return false;
  steps.back()->Take();
  return true;
}

bool BackStep::IsUndoBlocked() { return std::ranges::any_of(OpenSteps(), &BackStep::blocksUndo); }

void BackStep::OnEnable() {
  const auto* events = EventSystem::Current();
  // After a mere hiding, the focus noted at the real opening is kept.
  if (std::exchange(isOnlyHidden_, false) || !events) return;
  focusBefore_ = events->Selected();
  isOpenedByKey_ = events->FocusIsVisible();
}

// Whoever has taken the keyboard meanwhile keeps it. A ring around what a pointer has used would
// surprise who only typed a name and pressed Return.
void BackStep::OnDisable() {
  isOnlyHidden_ = conditional && conditional->GetConditionalState();
  auto* events = EventSystem::Current();
  if (isOnlyHidden_ || !events || Popup::IsAnyOpen()) return;
  const SceneObject* selected = events->Selected();
  if (selected && !selected->IsBelow(*object)) return;
  GiveKeyboardTo(focusBefore_.Get(), !isOpenedByKey_);
}

void BackStep::GiveKeyboardTo(SceneObject* element, bool isQuiet) {
  // An element in a closed form can't take the keyboard, so that form's own remembered focus
  // replaces it, one level deep.
  const auto* step = element && !element->IsActive() ? element->GetAbove<BackStep>() : nullptr;
  if (step && !step->object->IsActive()) {
    element = step->focusBefore_.Get();
    isQuiet = !step->isOpenedByKey_;
  }
  auto* events = EventSystem::Current();
  isQuiet ? events->SelectQuietly(element) : events->Select(element);
}
