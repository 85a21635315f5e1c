/*
 * Checks pictures, the gallery and sound against data mostly made in memory: textures painted in
 * two colours, sounds written byte by byte and two small recordings. Pictures are encoded, changed
 * or damaged, and decoded again into a texture. Sound needs no loudspeakers, because the tests
 * pull samples from the mixer themselves with Mix() or let time pass with Step(); the last test
 * leaves that to the audio device. Players live in the shared world and the output is global, so
 * the sound fixture clears both after each test.
 */
#include <chrono>
#include <cmath>
#include <gtest/gtest.h>
#include <thread>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/media/gallery.h"
#include "engine/media/pictures.h"
#include "engine/media/sound.h"
#include "engine/render/texture.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "tests/support/places.h"
#include "tests/support/scratch_folder.h"

namespace {

constexpr Color red{1, 0, 0, 1};
constexpr Color blue{0, 0, 1, 1};

// Blue, with red in the lower left quarter.
struct Quarter : Texture {
  Quarter(int width, int height, int channels = 4) : Texture(width, height, channels) {
    for (int y = 0; y < height; ++y) {
      for (int x = 0; x < width; ++x) SetPixel(x, y, x < width / 2 && y < height / 2 ? red : blue);
    }
  }
};

// Adds up the differences of the three colours and leaves out alpha. The tolerance is for what
// JPEG loses.
bool IsNear(const Color& a, const Color& b) {
  return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 0.1f;
}

// A photo's note of how its camera was held, put behind the first two bytes of a JPEG.
std::string HeldAs(const std::string& jpeg, char orientation) {
  // The length is given because the bytes contain zeros, at which a plain literal would end. The
  // literal is broken before "Exif" because its E would be read as one more digit of the
  // hexadecimal escape.
  const std::string note(
      "\xFF\xE1\0\x22"
      "Exif\0\0"
      "II*\0\x08\0\0\0"
      "\x01\0"
      "\x12\x01\x03\0\x01\0\0\0",
      28);
  return jpeg.substr(0, 2) + note + orientation + std::string(7, '\0') + jpeg.substr(2);
}

// Builds a file of 16-bit samples behind a header of 44 bytes. Samples of several channels are
// expected in turn, left then right. The samples are copied as they lie in memory.
std::string Wav(const std::vector<int16_t>& samples, int channels, uint32_t rate) {
  // Writes the lowest byte first, as the format wants it.
  const auto number = [](uint32_t value, int bytes) {
    std::string text;
    for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> (8 * i));
    return text;
  };
  const auto size = static_cast<uint32_t>(samples.size() * 2);
  return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
         number(channels, 2) + number(rate, 4) + number(rate * channels * 2, 4) +
         number(channels * 2, 2) + number(16, 2) + "data" + number(size, 4) +
         std::string(reinterpret_cast<const char*>(samples.data()), size);
}

// The largest swing to either side; 0 for no samples.
float Loudness(const std::vector<float>& samples) {
  float most = 0;
  for (const float sample : samples) most = std::max(most, std::abs(sample));
  return most;
}

class SoundTest : public testing::Test {
 protected:
  void SetUp() override {
    player.clip = &clip;
    player.volume = 0.5f;
  }
  void TearDown() override {
    // The players go before the output closes and before the clip they point to, which is a member
    // of the fixture.
    world.Clear();
    SoundOutput::Close();
  }
  // Each sample is 1, so what is mixed equals the player's volume, and any gap or jump shows at
  // once.
  SoundClip clip{"tone", std::vector<float>(24000, 1.0f), 1, 24000};  // one second
  SoundPlayer& player = SceneObject::Create("Player").Add<SoundPlayer>();
};

}  // namespace

TEST(Pictures, KeepTheirPixelsAndTheirSideUp) {
  for (const int channels : {3, 4}) {
    const Quarter original(32, 16, channels);
    Texture texture(1, 1);
    Pictures::Decode(Pictures::ToPng(original), texture);
    EXPECT_EQ(texture.Width(), 32);
    // The red quarter ends between x = 15 and 16, and PNG must keep that edge exactly. For JPEG
    // the samples are taken well away from it. Red at y = 2 and blue at 13 show that the picture
    // was not turned upside down.
    EXPECT_EQ(texture.GetPixel(15, 7), red);
    EXPECT_EQ(texture.GetPixel(16, 7), blue);
    Pictures::Decode(Pictures::ToJpeg(original, 95), texture);
    EXPECT_EQ(texture.Height(), 16);
    EXPECT_TRUE(IsNear(texture.GetPixel(2, 2), red));
    EXPECT_TRUE(IsNear(texture.GetPixel(2, 13), blue));
  }
}

