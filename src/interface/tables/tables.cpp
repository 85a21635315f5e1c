/*
 * Turns the columns of a table into placed cells. Setup copies columns and headers and Display
 * fills the title, but the cells wait for Arrange, which the base calls when the width is known.
 * Arrange spreads the data over the shown columns, fits the number of column displayers to them,
 * places them and makes the cells of a row equally high. Subclasses change this through
 * PrepareTableDataForDisplay, TemplateOf and ArrangeColumns, to scroll sideways or to go on below.
 * The simple displayers write their cells in Display and leave only heights to Arrange.
 */
#include "interface/tables/tables.h"

#include <algorithm>
#include <cmath>

#include "interface/popups/questions.h"
#include "interface/texts/point_links.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

void TableBottom::VisitFields(FieldVisitor& visit) {
  visit("bottomArea", bottomArea);
  visit("descriptionButton", descriptionButton);
  visit("descriptionArea", descriptionArea);
  visit("descriptionLabel", descriptionLabel);
  visit("sourceLabel", sourcelabel);
  visit("sourceCaption", sourceCaption);
}

void TableBottom::Show(ITableData<>& data) const {
  const std::string description = data.GetDescription(), source = data.GetSource();
  if (descriptionButton) descriptionButton->object->SetActive(!description.empty());
  if (descriptionArea) descriptionArea->SetActive(!description.empty());
  if (descriptionLabel) descriptionLabel->SetText(description);
  if (!sourcelabel) return;
  sourcelabel->object->SetActive(!source.empty());
  // The caption is put before the source only if both exist, so an empty source gives an empty
  // text and not a lone colon.
  const std::string caption = sourceCaption && !source.empty() ? sourceCaption.Value() + ": " : "";
  sourcelabel->SetText(caption + source);
}

// Reads the active flags that Show sets, so Show must have run for the present data.
bool TableBottom::IsNeeded() const {
  const auto isShown = [](const auto& part) { return part && part->object->IsActiveSelf(); };
  return isShown(descriptionButton) || isShown(sourcelabel);
}

void TableDisplayer::VisitFields(FieldVisitor& visit) {
  TableDisplayerBase::VisitFields(visit);
  visit("tableTitleDisplayer", tableTitleDisplayer);
  visit("columnDisplayer", columnDisplayer);
  visit("columnTargetWidth", columnTargetWidth);
  visit("cellsArea", cellsArea);
  bottom.VisitFields(visit);
}

void TableDisplayer::OnEnable() {
  if (bottom.descriptionButton) {
    ListenWhileEnabled<&TableDisplayer::ShowDescription>(bottom.descriptionButton->OnClick);
  }
}

void TableDisplayer::ShowDescription() {
  const std::string description = tableData_ ? tableData_->GetDescription() : "";
  if (!description.empty()) Tell(description);
}

// The data must not be null, as its columns are read at once. They are copied here because
// FillColumns starts from them again at each new width.
void TableDisplayer::Setup(std::shared_ptr<ITableData<>> tableData) {
  TableDisplayerBase::Setup(std::move(tableData));
  dataColumns_ = tableData_->GetColumns();
  dataHeaders_ = tableData_->GetHeaders();
  // Makes the next FillColumns write the cells even if the new texts equal the old ones.
  dataChanged_ = true;
  highlighted_.reset();
}

// The cells need the width that the next layout gives them.
void TableDisplayer::Display() {
  if (!displayRectTransform) {
    return Log::Warning("displayRectTransform is not assigned on " + object->name);
  }
  if (!tableTitleDisplayer || !tableData_) return;
  // The flag is true only for a single column without headers. It comes from the data's columns,
  // not the shown ones, which may be several by then.
  tableTitleDisplayer->Setup(tableData_->GetTitle(),
                             dataHeaders_.empty() && dataColumns_.size() == 1);
  tableTitleDisplayer->Display();
}

