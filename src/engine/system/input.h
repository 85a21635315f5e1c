#pragma once
#include <string>
#include <vector>

#include "engine/core/geometry.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
  int id = 0;
  Vec2 position{0};
  TouchPhase phase = TouchPhase::Began;
  int tapCount = 1;
  std::vector<Vec2> passed = {};  // places since the last frame, up to the present one
};

// Keys that the app knows; the letters and digits are their capital characters.
enum class Key {
  None = 0,
  Tab = 9,
  Return = 13,
  Escape = 27,
  Space = 32,
  Delete = 127,
  Backspace = 8,
  KeypadEnter = 271,
  Up = 273,
  Down,
  Right,
  Left,
  Insert,
  Home,
  End,
  PageUp,
  PageDown,
  F1 = 282,
  RightShift = 303,
  LeftShift,
  RightControl,
  LeftControl,
  RightAlt,
  LeftAlt,
  RightCommand,
  LeftCommand,
  MouseLeft = 323,
  MouseRight,
  MouseMiddle,
};

// What the user's hands did since the last frame. The same for the whole frame. Screen positions
// are pixels from the lower left. Touches never appear as the mouse, nor the mouse as a touch. An
// ended touch is still listed in the frame in which it ends.
struct InputState {
  std::vector<Touch> touches;

  bool hasMouse = false;
  Vec2 mousePosition{0};
  std::vector<Vec2> mousePassed;  // like those of a touch
  bool buttonHeld[3] = {};        // left, right, middle; a cancelled press ends without buttonUp
  bool buttonDown[3] = {};        // went down in this frame
  bool buttonUp[3] = {};
  float wheel = 0;  // about 0.1 per notch, positive when rolled forward

  std::vector<Key> keysHeld;
  std::vector<Key> keysDown;      // went down in this frame
  std::vector<Key> keysRepeated;  // held long enough to count again, for text fields
  std::string typed;              // UTF-8, as the keyboard layout or input method gives it
  std::string composing;          // what an input method shows before it is typed

  bool IsHeld(Key key) const;
  bool WentDown(Key key) const;
  bool IsStruck(Key key) const;  // went down or counts again
  void Use(Key key);             // nobody else acts on it in this frame
};

// The window's owner fills it at the start of each frame; tests and tours write it themselves.
inline InputState input;

// What the text field with the focus asks for: the on-screen keyboard, or the input method's window
// beside the cursor. Text is typed only while it is wanted.
struct TextInput {
  bool isWanted = false;
  Rect cursor;  // in screen pixels
};
inline TextInput textInput;

// The system's clipboard; without a window, one of our own.
namespace Clipboard {
std::string Get();
void Set(const std::string& text);
}  // namespace Clipboard
