#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "body/selection_object.h"
#include "body/sight.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"

struct TextLayout;

// Writes the names of points beside their markers: code and name of the selected one on a plate
// with a line that leads to it and, on request, the codes of all that can be seen. Its rectangle
// covers the screen.
class PartLabels : public Graphic {
 public:
  FIELDS(Graphic, names, bars, plate, edge, shadow, leader)
  Ref<SceneObject> names;                // while it is active, all have their code
  std::vector<Ref<RectTransform>> bars;  // what floats over the names, and is to hide none of them
  Tint plate, edge, shadow, leader;

  void Paint(Painter& painter) override;

 private:
  struct Mark {
    const SelectionObject* part;
    Vec2 place;
    float opacity;
  };
  void FindRoom(const Camera& camera);
  bool IsFree(const Rect& rect) const;
  std::vector<Mark> FindMarks(const Sight& sight) const;
  void PaintSelected(Painter& painter, const Mark& mark);
  void PaintNames(Painter& painter, std::vector<Mark> marks);

  Rect view_;  // the camera's part of the screen, in the coordinates of this rectangle
  std::vector<Rect> taken_;                                 // where no name may stand
  std::unordered_map<const SelectionObject*, bool> sides_;  // of names, true: left of the marker
};
