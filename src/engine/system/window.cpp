/*
 * Owns the one SDL window with its OpenGL ES context and links it to the shared screen, input and
 * application. Pump is the heart of a frame: it starts the frame's input, gives each event to the
 * InputReader and, once that has taken it, to Parts, and finally brings screen up to date. An
 * event that the reader turns down is postponed and comes first in the next Pump. Offscreen, no
 * system decides about size or density, so they come from the options and Resize, and drawing goes
 * to a framebuffer made here.
 */
#include "engine/system/window.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <optional>
#include <utility>
#ifdef __linux__
#include <pthread.h>
#include <sys/prctl.h>
#endif

#include "engine/core/redraw.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/input_reader.h"
#include "engine/system/programs.h"
#include "engine/system/screen.h"

namespace {

constexpr float standardDotsPerInch = 160;

// Where desktops with X keep the user's scale, as 96 times the scale.
float ScaleOfDesktop() {
  float scale = 1;
  // Loaded at run time, so the app also starts where this library isn't installed; the scale is
  // then 1.
  void* library = SDL_LoadObject("libX11.so.6");
  if (!library) return scale;
  const auto find = [&](const char* name) { return SDL_LoadFunction(library, name); };
  const auto open = reinterpret_cast<void* (*)(const char*)>(find("XOpenDisplay"));
  const auto read =
      reinterpret_cast<char* (*)(void*, const char*, const char*)>(find("XGetDefault"));
  const auto close = reinterpret_cast<int (*)(void*)>(find("XCloseDisplay"));
  if (void* display = open && read && close ? open(nullptr) : nullptr) {
    if (const char* dots = read(display, "Xft", "dpi")) {
      // A setting of 144 gives 1.5. Text that isn't a number reads as 0 and is raised to 1. The
      // text belongs to the display, so it is read before that is closed.
      scale = std::clamp(std::strtof(dots, nullptr) / 96, 1.0f, 4.0f);
    }
    close(display);
  }
  SDL_UnloadObject(library);
  return scale;
}

// Needs a current context. Version 3.0 gives 35, 3.1 gives 45 and 3.2 gives 50.
int ShaderLevel() {
  int major = 0;
  int minor = 0;
  glGetIntegerv(GL_MAJOR_VERSION, &major);
  glGetIntegerv(GL_MINOR_VERSION, &minor);
  if (major == 3 && minor == 0) return 35;
  return major == 3 && minor == 1 ? 45 : 50;
}

// A signal handler may do very little, so it just sets this flag, and Pump turns it into a Quit.
volatile std::sig_atomic_t isToldToEnd = 0;

// The system ends programs by these, at a shutdown or with their terminal. Unlike a closed window,
// that leaves no time for questions. Whoever started the app may have had it ignore one.
void AnswerEndingsWith(void (*answer)(int)) {
  for (const int ending : {SIGTERM, SIGHUP, SIGINT}) {
    // std::signal returns the former answer. If that was to ignore, as nohup does with SIGHUP, it
    // is put back.
    if (std::signal(ending, answer) == SIG_IGN) std::signal(ending, SIG_IGN);
  }
}

void SaveBeforeEndings() {
  AnswerEndingsWith([](int) { isToldToEnd = 1; });
  // With a handler, writing to a closed pipe fails but doesn't end the app. An empty one is used
  // rather than SIG_IGN because programs started from here would inherit the latter.
  std::signal(SIGPIPE, [](int) {});  // whoever reads the log may end first
}

// The library shows each box from a copy of this process. One that outlived a killed app would keep
// the user's folder locked, and the next start would call itself the second one.
void EndBoxesWithApp() {
#ifdef __linux__
  // The static makes sure that the handler is registered once, however many boxes are shown. It
  // runs in the child after each fork.
  [[maybe_unused]] static const int once =
      pthread_atfork(nullptr, nullptr, [] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
#endif
}

// Has to come before the video system starts, which picks its driver by these hints.
void SetHints(bool offscreen) {
  SDL_SetHint(SDL_HINT_APP_NAME, application.productName.c_str());
  // SDL would otherwise turn SIGINT and SIGTERM into an SDL_QUIT, which may lead to a question.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  // Without this and the next hint, one tap would arrive both as a finger and as a mouse click.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  // The back button then arrives as the key SDLK_AC_BACK, which the reader takes for Escape.
  SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  // Long compositions then come whole, as SDL_TEXTEDITING_EXT.
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
  if (offscreen) {
    // The override beats even a driver named in the environment; the plain hint below yields to
    // it.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  } else {
#ifdef __linux__
    // Never the bare console.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, std::getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11");
#endif
  }
}

void WishForOrientation() {
  std::string allowed;
  const auto allow = [&](ScreenOrientation one, bool mayTurn, const char* name) {
    const bool automatic = screen.wantedOrientation == ScreenOrientation::Automatic;
    // A single wanted orientation applies whether or not its mayTurn flag is set. Under Automatic
    // the flags decide: with just the two landscape ones set, the list is "LandscapeLeft
    // LandscapeRight ".
    if (automatic ? mayTurn : screen.wantedOrientation == one) allowed += name;
  };
  allow(ScreenOrientation::Portrait, screen.mayTurnToPortrait, "Portrait ");
  allow(ScreenOrientation::PortraitUpsideDown, screen.mayTurnToPortraitUpsideDown,
        "PortraitUpsideDown ");
  allow(ScreenOrientation::LandscapeLeft, screen.mayTurnToLandscapeLeft, "LandscapeLeft ");
  allow(ScreenOrientation::LandscapeRight, screen.mayTurnToLandscapeRight, "LandscapeRight ");
  SDL_SetHint(SDL_HINT_ORIENTATIONS, allowed.c_str());
}

}  // namespace

// There is one for the whole run: drivers report leaks when a context ends before its process.
struct Window::Parts {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  bool offscreen = false;
  float desktopScale = 1;
  InputReader reader;
  // At most one event waits here; those after it stay in SDL's queue, which keeps their order.
  std::optional<SDL_Event> postponed;
  GLuint framebuffer = 0;
  GLuint buffers[2] = {};  // colour; depth and stencil
  int bufferWidth = 0, bufferHeight = 0;