TEST(Pictures, WhatIsTransparentStandsOnWhiteInAJpeg) {
  Texture logo(16, 16), texture(1, 1);
  for (int y = 0; y < 16; ++y) {
    for (int x = 0; x < 16; ++x) logo.SetPixel(x, y, Color(1, 0, 0, y < 8 ? 0 : 0.5f));
  }
  Pictures::Decode(Pictures::ToJpeg(logo, 95), texture);
  EXPECT_TRUE(IsNear(texture.GetPixel(3, 3), Color(1, 1, 1, 1)));
  // Half of red over white: red stays 1, green and blue become 0.5.
  EXPECT_TRUE(IsNear(texture.GetPixel(3, 13), Color(1, 0.5f, 0.5f, 1)));
}

TEST(Pictures, PhotosAreTurnedAsTheirCameraWasHeld) {
  const auto jpeg = Pictures::ToJpeg(Quarter(32, 16), 95);
  // Where the red quarter comes to lie: right, up.
  const std::pair<bool, bool> places[] = {{false, false}, {true, false}, {true, true},
                                          {false, true},  {true, true},  {false, true},
                                          {false, false}, {true, false}};
  for (char orientation = 1; orientation <= 8; ++orientation) {
    Texture texture(1, 1);
    Pictures::Decode(HeldAs(jpeg, orientation), texture);
    // From 5 on the picture is turned by a quarter, so its 32 by 16 become 16 by 32.
    EXPECT_EQ(texture.Width(), orientation < 5 ? 32 : 16);
    // The orientations count from 1, the table from 0. The colour is looked up near the outer
    // corner of the expected quarter, where no blue is close.
    const auto [right, up] = places[orientation - 1];
    EXPECT_TRUE(IsNear(
        texture.GetPixel(right ? texture.Width() - 3 : 2, up ? texture.Height() - 3 : 2), red))
        << int{orientation};
  }
}

TEST(Pictures, DamagedOnesLeaveTheTextureAsItWas) {
  const auto png = Pictures::ToPng(Quarter(64, 64));
  const auto jpeg = Pictures::ToJpeg(Quarter(64, 64), 90);
  auto huge = png;
  // These eight bytes of a PNG are its width and height, so the file claims a size that its data
  // can't fill.
  huge.replace(16, 8, "\x7F\xFF\xFF\xFF\x7F\xFF\xFF\xFF");
  for (const auto& bytes : {std::string(), std::string("GIF89a"), png.substr(0, png.size() / 2),
                            jpeg.substr(0, jpeg.size() / 2), jpeg.substr(0, 20), huge}) {
    Texture texture(3, 2);
    EXPECT_THROW(Pictures::Decode(bytes, texture), InvalidData);
    // The old size shows that the texture was not touched before the bytes had proved readable.
    EXPECT_EQ(texture.Width(), 3);
  }
}

// Each scan is a handful of bytes that cost as much as the whole picture.
TEST(Pictures, OfCountlessScansAreRefused) {
  Texture grey(8, 8);
  for (int i = 0; i < 64; ++i) grey.SetPixel(i % 8, i / 8, Color(0.502f, 0.502f, 0.502f, 1));
  auto jpeg = Pictures::ToJpeg(grey, 95);
  jpeg[jpeg.find("\xFF\xC0") + 1] = '\xC2';  // progressive
  const auto start = jpeg.find("\xFF\xDA"), end = jpeg.rfind("\xFF\xD9");
  auto scan = jpeg.substr(start, end - start);
  scan[12] = '\0';  // with the mean of each block alone
  // Puts the same scan any number of times between the header and the end mark. Twenty must still
  // pass, so the limit may not refuse ordinary progressive pictures.
  const auto decode = [&](int scans) {
    auto bytes = jpeg.substr(0, start);
    for (int i = 0; i < scans; ++i) bytes += scan;
    Texture texture(1, 1);
    Pictures::Decode(bytes + jpeg.substr(end), texture);
    return texture.Width();
  };
  EXPECT_EQ(decode(20), 8);
  EXPECT_THROW(decode(1000), InvalidData);
}

TEST(Pictures, EqualOnesHaveEqualHashes) {
  Quarter texture(8, 8);
  const auto hash = Pictures::Hash(texture);
  EXPECT_EQ(hash.size(), 32u);
  EXPECT_EQ(hash, Pictures::Hash(Quarter(8, 8)));
  // As many pixels as 8 by 8, but with other sides.
  EXPECT_NE(hash, Pictures::Hash(Quarter(16, 4)));
  texture.SetPixel(0, 0, blue);
  EXPECT_NE(hash, Pictures::Hash(texture));
}

