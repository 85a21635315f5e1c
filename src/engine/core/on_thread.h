#pragma once
#include <future>
#include <type_traits>

#include "engine/core/clock.h"
#include "engine/core/task.h"

// For what takes longer than a frame may: disks, and the packing and unpacking of pictures and
// sounds. Short work is done at once. It must touch nothing that the main thread uses meanwhile.
template <class Work>
Task<std::invoke_result_t<Work>> OnThread(Work work, CancellationToken token) {
  using namespace std::chrono_literals;
  const auto launch = now.isReal ? std::launch::async : std::launch::deferred;
  auto result = std::async(launch, std::move(work));
  while (result.wait_for(1ms) == std::future_status::timeout) co_await NextFrame{};
  token.ThrowIfCancelled();
  co_return result.get();
}
