#pragma once
#include <vector>

#include "engine/ui/layout.h"
#include "interface/layout/layout_pass.h"

// Ways to arrange children in columns. All but the last choose the cells of a GridLayout.

// Takes as many columns as suit its width, and is as high as its rows.
class DynamicGridLayout : public Component, public virtual ILayoutSizeSetter {
 public:
  FIELDS(Component, trigger, targetWidth, setHeightSameAsWidth, fillAllRows, gridLayout,
         rectTransform)
  Ref<MonoEvent> trigger;
  float targetWidth = 100;  // of a cell
  bool setHeightSameAsWidth = true;
  bool fillAllRows = false;  // a full last row counts for more than the target width
  OwnRef<GridLayout> gridLayout;
  OwnRef<RectTransform> rectTransform;

  void SetSize() override;
  void OnCreate() override;

 private:
  int ColumnsThatFit(int count, float room) const;
  int ColumnsThatFillRows(int count, float room) const;
};

// Fits a fixed number of cells into a row of the grid on its object.
class HorizontalSetGridLayout : public Component, public virtual ILayoutSizeSetter {
 public:
  FIELDS(Component, trigger, itemsPerRow, maxRowWidth, keepAspect)
  Ref<MonoEvent> trigger;
  int itemsPerRow = 4;
  float maxRowWidth = 800;
  bool keepAspect = true;

  void SetSize() override;  // nothing if the grid was empty at its creation
  void OnCreate() override;

 private:
  Vec2 originalCellSize_{0};
  bool aspectInitialized_ = false;
};

// Shares a grid's width among its columns whenever a layout pass asks for the grid's size.
class GridLayout_SetNrOfColumns : public MonoEventListener, public virtual ILayoutSizeGetter {
 public:
  FIELDS(MonoEventListener, gridLayoutGroup, nrOfColumns, gridLayoutGroupTransform,
         adjustHeightToFitArea)
  OPERATIONS(MonoEventListener, Setup)
  Ref<GridLayout> gridLayoutGroup;
  int nrOfColumns = 1;
  Ref<RectTransform> gridLayoutGroupTransform;  // nothing: the grid's own
  bool adjustHeightToFitArea = false;           // inactive children count for the rows

  void Setup(int columns) { nrOfColumns = columns; }
  Vec2 GetSize() override;
  void OnEventTriggered() override {}
};

class GridLayout_SeHeight : public SetterListener {
 public:
  FIELDS(MonoEventListener, gridLayoutGroup, Height)
  OPERATIONS(MonoEventListener, Set)
  Ref<GridLayout> gridLayoutGroup;
  float Height = 100;  // of a cell
  void Set() override;
};

// Columns of one width, whose rows are as high as their tallest child. It places them itself.
class VariableGridWithSizeGetter : public Component {
 public:
  FIELDS(Component, minColumnWidth, maxColumns, spacing, padding, forceChildExpandWidth,
         onlyRebuildOnChange)
  OPERATIONS(Component, Rebuild)
  float minColumnWidth = 100;
  int maxColumns = 0;  // 0: no limit
  Vec2 spacing{6};
  Vec4 padding{8};  // left, bottom, right, top
  bool forceChildExpandWidth = true, onlyRebuildOnChange = true;

  void Rebuild();

  void OnEnable() override { Rebuild(); }
  void OnChildrenChanged() override { Rebuild(); }
  void OnRectChanged() override { RebuildIfChanged(); }
  void OnFrame() override { onlyRebuildOnChange ? RebuildIfChanged() : Rebuild(); }

 private:
  void RebuildIfChanged();
  int ColumnsFor(float room) const;
  float HeightOf(RectTransform& child, float cellWidth) const;
  void PlaceChildren();

  Vec2 lastSize_{0};
  std::vector<RectTransform*> lastChildren_;  // only compared
  bool isRebuilding_ = false;
};