  void Open(const Options& options);
  float PixelsPerPoint() const;
  void FollowSystem();
  void Show();
  void Take(const SDL_Event& event);
  void MakeFramebuffer();
};

// Throws NoDisplay if there is no video system, and NoGraphics if the window or its context can't
// be made.
void Window::Parts::Open(const Options& options) {
  offscreen = options.offscreen;
  SetHints(offscreen);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw NoDisplay(SDL_GetError());
  // These attributes count only for windows and contexts that are made afterwards.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  if (!offscreen && SDL_GetCurrentVideoDriver() == std::string("x11"))
    desktopScale = ScaleOfDesktop();

  // The wanted size stands in as the limit if the display doesn't tell its usable bounds.
  SDL_Rect room{0, 0, options.width, options.height};
  SDL_GetDisplayUsableBounds(0, &room);
  const auto scaled = [&](int units, int most) {
    // 1180 units at a scale of 1.5 make 1770, but no more than 1600 where the display has just
    // 1600 to offer.
    const int size = static_cast<int>(static_cast<float>(units) * desktopScale);
    return offscreen ? size : std::min(size, most);
  };
  const int place = SDL_WINDOWPOS_CENTERED;
  window = SDL_CreateWindow(options.title.c_str(), place, place, scaled(options.width, room.w),
                            scaled(options.height, room.h),
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window) throw NoGraphics(SDL_GetError());
  constexpr int leastSide = 320;  // of a small phone
  if (!offscreen)
    SDL_SetWindowMinimumSize(window, scaled(leastSide, room.w), scaled(leastSide, room.h));
  context = SDL_GL_CreateContext(window);
  if (!context) throw NoGraphics(SDL_GetError());
  if (!offscreen) SaveBeforeEndings();
  // Only ever lowers the level, so a limit that was set before stays in force.
  device.shaderLevel = std::min(device.shaderLevel, ShaderLevel());
  // SDL may begin with text input switched on; Pump starts it when a text wants it.
  SDL_StopTextInput();
}

// On dense displays SDL gives sizes and mouse positions in points: 2360 pixels over 1180 points
// make 2. A window without width counts as 1.
float Window::Parts::PixelsPerPoint() const {
  int points = 0;
  int pixels = 0;
  SDL_GetWindowSize(window, &points, nullptr);
  SDL_GL_GetDrawableSize(window, &pixels, nullptr);
  return points > 0 ? static_cast<float>(pixels) / static_cast<float>(points) : 1;
}

void Window::Parts::FollowSystem() {
  if (offscreen) return;
  int width = 0;
  int height = 0;
  SDL_GL_GetDrawableSize(window, &width, &height);
  // At a desktop scale of 1.5 this is 240; with two pixels per point instead, 320.
  const float dots = standardDotsPerInch * desktopScale * PixelsPerPoint();
  // A size of 0 is passed over, so screen keeps the last usable one. Comparing first avoids a
  // redraw in every frame.
  if (width > 0 && height > 0 &&
      (width != screen.width || height != screen.height || dots != screen.dotsPerInch)) {
    screen.Resize(width, height);
    screen.dotsPerInch = dots;
    RequestDraw();
  }
  SDL_DisplayMode mode;
  if (SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode) == 0) {
    screen.displayWidth = mode.w;
    screen.displayHeight = mode.h;
    // SDL reports 0 when it doesn't know the rate; the former one is kept then.
    if (mode.refresh_rate > 0) screen.refreshRate = mode.refresh_rate;
  }
  screen.keyboardIsVisible = SDL_IsScreenKeyboardShown(window);
  // Equal means that wish and state contradict each other, as the screen saver is the opposite of
  // keeping the screen on. SDL is called just for a change.
  if (application.keepsScreenOn == (SDL_IsScreenSaverEnabled() == SDL_TRUE)) {
    application.keepsScreenOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
  }
  WishForOrientation();
}

