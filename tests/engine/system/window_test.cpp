/*
 * Pushes made-up SDL events into the queue and checks what each call of Pump turns them into in
 * the shared `input`, `screen` and `application`. One Pump stands for one frame and may leave
 * events for the next, so that a press and release arriving together are both seen. SDL counts y
 * from the top while the input counts from the bottom, so expected heights are the 1600 pixels of
 * the window minus the event's y. The number of Pump calls between pushes is therefore part of
 * what is tested.
 */
#include "engine/system/window.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/system/application.h"
#include "engine/system/input.h"
#include "engine/system/screen.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class WindowTest : public testing::Test {
 protected:
  void TearDown() override { ResetSystem(); }

  // Finger places are fractions of the window, from 0 to 1, unlike those of the mouse.
  static void Finger(Uint32 type, float x, float y, int id = 1) {
    SDL_Event event{};
    event.tfinger = {.type = type, .timestamp = SDL_GetTicks(), .fingerId = id, .x = x, .y = y};
    SDL_PushEvent(&event);
  }
  // Mouse places are whole units that reach `input` without being multiplied by the window's
  // scale: x 10 stays 10, and y 20 becomes 1600 - 20 = 1580.
  static void Button(Uint32 type, int x, int y) {
    SDL_Event event{};
    event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y};
    SDL_PushEvent(&event);
  }
  static void Press(SDL_Keycode code, Uint32 type = SDL_KEYDOWN, Uint8 repeat = 0) {
    SDL_Event event{};
    event.key = {.type = type, .repeat = repeat, .keysym = {.sym = code}};
    SDL_PushEvent(&event);
  }
  static void Type(const char* text) {
    SDL_Event event{};
    event.text.type = SDL_TEXTINPUT;
    // The event holds a fixed array, so a longer text is cut and still ends with a zero.
    SDL_strlcpy(event.text.text, text, sizeof event.text.text);
    SDL_PushEvent(&event);
  }
  static void Notice(Uint8 what) {
    SDL_Event event{};
    event.window = {.type = SDL_WINDOWEVENT, .event = what};
    SDL_PushEvent(&event);
  }

  // A scale of 2 makes this 800 by 1600 pixels, the size all positions below are worked out from.
  Window window{{.title = "test", .width = 400, .height = 800, .offscreen = true, .scale = 2}};
};

}  // namespace