void TableDisplayer::FillColumns() {
  // A new width often leads to the same distribution. Comparing the result with the one before
  // leaves the displayers and their texts alone in that case.
  const auto before = std::pair(tableColumns_, tableHeaders_);
  PrepareTableDataForDisplay();
  const bool isNew = std::exchange(dataChanged_, false);
  if (!isNew && before == std::pair(tableColumns_, tableHeaders_)) return;
  ResizeColumnDisplayers(tableColumns_.size());
  for (size_t i = 0; i < columnDisplayers_.size(); ++i) {
    const std::string header = i < tableHeaders_.size() ? tableHeaders_[i] : "";
    columnDisplayers_[i]->SetColumn(tableColumns_[i], header, dataColumns_.size() > 1);
    if (highlighted_) columnDisplayers_[i]->HighlightCell(*highlighted_);
  }
}

void TableDisplayer::PrepareTableDataForDisplay() {
  tableColumns_ = dataColumns_;
  tableHeaders_ = dataHeaders_;
  if (dataColumns_.empty()) return;
  const float width = CellsWidth();
  // Rounding up allows columns a little narrower than the target: a width of 400 with a target of
  // 150 gives 3 columns of (400 - 5) / 3, about 131.7. The divisor stays between 1 and
  // MAX_COLUMNS_ALLOWED, so it is not zero even without a width.
  const int fitting = static_cast<int>(std::ceil(width / columnTargetWidth));
  columnWidthToUse_ = (width - 5) / static_cast<float>(std::clamp(fitting, 1, MAX_COLUMNS_ALLOWED));

  const size_t rows = dataColumns_.front().size();
  const size_t columns = dataHeaders_.empty() ? dataColumns_.size() : dataHeaders_.size();
  const auto cellOf = [](const std::vector<std::string>& column, size_t row) {
    return row < column.size() ? column[row] : "";
  };
  if (dataColumns_.size() == 1 && fitting >= 2 && rows > 0) {
    // Cells run from left to right, then down. With 7 cells and 3 columns each column gets 3
    // places: cells 0, 3 and 6 in the first, 1 and 4 in the second, 2 and 5 in the third. The
    // places left over stay empty, so that all columns have the same number of rows, as FitRows
    // needs.
    const size_t count = std::min<size_t>(std::min(fitting, MAX_COLUMNS_ALLOWED), rows);
    tableColumns_.assign(count, std::vector<std::string>((rows + count - 1) / count));
    for (size_t i = 0; i < rows; ++i) tableColumns_[i % count][i / count] = dataColumns_[0][i];
    if (!dataHeaders_.empty()) tableHeaders_.assign(count, dataHeaders_[0]);
  } else if (fitting >= 2 * static_cast<int>(columns)) {
    // The upper half goes left and the lower half right. Of 5 rows, 0 to 2 stand left and 3 and 4
    // right, where cellOf fills the last place with an empty text. Two columns of data need a
    // fitting of 4 for this, so a width above 450 at a target of 150.
    const size_t half = (rows + 1) / 2;
    tableColumns_.clear();
    for (const size_t start : {size_t{0}, half}) {
      for (const auto& column : dataColumns_) {
        auto& part = tableColumns_.emplace_back();
        for (size_t i = 0; i < half; ++i) part.push_back(cellOf(column, start + i));
      }
    }
    // The shown columns are now all of the left half followed by all of the right, so the headers
    // A, B become A, B, A, B.
    tableHeaders_.insert(tableHeaders_.end(), dataHeaders_.begin(), dataHeaders_.end());
  }
}

float TableDisplayer::CellsWidth() const {
  return cellsArea ? cellsArea->Width() : displayRectTransform->Width();
}

void TableDisplayer::ResizeColumnDisplayers(size_t targetCount) {
  if (!columnDisplayer || !cellsArea) {
    return Log::Warning("columnDisplayer or cellsArea is not assigned on " + object->name);
  }
  for (; columnDisplayers_.size() > targetCount; columnDisplayers_.pop_back()) {
    columnDisplayers_.back()->object->DestroyNow();
  }
  while (columnDisplayers_.size() < targetCount) {
    // The template depends on the place of the copy. Displayers that stay keep the template they
    // were made from, so a change of that pattern needs all of them removed first.
    SceneObject& copy =
        SceneObject::Copy(*TemplateOf(columnDisplayers_.size())->object, &*cellsArea->object);
    copy.SetActive(true);
    columnDisplayers_.emplace_back(copy.Get<TableColumnDisplayer>());
  }
}

