/*
 * Drives the engine frame by frame. StepFor and StepUntil both come down to StepFrames, which
 * steps, lays out and, if a window is set and something waits, ends the frame.
 */
#include "tests/support/frames.h"

#include <chrono>
#include <cmath>
#include <stdexcept>
#include <thread>

#include "engine/core/clock.h"
#include "engine/engine.h"
#include "engine/scene/world.h"
#include "engine/system/http.h"
#include "tests/support/end_frame.h"

void StepFrames(int count, double secondsEach) {
  for (int i = 0; i < count; ++i) {
    Engine::Step(secondsEach);
    Engine::Layout();
    if (windowOfFrames && world.WaitsForEndOfFrame()) EndFrame(*windowOfFrames);
  }
}

// Rounds to the nearest frame: 0.1 seconds give 6 frames, less than half a frame gives none.
void StepFor(double seconds) { StepFrames(static_cast<int>(std::lround(seconds / frameSeconds))); }

void StepUntil(const std::function<bool()>& isReached) {
  using namespace std::chrono;
  // Both limits have to pass: timers go by the frames, threads and servers by the real clock.
  const double lastFrame = now.real + 60;
  const auto lastMoment = steady_clock::now() + seconds(10);
  while (!isReached()) {
    if (now.real > lastFrame && steady_clock::now() > lastMoment) {
      throw std::runtime_error("what the test waits for doesn't happen");
    }
    // Sleeping 2 ms for a step of 0.002 seconds keeps the frame clock from running ahead of the
    // server.
    const bool asksServer = IsHttpBusy() && !answerHttp;
    if (asksServer) std::this_thread::sleep_for(milliseconds(2));
    StepFrames(1, asksServer ? 0.002 : frameSeconds);
  }
}
