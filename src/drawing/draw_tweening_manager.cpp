/*
 * Leads the interface into and out of the drawing mode and arranges the bars around the drawing.
 * DrawTweeningManager keeps the wanted state apart from the present one, and SwitchTo runs Enter
 * or Exit until the two agree; both wait for the drawing layer before they move the mode switch
 * and send their event. DrawingFrame reads how far each bar is out and places the bars anew in
 * every late frame, then moves texts out from under them. The text that is being edited, held by
 * SetupTextAnnotation, decides which of the two ways of moving texts applies.
 */
#include "drawing/draw_tweening_manager.h"

#include <algorithm>

#include "body/selection/selection_manager.h"
#include "drawing/text_annotation.h"
#include "engine/core/busy.h"
#include "engine/core/log.h"
#include "engine/system/screen.h"
#include "engine/ui/event_system.h"
#include "interface/screen/safe_area.h"
#include "shell/side_menu_tweening_manager.h"

namespace {

// Units of the interface.
constexpr float margin = 12, wideMargin = 16, gap = 12, shadow = 24;
constexpr float lowWindow = 500;  // the card of tools would cover too much of it

void SetPanelSpeed() {
  TweeningManager::OverrideSpeedForAll(appState.informationLevel != 0 ? 2 : 3);
}

}  // namespace

void DrawTweeningManager::OnCreate() {
  Instance = this;
  drawingModeActive = false;  // whatever the former scene left
  // The bars start without motion in the state outside the drawing mode, which matches the flag
  // above.
  topAreaTweener->HardSetTweenIn();
  sideMenuTweener->HardSetTweenIn();
  modeSwitchTween->HardSetTweenOut();
  textOptionsTweener->HardSetTweenOut();
}

void DrawTweeningManager::OnEnable() {
  using This = DrawTweeningManager;
  ListenWhileEnabled<&This::EnterDrawMode>(EnterDrawingScreenEvent->Notify());
  ListenWhileEnabled<&This::ExitDrawMode>(ExitDrawingScreenEvent->Notify());
  ListenWhileEnabled<&This::EnterTextMode>(SetupTextAnnotation::OnAnyEnterEditMode);
  ListenWhileEnabled<&This::ExitTextMode>(SetupTextAnnotation::OnAllExitEditMode);
  ListenWhileEnabled<&This::HardSetOnScreenOrientationChanges>(
      ScreenEvents::OnScreenOrientationChange);
}

Task<> DrawTweeningManager::SwitchTo(bool on) {
  isWanted_ = on && !appState.quizIsRunning;
  // A call during a switch only changes the wish. The running loop compares again after each step,
  // so leaving while Enter still waits leads to an Exit right after it, and the two never overlap.
  if (isSwitching_) co_return;
  const Busy busy(isSwitching_);
  while (IsAlive() && drawingModeActive != isWanted_) co_await (isWanted_ ? Enter() : Exit());
}

Task<> DrawTweeningManager::Enter() {
  // In a wide window the pen can be reached beside the open menu.
  if (SideMenuTweeningManager::mainMenuOpen)
    SideMenuTweeningManager::Instance()->SetMainMenu(false);
  SetPanelSpeed();
  Log::Debug("EN TER draw mode, draw tweeening manager");
  // Set before the wait, so that a failed start is still followed by an Exit.
  drawingModeActive = true;
  try {
    co_await drawingManager->InitializeDrawing();
  } catch (const std::exception& failure) {
    Log::Error(std::string("drawing could not start: ") + failure.what());
    // With the wish withdrawn and drawingModeActive still true, the loop in SwitchTo calls Exit
    // next, which clears away what was begun.
    isWanted_ = false;
    co_return;
  }
  if (!IsAlive()) co_return;
  lock_.emplace();  // now that the layer covers whatever selects
  modeSwitchTween->TweenInVoid();
  appEvents.onEnterDrawMode();
}

Task<> DrawTweeningManager::Exit() {
  SetPanelSpeed();
  Log::Debug("exit draw mode, draw tweeening manager");
  // Lowered before anything can fail. Were it still true after an error, the loop in SwitchTo
  // would call Exit over and over.
  drawingModeActive = false;
  lock_.reset();  // the body can be tapped from now on
  try {
    co_await drawingManager->DeinitializeDrawing();
  } catch (const std::exception& failure) {
    Log::Error(std::string("drawing could not be cleared away: ") + failure.what());
  }
  if (!IsAlive()) co_return;
  // After a failed start the switch was never brought in, so there is nothing to move out.
  if (!modeSwitchTween->IsTweenedOut()) modeSwitchTween->TweenOutVoid();
  appEvents.onExitDrawMode();
}