// The order matters. FillColumns creates the displayers that ArrangeColumns places, and
// ShouldShowBottomArea reads what bottom.Show and ArrangeColumns have switched on or off.
void TableDisplayer::Arrange() {
  FillColumns();
  if (tableTitleDisplayer) tableTitleDisplayer->SetLayout();
  bottom.Show(*tableData_);
  if (cellsArea) cellsArea->SetHeight(columnDisplayers_.empty() ? 0 : ArrangeColumns());
  if (bottom.bottomArea) bottom.bottomArea->object->SetActive(ShouldShowBottomArea());
}

void TableDisplayer::PlaceColumn(size_t column, Vec2 place, float width) {
  RectTransform& rect = *columnDisplayers_[column]->rectTransform;
  rect.SetAnchorMin({0, 1});
  rect.SetAnchorMax({0, 1});
  rect.SetPivot({0, 1});
  // Places count downwards from the top, while the y axis of the rect points up, hence the minus.
  rect.SetAnchoredPosition({place.x, -place.y});
  rect.SetWidth(width);
}

// Each row is as high as its highest cell.
float TableDisplayer::FitRows(size_t first, size_t end) {
  float total = 0;
  // The first column gives the number of rows for the whole range, so the others must have as
  // many. Heights are measured over all columns before one is set, which keeps the rows level
  // across them.
  for (int row = 0; row < columnDisplayers_[first]->GetCellCount(); ++row) {
    float height = 0;
    for (size_t i = first; i < end; ++i) {
      height = std::max(height, columnDisplayers_[i]->GetPreferredHeightForRow(row));
    }
    for (size_t i = first; i < end; ++i) columnDisplayers_[i]->SetHeightForRow(row, height);
    total += height;
  }
  for (size_t i = first; i < end; ++i) {
    columnDisplayers_[i]->rectTransform->SetHeight(total);
    columnDisplayers_[i]->SetColumnSpacing();
  }
  return total;
}

float TableDisplayer::ArrangeColumns() {
  const size_t count = columnDisplayers_.size();
  // Spreads the columns if they leave room: two columns in a width of 400 get 200 each instead of
  // 131.7. The count is not zero, because Arrange calls this only when there are displayers.
  const float width = std::max(columnWidthToUse_, CellsWidth() / static_cast<float>(count));
  for (size_t i = 0; i < count; ++i) PlaceColumn(i, {static_cast<float>(i) * width, 0}, width);
  return FitRows(0, count);
}

void TableDisplayer::HighlightCell(const std::string& containsString) {
  highlighted_ = containsString;
  for (const auto& column : columnDisplayers_) column->HighlightCell(containsString);
}

bool ScrollableTableDisplayer::ShouldShowBottomArea() {
  return bottom.IsNeeded() || (showIfScrollable && showIfScrollable->IsActiveSelf());
}

float ScrollableTableDisplayer::ArrangeColumns() {
  const auto count = static_cast<float>(columnDisplayers_.size());
  const float width = columnWidthToUse_, whole = CellsWidth();
  // At a width of 400 and columns of 131.7, three take 395 and fit, while four take about 527 and
  // scroll.
  const bool fits = width * count < whole;
  if (showIfScrollable) showIfScrollable->SetActive(!fits);
  if (scrollRect) scrollRect->object->SetActive(!fits);
  // The first column always stays in the cells area. The others are moved at each arrangement,
  // because a new width can change whether they fit.
  for (size_t i = 1; i < columnDisplayers_.size(); ++i) {
    const auto& area = fits || !scrollRect ? cellsArea : scrollRect->content;
    columnDisplayers_[i]->object->SetParent(&*area->object, false);
  }
  if (fits || !scrollRect) return TableDisplayer::ArrangeColumns();

  PlaceColumn(0, Vec2(0), width);
  for (size_t i = 1; i < columnDisplayers_.size(); ++i) {
    // Places are relative to the scrolled content, which starts after the first column, so the
    // second column stands at 0.
    PlaceColumn(i, {static_cast<float>(i - 1) * width, 0}, width);
  }
  // One call covers the fixed column and the scrolled ones, so their rows stay level although
  // their parents differ.
  const float height = FitRows(0, columnDisplayers_.size());
  // The window takes what the first column leaves: of 400 with four columns about 268, over a
  // content of 395.
  RectTransform& window = *scrollRect->object->GetRect();
  window.SetOffsetMin({width, window.OffsetMin().y});
  window.SetWidth(whole - width);
  window.SetHeight(height);
  scrollRect->content->SetWidth((count - 1) * width);
  scrollRect->content->SetHeight(height);
  scrollRect->SetNormalizedPosition(Vec2(0));
  return height;
}

