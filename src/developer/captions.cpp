/*
 * Shows captions with a voice and runs the overlays and music around them. A bubble calls Prepare
 * to set its text, frame and clip, then tweens in and waits in Speak for the length of the clip;
 * nothing here listens for the end of a sound. Awaited tweens set the pace, while those with
 * Forget run alongside. StartBgAudio and EndBgAudio share the fade and the volume to return to.
 */
#include "developer/captions.h"

#include <cmath>

#include "engine/scene/scene_object.h"
#include "utilities/media/audio.h"
#include "utilities/system/files.h"

namespace {

// What is missing is passed over, so a caption whose scene has ended simply runs out.
Task<> TweenIn(Ref<TweenableBase> tweener) {
  if (tweener) co_await tweener->TweenInAsync();
}
Task<> TweenOut(Ref<TweenableBase> tweener) {
  if (tweener) co_await tweener->TweenOutAsync();
}

// Whole milliseconds, with the rest cut off: 2.3456 seconds give 2345.
Seconds LengthOf(const SoundClip& clip) { return Milliseconds(std::trunc(clip.Length() * 1000)); }

}  // namespace

void RecordVideos::StartBgAudio() {
  EndFade();
  bgMusic->Play();
}

void RecordVideos::EndBgAudio() {
  if (fade_ && !fade_->IsDone()) return;
  // Saved only while no fade is on record. After a finished fade the music is already silent, and
  // a second call would otherwise save that as the volume to restore.
  if (!fade_) volumeBeforeFade_ = bgMusic->volume;
  fade_ = StartRoutine(AudioUtilities::FadeOutAudio(bgMusic, 1, true));
}

// A fade leaves the music silent, and the next recording needs it as loud as the first.
void RecordVideos::EndFade() {
  if (!fade_) return;
  // The routine has to stop before the volume is set back, or it could go on lowering it.
  StopRoutine(std::exchange(fade_, nullptr));
  bgMusic->volume = volumeBeforeFade_;
}

void RecordVideos::ResetOverlay() {
  bottomOverlayTweener->HardSetTweenOut();
  creditOverlayTweener->HardSetTweenOut();
  bottomOverlay->SetActive(false);
  creditOverlay->SetActive(false);
}

Task<> RecordVideos::SetBottomOverlay(bool state) {
  if (state) {
    bottomOverlay->SetActive(true);
    co_await TweenIn(bottomOverlayTweener);
  } else if (!bottomOverlayTweener->IsTweenedOut()) {
    // The object stays active after this; ResetOverlay is what deactivates it.
    co_await TweenOut(bottomOverlayTweener);
  }
}

Task<> RecordVideos::SetCreditOverlay() {
  creditOverlay->SetActive(true);
  creditAudio->Play();
  co_await TweenIn(creditOverlayTweener);
  // The wait begins after the tween, so the overlay stands for the tween and the length of the
  // clip together.
  if (creditAudio && creditAudio->clip) co_await LengthOf(*creditAudio->clip);
}

std::string RecordVideos::RecordingFolderPath(const std::string& name) {
  return IOUtilities::GetDesktopPath() + "/Recordings/" + name;
}

void CaptionBubble::Prepare(const std::string& text, Ref<SoundClip> clip) {
  // The text comes before SetSize, which fits the frame to it. Without a clip the player keeps its
  // old one, which Speak then leaves unplayed.
  label->SetText(text);
  setRectSize->SetSize();
  if (clip) audioSource->clip = clip;
}

Task<> CaptionBubble::Speak(Ref<SoundClip> clip) {
  if (!clip || !audioSource) co_return;
  audioSource->Play();
  co_await LengthOf(*clip);
}

Task<> TextBubble::SetTexbubble(TextBubbleData data, bool autoTweenOut) {
  Prepare(data.text, data.audio);
  Swoosh();
  co_await TweenIn(tweener);
  // Not awaited, so the voice starts while the icon is still coming in.
  TweenIn(infoIconTweener).Forget();
  if (data.audio) {
    co_await Speak(data.audio);
  } else {
    co_await Milliseconds(defaultDelayIfNoAudio);
  }
  if (!autoTweenOut) co_return;
  co_await ClearInfoIcon();
  co_await TweenOut(tweener);
}

Task<> TextBubble::ClearInfoIcon() { return TweenOut(infoIconTweener); }

Task<> TextBubble::ClearTweener() {
  Swoosh();
  return TweenOut(tweener);
}

Task<> TextBubble::Clear() {
  co_await ClearInfoIcon();
  co_await ClearTweener();
}

void TextBubble::Swoosh() const {
  if (recordVideos) recordVideos->questionSwoosh->Play();
}

Task<> QuestionBubble::SetTexbubble(std::string question, Ref<SoundClip> clip) {
  Prepare(question, clip);
  co_await TweenIn(tweener);
  co_await Speak(clip);
  co_await TweenOut(tweener);
}

Task<> AnswerBubble::SetTexbubble(QuizAnswer data, Ref<SoundClip> clip) {
  if (!clip) throw Error("an answer bubble needs a sound clip");
  Prepare(AsShown(data.answer), clip);
  co_await TweenIn(answerTweener);
  TweenIn(answerABCDTweener).Forget();
  co_await Speak(clip);
  // Both leave together, but the task ends with the answer's own tween.
  TweenOut(answerABCDTweener).Forget();
  co_await TweenOut(answerTweener);
}
