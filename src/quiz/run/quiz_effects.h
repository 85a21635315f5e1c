#pragma once
#include "engine/media/sound.h"
#include "engine/scene/scene_object.h"

enum class QuizEffectsTypes {
  correct,
  incorrect,
  answerShown,
  questionTransition,
  startQuiz,
  answerHidden,
  EndQuiz,
  ExitQuiz,
  passedQuiz,
  FailedQuiz
};

// The sounds, the music and the vibration of a quiz. Nothing is heard unless one runs.
class QuizEffectsManager : public Asset {
 public:
  FIELDS(Asset, enableVibrations, enableSounds, backgroundMusic, correct, incorrect, answerShown,
         questionTransition, startQuiz, answerHidden, endQuiz, exitQuiz, passedQuiz, failedQuiz)
  bool enableVibrations = true, enableSounds = true;
  // The addresses of the clips. Each is read when it is first heard: that spares the start.
  std::string backgroundMusic, correct, incorrect, answerShown, questionTransition, startQuiz,
      answerHidden, endQuiz, exitQuiz, passedQuiz, failedQuiz;

  Ref<SoundPlayer> backgroundMusicAudioSource;
  std::vector<Ref<SceneObject>> createdAudiosources;

  void SetEffect(QuizEffectsTypes type);
  void SetDuringQuizEffects(bool state);  // the music
  // Each sound has an object of its own, which goes with it. Fades are in seconds.
  SoundPlayer* PlaySound(SoundClip* clip, float volume, float fadeIn, bool loop);
  void ManuallyStopAudioSource(SoundPlayer* player, float fadeOut) const;
  void TriggerVibration() const;
  void Deinitialize();

 private:
  bool IsHeard() const;
  SoundClip* ClipAt(const std::string& address) const;
};
