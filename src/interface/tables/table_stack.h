#pragma once
#include <memory>
#include <vector>

#include "interface/layout/layout_pass.h"
#include "interface/tables/table_data.h"

// Shows a table in some way. It lays itself out again whenever its width or its data change, and
// its height follows.
class TableDisplayerBase : public Component {
 public:
  FIELDS(Component, displayRectTransform)
  OwnRef<RectTransform> displayRectTransform;

  virtual void Setup(std::shared_ptr<ITableData<>> tableData);
  virtual void Display() = 0;
  void SetLayout();  // at once; otherwise it follows with the next picture

  void OnCreate() override;
  void OnRectChanged() override;

 protected:
  virtual void Arrange() = 0;  // sizes the parts for the present width

  std::shared_ptr<ITableData<>> tableData_;

 private:
  float arrangedWidth_ = -1;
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
  void OnCreate() override;

 private:
  void FitSpaceAbove() const;  // none without tables

  TableDatas tables_;
  std::vector<Ref<TableDisplayerBase>> pool_;  // the first ones are shown
};
