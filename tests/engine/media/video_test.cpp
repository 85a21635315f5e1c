/*
 * Plays a three-second clip in a scene and checks its picture, sound, events, seeking, loading and
 * errors. The fixture's player draws into a texture, and its handlers count the ends and keep the
 * last error. Tests move time on by stepping the world and mixing sound, then read the frame
 * number back from the brightness of one pixel.
 */
#include "engine/media/video.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/core/redraw.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/http.h"
#include "tests/support/frames.h"
#include "tests/support/globals.h"
#include "tests/support/places.h"
#include "tests/support/scratch_folder.h"
#include "tests/support/test_server.h"

namespace {

// Three seconds of ten frames each, not stored in their order. The upper half gets brighter with
// each frame, the lower one is red. A tone sounds during the second second.
std::string Steps() { return ProjectFolder() + "/tests/engine/data/steps.mp4"; }

struct Video : testing::Test {
  void SetUp() override {
    player.sound = &player.object->Add<SoundPlayer>();
    player.url = Steps();
    player.SetTargetTexture(std::make_shared<RenderTexture>(70, 36));
    player.loopPointReached.Connect(&player, [this] { ++ends; });
    player.errorReceived.Connect(&player, [this](const auto& message) { error = message; });
  }
  void TearDown() override {
    world.Clear();
    SoundOutput::Close();
    ResetGlobals();
  }
  // Waits until preparing is over, whether it succeeded or failed, so tests of broken input use it
  // too and then look at the error.
  void Play() {
    player.Play();
    StepUntil([&] { return !player.IsPreparing(); });
  }
  // The upper half's green rises by eight levels of 255 with each frame: level 96 gives 96 / 8 =
  // 12. Rounding tolerates three levels of error.
  long ShownFrame() const {
    return std::lround(player.TargetTexture()->GetPixel(69, 30).g * 255 / 8);
  }
  // A tenth of a second goes by.
  static bool IsHeard() {
    // This moves time on, first for the world and then for the sound, so it has to run before
    // ShownFrame reads the picture.
    world.Step(0.1);
    return std::ranges::max(SoundOutput::Mix(0.1)) > 0.2f;
  }

  VideoPlayer& player = SceneObject::Create("Video").Add<VideoPlayer>();
  int ends = 0;
  std::string error;
  LogRecorder log;
};

}  // namespace

TEST_F(Video, PlaysPictureAndSoundTogetherAndPausesAtItsEnd) {
  Play();
  EXPECT_NEAR(player.Length(), 3, 0.001);
  EXPECT_EQ(player.Width(), 70);
  EXPECT_GT(player.TargetTexture()->GetPixel(5, 5).r, 0.95f);
  const auto sceneChangesBefore = sceneChanges;
  // Half a frame ahead, so that each later tenth ends in the middle of a frame: 0.05 + 12 * 0.1 =
  // 1.25 lies in frame 12.
  StepFrames(1, 0.05);
  for (int frame = 1; frame < 29; ++frame) {
    const bool isHeard = IsHeard();
    EXPECT_EQ(ShownFrame(), frame);
    // Each pass mixes the tenth up to its own time: pass 10, from 0.95 to 1.05, meets the start of
    // the tone, and pass 20, from 1.95 to 2.05, still its end.
    EXPECT_EQ(isHeard, frame >= 10 && frame <= 20) << frame;
  }
  StepFor(0.5);
  EXPECT_EQ(ShownFrame(), 29);
  EXPECT_EQ(ends, 1);
  EXPECT_TRUE(player.IsPaused());
  EXPECT_EQ(sceneChanges, sceneChangesBefore);

  player.isLooping = true;
  player.Play();
  // Playing starts over, passes the end at 3 and is 0.55 into the next round, which is frame 5.
  StepFor(3.55);
  EXPECT_EQ(ends, 2);
  EXPECT_EQ(ShownFrame(), 5);
}

TEST_F(Video, SeeksToAnyFrameAndRestsWhilePaused) {
  Play();
  player.Pause();
  for (const int frame : {27, 3, 19, 0, 20, 12}) {
    // The extra hundredth keeps the time off the border between two frames, where rounding could
    // pick the neighbour.
    player.SetTime(frame * 0.1 + 0.01);
    EXPECT_EQ(ShownFrame(), frame);
  }
  pictureChanged = false;
  EXPECT_FALSE(IsHeard());
  EXPECT_FALSE(pictureChanged);
  player.Play();
  EXPECT_TRUE(IsHeard());
  EXPECT_EQ(ShownFrame(), 13);
}

