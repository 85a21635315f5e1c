#pragma once
#include <string>
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "kit/events/quillary_button.h"
#include "localization/type_localizers.h"

// One text of a table. One that names a point ("*ST_36") leads to it.
class TableCellDisplayer : public Component {
 public:
  FIELDS(Component, cellRectTransform, padding, label, bgImg, linkColor, highlightColor,
         textDefaultColor, alternateBgColor, headerBgColor, emptyBgColor, wantToSelectPopupQuestion,
         CouldNotFindAssoiatedSelobj, highlightCurrentSelection,
         selectIfGotAssociatedSelectionObject, mark, boldText, onlyCodes)
  OwnRef<RectTransform> cellRectTransform;
  float padding = 20;  // above and below the text together
  Ref<Label> label;
  Ref<Image> bgImg;
  ColorValue linkColor, highlightColor, textDefaultColor;  // the second at 6 %
  ColorValue alternateBgColor, headerBgColor, emptyBgColor;
  LocalizeableStringValue wantToSelectPopupQuestion, CouldNotFindAssoiatedSelobj;
  bool highlightCurrentSelection = true;
  Ref<QuillaryButton> selectIfGotAssociatedSelectionObject;
  Ref<Image> mark;         // stands for an "x", in the colour of the column's meridian
  bool boldText = true;    // of data
  bool onlyCodes = false;  // links are "ST 36" and not underlined

  void SetCell(const std::string& text, bool isHeader, bool isAlternateRow);
  void SetMarkColor(const Tint& color);
  void SetBackground(const Tint& color);
  void HighlightCell(bool highlight);
  void HighlightCell(const std::string& containsString);  // if it does, in any letter case
  void ClearHighlight() { isHighlighted_ = false; }
  bool IsHighlighted() const { return isHighlighted_; }
  Task<> SelectAssociatedSelectionobject();

  float LeastWidth(const std::string& text) const;  // for a whole word in each line
  float GetPrefferedHeight() const { return label ? label->PreferredHeight() + padding : 0; }
  void SetCellHeight(float height) { cellRectTransform->SetHeight(height); }
  void OnCreate() override;

 private:
  std::string LinkText() const;
  void FollowTheme() {
    if (isHighlighted_) HighlightCell(true);
  }
  void OnClicked() { SelectAssociatedSelectionobject().Forget(); }

  std::string text_;       // as it is shown
  std::string pointName_;  // of a link
  bool isHighlighted_ = false;
};

// The cells of one column, below each other. Its own copies of the templates.
class TableColumnDisplayer : public Component {
 public:
  FIELDS(Component, columnCellDisplayer, headerCellDisplayer, rectTransform)
  Ref<TableCellDisplayer> columnCellDisplayer;
  Ref<TableCellDisplayer> headerCellDisplayer;  // nothing: the same
  OwnRef<RectTransform> rectTransform;

  int GetCellCount() const { return static_cast<int>(cells_.size()); }
  void SetColumn(const std::vector<std::string>& columndata, const std::string& header,
                 bool alternateCells);
  // With a header that may be empty.
  float LeastWidth(const std::vector<std::string>& columndata, const std::string& header) const;
  // Row 0 is the header, if there is one.
  float GetPreferredHeightForRow(int rowNr) const;
  void SetHeightForRow(int rowNr, float height) const;
  void SetColumnSpacing() const;
  void HighlightCell(const std::string& containsString) const;
  TableCellDisplayer* GetHeader() const { return hasHeader_ ? cells_.front().Get() : nullptr; }

 private:
  void KeepCells(size_t count);

  std::vector<Ref<TableCellDisplayer>> cells_;
  bool hasHeader_ = false;
};

class TableTitleDisplayer : public Component {
 public:
  FIELDS(Component, titleLabel, bgImage, titleArea, padding, defaultBgColor, alternateBGColor)
  Ref<Label> titleLabel;
  Ref<Image> bgImage;
  OwnRef<RectTransform> titleArea;
  float padding = 20;
  ColorValue defaultBgColor, alternateBGColor;

  void Setup(const std::string& title, bool useAlternateBg);
  void Display();  // hides itself without a title
  void SetLayout() { titleArea->SetHeight(titleLabel->PreferredHeight() + padding); }
  float GetHeight() const { return title_.empty() ? 0 : titleArea->Height(); }

 private:
  std::string title_;
};
