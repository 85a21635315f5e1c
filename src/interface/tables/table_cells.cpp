/*
 * Fills table columns with cells copied from templates, and lets a cell that names a point select
 * it. SetColumn adds or removes copies until their number fits, then gives each its text. Layout
 * comes after that: rows report their preferred height, are given a height, and SetColumnSpacing
 * places the cells by the heights they then have.
 */
#include "interface/tables/table_cells.h"

#include <fmt/format.h>

#include "engine/text/fonts.h"
#include "interface/popups/questions.h"
#include "interface/screen/color_themes.h"
#include "interface/texts/point_links.h"
#include "utilities/text/text.h"

void TableCellDisplayer::OnCreate() {
  ListenForLife<&TableCellDisplayer::FollowTheme>(UIColorManager::OnThemeChange);
  if (!selectIfGotAssociatedSelectionObject) return;
  ListenForLife<&TableCellDisplayer::OnClicked>(selectIfGotAssociatedSelectionObject->OnClick);
}

void TableCellDisplayer::SetCell(const std::string& text, bool isHeader, bool isAlternateRow) {
  const bool isLink = text.starts_with('*');
  // Without a mark image an "x" stays plain text; with one, " X " counts as well.
  const bool isMark = mark && ToLower(Trim(text)) == "x";
  pointName_ = isLink ? text.substr(1) : "";
  text_ = isLink ? LinkText() : isMark ? "" : isHeader || !boldText ? text : "<b>" + text + "</b>";
  if (label) {
    label->SetText(text_);
    label->SetColor(isLink ? linkColor : textDefaultColor);
  }
  if (mark) mark->object->SetActive(isMark);
  if (selectIfGotAssociatedSelectionObject)
    selectIfGotAssociatedSelectionObject->SetEnabled(isLink);
  // Has to come before the highlight, which paints over it. HighlightCell(false) only clears the
  // flag and restores no colour.
  SetBackground(isHeader ? headerBgColor : isAlternateRow ? alternateBgColor : emptyBgColor);
  HighlightCell(isLink && highlightCurrentSelection && pointAccess.isSelected(pointName_));
}

std::string TableCellDisplayer::LinkText() const {
  if (onlyCodes) return PointCode(pointName_);
  using enum selectionObjectLocalizationFiles;
  const auto names = LocalizationManager::Get().LocalizeSelectionObject(
      pointName_, {acupoints_pinyin_tone, acupoints_point_code});
  // Name and code each stay on one line; a break may fall between them.
  return "<u><nobr>" + names.at(0) + "</nobr> <nobr>" + names.at(1) + "</nobr></u>";
}

float TableCellDisplayer::LeastWidth(const std::string& text) const {
  // A label stretched across its cell has its side margins as a negative size delta: a word of 80
  // with -20 needs a cell of 100.
  return Fonts::WidestWord(text, label->Style()) - label->GetRect().SizeDelta().x;
}

void TableCellDisplayer::SetMarkColor(const Tint& color) {
  if (mark) mark->SetColor(color);
}
void TableCellDisplayer::SetBackground(const Tint& color) {
  if (bgImg) bgImg->SetColor(color);
}

void TableCellDisplayer::HighlightCell(bool highlight) {
  constexpr float alpha = 0.06f;
  isHighlighted_ = highlight;
  if (highlight) SetBackground(highlightColor.Get().WithAlpha(alpha));
}
void TableCellDisplayer::HighlightCell(const std::string& containsString) {
  // An empty search text is found in every cell and so highlights it.
  HighlightCell(ToUpper(Trim(text_)).find(ToUpper(Trim(containsString))) != std::string::npos);
}

// Does nothing for a known point that is selected already. An unknown one gets a message, any
// other goes to FollowPointLink with the question.
Task<> TableCellDisplayer::SelectAssociatedSelectionobject() {
  Log::Info("****SelectAssociatedSelectionobject!");
  if (!pointAccess.isKnown(pointName_)) {
    Tell(CouldNotFindAssoiatedSelobj.Value());
    Log::Info("do not have associated selection object cancelled selection!");
  } else if (!pointAccess.isSelected(pointName_)) {
    co_await FollowPointLink(pointName_, wantToSelectPopupQuestion.Value() + ": " + text_);
  }
}