TEST_F(WindowTest, DrawsInWhateverSizeIsAskedFor) {
  EXPECT_EQ(screen.width, 800);
  EXPECT_EQ(screen.dotsPerInch, 320);
  EXPECT_EQ(screen.orientation, ScreenOrientation::Portrait);
  window.Resize(3000, 1000);
  EXPECT_EQ(screen.orientation, ScreenOrientation::LandscapeLeft);
  // Clearing and reading act on the bound framebuffer, so the window's own has to be bound first.
  glBindFramebuffer(GL_FRAMEBUFFER, window.Framebuffer());
  ASSERT_EQ(glCheckFramebufferStatus(GL_FRAMEBUFFER), GLenum{GL_FRAMEBUFFER_COMPLETE});
  glClearColor(1, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  uint8_t corner[4] = {};
  // The last pixel of 3000 by 1000, which shows that the resized framebuffer reaches that far.
  glReadPixels(2999, 999, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, corner);
  EXPECT_THAT(corner, ElementsAre(255, 0, 0, 255));
}

TEST_F(WindowTest, AQuickTapLastsTwoFramesAndIsNoClick) {
  Finger(SDL_FINGERDOWN, 0.25f, 0.25f);
  Finger(SDL_FINGERUP, 0.25f, 0.25f);
  // Both events are waiting, but only the beginning is delivered. The end is held back for the
  // next frame, which HasMore announces.
  window.Pump();
  ASSERT_EQ(input.touches.size(), 1u);
  EXPECT_EQ(input.touches[0].phase, TouchPhase::Began);
  // 0.25 * 800 = 200 across, and (1 - 0.25) * 1600 = 1200 up from the bottom.
  EXPECT_EQ(input.touches[0].position, Vec2(200, 1200));
  EXPECT_TRUE(window.HasMore());
  window.Pump();
  ASSERT_EQ(input.touches.size(), 1u);
  EXPECT_EQ(input.touches[0].phase, TouchPhase::Ended);
  // A finger must not also show up as a mouse, or one tap would act twice.
  EXPECT_FALSE(input.buttonDown[0] || input.buttonHeld[0] || input.hasMouse);

  Finger(SDL_FINGERDOWN, 0.25f, 0.25f);
  window.Pump();
  ASSERT_EQ(input.touches.size(), 1u);
  // A second touch soon after, at the same place, continues the count.
  EXPECT_EQ(input.touches[0].tapCount, 2);
  // No event is waiting now, yet a finger that is down stays in the list.
  window.Pump();
  EXPECT_EQ(input.touches[0].phase, TouchPhase::Stationary);

  // 0.1 of the width is 80 pixels, far enough to start the count again at 1.
  Finger(SDL_FINGERMOTION, 0.35f, 0.25f);  // a swipe is no tap
  Finger(SDL_FINGERUP, 0.35f, 0.25f);
  Finger(SDL_FINGERDOWN, 0.25f, 0.25f);
  for (int frame = 0; frame < 3; ++frame) window.Pump();
  ASSERT_EQ(input.touches.size(), 1u);
  EXPECT_EQ(input.touches[0].tapCount, 1);
}

TEST_F(WindowTest, AQuickClickLastsTwoFramesAndStaysWhereItWas) {
  Button(SDL_MOUSEBUTTONDOWN, 10, 20);
  Button(SDL_MOUSEBUTTONUP, 10, 20);
  SDL_Event move{};
  move.motion = {.type = SDL_MOUSEMOTION, .x = 300, .y = 300};
  SDL_PushEvent(&move);
  // The motion to (300, 300) is already queued, but is held back until the release has been seen.
  // Otherwise the click would land at a place the user only reached afterwards.
  window.Pump();
  EXPECT_TRUE(input.buttonDown[0] && input.buttonHeld[0] && !input.buttonUp[0]);
  EXPECT_EQ(input.mousePosition, Vec2(10, 1580));
  window.Pump();
  EXPECT_TRUE(!input.buttonDown[0] && !input.buttonHeld[0] && input.buttonUp[0]);
  EXPECT_EQ(input.mousePosition, Vec2(10, 1580));
  // Now the motion arrives: 1600 - 300 = 1300.
  window.Pump();
  EXPECT_FALSE(input.buttonUp[0]);
  EXPECT_EQ(input.mousePosition, Vec2(300, 1300));
  EXPECT_THAT(input.touches, IsEmpty());
}

TEST_F(WindowTest, ADragEndsOutsideWhereItIsLetGo) {
  Button(SDL_MOUSEBUTTONDOWN, 10, 20);
  window.Pump();
  // Leaving with the button down doesn't end the drag. The release at x 900 lies beyond the width
  // of 800 and must still be reported there.
  Notice(SDL_WINDOWEVENT_LEAVE);
  Button(SDL_MOUSEBUTTONUP, 900, 20);
  Notice(SDL_WINDOWEVENT_LEAVE);
  window.Pump();
  EXPECT_TRUE(input.buttonUp[0]);
  EXPECT_EQ(input.mousePosition, Vec2(900, 1580));
  window.Pump();
  // The second leave takes effect one frame after the release, and (-1, -1) then means no place in
  // the window.
  EXPECT_EQ(input.mousePosition, Vec2(-1, -1));
}

TEST_F(WindowTest, APressEndsWithTheFocusAndItsReleaseCountsForNothing) {
  Button(SDL_MOUSEBUTTONDOWN, 10, 20);
  // The loss of focus comes in the same batch as the press, which still gets a full frame of its
  // own.
  Notice(SDL_WINDOWEVENT_FOCUS_LOST);
  window.Pump();
  EXPECT_TRUE(input.buttonDown[0] && input.buttonHeld[0]);
  // The press has ended with the focus, so this late release must not look like the end of a
  // click.
  Button(SDL_MOUSEBUTTONUP, 10, 20);
  for (int frame = 0; frame < 2; ++frame) {
    window.Pump();
    EXPECT_FALSE(input.buttonHeld[0] || input.buttonUp[0]);
  }
}

TEST_F(WindowTest, AllPlacesOfALongFrameAreKept) {
  // y = 1 is the lower edge, which is 0 in the input.
  Finger(SDL_FINGERDOWN, 0, 1);
  window.Pump();
  for (const float x : {0.25f, 0.5f, 0.75f}) Finger(SDL_FINGERMOTION, x, 1);
  Finger(SDL_FINGERUP, 1, 1);
  for (const int x : {100, 200}) {
    SDL_Event move{};
    move.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = 800};
    SDL_PushEvent(&move);
  }
  window.Pump();
  ASSERT_EQ(input.touches.size(), 1u);
  // The list starts with the place of the previous frame and leaves out the newest, which is
  // `position`. So 0.25, 0.5 and 0.75 of 800 give 200, 400 and 600, and the release gives 800.
  EXPECT_THAT(input.touches[0].passed,
              ElementsAre(Vec2(0, 0), Vec2(200, 0), Vec2(400, 0), Vec2(600, 0)));
  EXPECT_EQ(input.touches[0].position, Vec2(800, 0));
  // Of the two motions, 200 is the current place, so 100 is the last one passed.
  EXPECT_EQ(input.mousePassed.back().x, 100);
  window.Pump();
  EXPECT_THAT(input.mousePassed, IsEmpty());
}

