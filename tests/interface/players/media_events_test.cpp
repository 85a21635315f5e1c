/*
 * Checks the small components that connect sound and video players with icons, sliders, buttons
 * and pointer areas. Each test wires its components to one player by hand, triggers them and then
 * reads the player's state or counts the events. The watching components notice a change while
 * frames run, so those tests step before they count; volume, icons and the slider react at once.
 */
#include "interface/players/media_events.h"

#include "tests/support/kit_test.h"
#include "tests/support/places.h"

using MediaEvents = KitTest;

TEST_F(MediaEvents, OneIconTellsWhatIsHeard) {
  SceneObject& hidden = SceneObject::Create("Hidden");
  hidden.SetActive(false);
  auto& controller = Add<AudioSourceController>(&hidden);
  controller.audioSource = &Add<SoundPlayer>();
  const auto icon = [&](const char* name) {
    return &SceneObject::Create(name, &*controller.object);
  };
  controller.muteIcon = icon("mute");
  controller.noVolumeIcon = icon("none");
  controller.lowVolumeIcon = icon("low");
  controller.highVolumeIcon = icon("high");
  const auto shown = [&] {
    std::string names;
    for (const auto& child : controller.object->Children()) {
      // The parent is hidden, so the icon's own switch is read here. Two icons switched on would
      // give a joined name and fail.
      if (child->IsActiveSelf()) names += child->name;
    }
    return names;
  };
  // The values lie at the borders: below 0.01 there is no volume, from 0.01 it is low, and from
  // 0.65 it is high.
  for (const auto& [volume, name] :
       {std::pair{0.009f, "none"}, {0.01f, "low"}, {0.64f, "low"}, {0.65f, "high"}}) {
    controller.SetVolume(volume);
    EXPECT_EQ(shown(), name);
  }
  controller.MuteUnmuteToggle();
  // The mute icon replaces the one for high volume, although the volume is still 0.65.
  EXPECT_EQ(shown(), "mute");
}

TEST_F(MediaEvents, SilenceAndSoundAreToldOnceEach) {
  auto& sound = Add<SoundPlayer>();
  auto& muted = Add<AudioSourceMutedEvent>();
  auto& unmuted = Add<AudioSrouceUnMutedEvent>();
  auto& mute = Add<MuteAudioSource>();
  muted.audioSource = unmuted.audioSource = mute.audioSource = &sound;
  mute.toggle = true;
  const Counter silences(muted.Notify()), sounds(unmuted.Notify());
  const auto told = [&] {
    // Three frames for each reading: an event that was told again every frame would raise the
    // count by more than one.
    Step(3);
    return std::pair{silences.count, sounds.count};
  };
  // Sound has already been told twice by now, so the later readings matter by their difference:
  // each change adds one on one side.
  EXPECT_EQ(told(), std::pair(0, 2));
  mute.OnEventTriggered();
  EXPECT_EQ(told(), std::pair(1, 2));
  mute.OnEventTriggered();
  EXPECT_EQ(told(), std::pair(1, 3));
  // A volume of zero counts as silence just as muting does, and any way back to sound is told as
  // well.
  sound.volume = 0;
  EXPECT_EQ(told(), std::pair(2, 3));
  sound.volume = 0.5f;
  EXPECT_EQ(told(), std::pair(2, 4));
}

TEST_F(MediaEvents, ASliderSetsTheVolumeFromTheStart) {
  auto& sound = Add<SoundPlayer>();
  SceneObject& object = SceneObject::CreateRect("Volume");
  // Hidden while it is wired, so that the setter finds both player and slider when it is
  // activated.
  object.SetActive(false);
  auto& setter = object.Add<SetVolumeAudioSource>();
  setter.audioSource = &sound;
  setter.volumeSlider = &Add<Slider>();
  object.SetActive(true);
  // The player has the slider's value right after activation, before anyone has moved the slider.
  EXPECT_EQ(sound.volume, 0);
  setter.volumeSlider->SetValue(0.5f);
  EXPECT_EQ(sound.volume, 0.5f);
}

TEST_F(MediaEvents, SomethingIsInWhileThePointerIsOverAnArea) {
  auto& area = Add<OnPointerOverArea>();
  area.tweenable = &Add<TweenableBase>();
  area.tweenable->HardSetTweenOut();
  area.OnPointerEnter({});
  Step(15);
  EXPECT_TRUE(area.tweenable->IsTweenedIn());
  area.OnPointerExit({});
  Step(15);
  EXPECT_TRUE(area.tweenable->IsTweenedOut());
}

TEST_F(MediaEvents, APlayerIsWorkedAndWatchedWithoutAController) {
  auto& player = Add<VideoPlayer>();
  player.url = ProjectFolder() + "/tests/engine/data/steps.mp4";
  player.SetTargetTexture(std::make_shared<RenderTexture>(8, 8));
  auto& started = Add<VideoPlayerStartEvent>();
  auto& paused = Add<VideoPlayerPauseEvent>();
  auto& play = Add<PlayVideoPlayer>();
  auto& stop = Add<StopVideoPlayer>();
  started.videoPlayer = paused.videoPlayer = play.videoPlayer = stop.videoPlayer = &player;
  play.toggle = true;
  Enable(started);
  const Counter starts(started.Notify()), pauses(paused.Notify());
  // With toggle on, the four triggers play, pause, play and pause, hence two of each event.
  for (int i = 0; i < 4; ++i) {
    play.OnEventTriggered();
    Step(3);
  }
  EXPECT_EQ(starts.count, 2);
  EXPECT_EQ(pauses.count, 2);
  stop.OnEventTriggered();
  // Stopping does both: the player is no longer prepared, and it lets go of its texture.
  EXPECT_FALSE(player.IsPrepared() || player.TargetTexture());
}
