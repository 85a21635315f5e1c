#pragma once
#include <cstdint>
#include <string>

#include "engine/core/errors.h"

ERROR_KIND(NoDisplay, Error);
ERROR_KIND(NoGraphics, Error);  // there is a display, but no OpenGL ES 3 to draw with

// The app's one window, with an OpenGL ES 3 context that is current from its making on. It keeps
// input, screen and application up to date.
class Window {
 public:
  struct Options {
    std::string title;
    int width = 1180, height = 760;  // in interface units
    // Without a display: nothing is shown, nothing comes in, and the size is whatever is asked for.
    bool offscreen = false;
    float scale = 1;  // pixels per unit, offscreen only; elsewhere the system says
  };
  explicit Window(const Options& options);  // throws NoDisplay or NoGraphics
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  // Takes in what happened since the last frame. A tap, click or key press that was shorter than a
  // frame is spread over two, so that nobody misses it; then there is more to come.
  void Pump();
  bool HasMore() const;
  // Sleeps until something happens, or so many seconds.
  void Wait(double seconds);

  void SetIcon(int width, int height, const uint8_t* pixels);  // RGBA, the lowest row first
  void Resize(int width, int height);                          // in pixels
  // The framebuffer that is the picture, of the size of the screen. Bind it before drawing.
  uint32_t Framebuffer();
  void Present();

  // The system's own box over the window, for when the app can't show anything by itself. True for
  // the first button, false for the second.
  bool Ask(const std::string& text, const std::string& yes, const std::string& no);
  static void Say(const std::string& text);  // without a window: in such a box, and on the terminal

 private:
  struct Parts;
  Parts* parts_;
};