TEST_F(WindowTest, AQuickCombinationOfKeysIsHeldTogether) {
  Press(SDLK_LCTRL);
  window.Pump();
  Press(SDLK_z);
  // Control is released before Z, all within one frame. Its release has to wait, or the frame in
  // which Z goes down would no longer see the combination.
  Press(SDLK_LCTRL, SDL_KEYUP);
  Press(SDLK_z, SDL_KEYUP);
  window.Pump();
  EXPECT_TRUE(input.WentDown(Key('Z')) && input.IsHeld(Key::LeftControl));
  window.Pump();
  EXPECT_THAT(input.keysHeld, IsEmpty());
}

// One frame keeps keys and text in separate lists, which can't tell which came first. A key after
// text therefore waits for the next frame, as does text after such a key: "Z", then the
// backspaces, then "a" take three frames.
TEST_F(WindowTest, KeysAndTextKeepTheirOrder) {
  Press(SDLK_LSHIFT);
  Press(SDLK_z);
  Type("Z");
  Press(SDLK_BACKSPACE);
  // A repeat goes into keysRepeated and doesn't count as going down again.
  Press(SDLK_BACKSPACE, SDL_KEYDOWN, 1);
  Type("a");
  window.Pump();
  EXPECT_THAT(input.keysDown, ElementsAre(Key::LeftShift, Key('Z')));
  EXPECT_EQ(input.typed, "Z");
  window.Pump();
  EXPECT_THAT(input.keysDown, ElementsAre(Key::Backspace));
  EXPECT_THAT(input.keysRepeated, ElementsAre(Key::Backspace));
  EXPECT_EQ(input.typed, "");
  EXPECT_TRUE(input.IsHeld(Key::LeftShift));
  window.Pump();
  EXPECT_EQ(input.typed, "a");
  Press(SDLK_LSHIFT, SDL_KEYUP);
  // Android's back button arrives as Escape.
  Press(SDLK_AC_BACK);
  window.Pump();
  EXPECT_FALSE(input.IsHeld(Key::LeftShift));
  EXPECT_TRUE(input.WentDown(Key::Escape));
}

TEST_F(WindowTest, NoticesReachTheAppOnce) {
  std::string heard;
  Object listener;
  Application::onFocusChange.Connect(&listener, [&](bool focus) { heard += focus ? "F" : "f"; });
  Application::onPauseChange.Connect(&listener, [&](bool paused) { heard += paused ? "p" : "r"; });
  for (const auto what :
       {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_MINIMIZED,
        SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_FOCUS_GAINED})
    Notice(static_cast<Uint8>(what));
  window.Pump();
  // Five notices give four letters, since the second minimizing changes nothing.
  EXPECT_EQ(heard, "fprF");
  SDL_Event quit{.type = SDL_QUIT};
  SDL_PushEvent(&quit);
  window.Pump();
  EXPECT_TRUE(application.isQuitting);
}
