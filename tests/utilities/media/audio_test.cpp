/*
 * Builds tiny sounds in memory to check how sample bytes become numbers, and fades a player's
 * volume by stepping the world by hand. Sound data that can't be read gives a null clip, whereas
 * WAV itself throws.
 */
#include "utilities/media/audio.h"

#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/scene/world.h"

namespace {

// The header of a mono sound with 8000 samples a second.
std::string Header() {
  std::string header(44, '\0');
  // The rate is stored low byte first: 0x1F40 is 8000.
  header[24] = 0x40;
  header[25] = 0x1F;
  return header;
}

}  // namespace

TEST(Wav, ReadsSamplesAfterTheHeader) {
  // The explicit length keeps the zero bytes. Samples are 16 bits, low byte first: 0x4000 is
  // 16384, and 16384 / 32768 gives 0.5. The ninth byte is half a sample and is dropped.
  const WAV wav(Header() + std::string("\x00\x00\x00\x40\x00\x80\xFF\x7F\x01", 9));
  EXPECT_EQ(wav.Frequency, 8000);
  ASSERT_EQ(wav.SampleCount, 4);
  EXPECT_EQ(wav.LeftChannel[1], 0.5f);
  EXPECT_EQ(wav.LeftChannel[2], -1);
  EXPECT_NEAR(wav.LeftChannel[3], 0.999969f, 1e-6f);
  EXPECT_EQ(WAV(Header() + "x").SampleCount, 0);
  EXPECT_THROW(WAV("RIFF"), InvalidData);
}

TEST(AudioUtilities, FadesReachTheirTargetExactly) {
  auto& object = SceneObject::Create("player");
  auto& player = object.Add<SoundPlayer>();
  player.volume = 0.5f;
  const auto clip = AudioUtilities::ConvertToAudioClip(Header() + std::string(16'000, '\x10'));
  player.clip = clip.get();

  player.StartRoutine(AudioUtilities::FadeInAudio(&player, 1, 0.8f));
  EXPECT_TRUE(player.IsPlaying());
  // The fade starts from silence, not from the earlier 0.5. Half of its one second gives 0.4, and
  // at 1.1 seconds the volume stops at the target.
  EXPECT_EQ(player.volume, 0);
  world.Step(0.5);
  EXPECT_NEAR(player.volume, 0.4f, 0.01f);
  world.Step(0.6);
  EXPECT_EQ(player.volume, 0.8f);

  // A fade of zero seconds finishes inside StartRoutine, without a step of the world.
  player.StartRoutine(AudioUtilities::FadeOutAudio(&player, 0, true));
  EXPECT_EQ(player.volume, 0);
  EXPECT_FALSE(player.IsPlaying());
  world.Clear();
}

TEST(AudioUtilities, NoSoundGivesNoClip) {
  LogRecorder log;
  EXPECT_EQ(AudioUtilities::ConvertMP3ToAudioClip("no sound").Value(), nullptr);
  EXPECT_TRUE(log.Has("Error loading MP3: "));
  EXPECT_EQ(AudioUtilities::ConvertToAudioClip(""), nullptr);
}
