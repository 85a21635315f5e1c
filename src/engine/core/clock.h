#pragma once

// The time of the present frame, the same for everybody during the whole frame. Whoever steps the
// frames moves it: the real clock in the app, a test in tests.
struct Clock {
  double game = 0;      // seconds since the start, scaled
  float gameDelta = 0;  // length of the last frame, scaled
  double real = 0;      // seconds since the start
  float realDelta = 0;
  float scale = 1;
  long frame = 0;
  // The app runs by it, and long work goes on beside or between its frames. A test that steps them
  // by itself finds such work done at once.
  bool isReal = false;

  void Advance(double seconds) {
    realDelta = static_cast<float>(seconds);
    gameDelta = realDelta * scale;
    real += seconds;
    game += seconds * scale;
    ++frame;
  }
};
inline Clock now;
