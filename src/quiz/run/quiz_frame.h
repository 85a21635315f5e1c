#pragma once
#include "engine/ui/label.h"
#include "shell/screen_frame.h"

// Places the progress bar and the sheet with the question by the form of the window, and keeps the
// asked point in what they leave free. Its own object fills the canvas.
class QuizFrame : public Component {
 public:
  static constexpr int order = ScreenFrame::order - 1;

  FIELDS(Component, frame, out, explained, bar, options, sheet, surface, question, answers,
         explanation)
  Ref<ScreenFrame> frame;
  Ref<TweenShare> out, explained;
  Ref<RectTransform> bar, options, sheet;
  // On the sheet. The three contents hang from its top and stretch across it.
  Ref<RectTransform> surface, answers;
  Ref<Label> question, explanation;

  void OnCreate() override { cardWidth_ = sheet->Width(); }
  void OnLateFrame() override;

 private:
  void ArrangePortrait(Vec2 window, Vec4 unsafe);
  void ArrangeLandscape(Vec2 window, Vec4 unsafe);
  // Gives the sheet its width and returns its height. The answers get lower to keep it within the
  // room.
  float FillSheet(float width, float room);

  float cardWidth_ = 0;       // of the sheet in a wide window
  float questionHeight_ = 0;  // follows that of the text
  bool isShown_ = false;
};
