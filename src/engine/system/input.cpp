/*
 * Answers questions about the frame's key lists, and reads and writes the clipboard, through SDL
 * once its video part is running.
 */
#include "engine/system/input.h"

#include <SDL2/SDL.h>
#include <algorithm>

namespace {
std::string ownClipboard;
bool HasSystemClipboard() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }
}  // namespace

bool InputState::IsHeld(Key key) const {
  return std::ranges::find(keysHeld, key) != keysHeld.end();
}
bool InputState::WentDown(Key key) const {
  return std::ranges::find(keysDown, key) != keysDown.end();
}
bool InputState::IsStruck(Key key) const {
  return WentDown(key) || std::ranges::find(keysRepeated, key) != keysRepeated.end();
}
// Leaves keysHeld alone, so IsHeld still tells that the key is down.
void InputState::Use(Key key) {
  std::erase(keysDown, key);
  std::erase(keysRepeated, key);
}

std::string Clipboard::Get() {
  if (!HasSystemClipboard()) return ownClipboard;
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

void Clipboard::Set(const std::string& text) {
  // Kept in both cases, so the text can still be read without SDL's video.
  ownClipboard = text;
  if (HasSystemClipboard()) SDL_SetClipboardText(text.c_str());
}
