#pragma once
#include "engine/core/geometry.h"
#include "engine/system/input.h"

union SDL_Event;

// Turns what the window hears into the input of each frame.
class InputReader {
 public:
  void StartFrame();  // ends what counts for one frame only
  // False if the frame can't tell this event beside what it already tells, such as a release after
  // its press. It then belongs to the next frame, with all that follow.
  bool Take(const SDL_Event& event, float pixelsPerPoint);

 private:
  struct LastTap {
    int finger = 0;
    Vec2 position{0};
    uint32_t time = 0;
    int count = 0;
  };
  bool TakeFinger(const SDL_Event& event);
  bool TakeMouse(const SDL_Event& event, float pixelsPerPoint);
  bool TakeNotice(uint8_t notice);
  bool LeaveWindow();
  bool CancelPresses();
  bool TakeKey(const SDL_Event& event);

  LastTap lastTap_;
};
