#pragma once
#include <memory>
#include <vector>

// A flag that anybody may set, and that code holds at a value of its own for a while. Among those
// who hold it the latest counts, in whatever order they let go, and after them what was set last.
class HeldFlag {
 public:
  using Hold = std::shared_ptr<const bool>;  // lasts as long as somebody keeps it

  explicit HeldFlag(bool value) : value(value) {}
  HeldFlag(const HeldFlag&) = delete;
  HeldFlag& operator=(bool set) {
    value = set;
    return *this;
  }
  operator bool() const {
    for (auto hold = holds_.rbegin(); hold != holds_.rend(); ++hold) {
      if (const Hold held = hold->lock()) return *held;
    }
    return value;
  }

  [[nodiscard]] Hold HoldAt(bool held) {
    std::erase_if(holds_, [](const auto& hold) { return hold.expired(); });
    const auto hold = std::make_shared<const bool>(held);
    holds_.push_back(hold);
    return hold;
  }
  void Reset(bool set) {  // nobody holds it any more
    holds_.clear();
    value = set;
  }

  bool value;  // while nobody holds it

 private:
  std::vector<std::weak_ptr<const bool>> holds_;
};
