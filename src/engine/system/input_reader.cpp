/*
 * Turns SDL events into the shared input that is read once per frame. StartFrame has to run first:
 * it clears what counts for a single frame and keeps what lasts, such as held keys and buttons.
 * Take then gets the events one by one, in order, and passes them on by kind. It returns false
 * when an event would blur what the frame already holds; the caller must then stop and offer the
 * same event again after the next StartFrame. Only the tap count lives in the reader itself.
 */
#include "engine/system/input_reader.h"

#include <SDL2/SDL.h>
#include <algorithm>

#include "engine/system/screen.h"

namespace {

// Three wheel steps of 1 within a frame add up to 0.3.
constexpr float notch = 0.1f;
constexpr uint32_t tapMilliseconds = 300;  // between the taps of a double tap
constexpr float tapInches = 0.25f;         // and from one to the next
constexpr float dragInches = 0.1f;         // a finger that has moved so far doesn't tap

struct KeyPair {
  SDL_Keycode code;
  Key key;
};
constexpr KeyPair namedKeys[] = {
    {SDLK_AC_BACK, Key::Escape},
    {SDLK_KP_ENTER, Key::KeypadEnter},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_RIGHT, Key::Right},
    {SDLK_LEFT, Key::Left},
    {SDLK_INSERT, Key::Insert},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_RSHIFT, Key::RightShift},
    {SDLK_LSHIFT, Key::LeftShift},
    {SDLK_RCTRL, Key::RightControl},
    {SDLK_LCTRL, Key::LeftControl},
    {SDLK_RALT, Key::RightAlt},
    {SDLK_LALT, Key::LeftAlt},
    {SDLK_RGUI, Key::RightCommand},
    {SDLK_LGUI, Key::LeftCommand},
};

Key KeyOf(SDL_Keycode code) {
  // SDL names letter keys by their small letters, Key by the capitals: 'b' is 98, and 98 - 97 + 65
  // gives 66, 'B'.
  if (code >= 'a' && code <= 'z') return static_cast<Key>(code - 'a' + 'A');
  if (code > 0 && code <= SDLK_DELETE) return static_cast<Key>(code);
  // Counts on F1 to F12 following each other in both lists: F3 is two past SDLK_F1, so it becomes
  // two past Key::F1.
  if (code >= SDLK_F1 && code <= SDLK_F12)
    return static_cast<Key>(static_cast<int>(Key::F1) + code - SDLK_F1);
  const auto named = std::ranges::find(namedKeys, code, &KeyPair::code);
  return named == std::end(namedKeys) ? Key::None : named->key;
}

// Keys that act on a text instead of adding to it.
bool IsEditing(Key key) {
  // The range relies on the order of Key: whatever is put between KeypadEnter and PageDown there
  // becomes an editing key here.
  return key == Key::Backspace || key == Key::Tab || key == Key::Return || key == Key::Delete ||
         (key >= Key::KeypadEnter && key <= Key::PageDown);
}

bool HasChanged(int button) { return input.buttonDown[button] || input.buttonUp[button]; }

}  // namespace

void InputReader::StartFrame() {
  // A touch that ended stays listed until the next frame starts, so that its last position and
  // phase can be seen.
  std::erase_if(input.touches, [](const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
  });
  for (Touch& touch : input.touches) {
    touch.phase = TouchPhase::Stationary;
    touch.passed.clear();
  }
  input.mousePassed.clear();
  for (int button = 0; button < 3; ++button) {
    input.buttonDown[button] = input.buttonUp[button] = false;
  }
  input.wheel = 0;
  input.keysDown.clear();
  input.keysRepeated.clear();
  input.typed.clear();
}

bool InputReader::Take(const SDL_Event& event, float pixelsPerPoint) {
  switch (event.type) {
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return TakeFinger(event);
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return TakeMouse(event, pixelsPerPoint);
    case SDL_WINDOWEVENT:
      return TakeNotice(event.window.event);
    case SDL_MOUSEWHEEL:
      input.wheel += event.wheel.preciseY * notch;
      return true;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return TakeKey(event);
    case SDL_TEXTINPUT:
      // The frame keeps keys and text apart and can't tell which came first. Text after Backspace
      // therefore waits, or it might be added before the deletion. TakeKey does the same the other
      // way round.
      if (std::ranges::any_of(input.keysDown, IsEditing)) return false;
      input.typed += event.text.text;
      input.composing.clear();
      return true;
    case SDL_TEXTEDITING:
      input.composing = event.edit.text;
      return true;
    case SDL_TEXTEDITING_EXT:
      input.composing = event.editExt.text;
      // With this kind of event SDL hands over the text, too. It is freed just once because the
      // event is never turned down.
      SDL_free(event.editExt.text);
      return true;
    default:
      return true;
  }
}

