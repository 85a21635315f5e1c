#pragma once
#include <functional>
#include <string>

#include "engine/core/event.h"
#include "engine/core/task.h"

// The running app, as the system sees it. The window's owner writes what the system says, the app
// writes its wishes.
struct Application {
  std::string productName = "Acupuncture Viewer";
  std::string version = "1.0";

  bool hasFocus = true;
  bool isOnScreen = false;     // dialogs of the desktop can be shown beside it
  bool isPaused = false;       // in the background: nothing of it can be seen
  bool isQuitting = false;     // the frame loop ends after this frame
  bool keepsScreenOn = false;  // else the screen sleeps as the system says
  int targetFrameRate = 60;

  void SetFocus(bool focus);  // each raises its event if that is news
  void SetPaused(bool paused);
  void Quit() { isQuitting = true; }
  // The user closes the window. The app ends unless somebody hears of it, who then decides.
  void Close();
  // Whatever isn't on the disk yet has to get there now: the app may be about to end. Returns the
  // names of what can't be written, or nothing.
  std::string Save();
  std::function<std::string()> writeTheRest = [] { return ""; };  // what couldn't be written before
  // Something is missing that the app can't go on without. The frame ends with this as an Error.
  void Fail(const std::string& why) { failure = why; }
  std::string failure;

  // Opens an address, a file or a folder with the program that the system has for it. False if
  // nothing can open it; without a window on a screen nothing is. For links there is OpenLink.
  std::function<Task<bool>(std::string target)> open = [](std::string) -> Task<bool> {
    co_return false;
  };
  std::function<void()> vibrate = [] {};  // once and shortly; desktops don't

  // A return to the app may bring both focus and resume.
  inline static Event<bool> onFocusChange;
  inline static Event<bool> onPauseChange;
  inline static Event<> onClose;
  // Whenever the focus goes or comes, at a pause and the end, and before the question whether to
  // quit.
  inline static Event<> onSave;
  inline static Event<> onQuit;  // scene and managers are still alive
};
inline Application application;

bool IsDebugBuild();

// Puts everything that this folder knows of app, device, screen, input, folders, preferences and
// network back to what a fresh start without a window has: between tests.
void ResetSystem();
