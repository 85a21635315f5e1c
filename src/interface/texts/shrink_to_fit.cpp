/*
 * Lowers a label's font size in half steps from its first size until the text fits the width or
 * leastSize is reached. Text and width are remembered, so unchanged frames cost only a comparison.
 */
#include "interface/texts/shrink_to_fit.h"

#include "engine/scene/scene_object.h"

void ShrinkToFit::Fit() {
  constexpr float step = 0.5f;
  const float width = object->GetRect()->Width();
  if (label->Text() == fittedText_ && width == fittedWidth_) return;
  fittedText_ = label->Text();
  fittedWidth_ = width;
  TextStyle style = label->Style();  // its line stays as high as it is
  if (fullSize_ == 0) fullSize_ = style.size;
  for (style.size = fullSize_; style.size >= leastSize; style.size -= step) {
    label->SetStyle(style);
    if (label->PreferredWidth() <= width) break;
  }
}
