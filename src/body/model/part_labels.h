#pragma once
#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "body/camera/sight.h"
#include "body/selection/selection_object.h"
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

  // For pictures that don't move: the plate goes where it covers no marker, names needn't keep
  // their places, and some can be left out.
  bool standsStill = false;
  std::function<bool(const SelectionObject&)> isNamed;

  void Paint(Painter& painter) override;

 private:
  struct Mark {
    const SelectionObject* part;
    Vec2 place;
    float opacity;
  };
  void FindRoom(const Camera& camera);
  std::vector<Mark> FindMarks(const Sight& sight) const;
  void PaintSelected(Painter& painter, const Mark& mark, const std::vector<Mark>& marks);
  Rect FindPlace(Vec2 from, Vec2 size, float gap) const;
  Rect FindClearPlace(Vec2 from, Vec2 size, float gap, const std::vector<Mark>& marks) const;
  void PaintNames(Painter& painter, std::vector<Mark> marks);
  bool IsFree(const Rect& rect) const;

  Rect view_;  // the camera's part of the screen, in the coordinates of this rectangle
  std::vector<Rect> taken_;                                   // where no name may stand
  std::unordered_map<const SelectionObject*, size_t> slots_;  // where names stand at their markers
};
