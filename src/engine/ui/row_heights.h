#pragma once
#include <cstddef>
#include <vector>

// Heights of many rows, most of them guessed, with quick sums: a place costs the logarithm of the
// count.
class RowHeights {
 public:
  void SetCount(int count, float guess);  // known heights stay
  int Count() const { return static_cast<int>(heights_.size()); }
  float Get(int row) const { return heights_[static_cast<size_t>(row)]; }
  void Set(int row, float height);
  float Above(int row) const;  // of all rows before it
  float Total() const { return Above(Count()); }
  int RowAt(float place) const;

 private:
  std::vector<float> heights_;
  std::vector<double> sums_;  // a Fenwick tree
};
