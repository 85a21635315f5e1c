/*
 * Passes changes of focus and pause on to subscribers, and saves when the app might soon end.
 * ResetSystem puts the shared state of the system folder back to its start.
 */
#include "engine/system/application.h"

#include <utility>

#include "engine/system/device.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "engine/system/input.h"
#include "engine/system/preferences.h"
#include "engine/system/screen.h"

void Application::SetFocus(bool focus) {
  // The new value is stored before the event, so subscribers read it in hasFocus; a repeated value
  // ends here.
  if (std::exchange(hasFocus, focus) == focus) return;
  onFocusChange(focus);
  Save();  // at the return, too: by then there may be room for what couldn't be written
}

void Application::SetPaused(bool paused) {
  if (std::exchange(isPaused, paused) == paused) return;
  onPauseChange(paused);
  if (paused) Save();
}

void Application::Close() { onClose.HasSubscribers() ? onClose() : Quit(); }

std::string Application::Save() {
  // Subscribers go first, as they may still change preferences, which are written next.
  onSave();
  Preferences::SaveAgain();
  return writeTheRest();
}

bool IsDebugBuild() {
#ifdef NDEBUG
  return false;
#else
  return true;
#endif
}

void ResetSystem() {
  application = {};
  Application::onFocusChange.Clear();
  Application::onPauseChange.Clear();
  Application::onClose.Clear();
  Application::onSave.Clear();
  Application::onQuit.Clear();
  device = {};
  SetSystemLanguage("en-US");
  SetTimeZone("UTC");
  systemTime = SystemTime;
  screen = {};
  input = {};
  textInput = {};
  folders = {};
  Preferences::Reload();
  reachability = FindReachability;
  answerHttp = nullptr;
}
