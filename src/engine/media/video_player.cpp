/*
 * Drives a video from its bytes to a texture, with one clock, time_, that the frames advance and
 * the sound corrects. Prepare fetches and opens the file off the frame loop; from then on OnFrame
 * moves the clock, shows the picture due and looks for the end. Showing a picture can fail, which
 * stops the player and drops video_, so callers look at the state again afterwards.
 */
#include <algorithm>
#include <cmath>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/on_thread.h"
#include "engine/core/redraw.h"
#include "engine/media/video.h"
#include "engine/media/video_decoder.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/http.h"

namespace {

// The sound is taken in pieces of some 20 ms, so its position is never exact.
constexpr double largestDrift = 0.08;

Task<std::string> Fetch(std::string address, CancellationToken token) {
  auto request = HttpRequest::GetLargeFile(address);
  request.Send().Forget();
  // Asked once a frame, so a cancelled fetch ends at the next frame.
  while (!request.IsDone()) {
    co_await NextFrame{};
    token.ThrowIfCancelled();
  }
  if (request.Outcome() != HttpOutcome::Success) throw Error(request.ErrorText());
  co_return request.TakeBody();
}

}  // namespace

void VideoPlayer::OnEnable() {
  if (playWhenEnabled) Play();
}

void VideoPlayer::Prepare() {
  if (state_ != State::Stopped || !IsActiveAndEnabled()) return;
  state_ = State::Preparing;
  // Stop cancels the source, so each preparation needs a fresh one.
  preparation_ = {};
  PrepareNow(preparation_.GetToken()).Forget();
}

Task<> VideoPlayer::PrepareNow(CancellationToken token) {
  try {
    co_await NextFrame{};  // whoever asked hears of it later, however quickly it goes
    token.ThrowIfCancelled();
    auto open = [bytes = co_await GetBytes(token)]() mutable {
      return std::make_shared<VideoDecoder>(std::move(bytes));
    };
    video_ = co_await OnThread(std::move(open), token);
  } catch (const std::exception& error) {
    // After a cancellation Stop has already reset the state, and a newer preparation may be
    // running that Fail would end.
    if (!token.IsCancelled()) Fail(error.what());
    co_return;
  }
  state_ = State::Ready;
  if (sound) sound->clip = video_->Sound();
  prepareCompleted();
  // Listeners have run by now: if one called Pause or Stop, the wish to play is gone.
  if (std::exchange(playsWhenPrepared_, false)) Play();
}

Task<std::string> VideoPlayer::GetBytes(CancellationToken token) const {
  if (source == VideoSource::Clip) co_return clip->bytes;
  if (IsWebAddress(url)) co_return co_await Fetch(url, token);
  co_return co_await OnThread([path = url] { return Files::ReadBytes(path); }, token);
}

void VideoPlayer::Play() {
  if (!video_) {
    Prepare();
    // False if Prepare refused because the component is off, so that no wish to play is left
    // behind.
    playsWhenPrepared_ = IsPreparing();
    return;
  }
  if (IsPlaying()) return;
  state_ = State::Playing;
  // A video that stands at its end starts again from 0.
  SetTime(time_ < Length() ? time_ : 0);
  // SetTime may have failed and stopped it.
  if (IsPlaying()) started();
}

void VideoPlayer::Pause() {
  playsWhenPrepared_ = false;
  if (!video_) return;
  state_ = State::Paused;
  if (sound) sound->Pause();
}

void VideoPlayer::Stop() {
  preparation_.Cancel();
  if (sound && video_) sound->Stop();
  state_ = State::Stopped;
  playsWhenPrepared_ = false;
  video_ = nullptr;
  // A newly opened decoder stands at its beginning, so the clock must too: SetTime seeks only when
  // the time changes.
  time_ = 0;
}

void VideoPlayer::SetTime(double seconds) {
  if (!video_) return;
  const double time = std::clamp(seconds, 0.0, Length());
  if (std::exchange(time_, time) != time) video_->Seek(time);
  if (sound) sound->SetPosition(time);
  if (sound && IsPlaying()) sound->Resume();
  ShowPicture();
}

double VideoPlayer::Length() const { return video_ ? video_->Length() : 0; }
int VideoPlayer::Width() const { return video_ ? video_->Width() : 0; }
int VideoPlayer::Height() const { return video_ ? video_->Height() : 0; }

void VideoPlayer::SetTargetTexture(std::shared_ptr<RenderTexture> texture) {
  target_ = std::move(texture);
  // Makes ShowPicture draw the present picture even if no new one is due, as while paused.
  targetIsBehind_ = true;
  if (video_) ShowPicture();
}

void VideoPlayer::DestroyTargetTexture() {
  if (!target_) return;
  target_->Release();
  target_->Pixels() = std::vector<uint8_t>();
  std::exchange(target_, nullptr)->MarkDead();
  RequestDraw();
}

void VideoPlayer::OnFrame() {
  if (!IsPlaying() || application.isPaused) return;
  MoveClock();
  ShowPicture();
  if (IsPlaying() && time_ >= Length()) ReachEnd();
}

// The loudspeakers have a clock of their own. Where the two part, the picture gives way: a jump of
// the sound would be heard.
void VideoPlayer::MoveClock() {
  time_ += now.realDelta;
  if (sound && sound->IsPlaying()) {
    const double heard = sound->Position();
    // With a frame of 0.016 s and the sound at 2.00, a clock from 1.92 to 2.096 is left alone, and
    // one at 1.90 jumps to 2.00. After a jump back the picture stands until the clock passes the
    // next one.
    if (time_ < heard - largestDrift || time_ > heard + now.realDelta + largestDrift) time_ = heard;
  }
  time_ = std::min(time_, Length());
}

void VideoPlayer::ShowPicture() {
  try {
    // A change is remembered while there is no target.
    targetIsBehind_ |= video_->MoveOnTo(time_);
    if (target_ && std::exchange(targetIsBehind_, false)) video_->Draw(*target_);
  } catch (const InvalidData& error) {
    Fail(error.what());
  }
}

void VideoPlayer::ReachEnd() {
  isLooping ? SetTime(0) : Pause();
  // Comes last, so a listener can call Play to start anew.
  loopPointReached();
}

void VideoPlayer::Fail(const std::string& reason) {
  const std::string name = source == VideoSource::Clip ? "of the app" : url;
  const std::string message = "the video " + name + " can't be played: " + reason;
  Stop();
  Log::Warning(message);
  errorReceived(message);
}
