/*
 * Checks two small helpers: a listener that logs an audio session state when its event fires, and
 * a function that turns a tween type into a move.
 */
#include "engine/system/application.h"
#include "kit/lifecycle/audio_session.h"
#include "kit/tweens/tweenable_utilities.h"
#include "tests/support/kit_test.h"

TEST_F(KitTest, AudioSessionListenersHearTheirEvent) {
  auto& event = Add<PlainEvent>();
  auto& listener = Add<SetIOSAudioSessionState>();
  listener.audioSessionState = AudioSessionState::Record;
  listener.triggerEvent = &event;
  Enable(listener);
  LogRecorder log;
  event.NotifyNow();
  // The line is logged in debug builds alone, so the expected value depends on the build.
  EXPECT_EQ(log.Has("set to audio session (ios only): Record"), IsDebugBuild());
}

TEST_F(KitTest, ATweenTypeNamesAMove) {
  auto& tweenable = Add<TweenableBase>();
  // No tweenable at all is accepted. Further down, the type `none` leaves the state as the snap
  // before it set it.
  TweenableUtilities::TweenTweenableWithTweenType(nullptr, TweenType::tweenIn);
  TweenableUtilities::TweenTweenableWithTweenType(&tweenable, TweenType::hardTweenIn);
  TweenableUtilities::TweenTweenableWithTweenType(&tweenable, TweenType::none);
  EXPECT_TRUE(tweenable.IsTweenedIn());
  TweenableUtilities::TweenTweenableWithTweenType(&tweenable, TweenType::hardTweenOut);
  EXPECT_TRUE(tweenable.IsTweenedOut());
}
