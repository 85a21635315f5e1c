#include "developer/classes.h"

#include "developer/debug_console.h"
#include "developer/recording_settings.h"
#include "engine/scene/classes.h"

void AddDeveloperClasses() {
  CLASS(AnswerBubble);
  CLASS(QuestionBubble);
  CLASS(RecordTextBubbleVideoLong);
  CLASS(RecordTextBubbleVideos);
  CLASS(RecordVideos);
  CLASS(TextBubble);

  CLASS(DebugConsole);
  CLASS(DebugConsoleOptions);
  CLASS(OnExitDevVideoOptions);
  CLASS(OnShowDevVideoOptions);
  CLASS(OpenDebugConsole);
}
