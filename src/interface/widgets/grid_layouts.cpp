/*
 * Computes cell sizes and column counts for grids from the width at hand. The first classes hand
 * their result to a GridLayout through SetCells, while VariableGridWithSizeGetter measures and
 * places its children itself. They share the small helpers below, which expect at least one cell
 * or column, so callers deal with empty grids and zero counts first. VariableGridWithSizeGetter
 * also remembers its last size and children, to skip passes that would change nothing.
 */
#include "interface/widgets/grid_layouts.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "engine/core/busy.h"
#include "engine/scene/scene_object.h"

namespace {

// Of so many equal cells with gaps between them, and the other way round.
float CellLength(float room, float gap, int cells) {
  // There is one gap fewer than cells: a room of 320 with gaps of 10 gives three cells (320 - 20)
  // / 3 = 100. RowLength turns that back into 110 * 3 - 10 = 320.
  return (room - gap * static_cast<float>(cells - 1)) / static_cast<float>(cells);
}
float RowLength(float cell, float gap, int cells) {
  return (cell + gap) * static_cast<float>(cells) - gap;
}

std::vector<RectTransform*> ShownRects(const SceneObject& parent) {
  auto rects = parent.GetInChildren<RectTransform>();
  std::erase_if(rects, [](const RectTransform* rect) { return !rect->object->IsActive(); });
  return rects;
}

// Rounds up: 7 children in 3 columns give 9 / 3 = 3 rows.
int RowsFor(int count, int columns) { return (count + columns - 1) / columns; }

Vec2 InnerSize(const RectTransform& rect, Vec4 padding) {
  return rect.Size() - Vec2(padding.x + padding.z, padding.y + padding.w);
}

}  // namespace

void DynamicGridLayout::OnCreate() {
  if (trigger) ListenForLife<&ILayoutSizeSetter::SetSize>(trigger->Notify());
}

// One gap is added to the room because the last cell has none after it. Room 430, gap 10 and
// target 100 give 440 / 110 = 4 columns. The count must be at least 1, or the bounds of the clamp
// would cross.
int DynamicGridLayout::ColumnsThatFit(int count, float room) const {
  const float gap = gridLayout->spacing.x;
  if (gap + targetWidth <= 0) return count;
  const float fitting = (room + gap) / (gap + targetWidth);
  return static_cast<int>(std::clamp(fitting, 1.f, static_cast<float>(count)));
}

// Pairs compare their first part first, so fewer empty cells win before a closer width does. For 6
// children, room 430, gap 10 and target 110, four columns of 100 come closest but leave 2 cells
// empty. Three columns of about 137 leave none and are nearer the target than six of about 63. On
// a tie the smaller number of columns stays.
int DynamicGridLayout::ColumnsThatFillRows(int count, float room) const {
  const float gap = gridLayout->spacing.x;
  const auto shortcoming = [&](int columns) {
    // The outer remainder turns a full last row into 0 instead of a whole row of empty cells.
    const int emptyCells = (columns - count % columns) % columns;
    return std::pair(emptyCells, std::abs(CellLength(room, gap, columns) - targetWidth));
  };
  int best = 1;
  for (int columns = 2; columns <= count && CellLength(room, gap, columns) > 0; ++columns) {
    if (shortcoming(columns) < shortcoming(best)) best = columns;
  }
  return best;
}

void DynamicGridLayout::SetSize() {
  const auto count = static_cast<int>(ShownRects(*object).size());
  // Returns before the helpers would divide by a column count of 0.
  if (count == 0) return rectTransform->SetHeight(0);
  GridLayout& grid = *gridLayout;
  const float room = std::max(0.f, InnerSize(*rectTransform, grid.padding).x);
  const int columns = fillAllRows ? ColumnsThatFillRows(count, room) : ColumnsThatFit(count, room);
  float width = CellLength(room, grid.spacing.x, columns);
  // Matters when not even one target cell fits. With room 80 and target 100, three children get
  // one column that is 100 wide and sticks out, while a single child shrinks to 80.
  if (!fillAllRows && columns < count) width = std::max(width, targetWidth);
  const float height = setHeightSameAsWidth ? width : grid.cellSize.y;
  grid.SetCells(columns, {width, height});
  rectTransform->SetHeight(grid.padding.y + grid.padding.w +
                           RowLength(height, grid.spacing.y, RowsFor(count, columns)));
}

void HorizontalSetGridLayout::OnCreate() {
  const auto* grid = object->Get<GridLayout>();
  aspectInitialized_ = grid && !object->Children().empty() && object->Children()[0]->GetRect();
  // Taken before SetSize first writes the cells, so that the aspect comes from the original size
  // on each pass and rounding can't add up.
  if (aspectInitialized_) originalCellSize_ = grid->cellSize;
  if (trigger) ListenForLife<&ILayoutSizeSetter::SetSize>(trigger->Notify());
}