TEST_F(Video, ThePictureCatchesUpWithTheSoundAndWaitsInTheBackground) {
  Play();
  SoundOutput::Mix(1.5);  // the app has hung while the loudspeakers went on
  StepFrames();
  EXPECT_EQ(ShownFrame(), 15);
  application.isPaused = true;
  StepFor(1);
  EXPECT_EQ(ShownFrame(), 15);
}

TEST_F(Video, ComesFromAServerUnlessItIsStoppedMeanwhile) {
  answerHttp = [](const HttpCall&) {
    return HttpReply{.body = Files::ReadBytes(Steps()), .seconds = 0.5};
  };
  player.url = "https://example.org/steps.mp4";
  player.Play();
  // The reply takes 0.5 seconds, so the player is stopped while still waiting, and the late
  // arrival must not prepare it.
  StepFor(0.2);
  player.Stop();
  StepFor(1);
  EXPECT_FALSE(player.IsPrepared());
  player.Play();
  StepFor(1);
  EXPECT_TRUE(player.IsPlaying());
}

TEST_F(Video, ARealServerMayBeSlowOrLackIt) {
  TestServer server;
  server.Answer("/steps.mp4", [](const auto&) {
    return TestServer::Reply{.body = Files::ReadBytes(Steps()), .seconds = 0.3};
  });
  player.url = server.Address("/missing.mp4");
  Play();
  EXPECT_NE(error.find("404"), std::string::npos) << error;

  player.url = server.Address("/steps.mp4");
  player.Play();
  StepFrames(3);
  player.Stop();  // in the middle of the transfer
  error.clear();
  Play();
  player.SetTime(1.21);
  EXPECT_EQ(ShownFrame(), 12);
  EXPECT_TRUE(IsHeard());
  EXPECT_EQ(error, "");
}

TEST_F(Video, IsTurnedAsItsFileSays) {
  const ScratchFolder scratch;
  player.url = scratch / "turned.mp4";
  struct Case {
    std::array<int, 4> matrix;
    int width;
    Vec2 red;  // the middle of the half that was the lower one, from the lower left
  };
  for (const Case& each :
       {Case{{0, 1, -1, 0}, 36, {0.25f, 0.5f}}, Case{{-1, 0, 0, -1}, 70, {0.5f, 0.75f}},
        Case{{0, -1, 1, 0}, 36, {0.75f, 0.5f}}}) {
    std::string bytes = Files::ReadBytes(Steps());
    const size_t matrix = bytes.find("tkhd") + 44;  // of the first track, three numbers to a row
    for (size_t i = 0; i < 4; ++i) {
      // The four numbers sit at 0, 4, 12 and 16, as the third of each row is left alone. Only
      // their upper two bytes are written, high byte first: -1 becomes FF FF.
      const size_t at = matrix + i / 2 * 12 + i % 2 * 4;
      bytes[at] = static_cast<char>(each.matrix[i] >> 8);
      bytes[at + 1] = static_cast<char>(each.matrix[i]);
    }
    Files::Write(player.url, bytes);
    player.Stop();
    Play();
    ASSERT_EQ(player.Width(), each.width);
    player.SetTargetTexture(std::make_shared<RenderTexture>(player.Width(), player.Height()));
    const auto redAt = [&](Vec2 share) {
      const glm::ivec2 at = share * Vec2(player.Width(), player.Height());
      return player.TargetTexture()->GetPixel(at.x, at.y).r;
    };
    EXPECT_GT(redAt(each.red), 0.9f);
    EXPECT_LT(redAt(1.f - each.red), 0.1f);
  }
}

TEST_F(Video, WhatIsNoVideoOrBreaksOffStopsItWithAnError) {
  const ScratchFolder scratch;
  const std::string good = Files::ReadBytes(Steps());
  const std::string sound = Files::ReadBytes(ProjectFolder() + "/tests/engine/data/tone.mp3");
  player.url = scratch / "video.mp4";
  // The playlist names a good clip, yet it must be refused and not followed.
  for (const std::string& bytes :
       {std::string(), good.substr(0, 500), sound, "ffconcat version 1.0\nfile '" + Steps() + "'\n",
        good.substr(0, 5000), good.substr(0, 5000) + std::string(good.size() - 5000, 0)}) {
    Files::Write(player.url, bytes);
    error.clear();
    Play();
    // Longer than the clip, so that damage which only shows after the start is met as well.
    StepFor(3.5);
    EXPECT_NE(error.find(player.url), std::string::npos) << bytes.size();
    EXPECT_FALSE(player.IsPrepared() || player.sound->IsPlaying());
  }
  EXPECT_EQ(ends, 0);
}
