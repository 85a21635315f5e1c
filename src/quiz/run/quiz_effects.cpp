/*
 * Plays the sounds of a quiz, each on a scene object made for it. SetEffect and
 * SetDuringQuizEffects find their clip through ClipAt and hand it to PlaySound, which creates the
 * object, starts the player and records the object in createdAudiosources. A sound that does not
 * loop is set to vanish after its length, while the music lasts until it is faded out.
 * Deinitialize destroys whatever is left.
 */
#include "quiz/run/quiz_effects.h"

#include "engine/core/log.h"
#include "engine/system/application.h"
#include "kit/core/app_state.h"
#include "utilities/data/lists.h"
#include "utilities/media/audio.h"

namespace {

constexpr float musicVolume = 0.33f, musicFade = 2, passedFade = 1.5f;

}  // namespace

bool QuizEffectsManager::IsHeard() const { return enableSounds && appState.quizIsRunning; }

SoundClip* QuizEffectsManager::ClipAt(const std::string& address) const {
  return IsHeard() && !address.empty() ? Assets::Find<SoundClip>(address) : nullptr;
}

void QuizEffectsManager::SetEffect(QuizEffectsTypes type) {
  // The order has to be that of QuizEffectsTypes, whose number is the index here: startQuiz is 4
  // and picks the fifth entry.
  const std::string clips[] = {correct,    incorrect,    answerShown, questionTransition,
                               startQuiz,  answerHidden, endQuiz,     exitQuiz,
                               passedQuiz, failedQuiz};
  const auto index = static_cast<size_t>(type);
  if (index >= std::size(clips)) return Log::Warning("Invalid quiz effect type.");
  PlaySound(ClipAt(clips[index]), 1, type == QuizEffectsTypes::passedQuiz ? passedFade : 0, false);
  // Does not depend on IsHeard, so a wrong answer can vibrate with the sounds switched off.
  if (type == QuizEffectsTypes::incorrect) TriggerVibration();
}

void QuizEffectsManager::SetDuringQuizEffects(bool state) {
  if (state) {
    backgroundMusicAudioSource = PlaySound(ClipAt(backgroundMusic), musicVolume, musicFade, true);
  } else if (backgroundMusicAudioSource && backgroundMusicAudioSource->IsPlaying()) {
    ManuallyStopAudioSource(backgroundMusicAudioSource.Get(), musicFade);
  }
}

SoundPlayer* QuizEffectsManager::PlaySound(SoundClip* clip, float volume, float fadeIn, bool loop) {
  // Comes before the test of the clip, because ClipAt also gives null when nothing is to be heard,
  // and that is no error.
  if (!IsHeard()) return nullptr;
  if (!clip) {
    Log::Error("audio clip is null, cannot play");
    return nullptr;
  }
  SceneObject& sound = SceneObject::Create(clip->name);
  // Forgets sounds that are gone, so the list does not grow with each effect played.
  ListExtensions::RemoveEmptyIndexes(createdAudiosources);
  createdAudiosources.emplace_back(&sound);
  auto& player = sound.Add<SoundPlayer>();
  player.clip = clip;
  player.volume = volume;
  player.loop = loop;
  if (fadeIn > 0) {
    player.StartRoutine(AudioUtilities::FadeInAudio(&player, fadeIn, volume));
  } else {
    player.Play();
  }
  if (!loop) sound.DestroyAfter(static_cast<float>(clip->Length()));
  return &player;
}

void QuizEffectsManager::ManuallyStopAudioSource(SoundPlayer* player, float fadeOut) const {
  if (!player) return Log::Error("cannot delete, null source");
  if (fadeOut <= 0) return player->object->DestroyNow();
  player->StopAllRoutines();  // it may still be fading in
  player->StartRoutine(AudioUtilities::FadeOutAudio(player, fadeOut, true));
  player->object->DestroyAfter(fadeOut);
}

void QuizEffectsManager::TriggerVibration() const {
  if (enableVibrations) application.vibrate();
}

void QuizEffectsManager::Deinitialize() {
  for (const auto& sound : std::exchange(createdAudiosources, {})) {
    if (sound) sound->DestroyNow();
  }
}
