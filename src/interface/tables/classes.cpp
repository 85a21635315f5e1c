/*
 * Registers the table components: TableDisplayerBase, which has pure virtual methods, as a base,
 * the ones that scenes use as classes, and ScrollableTableDisplayer as merely on offer.
 */
#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/tables/table_cells.h"
#include "interface/tables/table_stack.h"
#include "interface/tables/tables.h"
#include "interface/texts/text_links.h"

void AddInterfaceTablesClasses() {
  BASE_CLASS(TableDisplayerBase);
  CLASS(DisplayTableDatas);
  CLASS(PointCell);
  CLASS(SimpleTableDisplayer);
  CLASS(SimpleTableDisplayerWithBottom);
  CLASS(StackedTableDisplayer);
  CLASS(TableCellDisplayer);
  CLASS(TableColumnDisplayer);
  CLASS(TableDisplayer);
  CLASS(TableTitleDisplayer);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(ScrollableTableDisplayer);
}
