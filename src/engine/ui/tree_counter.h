#pragma once
#include <optional>
#include <vector>

// Counts the positions of a list that shows categories, each with a header and, while it is
// expanded, its children.
class TreeCounter {
 public:
  struct Position {
    int category;
    int child;  // -1: the header
  };

  void Clear() { categories_.clear(); }
  void Add(int childCount, bool expanded) { categories_.push_back({childCount, expanded}); }
  int CategoryCount() const { return static_cast<int>(categories_.size()); }
  int Total() const;
  std::optional<Position> Find(int position) const;
  bool IsExpanded(int category) const { return categories_.at(category).expanded; }
  void ToggleExpanded(int category) {
    categories_.at(category).expanded = !categories_.at(category).expanded;
  }

 private:
  struct Category {
    int childCount;
    bool expanded;
    int Length() const { return 1 + (expanded ? childCount : 0); }
  };
  std::vector<Category> categories_;
};
