#pragma once
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>

namespace server {

// Lets only so many at once do what costs much. The others wait, and go in the order in which they
// came.
class Places {
 public:
  explicit Places(int count) : count(count), free_(count) {}
  const int count;

  // Waits for a place, which is free again once nothing holds the result.
  std::shared_ptr<void> Take();
  int Waiting() const;

 private:
  struct Guest {
    std::condition_variable call;
    bool isCalled = false;
  };
  void Leave();

  mutable std::mutex mutex_;
  int free_;
  std::deque<Guest*> line_;
};

}  // namespace server
