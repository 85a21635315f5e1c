#pragma once
#include <vector>

#include "interface/layout_pass.h"
#include "interface/table_data.h"

// Shows a table in some way. Its height follows its content.
class TableDisplayerBase : public Component {
 public:
  FIELDS(Component, displayRectTransform)
  OwnRef<RectTransform> displayRectTransform;

  virtual void Setup(std::shared_ptr<ITableData<>> tableData) = 0;
  virtual void Display() = 0;
  virtual void SetLayout() = 0;
};

// Several tables below each other, made from one template.
class DisplayTableDatas : public Component, public virtual ILayoutElement {
 public:
  FIELDS(Component, tableDisplayer, tablesArea, spacing, MAX_KEEP)
  Ref<TableDisplayerBase> tableDisplayer;
  OwnRef<RectTransform> tablesArea;
  float spacing = 12;  // above the first and between them
  int MAX_KEEP = 4;    // so many stay when fewer are needed

  void Setup(TableDatas tables) { tables_ = std::move(tables); }
  void Display();
  void CleanUp();  // for no tables
  void SetLayout();
  Vec2 GetSize() override { return tablesArea->Size(); }
  void SetSize() override { SetLayout(); }

 private:
  TableDatas tables_;
  std::vector<Ref<TableDisplayerBase>> pool_;
  std::vector<Ref<TableDisplayerBase>> shown_;
};
