#pragma once
#include <atomic>
#include <functional>
#include <thread>
#include <vector>

// Calls work(index) for every index below count, in any order, on all processors.
inline void Parallel(size_t count, size_t chunk, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
    threads.emplace_back([&] {
      for (size_t first; (first = next.fetch_add(chunk)) < count;)
        for (size_t index = first; index < std::min(count, first + chunk); index++) work(index);
    });
}
