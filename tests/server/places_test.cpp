/*
 * Checks with real threads that those who wait for a place are served in order of arrival.
 */
#include "server/places.h"

#include <gmock/gmock.h>
#include <thread>

namespace server {
namespace {

TEST(Places, TheOthersWaitAndGoInTheOrderInWhichTheyCame) {
  Places places(2);
  auto first = places.Take(), second = places.Take();
  std::mutex mutex;
  std::vector<int> served;
  std::vector<std::thread> others;
  // Each thread must be waiting before the next one starts, or their order would be chance.
  for (int i = 0; i < 5; ++i) {
    others.emplace_back([&, i] {
      // Outlives the lock, so the number is noted before the place passes on.
      const auto place = places.Take();
      const std::lock_guard lock(mutex);
      served.push_back(i);
    });
    while (places.Waiting() <= i) std::this_thread::yield();
  }
  EXPECT_THAT(served, testing::IsEmpty());
  second.reset();  // from now on one after the other
  for (auto& other : others) other.join();
  EXPECT_THAT(served, testing::ElementsAre(0, 1, 2, 3, 4));
  EXPECT_EQ(places.Waiting(), 0);
}

}  // namespace
}  // namespace server