TEST(GalleryTest, SavesIntoAnAlbumAndReplacesNothing) {
  ScratchFolder scratch;
  folders = Folders::Below(scratch.path);
  const Quarter texture(40, 20);
  const auto album = folders.pictures + "/App/";
  // The dot in "a.b 1" does not begin a picture's extension, so .png is added; the same name again
  // gets a 2 instead of replacing the first file. Known extensions stay as they were written.
  for (const auto& [name, path] : {std::pair{"a.b 1", "a.b 1.png"},
                                   {"a.b 1", "a.b 1 2.png"},
                                   {"photo.JPG", "photo.JPG"},
                                   {"c.png", "c.png"}}) {
    const auto saved = Gallery::Save(texture, "App", name);
    EXPECT_TRUE(saved.success);
    EXPECT_EQ(saved.path, album + path);
  }
  // The longer side is brought down to 10, so 40 by 20 becomes 10 by 5.
  const auto photo = Gallery::Load(album + "photo.JPG", 10);
  ASSERT_TRUE(photo);
  EXPECT_EQ(photo->Width(), 10);
  EXPECT_EQ(photo->Height(), 5);

  LogRecorder log;
  // A name that leads out of the album is refused. This and the missing file log one error each.
  EXPECT_FALSE(Gallery::Save(texture, "App", "../../../a").success);
  EXPECT_FALSE(Gallery::Load(album + "missing.png", 10));
  EXPECT_EQ(log.Count(LogLevel::Error), 2);
  EXPECT_EQ(Gallery::PickImage("Pick").Value(), "");  // nobody can be asked without a window
  ResetSystem();
}

