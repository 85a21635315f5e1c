/*
 * Counts free places and keeps a line of waiting threads; the result's deleter gives the place
 * back.
 */
#include "server/places.h"

namespace server {

std::shared_ptr<void> Places::Take() {
  std::unique_lock lock(mutex_);
  if (free_ > 0) {
    --free_;
  } else {
    Guest guest;
    line_.push_back(&guest);
    guest.call.wait(lock, [&] { return guest.isCalled; });
  }
  // The deleter uses this object, which must therefore outlive each result.
  return {this, [this](void*) { Leave(); }};
}

void Places::Leave() {
  const std::lock_guard lock(mutex_);
  if (line_.empty()) {
    ++free_;
    return;
  }
  Guest& next = *line_.front();
  line_.pop_front();
  // The place passes on directly, without raising free_, so no newcomer can overtake.
  next.isCalled = true;
  next.call.notify_one();  // before the lock ends, and with it the guest
}

int Places::Waiting() const {
  const std::lock_guard lock(mutex_);
  return static_cast<int>(line_.size());
}

}  // namespace server
