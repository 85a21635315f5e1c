#include "server/places.h"

#include <algorithm>

namespace server {

std::shared_ptr<void> Places::Take() {
  std::unique_lock lock(mutex_);
  const auto number = came_++;
  hasLeft_.wait(lock, [&] { return number < left_ + count_; });
  return {this, [this](void*) {
            const std::lock_guard turn(mutex_);
            ++left_;
            hasLeft_.notify_all();
          }};
}

std::int64_t Places::Waiting() const {
  const std::lock_guard lock(mutex_);
  return std::max<std::int64_t>(0, came_ - left_ - count_);
}

}  // namespace server
