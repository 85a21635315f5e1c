#pragma once
#include <string>
#include <vector>

#include "interface/tables/table_data.h"

// The parts of a cell that lists several names, without the blanks around them.
enum class EmptyNames { Dropped, Kept };
std::vector<std::string> ListIn(const std::string& cell, const std::string& separator,
                                EmptyNames emptyNames = EmptyNames::Dropped);

// A table by rows, as it is read from a text.
struct RowTable : virtual ITableData<> {
  std::string title, description, source;
  Texts headers;
  std::vector<Texts> rows, columns;

  // Where a row is too short, a cell is blank.
  void MakeColumns(size_t count);

  std::vector<Texts> GetColumns() override { return columns; }
  std::vector<Texts> GetRows() override { return rows; }
  Texts GetHeaders() override { return headers; }
  std::string GetTitle() override { return title; }
  std::string GetDescription() override { return description; }
  std::string GetSource() override { return source; }
};
// The headings in the first line of a table; a column without one has a blank.
ITableData<>::Texts HeadersIn(ITableData<>::Texts cells);