bool InputReader::TakeFinger(const SDL_Event& event) {
  const auto& finger = event.tfinger;
  // A trackpad reports its fingers, too, but they move the mouse.
  const auto kind = SDL_GetTouchDeviceType(finger.touchId);
  if (kind == SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE || kind == SDL_TOUCH_DEVICE_INDIRECT_RELATIVE)
    return true;

  const int id = static_cast<int>(finger.fingerId);
  const Vec2 position(finger.x * static_cast<float>(screen.width),
                      (1 - finger.y) * static_cast<float>(screen.height));
  const auto touch = std::ranges::find(input.touches, id, &Touch::id);
  const bool isNew = touch == input.touches.end();
  if (event.type == SDL_FINGERDOWN) {
    // SDL may use an id again while the touch that ended with it is still listed in this frame.
    if (!isNew) return false;
    // The time runs from press to press. At 160 dots per inch, a press less than 40 pixels away
    // and less than 300 ms later raises the count from 1 to 2, and another such press to 3.
    const bool again = finger.timestamp - lastTap_.time < tapMilliseconds &&
                       glm::distance(position, lastTap_.position) < tapInches * screen.dotsPerInch;
    lastTap_ = {id, position, finger.timestamp, again ? lastTap_.count + 1 : 1};
    input.touches.push_back({id, position, TouchPhase::Began, lastTap_.count});
    return true;
  }
  if (isNew) return true;
  // Moving or ending the touch now would overwrite Began before anybody has seen it.
  if (touch->phase == TouchPhase::Began) return false;
  // Measured from where the finger went down, so many small moves add up: at 160 dots per inch it
  // is a drag beyond 16 pixels. With the count at 0, even a quick next press starts again at 1.
  const bool isDrag = glm::distance(position, lastTap_.position) > dragInches * screen.dotsPerInch;
  if (id == lastTap_.finger && isDrag) lastTap_.count = 0;
  touch->passed.push_back(std::exchange(touch->position, position));
  touch->phase = event.type == SDL_FINGERUP ? TouchPhase::Ended : TouchPhase::Moved;
  return true;
}

bool InputReader::TakeMouse(const SDL_Event& event, float pixelsPerPoint) {
  const auto place = [&](int x, int y) {
    input.hasMouse = true;
    input.mousePassed.push_back(input.mousePosition);
    // SDL counts points from the top, input counts pixels from the bottom: at 2 pixels per point
    // and a height of 1520, y = 100 becomes 1320.
    input.mousePosition = {
        static_cast<float>(x) * pixelsPerPoint,
        static_cast<float>(screen.height) - static_cast<float>(y) * pixelsPerPoint};
  };
  if (event.type == SDL_MOUSEMOTION) {
    // The pointer stays where a button went down or up until everybody has seen that.
    if (HasChanged(0) || HasChanged(1) || HasChanged(2)) return false;
    place(event.motion.x, event.motion.y);
    return true;
  }
  const int button = event.button.button == SDL_BUTTON_LEFT     ? 0
                     : event.button.button == SDL_BUTTON_RIGHT  ? 1
                     : event.button.button == SDL_BUTTON_MIDDLE ? 2
                                                                : -1;
  if (button < 0) return true;
  // One flag per button can't hold a press, a release and another press, so each change of the
  // same button gets its own frame.
  if (HasChanged(button)) return false;
  const bool down = event.type == SDL_MOUSEBUTTONDOWN;
  if (!down && !input.buttonHeld[button]) return true;  // the press was cancelled
  place(event.button.x, event.button.y);
  input.buttonHeld[button] = down;
  (down ? input.buttonDown : input.buttonUp)[button] = true;
  return true;
}

bool InputReader::TakeNotice(uint8_t notice) {
  if (notice == SDL_WINDOWEVENT_LEAVE) return LeaveWindow();
  return notice != SDL_WINDOWEVENT_FOCUS_LOST || CancelPresses();
}

// The mouse hovers over nothing, but a drag goes on outside, and ends where it was let go.
bool InputReader::LeaveWindow() {
  for (int button = 0; button < 3; ++button) {
    if (HasChanged(button)) return false;
    // The position stays valid during the drag, as the release is still to come.
    if (input.buttonHeld[button]) return true;
  }
  input.mousePosition = {-1, -1};
  return true;
}

// Another window has the mouse now, and may keep to itself where the buttons are let go.
bool InputReader::CancelPresses() {
  // A press of this frame has to be seen as held at least once before it is cancelled.
  if (std::ranges::count(input.buttonDown, true)) return false;
  std::ranges::fill(input.buttonHeld, false);
  return true;
}

// Keys that are pressed together are held together in the frame that tells it.
bool InputReader::TakeKey(const SDL_Event& event) {
  const Key key = KeyOf(event.key.keysym.sym);
  if (key == Key::None) return true;
  if (event.type == SDL_KEYUP) {
    // Waits even if another key was pressed, so that shortcuts find all their keys in keysHeld.
    if (!input.keysDown.empty()) return false;
    std::erase(input.keysHeld, key);
    return true;
  }
  if (IsEditing(key) && !input.typed.empty()) return false;
  if (event.key.repeat) {
    input.keysRepeated.push_back(key);
  } else if (!input.IsHeld(key)) {
    input.keysHeld.push_back(key);
    input.keysDown.push_back(key);
  }
  return true;
}
