#pragma once
#include <string>
#include <vector>

#include "engine/media/sound.h"
#include "engine/ui/label.h"
#include "interface/layout/layout_elements.h"
#include "kit/tweens/tweenable.h"
#include "quiz/questions/quiz_metadata.h"

// Captions and overlays that are played over the app while its screen is recorded.

// The overlays and the sounds of a recording.
class RecordVideos : public Component {
 public:
  FIELDS(Component, bottomOverlay, bottomOverlayTweener, creditOverlay, creditOverlayTweener,
         bgMusic, creditAudio, camSwoosh, questionSwoosh)
  OPERATIONS(Component, StartBgAudio, EndBgAudio, ResetOverlay, SetBottomOverlay, SetCreditOverlay)
  Ref<SceneObject> bottomOverlay;
  Ref<TweenableBase> bottomOverlayTweener;
  Ref<SceneObject> creditOverlay;
  Ref<TweenableBase> creditOverlayTweener;
  Ref<SoundPlayer> bgMusic, creditAudio, camSwoosh;
  Ref<SoundPlayer> questionSwoosh;  // when a caption comes or goes

  void StartBgAudio();
  void EndBgAudio();  // fades it out
  void ResetOverlay();
  Task<> SetBottomOverlay(bool state);
  Task<> SetCreditOverlay();  // ends when its sound has had its time
  static std::string RecordingFolderPath(const std::string& name);

 private:
  void EndFade();

  RoutineRun fade_;
  float volumeBeforeFade_ = 1;
};

struct TextBubbleData {
  std::string text;
  Ref<SoundClip> audio;
  Vec2 scrollPosition{0};
  RECORD_FIELDS(text, audio, scrollPosition)
};

// A text in a frame that fits it, and a voice that reads it.
class CaptionBubble : public Component {
 public:
  FIELDS(Component, label, setRectSize, audioSource)
  Ref<AnyLabel> label;
  Ref<RectSizeSetter> setRectSize;
  Ref<SoundPlayer> audioSource;

 protected:
  void Prepare(const std::string& text, Ref<SoundClip> clip);
  Task<> Speak(Ref<SoundClip> clip);  // lasts as long as the clip
};

class TextBubble : public CaptionBubble {
 public:
  FIELDS(CaptionBubble, tweener, infoIconTweener, recordVideos, defaultDelayIfNoAudio)
  OPERATIONS(CaptionBubble, ClearInfoIcon, ClearTweener, Clear)
  Ref<TweenableBase> tweener, infoIconTweener;  // either may be missing
  Ref<RecordVideos> recordVideos;
  int defaultDelayIfNoAudio = 5000;  // milliseconds

  Task<> SetTexbubble(TextBubbleData data, bool autoTweenOut);
  Task<> ClearInfoIcon();
  Task<> ClearTweener();
  Task<> Clear();

 private:
  void Swoosh() const;
};

class QuestionBubble : public CaptionBubble {
 public:
  FIELDS(CaptionBubble, tweener)
  Ref<TweenableBase> tweener;

  Task<> SetTexbubble(std::string question, Ref<SoundClip> clip);  // without one it leaves at once
};

class AnswerBubble : public CaptionBubble {
 public:
  FIELDS(CaptionBubble, answerTweener, answerABCDTweener)
  Ref<TweenableBase> answerTweener;
  Ref<TweenableBase> answerABCDTweener;  // of its letter

  Task<> SetTexbubble(QuizAnswer data, Ref<SoundClip> clip);  // fails without a clip
};