void StackedTableDisplayer::Setup(std::shared_ptr<ITableData<>> tableData) {
  TableDisplayer::Setup(std::move(tableData));
  leastWidths_.clear();
  // Depends on the texts but not on the table's width, so measuring once for each set of data is
  // enough. Without a template the list stays empty, and LeastWidth falls back on the target
  // width.
  for (size_t i = 0; columnDisplayer && i < dataColumns_.size(); ++i) {
    const std::string header = i < dataHeaders_.size() ? dataHeaders_[i] : "";
    leastWidths_.push_back(
        std::max(columnTargetWidth, columnDisplayer->LeastWidth(dataColumns_[i], header)));
  }
}

float StackedTableDisplayer::LeastWidth(size_t first, size_t count) const {
  float width = 0;
  for (size_t i = first; i < first + count; ++i) {
    width += i < leastWidths_.size() ? leastWidths_[i] : columnTargetWidth;
  }
  return width;
}

void StackedTableDisplayer::PrepareTableDataForDisplay() {
  tableColumns_ = dataColumns_;
  tableHeaders_ = dataHeaders_;
  if (dataColumns_.size() < 2) return SetColumnsTogether(1);
  const size_t others = dataColumns_.size() - 1;
  const auto columnsOf = [&](size_t parts) { return (others + parts - 1) / parts; };
  // Tests each part with the first column beside it. A last part with fewer columns is tested as
  // if it were full.
  const auto fits = [&](size_t parts) {
    for (size_t first = 1; first <= others; first += columnsOf(parts)) {
      if (firstColumnWidth + LeastWidth(first, columnsOf(parts)) > CellsWidth()) return false;
    }
    return true;
  };
  // Finds the fewest parts that fit. With 5 other columns of 150, a first one of 72 and a width of
  // 400, one part needs 822, two need 522 and three need 372, so three parts of at most 2 columns
  // are made. If nothing fits, the search ends with one column in each part.
  size_t parts = 1;
  while (parts < others && !fits(parts)) ++parts;
  const size_t together = columnsOf(parts);
  SetColumnsTogether(together + 1);
  // Inserts from the back, so that the places still to come don't shift. In the example the first
  // column goes in at 5 and then at 3, which gives 0 1 2, 0 3 4, 0 5. As the fewest parts are
  // taken, the last one has at least one column besides the repeated one.
  for (size_t part = parts - 1; part > 0; --part) {
    const auto at = static_cast<std::ptrdiff_t>(1 + part * together);
    tableColumns_.insert(tableColumns_.begin() + at, dataColumns_[0]);
    if (!dataHeaders_.empty()) tableHeaders_.insert(tableHeaders_.begin() + at, dataHeaders_[0]);
  }
}

// The first columns are made from another template than those that now stand in their places.
void StackedTableDisplayer::SetColumnsTogether(size_t count) {
  // Going from 3 to 4 together moves the repeated first columns from places 0, 3, 6 to 0, 4, 8, so
  // all displayers are made anew.
  if (std::exchange(columnsTogether_, count) != count) ResizeColumnDisplayers(0);
}

float StackedTableDisplayer::ArrangeColumns() {
  // There is just one column then, and as columnWidthToUse_ stays 0 in this class, it takes the
  // whole width.
  if (columnsTogether_ == 1) return TableDisplayer::ArrangeColumns();
  const bool followsTitle = tableData_->GetDescription().empty();
  for (size_t i = 0; i < columnsTogether_; ++i) {
    if (auto* header = columnDisplayers_[i]->GetHeader(); header && followsTitle) {
      header->SetBackground(header->emptyBgColor);
    }
  }
  float top = 0;
  size_t column = 1;  // of the data
  for (size_t first = 0; first < columnDisplayers_.size(); first += columnsTogether_) {
    const size_t end = std::min(first + columnsTogether_, columnDisplayers_.size());
    const size_t others = end - first - 1;
    PlaceColumn(first, {0, top}, firstColumnWidth);
    // What the least widths leave is shared equally within a part. In a width of 400, two columns
    // of 150 beside the first get 14 more each, and a single one in the last part gets 178 more.
    // If the part doesn't fit, the share is negative and the columns shrink.
    const float spare = CellsWidth() - firstColumnWidth - LeastWidth(column, others);
    float left = firstColumnWidth;
    for (size_t i = first + 1; i < end; ++i) {
      // The index runs on through the data from part to part and skips the repeated first columns,
      // which have no share in it.
      const float width = leastWidths_[column++] + spare / static_cast<float>(others);
      PlaceColumn(i, {left, top}, width);
      left += width;
    }
    top += FitRows(first, end);
  }
  return top;
}

