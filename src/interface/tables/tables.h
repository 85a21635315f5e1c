#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/scroll_view.h"
#include "interface/tables/table_cells.h"
#include "interface/tables/table_stack.h"

class RichTextLinkClickHandler;

// What stands below or beside the cells: where the table comes from and what it is about. The
// description is read in its label or opened by its button.
struct TableBottom {
  Ref<RectTransform> bottomArea;
  Ref<QuillaryButton> descriptionButton;
  Ref<SceneObject> descriptionArea;
  Ref<Label> descriptionLabel, sourcelabel;
  LocalizeableStringValue sourceCaption;

  void VisitFields(FieldVisitor& visit);
  void Show(ITableData<>& data) const;
  bool IsNeeded() const;
};

// Columns that use the width: a single long one is spread over several, and the rows of a narrow
// table stand in two halves beside each other.
class TableDisplayer : public TableDisplayerBase {
 public:
  void VisitFields(FieldVisitor& visit) override;
  OPERATIONS(TableDisplayerBase, HighlightCell)
  static constexpr int MAX_COLUMNS_ALLOWED = 4;
  Ref<TableTitleDisplayer> tableTitleDisplayer;
  Ref<TableColumnDisplayer> columnDisplayer;  // a template
  float columnTargetWidth = 150;
  Ref<RectTransform> cellsArea;
  TableBottom bottom;

  void Setup(std::shared_ptr<ITableData<>> tableData) override;
  void Display() override;
  void HighlightCell(const std::string& containsString);
  void OnEnable() override;

 protected:
  using Columns = std::vector<std::vector<std::string>>;

  void Arrange() override;
  virtual bool ShouldShowBottomArea() { return bottom.IsNeeded(); }
  virtual void ShowDescription();

  void FillColumns();  // if they show something else now
  // Makes the shown columns and headers of those in the data.
  virtual void PrepareTableDataForDisplay();
  virtual const Ref<TableColumnDisplayer>& TemplateOf(size_t /*column*/) const {
    return columnDisplayer;
  }
  // Places the columns and returns the height that they need together.
  virtual float ArrangeColumns();
  void PlaceColumn(size_t column, Vec2 place, float width);  // from the upper left
  float FitRows(size_t first, size_t end);

  void ResizeColumnDisplayers(size_t targetCount);
  float CellsWidth() const;

  Columns dataColumns_, tableColumns_;
  std::vector<std::string> dataHeaders_, tableHeaders_;
  std::vector<Ref<TableColumnDisplayer>> columnDisplayers_;
  float columnWidthToUse_ = 0;

 private:
  bool dataChanged_ = false;
  std::optional<std::string> highlighted_;  // also in cells that are filled later
};

// Its first column stays while the others scroll sideways, if they don't fit.
class ScrollableTableDisplayer : public TableDisplayer {
 public:
  FIELDS(TableDisplayer, scrollRect, showIfScrollable)
  Ref<ScrollView> scrollRect;
  Ref<SceneObject> showIfScrollable;

 protected:
  bool ShouldShowBottomArea() override;
  float ArrangeColumns() override;
};

// Its first column has a width of its own, and the others have at least the target width and room
// for each word. If they don't fit beside it, they go on below, with the first one repeated.
class StackedTableDisplayer : public TableDisplayer {
 public:
  FIELDS(TableDisplayer, firstColumnDisplayer, firstColumnWidth)
  Ref<TableColumnDisplayer> firstColumnDisplayer;
  float firstColumnWidth = 72;

  void Setup(std::shared_ptr<ITableData<>> tableData) override;

 protected:
  void PrepareTableDataForDisplay() override;
  const Ref<TableColumnDisplayer>& TemplateOf(size_t column) const override {
    return column % columnsTogether_ == 0 ? firstColumnDisplayer : columnDisplayer;
  }
  float ArrangeColumns() override;

 private:
  void SetColumnsTogether(size_t count);
  // Of so many columns of the data. Missing ones have the target width.
  float LeastWidth(size_t first, size_t count) const;
  std::vector<float> leastWidths_;  // of all columns of the data
  size_t columnsTogether_ = 1;      // with the first one
};

// A point in a table: its colour and code. A click leads to it.
class PointCell : public Component {
 public:
  FIELDS(Component, dot, label, button)
  Ref<Image> dot;
  Ref<Label> label;
  OwnRef<QuillaryButton> button;

  Event<const std::string&, const std::string&, int> OnLinkClicked;  // as in a text

  void Show(const std::string& cell);  // rich text, with a link if it is a point
  void OnCreate() override;

 private:
  void Click() { OnLinkClicked(pointName_, label->Text(), 0); }
  std::string pointName_;
};

// A title and all cells as one text, or each in a place of its own. Links lead to their points.
class SimpleTableDisplayer : public TableDisplayerBase {
 public:
  FIELDS(TableDisplayerBase, titleArea, titleLabel, cellArea, cellDataLabel, clickHandler,
         SelectLinkIDItem, pointCell, padding)
  Ref<RectTransform> titleArea, cellArea;
  Ref<Label> titleLabel, cellDataLabel;
  Ref<RichTextLinkClickHandler> clickHandler;
  LocalizeableStringValue SelectLinkIDItem;
  Ref<PointCell> pointCell;  // a template: the cells stand in the cell area, laid out by its rule
  float padding = 20;        // of each text, above and below together

  void Display() override;
  void OnEnable() override;

 protected:
  void Arrange() override;

 private:
  void ShowCells(const std::vector<std::string>& cells);
  void Follow(const std::string& point, const std::string&, int);

  std::vector<Ref<PointCell>> pointCells_;
};

class SimpleTableDisplayerWithBottom : public SimpleTableDisplayer {
 public:
  void VisitFields(FieldVisitor& visit) override;
  TableBottom bottom;

  void Display() override;
  void OnEnable() override;

 protected:
  virtual bool ShouldShowBottomArea() { return bottom.IsNeeded(); }

 private:
  void OpenDescription();
};

// Tables of the user's own records, with controls to change and delete them.
template <class T, class Table>
class EditableTable : public Table {
 public:
  FIELDS(Table, editEvent, deleteEvent)
  Ref<MonoEvent> editEvent, deleteEvent;

  void OnEnable() override {
    Table::OnEnable();
    if (editEvent) this->template ListenWhileEnabled<&EditableTable::Edit>(editEvent->Notify());
    if (deleteEvent)
      this->template ListenWhileEnabled<&EditableTable::Delete>(deleteEvent->Notify());
  }

 protected:
  using Record = std::shared_ptr<T>;
  virtual void DeleteData(Record data) = 0;
  virtual void EditData(Record data) = 0;
  bool ShouldShowBottomArea() override { return true; }

 private:
  Record GetRecord() const {
    auto* source = dynamic_cast<ITableData<T>*>(this->tableData_.get());
    if (!source) Log::Error("could not convert table to one that contains data");
    return source ? Record(this->tableData_, &source->GetTableData()) : nullptr;
  }
  void Edit() {
    if (auto record = GetRecord()) EditData(std::move(record));
  }
  void Delete() {
    if (auto record = GetRecord()) DeleteData(std::move(record));
  }
};
template <class T>
using EditableTableDisplayer = EditableTable<T, TableDisplayer>;
template <class T>
using EditableSimpleTableDisplayer = EditableTable<T, SimpleTableDisplayerWithBottom>;
