#pragma once
#include <condition_variable>
#include <cstdint>
#include <memory>
#include <mutex>

namespace server {

// Lets only so many at once do what costs much. The others wait, and go in the order in which they
// came.
class Places {
 public:
  explicit Places(int count) : count_(count) {}

  // Waits for a place, which is free again once nothing holds the result.
  std::shared_ptr<void> Take();
  std::int64_t Waiting() const;

 private:
  const int count_;
  mutable std::mutex mutex_;
  std::condition_variable hasLeft_;
  std::int64_t came_ = 0, left_ = 0;
};

}  // namespace server
