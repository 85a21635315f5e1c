#pragma once
#include <memory>
#include <string>
#include <vector>

#include "kit/core/interfaces.h"

// A table as its source gives it. Cells are rich text; one that starts with "*" names a point by
// its complete clean name. Texts may be empty, and so may the list of headers.
template <class T = void>
struct ITableData;

template <>
struct ITableData<void> : virtual Interface {
  using Texts = std::vector<std::string>;
  virtual std::vector<Texts> GetColumns() = 0;  // all as long as the first
  virtual std::vector<Texts> GetRows() = 0;
  virtual Texts GetHeaders() = 0;
  virtual std::string GetTitle() = 0;
  virtual std::string GetDescription() = 0;
  virtual std::string GetSource() = 0;
};

// With the record behind the table, for those who edit it.
template <class T>
struct ITableData : virtual ITableData<> {
  virtual T& GetTableData() = 0;
};

using TableDatas = std::vector<std::shared_ptr<ITableData<>>>;
