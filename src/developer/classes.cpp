#include "developer/classes.h"

#include "developer/recording_settings.h"
#include "engine/scene/classes.h"

void AddDeveloperClasses() {
  CLASS(AnswerBubble);
  CLASS(QuestionBubble);
  CLASS(RecordTextBubbleVideoLong);
  CLASS(RecordTextBubbleVideos);
  CLASS(RecordVideos);
  CLASS(TextBubble);
}
