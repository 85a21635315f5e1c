#pragma once
#include "engine/ui/graphic.h"

// A thin broken edge with round corners, around a place that is still empty.
class DashedBorder : public Graphic {
 public:
  FIELDS(Graphic, radius)
  float radius = 12;
  void Paint(Painter& painter) override;
};
