/*
 * Keeps row heights together with a Fenwick tree, in which sums_[i] covers the i & -i rows that
 * end with row i - 1. Set and Above walk the tree by that lowest bit.
 */
#include "engine/ui/row_heights.h"

#include <algorithm>
#include <bit>

void RowHeights::SetCount(int count, float guess) {
  heights_.resize(static_cast<size_t>(std::max(0, count)), guess);
  sums_.assign(heights_.size() + 1, 0);
  for (size_t i = 1; i < sums_.size(); ++i) {
    sums_[i] += heights_[i - 1];
    // Each finished sum is passed on once, so building takes linear time.
    if (const size_t next = i + (i & -i); next < sums_.size()) sums_[next] += sums_[i];
  }
}

void RowHeights::Set(int row, float height) {
  const double change = double(height) - heights_[static_cast<size_t>(row)];
  if (change == 0) return;
  heights_[static_cast<size_t>(row)] = height;
  for (size_t i = static_cast<size_t>(row) + 1; i < sums_.size(); i += i & -i) sums_[i] += change;
}

float RowHeights::Above(int row) const {
  double sum = 0;
  for (auto i = static_cast<size_t>(row); i > 0; i -= i & -i) sum += sums_[i];
  return static_cast<float>(sum);
}

int RowHeights::RowAt(float place) const {
  size_t row = 0;
  double left = place;
  // Heights 10, 20, 30 and place 35: step 2 skips 30, leaving 5, and step 1 fails, so it is row 2.
  // Places past the end give the last row, an empty list -1.
  for (size_t step = std::bit_floor(sums_.size()); step > 0; step /= 2) {
    if (row + step >= sums_.size() || sums_[row + step] > left) continue;
    row += step;
    left -= sums_[row];
  }
  return std::min(static_cast<int>(row), Count() - 1);
}
