#pragma once
#include <string>

#include "engine/ui/graphic.h"

// A picture of the icon font by its name there, in the middle of its rectangle.
class Icon : public Graphic {
 public:
  FIELDS(Graphic, name, selectedName, size)
  OPERATIONS(Graphic, SetName)
  std::string name;
  std::string selectedName;  // while its control is selected, if it is another one
  float size = 24;

  void SetName(const std::string& next);
  void Paint(Painter& painter) override;
};