void Window::Parts::Show() {
  // Raising alone doesn't bring back a minimised window.
  if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
  SDL_RaiseWindow(window);
}

void Window::Parts::Take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      // Close may leave the app running, in which case isQuitting is still false.
      application.Close();
      if (!application.isQuitting) Show();  // there is a question to answer
      break;
    case SDL_APP_WILLENTERBACKGROUND:
      application.SetPaused(true);
      break;
    case SDL_APP_DIDENTERFOREGROUND:
      application.SetPaused(false);
      break;
    case SDL_WINDOWEVENT:
      switch (event.window.event) {
        case SDL_WINDOWEVENT_FOCUS_GAINED:
          application.SetFocus(true);
          break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
          application.SetFocus(false);
          break;
        case SDL_WINDOWEVENT_MINIMIZED:
          application.SetPaused(true);
          break;
        case SDL_WINDOWEVENT_RESTORED:
        // A minimised window can also come back maximised, and must not stay paused then.
        case SDL_WINDOWEVENT_MAXIMIZED:
          application.SetPaused(false);
          break;
        case SDL_WINDOWEVENT_EXPOSED:
          RequestDraw();
          break;
        default:
          break;
      }
      break;
    default:
      break;
  }
}

// The names are made once; at a new size only their storage is replaced. The framebuffer is left
// bound.
void Window::Parts::MakeFramebuffer() {
  if (!framebuffer) {
    glGenFramebuffers(1, &framebuffer);
    glGenRenderbuffers(2, buffers);
  }
  bufferWidth = screen.width;
  bufferHeight = screen.height;
  constexpr GLenum formats[] = {GL_RGBA8, GL_DEPTH24_STENCIL8};
  constexpr GLenum places[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_STENCIL_ATTACHMENT};
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  for (int i = 0; i < 2; ++i) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffers[i]);
    glRenderbufferStorage(GL_RENDERBUFFER, formats[i], bufferWidth, bufferHeight);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, places[i], GL_RENDERBUFFER, buffers[i]);
  }
}

Window::Window(const Options& options) {
  // Shared by all Windows, one after the other. The first one's options decide for the whole run
  // whether it is offscreen.
  static Parts parts;
  if (!parts.context) parts.Open(options);
  parts_ = &parts;
  if (parts.offscreen) {
    const auto pixels = [&](int units) {
      return static_cast<int>(static_cast<float>(units) * options.scale);
    };
    screen.dotsPerInch = standardDotsPerInch * options.scale;
    // 1180 units at a scale of 2 become 2360 pixels at 320 dots per inch, so the layout keeps its
    // size in inches.
    Resize(pixels(options.width), pixels(options.height));
    return;
  }
  SDL_ShowWindow(parts.window);
  parts.FollowSystem();
  input.hasMouse = device.kind == DeviceKind::Desktop;
  application.isOnScreen = true;
  application.open = OpenOnDesktop;
}

Window::~Window() {
  // Only hidden, since the parts live on and the next Window shows them again.
  SDL_HideWindow(parts_->window);
  application.isOnScreen = false;
  application.open = Application().open;
}

