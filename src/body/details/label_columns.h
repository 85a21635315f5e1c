#pragma once
#include <vector>

#include "body/camera/sight.h"
#include "body/details/label_cloud.h"

// The label of a point on a detail model. It stands beside a Tag, on an object whose forward
// direction enters the skin. Its panel is the end of the line, and the plate hangs on that.
class PointTag : public Component {
 public:
  FIELDS(Component, tag, plate, code, name)
  OwnRef<Tag> tag;
  Ref<RectTransform> plate;
  Ref<Label> code, name;

  Ref<MarkerRenderer> marker;
  bool comesFirst = false;  // where there is no room for all
};

// Sets the labels of a detail model in two columns beside it, like those of a plate in a book: all
// of one size on the screen, none over another, and without lines that cross. Those of points that
// can't be seen fade out, and so do those for which there is no room until one comes closer.
class LabelColumns : public Component {
 public:
  static constexpr int order = TagManager::order - 1;
  FIELDS(Component, room, bars)
  Ref<RectTransform> room;               // of the screen
  std::vector<Ref<RectTransform>> bars;  // what floats in it

  void OnEnable() override;
  void OnLateFrame() override;

 private:
  // All places are pixels of the screen.
  struct Entry {
    Ref<PointTag> label;
    Vec2 point{0}, end{0}, aim{0};  // of its line: where it begins, ends, and is to end
    float rank = 0;
    bool isShown = false, isLeft = false;
  };
  struct Column {
    float edge, low, high;  // the edge is that towards the model
    size_t Capacity() const;
  };
  using Entries = std::vector<Entry*>;

  void TakeLabels();
  void Arrange(const Sight& sight);
  void HideCoveredMarkers(const Sight& sight);
  Entries FindSeen(const Sight& sight);
  Rect MeasureModel(const Sight& sight);
  float FitPlates(const Rect& model) const;  // returns the width of the widest
  Column ColumnAt(float edge, float outwards, const Rect& model) const;
  static void Fill(const Column& column, Entries entries, bool isLeft);
  void Move(Entry& entry, const Camera& camera) const;

  std::vector<Entry> entries_;
  Mat4 arrangedFor_{0};
  Rect area_;
  float depth_ = 0;  // of the plates: before all of the model
};
