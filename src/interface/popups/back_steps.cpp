#include "interface/popups/back_steps.h"

#include <algorithm>

#include "engine/scene/world.h"
#include "engine/ui/canvas.h"

namespace {

// In the order of drawing.
std::vector<BackStep*> OpenSteps() {
  auto steps = world.GetAll<BackStep>(false);
  std::erase_if(steps, [](const BackStep* step) {
    return !step->IsEnabled() || (step->conditional && !step->conditional->GetConditionalState());
  });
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