void DrawTweeningManager::ShowTextOptions(bool shown) const {
  // The options for texts change places with the top area and the side menu: as one side comes in,
  // the other leaves.
  topAreaTweener->TweenVoid(!shown);
  textOptionsTweener->TweenVoid(shown);
  sideMenuTweener->TweenVoid(!shown);
}

void DrawTweeningManager::OverrideSpeed(float speed) {
  for (const auto& tweener : {topAreaTweener, textOptionsTweener, sideMenuTweener, modeSwitchTween})
    tweener->OverrideSpeed(speed);
}

Routine DrawTweeningManager::HardSetAtEndOfFrame() {
  co_await EndOfFrame{};
  for (const auto& tweener : {topAreaTweener, sideMenuTweener, textOptionsTweener}) {
    // A move inwards that is under way is finished at once, while tweeners that are out or on
    // their way out are left alone.
    if (tweener->IsTweenedIn() || tweener->IsCurrentlyTweeningIn()) tweener->HardSetTweenIn();
  }
}

// The measures of the tools when they stand side by side, in units of the interface.
struct DrawingFrame::ToolRow {
  float leastWidth;
  Vec2 size;
  float modesWidth, colorsWidth;
  bool hasWords;
};

const DrawingFrame::ToolRow* DrawingFrame::FindToolRow(Vec2 room) {
  static constexpr ToolRow wide{700, {768, 72}, 350, 228, true};
  static constexpr ToolRow narrow{520, {600, 60}, 238, 192, false};
  // Null stands for the stacked card, used in windows at least 500 high or with less than 520 of
  // width. A room of 600 by 400 gets the narrow row and one of 700 by 400 the wide one. The row
  // can be wider than its room, 600 in 520 for example, so OnLateFrame cuts it to fit.
  if (room.y >= lowWindow || room.x < narrow.leastWidth) return nullptr;
  return room.x < wide.leastWidth ? &narrow : &wide;
}

void DrawingFrame::OnCreate() {
  // The sizes are noted before the first layout changes them, since OnLateFrame and ArrangeTools
  // work from them later.
  for (auto* bar : {&actions, &tools}) bar->KeepSize();
  modesHeight_ = modes->Height();
  colorsHeight_ = colors->Height();
}

// At once: a drag that ends the editing finds the texts where they stay.
void DrawingFrame::OnEnable() {
  ListenWhileEnabled<&DrawingFrame::LetTextsDown>(SetupTextAnnotation::OnAllExitEditMode);
}

void DrawingFrame::ArrangeTools(const ToolRow* row) const {
  toolRows->vertical = !row;
  toolRows->grow = row ? brush->name : "";
  // The stack stretches them the other way.
  if (row) {
    modes->SetWidth(row->modesWidth);
    colors->SetWidth(row->colorsWidth);
  } else {
    modes->SetHeight(modesHeight_);
    colors->SetHeight(colorsHeight_);
  }
  // Only the narrow row does without words. The state is set on each pass, so they return when the
  // window grows.
  const bool hasWords = !row || row->hasWords;
  for (const auto* word : modes->object->GetAllBelow<Label>()) word->object->SetActive(hasWords);
  for (const auto& dot : brushEnds) dot->SetActive(hasWords);
}

