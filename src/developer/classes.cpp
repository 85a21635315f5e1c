/*
 * Registers the developer components with the engine: those of the debug console through CLASS,
 * those for recordings and the video mode through OFFERED.
 */
#include "developer/classes.h"

#include "developer/debug_console.h"
#include "developer/recording_settings.h"
#include "engine/scene/classes.h"

void AddDeveloperClasses() {
  CLASS(DebugConsole);
  CLASS(DebugConsoleOptions);
  CLASS(OpenDebugConsole);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(AnswerBubble);
  OFFERED(OnExitDevVideoOptions);
  OFFERED(OnShowDevVideoOptions);
  OFFERED(QuestionBubble);
  OFFERED(RecordTextBubbleVideoLong);
  OFFERED(RecordTextBubbleVideos);
  OFFERED(RecordVideos);
  OFFERED(TextBubble);
}