TEST(SoundClips, ComeFromWavAndRefuseWhatIsNoSound) {
  const auto wav = Wav({0, 16384, -32768, 32767, 0, 0}, 2, 8000);
  const auto clip = SoundClip::Decode(wav);
  EXPECT_EQ(clip->Channels(), 2);
  EXPECT_EQ(clip->Rate(), 8000);
  // Six samples in two channels are three moments of sound.
  EXPECT_DOUBLE_EQ(clip->Length(), 3.0 / 8000);
  // 16384 / 32768 = 0.5, and -32768 gives exactly -1.
  EXPECT_FLOAT_EQ(clip->Samples()[1], 0.5f);
  EXPECT_FLOAT_EQ(clip->Samples()[2], -1);
  // Besides empty, meaningless and cut-off bytes there is a rate of a thousand million, and a
  // playlist, which names another file instead of holding sound. Each is refused under both
  // formats.
  for (const auto& bytes : {std::string(), std::string(5000, 'x'), wav.substr(0, 30),
                            Wav({1, 2, 3, 4}, 1, 1'000'000'000),
                            std::string("#EXTM3U\n#EXTINF:1,\nfile:///etc/passwd\n")}) {
    EXPECT_THROW(SoundClip::Decode(bytes), InvalidData);
    EXPECT_THROW(SoundClip::Decode(bytes, SoundFormat::Mpeg), InvalidData);
  }
}

TEST(SoundClips, ComeFromMp3InTheirTrueLength) {
  const auto path = ProjectFolder() + "/tests/engine/data/tone.mp3";  // 0.2 s of 440 Hz
  const auto clip = SoundClip::Read(path);
  EXPECT_EQ(clip->name, "tone");
  EXPECT_EQ(clip->Rate(), 16000);
  EXPECT_NEAR(clip->Length(), 0.2, 0.001);
  // Counts the steps from below zero to zero or above, one for each wave: 440 a second for 0.2
  // seconds make 88.
  int risings = 0;
  for (size_t i = 1; i < clip->Samples().size(); ++i)
    risings += clip->Samples()[i - 1] < 0 && clip->Samples()[i] >= 0;
  EXPECT_NEAR(risings, 88, 2);
  EXPECT_EQ(SoundClip::Decode(Files::ReadBytes(path), SoundFormat::Mpeg)->Samples(),
            clip->Samples());
}

TEST(SoundClips, KeepTheirFormWhereTheFileChangesIt) {
  // Half a second of a tone in stereo, then as much in mono at half the rate.
  const auto clip = SoundClip::Read(ProjectFolder() + "/tests/engine/data/stereo-then-mono.mp3");
  EXPECT_EQ(clip->Channels(), 2);
  EXPECT_NEAR(clip->Length(), 1.1, 0.08);
  // The place 0.8 seconds in, counted in samples of two channels, which lies in the mono part.
  // Sound there shows that this part was converted and not dropped.
  const auto late = clip->Samples().begin() + ptrdiff_t{2} * clip->Rate() * 8 / 10;
  EXPECT_GT(Loudness({late, late + 1000}), 0.3f);
}

TEST(SoundClips, RefuseASmallFileThatStandsForHours) {
  // Silent frames of 24 bytes, each with 576 pairs of samples.
  std::string bytes;
  // Less than 2 MB of file would unfold to 80000 * 576, about 46 million pairs of samples, so the
  // limit has to watch the decoded length.
  for (int i = 0; i < 80000; ++i) bytes += "\xFF\xF3\x14\x04" + std::string(20, '\0');
  try {
    SoundClip::Decode(bytes, SoundFormat::Mpeg);
    FAIL();
  } catch (const InvalidData& error) {
    EXPECT_STREQ(error.what(), "unreadable sound: its sound is too long");
  }
}

TEST_F(SoundTest, GoesOnWhereItWasPausedOrPut) {
  player.Play();
  SoundOutput::Mix(0.25);
  player.Pause();
  // Two seconds pass while paused, twice the clip's length, and the position must not move.
  EXPECT_EQ(SoundOutput::Mix(2).back(), 0);
  EXPECT_NEAR(player.Position(), 0.25, 0.001);
  player.Resume();
  EXPECT_FLOAT_EQ(SoundOutput::Mix(0.25).back(), 0.5f);
  EXPECT_NEAR(player.Position(), 0.5, 0.001);
  // 0.9 + 0.05 is still within the clip's one second; another 0.06 passes its end and stops the
  // player.
  player.SetPosition(0.9);
  SoundOutput::Mix(0.05);
  EXPECT_TRUE(player.IsPlaying());
  SoundOutput::Mix(0.06);
  EXPECT_FALSE(player.IsPlaying());
}

TEST_F(SoundTest, AClipIsHeardForItsLengthOnBothSides) {
  player.Play();
  const auto heard = SoundOutput::Mix(0.5);
  // Half a second at 48000 moments of two sides each. Neighbours such as 1000 and 1001 are the
  // left and right of one moment.
  EXPECT_EQ(heard.size(), 48000u);
  EXPECT_FLOAT_EQ(heard[1000], 0.5f);
  EXPECT_FLOAT_EQ(heard[1001], 0.5f);
  EXPECT_TRUE(player.IsPlaying());
  // 0.5 + 0.6 seconds is more than the clip's one.
  SoundOutput::Step(0.6);  // time passes without loudspeakers, too
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_EQ(Loudness(SoundOutput::Mix(0.1)), 0);

  player.loop = true;
  player.Play();
  SoundOutput::Mix(3.3);
  EXPECT_TRUE(player.IsPlaying());
}

TEST_F(SoundTest, VolumeMuteAndStopNeverClick) {
  player.Play();
  SoundOutput::Mix(0.1);
  // Makes a change, lets the player notice it in a world step, and mixes 0.05 seconds. Samples two
  // apart belong to the same side; a sudden change from 0.5 to 1 would differ by 0.5 there, so the
  // volume has to glide. The last sample shows that it has arrived.
  const auto change = [&](auto&& how) {
    how();
    world.Step(0.02);
    const auto heard = SoundOutput::Mix(0.05);
    for (size_t i = 2; i < heard.size(); ++i) EXPECT_LT(std::abs(heard[i] - heard[i - 2]), 0.01f);
    return heard.back();
  };
  EXPECT_FLOAT_EQ(change([&] { player.volume = 1; }), 1);
  EXPECT_FLOAT_EQ(change([&] { player.mute = true; }), 0);
  EXPECT_FLOAT_EQ(change([&] { player.mute = false; }), 1);
  EXPECT_FLOAT_EQ(change([&] { player.Stop(); }), 0);
  EXPECT_FALSE(player.IsPlaying());
}

TEST_F(SoundTest, EndsWithItsObjectWhileOthersGoOn) {
  auto& other = SceneObject::Create("Other").Add<SoundPlayer>();
  other.clip = &clip;
  other.volume = 0.25f;
  other.Play();
  player.Play();
  // Sounds are added: 0.5 + 0.25. With the first player destroyed, the other's 0.25 remains.
  EXPECT_FLOAT_EQ(SoundOutput::Mix(0.1).back(), 0.75f);
  player.object->DestroyNow();
  EXPECT_FLOAT_EQ(SoundOutput::Mix(0.1).back(), 0.25f);
  other.object->SetActive(false);
  EXPECT_FLOAT_EQ(SoundOutput::Mix(0.1).back(), 0);
  // A player on an inactive object doesn't start.
  other.Play();
  EXPECT_FALSE(other.IsPlaying());
}

TEST_F(SoundTest, LoudspeakersAskForItByThemselves) {
  // SDL chooses its driver when audio is opened, so this must come first. The dummy driver takes
  // the sound without a real device.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  SoundOutput::Open();
  player.Play();
  for (int i = 0; i < 300 && player.IsPlaying(); ++i) {
    // Adds no time of its own, so only the device's requests move the clip on. The loop waits up
    // to about three seconds for a clip of one.
    SoundOutput::Step(0);
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  unsetenv("SDL_AUDIODRIVER");
  EXPECT_FALSE(player.IsPlaying());
}
