#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "body/camera/sight.h"
#include "body/model/label_room.h"
#include "body/selection/selection_object.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"

struct TextLayout;

// Writes the names of points beside their markers: code and name of the selected one on a plate
// with a line that leads to it and, on request, the codes of all that can be seen. In a quiz there
// is only a question mark on the selected one. Its rectangle covers the screen.
class PartLabels : public Graphic {
 public:
  FIELDS(Graphic, names, bars, spared, plate, edge, shadow, leader, onLeader)
  Ref<SceneObject> names;                // while it is active, all have their code
  std::vector<Ref<RectTransform>> bars;  // what floats over the names, and is to hide none of them
  // Pairs of points with an eye or an ear between them, which the plate keeps off.
  std::vector<std::vector<std::string>> spared;
  Tint plate, edge, shadow, leader, onLeader;

  // For pictures that don't move: plate and names needn't keep their places, and some names can be
  // left out.
  bool standsStill = false;
  bool keepsOffBody = false;  // the plate goes beside the body even if that is far
  std::function<bool(const SelectionObject&)> isNamed;

  // A marker in the last picture, in the coordinates of this rectangle.
  struct Mark {
    const SelectionObject* part;
    Vec2 place;
    float radius, opacity;
    bool isSeen;  // else it only shines through the body
    std::optional<labels::Place> label;
  };
  const std::vector<Mark>& Marks() const { return marks_; }
  // Of the label that covers a place of the screen, or nothing.
  static const Mark* MarkAt(Vec2 pixel);

  void OnLateFrame() override;
  void Paint(Painter& painter) override;
  void OnEnable() override { current_ = this; }

 private:
  labels::Room FindRoom(const Camera& camera) const;
  // Of the selected parts or of all.
  std::vector<Mark> FindMarks(const Sight& sight, const Rect& view, bool ofAll) const;
  std::vector<labels::Room::Disc> FindSpared(const Sight& sight) const;
  Vec2 FromPixels(Vec2 pixel) const;
  void PaintQuestionMark(Painter& painter, const Mark& mark) const;
  void PaintSelected(Painter& painter, Mark& mark, labels::Room& room, const Camera& camera);
  void MovePlate(Mark& mark, const labels::Room& room);
  void SortByRank();
  void PaintNames(Painter& painter, labels::Room& room);
  void PaintName(Painter& painter, const Mark& mark,
                 const std::shared_ptr<const TextLayout>& text) const;

  inline static Ref<PartLabels> current_;
  std::vector<Mark> marks_;
  std::unordered_map<const SelectionObject*, size_t> slots_;  // where names stand at their markers
  // The plate of the selected part.
  struct {
    const SelectionObject* part = nullptr;
    Rect place;           // from the marker
    Vec2 shownOffset{0};  // of its lower left corner, on its way there
    double time = 0;
  } plate_;
  Vec2 seenBesideMarker_{0};
  std::ptrdiff_t shownParts_ = 0;
  std::optional<double> lastMove_;  // of the view, until it has come to rest
  bool findsNewPlace_ = false;
};