void Window::Pump() {
  if (isToldToEnd) application.Quit();
  parts_->reader.StartFrame();
  if (textInput.isWanted != (SDL_IsTextInputActive() == SDL_TRUE)) {
    textInput.isWanted ? SDL_StartTextInput() : SDL_StopTextInput();
    // A half-composed text must not reach the field that gets the input next.
    input.composing.clear();
  }
  const float scale = parts_->PixelsPerPoint();
  if (textInput.isWanted) {
    const auto& cursor = textInput.cursor;
    const auto points = [&](float pixels) { return static_cast<int>(pixels / scale); };
    // The way back from pixels counted from the bottom to points from the top: with a height of
    // 1520, a cursor top of 1000 and a scale of 2, y is 260. Input methods place their list of
    // candidates by it.
    const SDL_Rect rect{points(cursor.x), points(static_cast<float>(screen.height) - cursor.Top()),
                        points(cursor.width), points(cursor.height)};
    SDL_SetTextInputRect(&rect);
  }
  SDL_Event event;
  // The postponed event goes first, and SDL isn't asked for another until it has been taken out.
  while (parts_->postponed || SDL_PollEvent(&event)) {
    if (parts_->postponed) event = *std::exchange(parts_->postponed, std::nullopt);
    // A refused event skips parts_->Take, so the application hears of it once, in the frame that
    // tells it.
    if (!parts_->reader.Take(event, scale)) {
      parts_->postponed = event;
      break;
    }
    parts_->Take(event);
  }
  // After the events, so that a resize among them already counts for this frame.
  parts_->FollowSystem();
}

bool Window::HasMore() const { return parts_->postponed.has_value(); }

void Window::Wait(double seconds) {
  // The postponed event is no longer in SDL's queue, so waiting there would hold it up.
  if (HasMore()) return;
  const int milliseconds = static_cast<int>(seconds * 1000);
  // Without a display nothing comes in, and the library would look for it every millisecond.
  if (parts_->offscreen) return SDL_Delay(milliseconds);
  // Without a place to put it, the event stays in the queue for the next Pump.
  SDL_WaitEventTimeout(nullptr, milliseconds);
}

// Takes pixels. On a screen the system has the last word, so screen changes only when FollowSystem
// sees the new size.
void Window::Resize(int width, int height) {
  if (parts_->offscreen) {
    screen.Resize(width, height);
    RequestDraw();
    return;
  }
  const float scale = parts_->PixelsPerPoint();
  SDL_SetWindowSize(parts_->window, static_cast<int>(static_cast<float>(width) / scale),
                    static_cast<int>(static_cast<float>(height) / scale));
}

uint32_t Window::Framebuffer() {
  // 0 is the window's own framebuffer.
  if (!parts_->offscreen) return 0;
  // The buffer sizes begin at 0, so the first call makes the framebuffer, too.
  if (parts_->bufferWidth != screen.width || parts_->bufferHeight != screen.height)
    parts_->MakeFramebuffer();
  return parts_->framebuffer;
}

void Window::Present() {
  if (!parts_->offscreen) SDL_GL_SwapWindow(parts_->window);
}

bool Window::Ask(const std::string& text, const std::string& yes, const std::string& no) {
  const SDL_MessageBoxButtonData buttons[] = {
      {SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, no.c_str()},
      {SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, yes.c_str()}};
  const SDL_MessageBoxData box{.flags = SDL_MESSAGEBOX_ERROR,
                               .window = parts_->window,
                               .title = application.productName.c_str(),
                               .message = text.c_str(),
                               .numbuttons = 2,
                               .buttons = buttons};
  int answer = 0;
  EndBoxesWithApp();
  AnswerEndingsWith(SIG_DFL);  // no frame would notice them
  // A box that fails to show or is closed without a choice counts as no.
  const bool isAnswered = SDL_ShowMessageBox(&box, &answer) == 0;
  SaveBeforeEndings();
  return isAnswered && answer == 1;
}

void Window::Say(const std::string& text) {
  // Written first, so the text is out even if no box can be shown.
  std::fprintf(stderr, "%s\n", text.c_str());
  EndBoxesWithApp();
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, application.productName.c_str(),
                           text.c_str(), nullptr);
}

void Window::SetIcon(int width, int height, const uint8_t* pixels) {
  SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
  if (!icon) return;
  for (int y = 0; y < height; ++y) {
    // The pixels come with the bottom row first, the surface wants the top one: at a height of 32,
    // row 0 is taken from row 31. The surface's rows are stepped by pitch, as they may be padded.
    std::copy_n(pixels + (height - 1 - y) * width * 4, width * 4,
                static_cast<uint8_t*>(icon->pixels) + y * icon->pitch);
  }
  SDL_SetWindowIcon(parts_->window, icon);
  // SDL keeps a copy of its own for the window.
  SDL_FreeSurface(icon);
}
