#pragma once
#include <string>

#include "engine/core/event.h"

// What many parts of the app ask about each other. The one that a fact is about writes it;
// everybody else only reads.
struct AppState {
  bool quizIsRunning = false;
  bool drawingModeIsOn = false;
  bool mainMenuIsOpen = false;
  int informationLevel = 0;  // 0 collapsed, 1 open, 2 enlarged
  std::string languageISO;   // "en"; empty until a language is loaded
};
inline AppState appState;

// Turns of what others do, raised by these.
struct AppEvents {
  Event<> onQuizStart, onQuizEnd;           // the fact above has changed already
  Event<> onEnterDrawMode, onExitDrawMode;  // the drawing layer has started, or ended
  Event<> onOpenSigninPage;                 // somebody needs an account
  Event<> onRestoredDataFromCloud;          // the user's files have been replaced
  Event<> onCloudItemRestored;              // follows it, when the whole restore has succeeded
};
inline AppEvents appEvents;