void PointCell::OnCreate() {
  if (button) ListenForLife<&PointCell::Click>(button->OnClick);
}

void PointCell::Show(const std::string& cell) {
  // Captures the link's target up to a quote or the closing bracket; the opening quote may be
  // missing.
  static const Pattern link("<link=\"?([^\">]+)");
  const auto match = link.Find(cell);
  pointName_ = match ? std::string(match->groups[1]) : "";
  label->SetText(match ? PointCode(pointName_) : cell);
  dot->object->SetActive(match.has_value());
  dot->SetColor(MeridianColor(pointName_));
  // Without a link the name is empty, so the button is switched off and no click passes on an
  // empty name.
  button->SetEnabled(match.has_value());
}

void SimpleTableDisplayer::OnEnable() {
  if (clickHandler) ListenWhileEnabled<&SimpleTableDisplayer::Follow>(clickHandler->OnLinkClicked);
}

void SimpleTableDisplayer::Display() {
  if (!tableData_) return;
  if (titleLabel) titleLabel->SetText(tableData_->GetTitle());
  std::vector<std::string> cells;
  // Cells are taken column by column: the columns A, B and C, D give "A, B, C, D".
  for (const auto& column : tableData_->GetColumns()) {
    cells.insert(cells.end(), column.begin(), column.end());
  }
  if (pointCell) return ShowCells(cells);
  if (cellDataLabel) cellDataLabel->SetText(Join(cells, ", "));
}

void SimpleTableDisplayer::ShowCells(const std::vector<std::string>& cells) {
  while (pointCells_.size() < cells.size()) {
    auto& cell = *SceneObject::Copy(*pointCell->object, &*cellArea->object).Get<PointCell>();
    // Added once when the cell is made. Cells are reused and surplus ones only hidden, so adding
    // it at each display would follow a link several times.
    cell.OnLinkClicked.Add<&SimpleTableDisplayer::Follow>(this);
    pointCells_.emplace_back(&cell);
  }
  for (size_t i = 0; i < pointCells_.size(); ++i) {
    pointCells_[i]->object->SetActive(i < cells.size());
    if (i < cells.size()) pointCells_[i]->Show(cells[i]);
  }
}

void SimpleTableDisplayer::Arrange() {
  if (titleArea) titleArea->SetHeight(titleLabel->PreferredHeight() + padding);
  if (cellDataLabel) cellArea->SetHeight(cellDataLabel->PreferredHeight() + padding);
}

void SimpleTableDisplayer::Follow(const std::string& point, const std::string&, int) {
  FollowPointLink(point, SelectLinkIDItem);
}

void SimpleTableDisplayerWithBottom::VisitFields(FieldVisitor& visit) {
  SimpleTableDisplayer::VisitFields(visit);
  bottom.VisitFields(visit);
}

void SimpleTableDisplayerWithBottom::OnEnable() {
  SimpleTableDisplayer::OnEnable();
  if (!bottom.descriptionButton) return;
  ListenWhileEnabled<&SimpleTableDisplayerWithBottom::OpenDescription>(
      bottom.descriptionButton->OnClick);
}

void SimpleTableDisplayerWithBottom::OpenDescription() { Tell(tableData_->GetDescription()); }

void SimpleTableDisplayerWithBottom::Display() {
  // The base method checks this too, but its return doesn't end this one, and the bottom needs the
  // data.
  if (!tableData_) return;
  SimpleTableDisplayer::Display();
  bottom.Show(*tableData_);
  if (bottom.bottomArea) bottom.bottomArea->object->SetActive(ShouldShowBottomArea());
}
