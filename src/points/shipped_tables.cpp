/*
 * Splits cells into trimmed names and puts a single blank where a heading is empty or a row too
 * short, so that all columns have one cell for each row.
 */
#include "points/shipped_tables.h"

#include "utilities/text/text.h"

std::vector<std::string> ListIn(const std::string& cell, const std::string& separator,
                                EmptyNames emptyNames) {
  std::vector<std::string> names;
  for (const auto& part : Split(cell, {separator})) {
    std::string name = Trim(part);
    // With "," as separator, "a, ,b" gives a and b, or a, "" and b if empty names are kept.
    if (!name.empty() || emptyNames == EmptyNames::Kept) names.push_back(std::move(name));
  }
  return names;
}

void RowTable::MakeColumns(size_t count) {
  columns.assign(count, {});
  for (const auto& row : rows) {
    for (size_t i = 0; i < count; ++i) columns[i].push_back(i < row.size() ? row[i] : " ");
  }
}

ITableData<>::Texts HeadersIn(ITableData<>::Texts cells) {
  for (auto& cell : cells) {
    if (cell.empty()) cell = " ";
  }
  return cells;
}
