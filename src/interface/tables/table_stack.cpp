/*
 * Keeps tables in step with their data and width. Setup stores the data and forgets the last
 * width; Arrange then sizes the parts once a width is known, through OnRectChanged or at once
 * through SetLayout. A stack of tables takes its displayers from a pool, matched to the tables by
 * index. Display trims or grows that pool and hands each table over, and CleanUp empties both.
 */
#include "interface/tables/table_stack.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/ui/layout.h"

void TableDisplayerBase::OnCreate() {
  if (displayRectTransform) StackChildren(*displayRectTransform->object);
}

void TableDisplayerBase::Setup(std::shared_ptr<ITableData<>> tableData) {
  tableData_ = std::move(tableData);
  arrangedWidth_ = -1;
  if (displayRectTransform) displayRectTransform->laidOutSize = Vec2(-1);
}

void TableDisplayerBase::OnRectChanged() {
  if (!tableData_ || !displayRectTransform) return;
  const float width = displayRectTransform->Width();
  // The new width is stored before Arrange runs, so a change of height that Arrange causes doesn't
  // arrange again at the same width.
  if (std::exchange(arrangedWidth_, width) != width) Arrange();
}

void TableDisplayerBase::SetLayout() {
  if (!tableData_) return;
  if (!displayRectTransform) {
    return Log::Warning("displayRectTransform is not assigned on " + object->name);
  }
  Layout::Run(*object);  // tells the parts their widths
  arrangedWidth_ = displayRectTransform->Width();
  Arrange();
  // The second run takes up the heights that Arrange has just set.
  Layout::Run(*object);
}

void DisplayTableDatas::OnCreate() {
  if (tablesArea) StackChildren(*tablesArea->object, spacing, spacing);
}

void DisplayTableDatas::FitSpaceAbove() const {
  auto* stack = tablesArea ? tablesArea->object->Get<Stack>() : nullptr;
  if (stack) stack->padding.w = tables_.empty() ? 0 : spacing;
}

void DisplayTableDatas::Display() {
  FitSpaceAbove();
  // With 6 displayers, 2 tables and MAX_KEEP 4, two are destroyed and two of the remaining four
  // are hidden. A negative MAX_KEEP counts as 0.
  const size_t kept = std::max(tables_.size(), static_cast<size_t>(std::max(0, MAX_KEEP)));
  for (; pool_.size() > kept; pool_.pop_back()) {
    if (pool_.back()) pool_.back()->object->Destroy();
  }
  while (pool_.size() < tables_.size()) {
    SceneObject& copy = SceneObject::Copy(*tableDisplayer->object, &*tablesArea->object);
    pool_.emplace_back(copy.Get<TableDisplayerBase>());
  }
  for (size_t i = 0; i < pool_.size(); ++i) {
    if (!pool_[i]) return Log::Error("missing scrollable table displayer");
    pool_[i]->object->SetActive(i < tables_.size());
    if (i >= tables_.size()) continue;
    pool_[i]->Setup(tables_[i]);
    pool_[i]->Display();
  }
}

void DisplayTableDatas::CleanUp() {
  for (const auto& table : std::exchange(pool_, {})) {
    if (!table) continue;
    table->object->SetActive(false);
    table->object->Destroy();
  }
  tables_.clear();
  FitSpaceAbove();
}

void DisplayTableDatas::SetLayout() {
  for (const auto& table : pool_) {
    if (table && table->object->IsActiveSelf()) table->SetLayout();
  }
  if (tablesArea) Layout::Run(*tablesArea->object);
}