void HorizontalSetGridLayout::SetSize() {
  if (!aspectInitialized_ || itemsPerRow <= 0) return;
  GridLayout& grid = *object->Get<GridLayout>();
  const float room = std::min(object->GetRect()->Width(), maxRowWidth);
  Vec2 cell(CellLength(room, grid.spacing.x, itemsPerRow), grid.cellSize.y);
  if (keepAspect && originalCellSize_.x != 0) {
    // With an original cell of 100 by 50, four items, no gap and a row capped at 800, the cell
    // becomes 200 by 100.
    cell.y = originalCellSize_.y / originalCellSize_.x * cell.x;
  }
  grid.SetCells(grid.columns, cell);
}

// Asking for the size also rewrites the cells. The grid is laid out once with the new column count
// and its old cells, then the room is read and shared out.
Vec2 GridLayout_SetNrOfColumns::GetSize() {
  if (!gridLayoutGroup) return Vec2(0);
  GridLayout& grid = *gridLayoutGroup;
  const RectTransform& own = *grid.object->GetRect();
  if (nrOfColumns <= 0) return own.Size();
  grid.SetCells(nrOfColumns, grid.cellSize);
  Layout::Run(*grid.object);
  const Vec2 room =
      InnerSize(gridLayoutGroupTransform ? *gridLayoutGroupTransform : own, grid.padding);
  Vec2 cell(CellLength(room.x, grid.spacing.x, nrOfColumns), grid.cellSize.y);
  const int rows = RowsFor(static_cast<int>(grid.object->Children().size()), nrOfColumns);
  // Without children there are no rows to divide the height by, so the cell keeps its height.
  if (adjustHeightToFitArea && rows > 0) cell.y = CellLength(room.y, grid.spacing.y, rows);
  grid.SetCells(nrOfColumns, cell);
  return own.Size();
}

void GridLayout_SeHeight::Set() {
  if (!gridLayoutGroup) return;
  gridLayoutGroup->SetCells(gridLayoutGroup->columns, {gridLayoutGroup->cellSize.x, Height});
}

// The order of the children counts too, so moving one among its siblings leads to a rebuild.
void VariableGridWithSizeGetter::RebuildIfChanged() {
  if (object->GetRect()->Size() != lastSize_ || ShownRects(*object) != lastChildren_) {
    Rebuild();
  }
}

void VariableGridWithSizeGetter::Rebuild() {
  if (isRebuilding_) return;  // a child may ask for it while it is measured
  const Busy busy(isRebuilding_);
  PlaceChildren();
  // Read after the placing, which sets the height of this very rectangle. An earlier value would
  // look like a change at the next check.
  lastSize_ = object->GetRect()->Size();
}

// Room 424, spacing 6 and a minimum of 100 give 430 / 106, so 4 columns. The divisor is kept at 1
// or more, and there is at least one column even if it is narrower than the minimum.
int VariableGridWithSizeGetter::ColumnsFor(float room) const {
  if (room == 0) return 1;
  const float fitting = (room + spacing.x) / std::max(minColumnWidth + spacing.x, 1.f);
  const int columns = std::max(1, static_cast<int>(fitting));
  return maxColumns > 0 ? std::min(columns, maxColumns) : columns;
}

float VariableGridWithSizeGetter::HeightOf(RectTransform& child, float cellWidth) const {
  // The width goes first, since the height that the layout finds may depend on it.
  if (forceChildExpandWidth) child.SetSizeDelta({cellWidth, child.SizeDelta().y});
  Layout::Run(*child.object);
  auto* getter = child.object->Get<ILayoutSizeGetter>();
  const float wanted = getter ? getter->GetSize().y : 0;
  return wanted > 0 ? wanted : child.Height();
}

void VariableGridWithSizeGetter::PlaceChildren() {
  RectTransform& rect = *object->GetRect();
  const auto children = lastChildren_ = ShownRects(*object);
  const float room = std::max(0.f, InnerSize(rect, padding).x);
  const int columns = ColumnsFor(room);
  const float width = CellLength(room, spacing.x, columns);
  // Despite its name it is a distance from the top edge, growing downwards from the top padding.
  float bottom = padding.w;
  for (size_t first = 0; first < children.size(); first += columns) {
    const auto row =
        std::span(children).subspan(first, std::min<size_t>(columns, children.size() - first));
    float height = 0;
    // The whole row is measured before any of it is placed, because each child gets the height of
    // the tallest.
    for (RectTransform* child : row) height = std::max(height, HeightOf(*child, width));
    Vec2 corner(padding.x, bottom + (first > 0 ? spacing.y : 0));
    for (RectTransform* child : row) {
      child->SetAnchorMin({0, 1});
      child->SetAnchorMax({0, 1});
      child->SetPivot({0, 1});
      // Anchor and pivot are the upper left corner with y pointing up, hence the minus. With top
      // padding 8, spacing 6 and a first row 40 high, the rows lie at -8 and -54.
      child->SetAnchoredPosition({corner.x, -corner.y});
      child->SetSizeDelta({width, height});
      corner.x += width + spacing.x;
    }
    bottom = corner.y + height;
  }
  rect.SetSizeDelta({rect.SizeDelta().x, std::max(0.f, bottom + padding.y)});
}
