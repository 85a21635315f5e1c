#pragma once
#include <functional>

#include "engine/core/task.h"

class Window;

// Frames as the app runs them, by a clock that only these functions move. They serve the tests of
// every floor.
constexpr double frameSeconds = 1.0 / 60;

void StepFrames(int count = 1, double secondsEach = frameSeconds);
void StepFor(double seconds);
// Throws if it doesn't come true. While a server is being asked, the clock runs at its real speed.
void StepUntil(const std::function<bool()>& isReached);

// The value of a task, or its failure.
template <class T>
T Await(const Task<T>& task) {
  StepUntil([&] { return task.IsDone(); });
  return task.Value();
}

// A task that is done, for what a test puts in the place of another.
template <class T>
Task<T> Ready(T value) {
  co_return value;
}

// With a window, a frame is drawn whenever something waits for its picture.
inline Window* windowOfFrames = nullptr;
