#pragma once
#include <string>

#include "engine/scene/component.h"

class RectTransform;
class SceneObject;

// Lays out the interface from the top down: rules size and place their elements, and components
// hear when their rectangle has got another size.
namespace Layout {
void Run();                      // all canvases; comes before drawing
void Run(SceneObject& subtree);  // at once, for whoever reads sizes in the same frame
// What an element needs: by its layout rule or its text, else its present size.
Vec2 PreferredSize(const SceneObject& element, float width);
}  // namespace Layout

enum class Fit { None, Width, Height, Both };
ENUMERATORS(Fit, "none", "width", "height", "both");

// Sizes or places its own element and its children.
class LayoutRule : public Component {
 public:
  void VisitFields(FieldVisitor& visit) override;  // fit

  virtual void Arrange() = 0;
  // With all that it holds, at this width.
  virtual Vec2 ContentSize(float width) const = 0;
  void SetFit(Fit fit) { fit_ = fit; }
  bool Fits(int axis) const {  // the element is as large as its content
    return fit_ == Fit::Both || fit_ == (axis == 0 ? Fit::Width : Fit::Height);
  }

 protected:
  void FitContent();  // unless a rule above does it

 private:
  Fit fit_ = Fit::None;
};

enum class Side { Start, Center, End, Stretch };
ENUMERATORS(Side, "start", "center", "end", "stretch");

// Sets children beside or below each other, each in the size that it needs. Children that stretch
// with it and have no content, like a fill or a line, stay where they are.
class Stack : public LayoutRule {
 public:
  void VisitFields(FieldVisitor& visit) override;
  void Arrange() override;
  Vec2 ContentSize(float width) const override;

  bool vertical = false;
  bool wrap = false;  // rows go on in the next line
  Vec4 padding{0};    // left, bottom, right, top
  float spacing = 0;
  Side along = Side::Start;  // where the children stand if there is room left
  Side across = Side::Start;
  std::string grow;  // the child that takes the room left, or "all" for equal shares
  Vec2 minimum{0};

 private:
  struct Item;
  struct Line;
  std::vector<Line> FindLines(Vec2 inner) const;
  void ShareRoom(Line& line, float room) const;
  void PlaceLine(Line& line, Vec2 inner, float start) const;
};

// Equal cells in rows.
class GridLayout : public LayoutRule {
 public:
  void VisitFields(FieldVisitor& visit) override;
  void Arrange() override;
  Vec2 ContentSize(float width) const override;
  void SetCells(int fixedColumns, Vec2 size);

  Vec4 padding{0};  // left, bottom, right, top
  Vec2 spacing{0};
  Vec2 cellSize{100};             // a width of 0: the columns share the room
  int columns = 0;                // 0: as many as fit
  bool stretches = false;         // those that fit share the room
  bool keepsProportions = false;  // a stretched cell becomes higher, too

 private:
  int ColumnsFor(float width) const;
  Vec2 CellSize(float width) const;
};

enum class AspectMode { FitInParent, CoverParent, FromWidth, FromHeight };
ENUMERATORS(AspectMode, "fit", "cover", "width", "height");

// Keeps width / height.
class AspectFitter : public LayoutRule {
 public:
  void VisitFields(FieldVisitor& visit) override;
  void Arrange() override;
  Vec2 ContentSize(float width) const override;

  float Aspect() const { return aspect_; }
  void SetAspect(float aspect);

 private:
  float aspect_ = 1;
  AspectMode mode_ = AspectMode::FitInParent;
};
