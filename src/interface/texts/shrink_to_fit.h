#pragma once
#include <string>

#include "engine/ui/label.h"

// Sets a line of text smaller where it would otherwise end in "…".
class ShrinkToFit : public Component {
 public:
  FIELDS(Component, label, leastSize)
  OwnRef<Label> label;
  float leastSize = 11;

  void OnLateFrame() override { Fit(); }
  void OnRectChanged() override { Fit(); }

 private:
  void Fit();

  float fullSize_ = 0;
  std::string fittedText_;
  float fittedWidth_ = 0;
};
