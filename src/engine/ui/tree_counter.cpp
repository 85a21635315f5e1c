/*
 * Turns a flat list position into a category and child by subtracting lengths.
 */
#include "engine/ui/tree_counter.h"

int TreeCounter::Total() const {
  int total = 0;
  for (const Category& category : categories_) total += category.Length();
  return total;
}

std::optional<TreeCounter::Position> TreeCounter::Find(int position) const {
  if (position < 0) return std::nullopt;
  for (int i = 0; i < CategoryCount(); ++i) {
    const int length = categories_[static_cast<size_t>(i)].Length();
    // With lengths 3 and 1, position 3 becomes 0 in category 1: its header.
    if (position < length) return Position{i, position - 1};
    position -= length;
  }
  return std::nullopt;
}