void TableColumnDisplayer::KeepCells(size_t count) {
  for (; cells_.size() > count; cells_.pop_back()) {
    // A cell destroyed elsewhere has left an empty reference, which is just dropped.
    if (cells_.back()) cells_.back()->object->DestroyNow();
  }
}

void TableColumnDisplayer::SetColumn(const std::vector<std::string>& columndata,
                                     const std::string& header, bool alternateCells) {
  const bool hasHeader = !header.empty();
  // Cells are reused, but with a header the first one comes from another template. So all are
  // remade when a header comes or goes.
  if (std::exchange(hasHeader_, hasHeader) != hasHeader && headerCellDisplayer) KeepCells(0);
  const size_t count = columndata.size() + (hasHeader ? 1 : 0);
  KeepCells(count);
  while (cells_.size() < count) {
    const bool isHeader = hasHeader && cells_.empty() && headerCellDisplayer;
    const auto& source = isHeader ? headerCellDisplayer : columnCellDisplayer;
    SceneObject& copy = SceneObject::Copy(*source->object, object.Get());
    copy.SetActive(true);
    cells_.emplace_back(copy.Get<TableCellDisplayer>());
  }
  auto cell = cells_.begin();
  if (hasHeader) (*cell++)->SetCell(header, true, false);
  const Tint markColor = columnCellDisplayer->mark ? MeridianColor(header) : Tint(transparent);
  // Alternation counts the data alone, from 0: its second, fourth and sixth texts are tinted, with
  // or without a header.
  for (size_t i = 0; i < columndata.size(); ++i, ++cell) {
    (*cell)->SetMarkColor(markColor);
    (*cell)->SetCell(columndata[i], false, alternateCells && i % 2 == 1);
  }
}

// Measures with the templates, so it does not need the cells that SetColumn makes.
float TableColumnDisplayer::LeastWidth(const std::vector<std::string>& columndata,
                                       const std::string& header) const {
  float width =
      (headerCellDisplayer ? headerCellDisplayer : columnCellDisplayer)->LeastWidth(header);
  for (const auto& text : columndata) {
    width = std::max(width, columnCellDisplayer->LeastWidth(text));
  }
  return width;
}

float TableColumnDisplayer::GetPreferredHeightForRow(int rowNr) const {
  // With a header, row 1 is the first text of the data. A row out of range gives 0 and an error in
  // the log.
  if (rowNr >= 0 && rowNr < GetCellCount()) return cells_[rowNr]->GetPrefferedHeight();
  Log::Error(fmt::format("failed to get row: {}, actual count: {}", rowNr, GetCellCount()));
  return 0;
}

void TableColumnDisplayer::SetHeightForRow(int rowNr, float height) const {
  if (rowNr >= 0 && rowNr < GetCellCount()) return cells_[rowNr]->SetCellHeight(height);
  Log::Error(fmt::format("failed to set height row: {}, actual count: {}", rowNr, GetCellCount()));
}

void TableColumnDisplayer::SetColumnSpacing() const {
  float top = 0;
  // Positions fall from the top: heights of 40, 30 and 50 put the cells at 0, -40 and -70. Heights
  // must be set before, as later changes move nothing.
  for (const auto& cell : cells_) {
    RectTransform& rect = *cell->cellRectTransform;
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, -top});
    top += rect.Height();
  }
}

void TableColumnDisplayer::HighlightCell(const std::string& containsString) const {
  for (const auto& cell : cells_) cell->HighlightCell(containsString);
}

void TableTitleDisplayer::Setup(const std::string& title, bool useAlternateBg) {
  title_ = title;
  if (bgImage) bgImage->SetColor(useAlternateBg ? alternateBGColor : defaultBgColor);
}

// Setup only stores the title. SetLayout measures the label, so it needs this call first.
void TableTitleDisplayer::Display() {
  titleArea->object->SetActive(!title_.empty());
  titleLabel->SetText(title_);
}