void DrawingFrame::OnLateFrame() {
  const Vec2 window = object->GetRect()->Size();
  const Vec4 edges =
      UnsafeMargins(Canvas::Of(*object)) + (window.x > window.y ? wideMargin : margin);
  const float left = edges.x, right = window.x - edges.z, present = tools.out->Share();
  // A bar that is entirely away is switched off, and on again as soon as its share rises above 0.
  for (const auto* bar : {&done, &actions, &textOptions}) {
    bar->rect->object->SetActive(bar->out->Share() > 0);
  }
  const auto lowerEdgeAtTop = [&](const ScreenFrame::Bar& bar) {
    const float shown = window.y - edges.w - bar.rect->Height();
    // At a share of 0 the bar's lower edge is 24 above the window, which hides its shadow too.
    // Multiplying by the share of the tools takes these bars away whenever the tools leave.
    return Interpolate(window.y + shadow, shown, bar.out->Share() * present);
  };
  Place(*done.rect, 0, {left, lowerEdgeAtTop(done)});
  // In a narrow window the actions move closer together, or they would cover Done.
  actions.rect->SetWidth(std::min(actions.size.x, right - left - done.rect->Width() - gap / 2));
  Place(*actions.rect, 1, {right, lowerEdgeAtTop(actions)});

  const Vec2 room(right - left, window.y);
  const ToolRow* row = FindToolRow(room);
  const Vec2 size = glm::min(row ? row->size : tools.size, room);
  const float low = Interpolate(-size.y - shadow, edges.y, present), middle = (left + right) / 2;
  ArrangeTools(row);
  const Rect toolPlace{middle - size.x / 2, low, size.x, size.y};
  Place(*tools.rect, toolPlace);

  // They come up from behind the tools, or from behind the on-screen keyboard that covers these.
  const float keyboard =
      screen.keyboardIsVisible ? screen.keyboardHeight / Canvas::Of(*object)->ScaleFactor() : 0;
  const float ground = std::max(toolPlace.Top(), keyboard) + gap;
  const Vec2 options = textOptions.rect->Size();
  // Fully sunk, the options end just where the tools begin: with a height of 60 they go down by 72
  // from a ground that is 12 above the tools, so their top edge meets the tools' top edge.
  const float sunk = (1 - textOptions.out->Share()) * (gap + options.y);
  const Vec2 corner(middle - options.x / 2, ground - sunk);
  Place(*textOptions.rect, 0, corner);
  LiftEditedText(
      {toolPlace, {corner.x, corner.y, options.x, options.y}, {0, 0, window.x, keyboard}});
  const bool isEdited = SetupTextAnnotation::currentEdited.Get() != nullptr;
  // Texts are moved only when the tools have arrived and no text is edited or dragged, or they
  // would slip away under the hand. The lift is back at 0 by then, so texts and bars are compared
  // in their resting places.
  if (present == 1 && !isEdited && !EventSystem::Current()->IsDragging()) UncoverTexts();
}

// A text that lies under a bar could not be taken hold of again.
void DrawingFrame::UncoverTexts() const {
  constexpr float hold = 28;  // so much of it has to stay in sight
  const auto placeOf = [&](const RectTransform& rect) {
    const auto corners = rect.WorldCorners();
    // Corners 0 and 2 are the lower left and the upper right. Both are brought into the
    // coordinates of the texts, so that bars from elsewhere can be compared with them.
    const Vec2 low = texts->PointFromWorld(corners[0]), high = texts->PointFromWorld(corners[2]);
    return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
  };
  for (const auto* annotation : texts->object->GetInChildren<SetupTextAnnotation>()) {
    RectTransform& rect = *annotation->object->GetRect();
    const Rect text = placeOf(rect);
    for (const auto* bar : {&done, &actions, &tools}) {
      const Rect cover = placeOf(*bar->rect);
      // A text counts as covered if less than 28 units of it stick out on every side of the bar.
      const bool isCovered = text.x > cover.x - hold && text.Right() < cover.Right() + hold &&
                             text.y > cover.y - hold && text.Top() < cover.Top() + hold;
      if (!isCovered) continue;
      // Texts go up from the tools and down from the bars at the top, just far enough. If the
      // tools end at 100 and a text at 120, it rises by 100 + 28 - 120 = 8.
      const float way = bar == &tools ? cover.Top() + hold - text.Top() : cover.y - hold - text.y;
      rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2(0, way));
    }
  }
}

// All texts move together, so that none of them loses its own place.
void DrawingFrame::LiftEditedText(std::initializer_list<Rect> covers) const {
  float lift = 0;
  if (const auto& edited = SetupTextAnnotation::currentEdited) {
    const RectTransform& text = *edited->object->GetRect();
    const Vec2 size = text.Size();
    // The text's position counts from the middle of the area, so this yields its lower left
    // corner: 350 for a text 100 wide in the middle of 800. It is measured within the area, so the
    // lift of the last frame doesn't add up.
    const Vec2 low = (texts->Size() - size) / 2.f + Vec2(text.LocalPosition());
    for (const Rect& cover : covers) {
      const bool isBeside = low.x >= cover.Right() + gap || low.x + size.x <= cover.x - gap;
      // The cover that needs the most decides. With its top at 300 and the text's lower edge at
      // 250, the lift is 300 + 12 - 250 = 62. Covers to the left or right of the text don't count.
      if (!isBeside) lift = std::max(lift, cover.Top() + gap - low.y);
    }
  }
  // Without an edited text the lift is 0, which puts the texts back where they belong.
  texts->SetAnchoredPosition({0, lift});
}
