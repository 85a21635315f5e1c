/*
 * Lays out the quiz interface anew in each late frame while any of it is shown. OnLateFrame picks
 * the arrangement by the window's shape. Both arrangements have FillSheet stack the question,
 * answers and explanation and return the height, then place the sheet, bar and options according
 * to the share of out. Finally they report in coveredByMode how much is taken at the left, bottom,
 * right and top.
 */
#include "quiz/run/quiz_frame.h"

#include "engine/core/clock.h"
#include "engine/render/marker_measures.h"
#include "engine/ui/canvas.h"
#include "interface/screen/safe_area.h"

namespace {

// Units of the interface.
constexpr float margin = 12, wideMargin = 16, gap = 12, corner = 20;
constexpr float padding = 16, sheetEdge = 8;             // the edge is free below a sheet
constexpr float questionLine = 26, questionSpeed = 180;  // units per second
// Four rows and three gaps of 8 units: 4 * 38 + 24 = 176 at the lowest and 4 * 52 + 24 = 232 at
// the highest.
constexpr float answersGaps = 3 * 8, lowestAnswers = 4 * 38 + answersGaps;
constexpr float highestAnswers = 4 * 52 + answersGaps;
constexpr float sheetShare = 0.55f;  // of a high window, at most
constexpr float tightRoom = 320;     // with less for the sheet, the question is written smaller

void SetType(Label& question, bool isSmall) {
  TextStyle style = question.Style();
  style.size = isSmall ? 16 : 19;
  style.lineHeight = isSmall ? 21 : questionLine;
  if (style != question.Style()) question.SetStyle(style);
}

void Hang(RectTransform& rect, float below, float height) {
  rect.SetAnchoredPosition({rect.AnchoredPosition().x, -below});
  rect.SetHeight(height);
}

}  // namespace

void QuizFrame::OnLateFrame() {
  const bool wasShown = std::exchange(isShown_, out->Share() > 0);
  if (!isShown_) {
    // Cleared once, in the frame that first finds it hidden, so later values from elsewhere are
    // not overwritten.
    if (wasShown) frame->coveredByMode = Vec4(0);
    return;
  }
  const Vec2 window = object->GetRect()->Size();
  const Vec4 unsafe = UnsafeMargins(Canvas::Of(*object));
  window.x > window.y ? ArrangeLandscape(window, unsafe) : ArrangePortrait(window, unsafe);
}

float QuizFrame::FillSheet(float width, float room) {
  sheet->SetWidth(width);
  SetType(*question, room < tightRoom);
  const float step = questionSpeed * now.realDelta;
  const float needed = std::max(questionLine, question->PreferredHeight());
  // The height follows the text at a limited speed. In a frame of 0.02 s the step is 3.6, so on
  // the way from 26 to 68 the first height is 29.6.
  questionHeight_ =
      std::max(questionLine, std::clamp(needed, questionHeight_ - step, questionHeight_ + step));
  const float explaining = explanation->PreferredHeight();
  // Where there is no room for both, the explanation takes the place of the question.
  const bool isCrowded =
      room < tightRoom && 2 * (padding + gap) + needed + lowestAnswers + explaining > room;
  // In a room of 300, a question of 42 and an explanation of 60 would need 56 + 42 + 176 + 60 =
  // 334, which is crowded. The question then shrinks as the explanation comes: half its height at
  // a share of 0.5, none at 1.
  const float asked = isCrowded ? 1 - explained->Share() : 1;
  const float above = padding + asked * (questionHeight_ + gap);
  const float below = explained->Share() * (gap + explaining) + padding;
  // The answers get what is left, within their limits. At the lower limit the sheet may become
  // higher than the room.
  const float height = std::clamp(room - above - below, lowestAnswers, highestAnswers);

  Hang(*question->object->GetRect(), padding, needed);
  question->object->GetRect()->SetLocalScale({1, asked, 1});
  Hang(*answers, above, height);
  Hang(*explanation->object->GetRect(), above + height + gap, explaining);
  // Squared, so the explanation stays faint while its space opens: at a share of 0.5 the alpha is
  // 0.25.
  Ref(explanation->object->Get<CanvasGroup>())->SetAlpha(explained->Share() * explained->Share());
  return above + height + below;
}

// The sheet rises from below, and the options stand on it.
void QuizFrame::ArrangePortrait(Vec2 window, Vec4 unsafe) {
  const float width = std::min(window.x, widestSheet), beside = (window.x - width) / 2;
  const float height = FillSheet(width, sheetShare * window.y) + sheetEdge + unsafe.y;
  const float reach = height + gap + options->Height();
  // At a share of 0 the sheet and the options are both shifted down by their joint height, which
  // takes them out of view.
  const float sunk = (1 - out->Share()) * reach;
  Place(*sheet, {beside, -sunk, width, height});
  surface->SetOffsetMin({-beside, -corner});
  surface->SetOffsetMax({beside, 0});
  Place(*options, 1, {window.x - unsafe.z - margin, height + gap - sunk});

  const float top = (unsafe.w + margin + bar->Height()) * out->Share();
  Place(*bar, {unsafe.x + margin, window.y - top, window.x - unsafe.x - unsafe.z - 2 * margin,
               bar->Height()});
  // Options that leave the middle of the window free do not count as cover; then only the sheet
  // does.
  const bool optionsLeaveMiddle =
      unsafe.z + margin + options->Width() + marker::farthestReach < window.x / 2;
  frame->coveredByMode = {0, (optionsLeaveMiddle ? height : reach) * out->Share(), 0, top};
}

// The sheet is a card at the right. In a low window the options stand beside it, not above.
void QuizFrame::ArrangeLandscape(Vec2 window, Vec4 unsafe) {
  const float left = unsafe.x + wideMargin, low = unsafe.y + wideMargin;
  const float room = window.y - unsafe.w - wideMargin - low;
  // The bar has the sheet's width, so two widths and three margins must fit. In a window 800 wide
  // with no unsafe margins the limit is (800 - 16 - 32) / 2 = 376, which leaves 16 between them.
  const float width = std::min(cardWidth_, (window.x - left - unsafe.z - 2 * wideMargin) / 2);
  const float height = FillSheet(width, room);
  const float reach = (width + wideMargin + unsafe.z) * out->Share();
  Place(*sheet, {window.x - reach, low, width, height});
  // Takes back the offsets set for portrait, as the window may have been turned.
  surface->SetOffsetMin(Vec2(0));
  surface->SetOffsetMax(Vec2(0));

  const float top = (unsafe.w + wideMargin + bar->Height()) * out->Share();
  Place(*bar, {left, window.y - top, width, bar->Height()});
  // With less than 464 units of room the options stand at the lower left and rise from below the
  // window.
  if (room < 2 * highestAnswers) {
    Place(*options, 0, {left, (low + options->Height()) * out->Share() - options->Height()});
  } else {
    Place(*options, 1, {window.x - reach + width, low + height + gap});
  }
  frame->coveredByMode = {0, 0, reach, 0};
}
