// Videos in the pages and in the popup of the running app.
#include <filesystem>

#include "engine/core/redraw.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "interface/players/local_media.h"
#include "interface/players/video_gallery.h"
#include "shell/information_tweening_manager.h"
#include "tests/support/places.h"
#include "tests/support/running_app.h"

namespace {

const std::string inPage = "Interface/Panel/MeridianPages/Course/Page/Content/Media/Video/Player";
const std::string inPopup = "Interface/VideoPopup/Window/Safe/Video";
const std::string fullScreen = "Interface/FullScreenVideo";
const std::string address = "https://example.org/steps.mp4";

// Three seconds long.
std::string ShortVideo() {
  return Files::ReadBytes(ProjectFolder() + "/tests/engine/data/steps.mp4");
}

// Drives the players through their paths in the scene. The static helpers need nothing but the
// running app, while Serve and OnServer belong to one test, because they use its scratch folder
// and its count of requests.
struct Videos : RunningApp {
  static void Open(const std::string& part, const std::string& tab) {
    Select(part);
    InformationTweeningManager::Instance()->TweenFirstLevel(true);
    Settle();
    Reveal("Interface/Panel/" + tab);
    Tap("Interface/Panel/" + tab);
  }
  // A tap needs its target on the screen, so the scroll view around it is moved first and given
  // time to settle. The path must lie inside a ScrollView, as the result of GetAbove is used
  // without a check.
  static void Reveal(const std::string& path) {
    Find(path).GetAbove<ScrollView>()->Reveal(*Find(path).GetRect());
    Settle();
  }
  static void PlayInPage() {
    Open("LU", "MeridianTabs/Content/Course");
    Reveal(inPage);
    Tap(inPage + "/Play");
  }
  static void OpenPopup(const UniversalPath& video) {
    Find<VideoPlayerPopup>().Setup(video, true);
    Find<VideoPlayerPopup>().Display();
  }
  static VideoPlayer& Player(const std::string& path) { return *Find(path).Get<VideoPlayer>(); }
  static VideoControllerSetup_simple& SetupOf(const std::string& path) {
    return *Find(path).Get<VideoControllerSetup_simple>();
  }

  // Goes online and gives the same reply to each later call. Another Serve replaces the reply but
  // doesn't reset the count, so requests adds up over the whole test.
  void Serve(HttpReply reply) {
    SetOnline(true);
    answerHttp = [this, reply](const HttpCall&) {
      ++requests;
      return reply;
    };
  }
  // Yields the same address and local path at each call, so a test can put a file there beforehand
  // or look for one afterwards.
  UniversalPath OnServer() const { return {address, scratch / "cache/steps.mp4", ""}; }
  int requests = 0;
};

// Leaves the start of the app to the test, which has to call Start itself once its files are in
// place.
struct OtherVideos : Videos {
  void SetUp() override {}
};

}  // namespace

TEST(VideoTimes, AreWholeMinutesAndSeconds) {
  // Fractions are cut off and not rounded, so 59.9 stays below a minute. Hours aren't split off:
  // 3725 seconds are 62 times 60 plus 5.
  EXPECT_EQ(FormatTime(59.9), "00:59");
  EXPECT_EQ(FormatTime(3725), "62:05");
}

TEST_F(Videos, TheBarLeavesWhileItPlaysAndTheAppRestsWhileItPauses) {
  PlayInPage();
  const std::string bar = inPage + "/Player/Playing/Bar";
  // Taken once the video plays, so the check at the end covers just the hiding of the bar, the
  // pause and the resumed play. None of them may count as a change of the scene.
  const auto sceneChangesBefore = sceneChanges;
  EXPECT_TRUE(Player(inPage).IsPlaying() && application.keepsScreenOn && IsVisible(bar));
  StepFor(2);
  EXPECT_FALSE(IsVisible(bar));
  // The bar has hidden itself by now, and its button can be tapped only after a tap on the picture
  // has brought it back.
  Tap(inPage + "/Player/Playing/Surface");
  Tap(bar + "/Play");
  const double pausedAt = Player(inPage).Time();
  // Cleared after the pause, so that a picture drawn during the next three seconds would set it
  // again.
  pictureChanged = false;
  StepFor(3);
  EXPECT_FALSE(pictureChanged);
  // The last digit of the length is left open, so any length from 30 to 39 seconds fits.
  EXPECT_TRUE(Text(bar).starts_with("00:03/00:3")) << Text(bar);
  Tap(bar + "/Play");
  // The tap itself lets about 0.6 seconds of play go by. A video that started over would be far
  // from this time.
  EXPECT_NEAR(Player(inPage).Time(), pausedAt + 0.6, 0.05);
  EXPECT_EQ(sceneChanges, sceneChangesBefore);

  // Paused first, because the jump to the middle of the slider must not start the video again.
  Tap(bar + "/Play");
  Tap(bar + "/Slider");
  EXPECT_NEAR(Player(inPage).Time() / Player(inPage).Length(), 0.5, 0.05);
  EXPECT_TRUE(Player(inPage).IsPaused());
}

TEST_F(Videos, FullScreenEndsWithEscapeWithTheVideoAndWithItsPage) {
  PlayInPage();
  const std::function<void()> waysOut[] = {
      [] { Press(Key::Escape); },
      [] { OpenPopup({"", ProjectFolder() + "/tests/engine/data/steps.mp4", ""}); },
      [] { Select("ST"); }, [] { Select("ST_36"); }};
  // The page's controller outlives each way out, so one reference serves all passes. It must not
  // be used after the Restart below.
  auto& controller = *SetupOf(inPage).videoPlayerController;
  for (const auto& leave : waysOut) {
    controller.Play();
    controller.SetFullScreen();
    Settle();
    ASSERT_TRUE(IsVisible(fullScreen + "/Safe/Playing/Picture"));
    leave();
    Settle();
    EXPECT_FALSE(IsVisible(fullScreen));
    // The player was enlarged for the full screen and has to fill just its place in the page
    // again.
    EXPECT_EQ(Find(inPage + "/Player/Playing").GetRect()->Size(), Find(inPage).GetRect()->Size());
    // Only Escape, the first entry, lets the video play on in the page; the other three stop it.
    // The comparison of addresses works because the loop takes its entries by reference.
    EXPECT_EQ(Player(inPage).IsPlaying(), &leave == waysOut);
  }
  EXPECT_FALSE(application.keepsScreenOn);

  // The second way out opened this popup. With it closed, the page's video is started again, so
  // that the restart comes while a full screen video holds the screen on.
  Find<VideoPlayerPopup>().CloseVideoPopup();
  PlayInPage();
  controller.SetFullScreen();
  Restart();
  EXPECT_FALSE(application.keepsScreenOn);
}

TEST_F(Videos, OneThatStillPreparesGivesWayToAnother) {
  PlayInPage();
  // The reply takes two seconds, longer than the popup needs to settle, so its player is still
  // preparing when the page's video starts. The three seconds stepped afterwards outlast the
  // reply, which must not wake the popup's player.
  Serve({.body = ShortVideo(), .seconds = 2});
  OpenPopup(OnServer());
  Settle();
  ASSERT_TRUE(Player(inPopup).IsPreparing());
  SetupOf(inPage).StartVideoPlayback();
  StepFor(3);
  EXPECT_TRUE(Player(inPage).IsPlaying());
  EXPECT_FALSE(Player(inPopup).IsPrepared());
}

TEST_F(Videos, ThePopupStreamsWithoutSavingAndWaitsAtTheEnd) {
  // Nothing is served yet, so the popup can only report that it is offline.
  OpenPopup(OnServer());
  Settle();
  EXPECT_TRUE(IsVisible(inPopup + "/Offline"));
  Serve({.body = ShortVideo()});
  TapText("Try again");
  EXPECT_TRUE(Player(inPopup).IsPlaying());
  StepFor(3);
  // After three seconds the video has reached its end. It stands at its start again with the bar
  // and the play icon on view, and the screen stays on until the popup is closed.
  EXPECT_EQ(Text(inPopup), "00:00/00:03");
  EXPECT_TRUE(IsVisible(inPopup + "/Player/Playing/Bar/Play/Icon") && application.keepsScreenOn);
  Press(Key::Escape);
  EXPECT_FALSE(IsVisible(inPopup) || application.keepsScreenOn);
  EXPECT_FALSE(Files::Exists(OnServer().localPath));

  // Closed while it moves in, it plays neither the new video nor the former one.
  OpenPopup(OnServer());
  StepFrames(3);
  Find<VideoPlayerPopup>().CloseVideoPopup();
  Settle();
  EXPECT_FALSE(Player(inPopup).IsPrepared() || application.keepsScreenOn);
  // Only the first video was asked for. The second popup was closed after three frames, before it
  // sent a request.
  EXPECT_EQ(requests, 1);

  // A file isn't played because a server names it.
  OpenPopup({ProjectFolder() + "/tests/engine/data/steps.mp4", "", ""});
  Settle();
  EXPECT_TRUE(IsVisible(inPopup + "/Failed"));
}

TEST_F(Videos, ADamagedCopyIsDeletedAndDownloadedAgain) {
  mayLogErrors = true;
  // With this choice a missing file leads to a page with a download button, where the popup of the
  // test above streams at once.
  SetupOf(inPopup).ifVideoFileNotFoundLocally =
      VideoControllerSetup_simple::DownloadType::downloadPage;
  // The first 900 bytes make a file that is found but can't be played. It has to be deleted, or
  // each new try would find it again.
  Files::Write(OnServer().localPath, ShortVideo().substr(0, 900));
  OpenPopup(OnServer());
  Settle();
  EXPECT_TRUE(IsVisible(inPopup + "/Failed"));
  EXPECT_FALSE(Files::Exists(OnServer().localPath) || application.keepsScreenOn);

  Serve({.status = 404});
  TapText("Try again");
  Tap(inPopup + "/Download");
  EXPECT_TRUE(log.Has("URL destination not found: "));
  // The reply takes a second, so that the progress in percent can be read while the download runs.
  Serve({.body = ShortVideo(), .seconds = 1});
  TapText("Try again");
  Tap(inPopup + "/Download");
  EXPECT_TRUE(Text(inPopup).ends_with("%"));
  // A second call during a download must not send another request. The count of 2 is made up of
  // the 404 and this one download.
  SetupOf(inPopup).DownloadVideo();
  StepFor(1);
  EXPECT_EQ(requests, 2);
  EXPECT_TRUE(Player(inPopup).IsPlaying());
  EXPECT_EQ(Files::ReadBytes(OnServer().localPath), ShortVideo());
}

TEST_F(Videos, ALatePreviewDoesNotCoverANewerOne) {
  PlayInPage();
  const std::string files = folders.shipped + "/data/selectionData/v1/en/ST_line/ST/_files/";
  // The first preview arrives after a second, but the setup is replaced after 0.2 seconds by one
  // whose files are all on the disk.
  Serve({.body = Files::ReadBytes(files + "course_thumbnail.jpg"), .seconds = 1});
  SetupOf(inPage).Setup(OnServer(), {"https://example.org/late.jpg", "", ""});
  StepFor(0.2);
  SetupOf(inPage).Setup({"", "", files + "points.mp4"}, {"", "", files + "points_preview.jpg"});
  Settle();
  const Texture* newer = SetupOf(inPage).previewImage->GetTexture();
  StepFor(1);
  // By now the late reply has come in, and the texture must still be the same object. Without the
  // check for null, two missing pictures would pass as equal.
  EXPECT_TRUE(newer && SetupOf(inPage).previewImage->GetTexture() == newer);
}

TEST_F(Videos, EachMeridianHasOneWithASlideForEachPoint) {
  Open("LU", "MeridianTabs/Content/Course");
  // The number is the count of points on the meridian, and so of the slides that must follow the
  // opening picture.
  for (const auto& [meridian, points] : std::map<std::string, int>{{"LU", 11},
                                                                   {"LI", 20},
                                                                   {"ST", 45},
                                                                   {"SP", 21},
                                                                   {"HT", 9},
                                                                   {"SI", 19},
                                                                   {"BL", 67},
                                                                   {"KID", 27},
                                                                   {"P", 9},
                                                                   {"SJ", 23},
                                                                   {"GB", 44},
                                                                   {"LIV", 14},
                                                                   {"DU", 28},
                                                                   {"REN", 24}}) {
    Select(meridian);
    EXPECT_TRUE(Find(inPage + "/Preview").IsActive()) << meridian;
    SetupOf(inPage).StartVideoPlayback();
    auto& player = Player(inPage);
    StepUntil([&] { return player.IsPlaying(); });
    // Sound and picture must have the same length, or they would drift apart towards the end.
    EXPECT_NEAR(player.sound->clip->Length(), player.Length(), 0.1) << meridian;
    const Ref<Texture> picture = player.TargetTexture();
    // The version rises with each new picture. The one on view now is not counted, so LU needs 11
    // further ones. The loop ends a second early, because a video at its end can stand at 00:00
    // again and the loop would go on.
    const auto first = picture->version;
    while (player.Time() < player.Length() - 1) StepFrames(1, 0.5);
    EXPECT_EQ(picture->version - first, points) << meridian;
  }
}

TEST_F(OtherVideos, TheTechniquePageShowsItsOwnAndTheGeneralOnes) {
  // The test changes lists and adds videos, so it works on a copy. The folder has to be switched
  // before Start, which reads from it.
  std::filesystem::copy(folders.shipped, scratch / "shipped",
                        std::filesystem::copy_options::recursive);
  folders.shipped = scratch / "shipped";
  const std::string data = folders.shipped + "/data/selectionData/v1/en/";
  const std::string listPath = data + "ST_points/ST_36/main_pointerlist.json";
  SelectionObjectFilePointerList list(Files::ReadText(listPath));
  // Replaces the videos of ST_36 alone. ST_37 keeps its list, and so its page shows only the
  // general ones.
  list.videoFilePointers = {
      std::make_shared<GlobalVideoFilePointer>("own", "", "en/ST_line/ST/_files/points.mp4")};
  list.SaveToFile(listPath);
  const std::string general = data + "_files/needling_videos_references/";
  // The gallery takes its entries from this index, one for each FILE line. With two of them the
  // third place stays hidden.
  Files::Write(general + "index.txt", "FILE: angles.mp4\nFILE: bare.mp4\n");
  for (const std::string name : {"angles", "bare"}) {  // the second has no preview
    VideoFileMetadata().SaveToFile(general + name + "_metadata.txt");
    Files::Write(general + name + ".mp4", ShortVideo());
  }
  Files::Write(general + "angles_preview.jpg",
               Files::ReadBytes(data + "ST_line/ST/_files/course.jpg"));
  Start();

  const std::string page = "Interface/Panel/PointPages/Technique/Page/Content/";
  Open("ST_36", "PointTabs/Content/Technique");
  Tap(page + "Video/Play");
  EXPECT_TRUE(Player(page + "Video").IsPlaying());
  Select("ST_37");
  EXPECT_FALSE(Find(page + "Video").IsActive() || Find(page + "Videos/Gallery/Third").IsActive());
  for (const std::string item : {"First", "Second"}) {
    Reveal(page + "Videos/Gallery/" + item);
    Tap(page + "Videos/Gallery/" + item);
    // The length of three seconds tells that the popup plays the general video. Escape then closes
    // it, so that the next item can be tapped.
    EXPECT_NEAR(Player(inPopup).Length(), 3, 0.01) << item;
    Press(Key::Escape);
  }
}

TEST_F(Videos, TheSetupWithADownloadPagePlaysWhatItHasDownloaded) {
  // Takes over the popup's player and pages, but swaps the component that runs them, since two
  // setups would both steer the one player.
  SceneObject& root = SceneObject::Copy(Find(inPopup), &Find("Interface"));
  root.Remove(*root.Get<VideoControllerSetup_simple>());
  const auto picture = [&] {
    auto& original = *Assets::Find<SceneObject>("template:download-picture");
    return SceneObject::Copy(original, &root).Get<ImageDownloadSetup>();
  };
  // Kept inactive while the components are added and linked, so that they wake with their fields
  // filled in.
  root.SetActive(false);
  auto& setup = root.Add<VideoPlayerSetup>();
  setup.videoPlayer = root.Get<VideoPlayer>();
  setup.videoPlayerController = root.Get<VideoPlayerController>();
  setup.videoPlayerPage = root.FindChild("Player");
  setup.downloadRequiredPage = root.FindChild("Download");
  setup.showDefault = root.FindChild("Ground");
  setup.showWhileLoading = root.FindChild("Loading");
  setup.showOnError = root.FindChild("Failed");
  setup.previewImageDownloader = picture();
  setup.previewImageDownloader2 = picture();
  root.SetActive(true);
  auto& filler = root.Add<SetupVideoPlayer>();
  filler.videoPlayerSetup = &setup;
  filler.Setup(OnServer(), {}, true, false);
  auto& told = root.Add<OnVideoPlayerSetup>();
  // Switched off until it knows its setup, because it starts to listen when it is enabled.
  told.SetEnabled(false);
  told.videoPlayerSetup = &setup;
  told.SetEnabled(true);
  int setups = 0;
  told.Notify().Connect(&told, [&] { ++setups; });
  filler.OnEventTriggered();
  // The listener was connected after filler.Setup, so the one notification comes from
  // OnEventTriggered.
  EXPECT_EQ(setups, 1);
  EXPECT_TRUE(setup.downloadRequiredPage->IsActive() && !setup.videoPlayerPage->IsActive());
  // The preview was given as an empty path, so its picture is hidden rather than left blank.
  EXPECT_FALSE(setup.previewImageDownloader->object->IsActive());
  Serve({.body = ShortVideo()});
  setup.DownloadVideo();
  Settle();
  EXPECT_TRUE(setup.videoPlayer->IsPlaying() && !setup.downloadRequiredPage->IsActive());
  EXPECT_EQ(setup.videoPlayer->url, OnServer().localPath);

  // By names in a folder, which they can't leave.
  mayLogErrors = true;
  const std::string folder = folders.shipped + "/data/selectionData/v1/en/LU_line/LU/_files";
  auto& named = root.Add<DisplayVideoWithThumbnail>();
  named.setupVideoPlayer = &filler;
  named.displayLocalImage = picture();
  const auto show = [&](const std::string& video) {
    named.setup("", "", folder, "points_preview.jpg", video);
    filler.OnEventTriggered();
    Settle();
    return setup.videoPlayer->url;
  };
  // Three steps up from LU_line/LU/_files lead to the folder en, and from there to a video that
  // does exist. The url stays empty because the name leaves the folder, not because nothing is
  // found.
  EXPECT_EQ(show("../../../ST_line/ST/_files/points.mp4"), "");
  EXPECT_EQ(show("points.mp4"), folder + "/points.mp4");
  EXPECT_EQ(named.displayLocalImage->currentDownloadState, DownloadState::succes);
  // The same thumbnail goes both to the picture of the named component and to the second picture
  // of the setup.
  EXPECT_EQ(setup.previewImageDownloader2->currentDownloadState, DownloadState::succes);
}

TEST_F(Videos, BuiltInClipsShareOnePlayer) {
  SceneObject& root = SceneObject::Copy(Find(inPopup), &Find("Interface"));
  root.Remove(*root.Get<VideoControllerSetup_simple>());
  auto& player = *root.Get<VideoPlayer>();
  // The player must take its video from a clip in memory instead of a url.
  player.source = VideoSource::Clip;
  auto& setup = root.Add<VideoPlayerSetupVideoClip>();
  setup.videoPlayer = &player;
  setup.videoPlayerController = root.Get<VideoPlayerController>();
  auto& button = root.Add<DisplayLocalVideo>();
  button.videoPlayerSetupVideoClip = &setup;
  const std::string longer =
      Files::ReadBytes(folders.shipped + "/data/selectionData/v1/en/P_line/P/_files/points.mp4");
  for (const std::string& bytes : {ShortVideo(), longer}) {
    // The button is handed a bare pointer, so the clip is kept alive until the end of the pass.
    const auto clip = std::make_shared<VideoClip>(bytes);
    button.Setup({.videoClip = clip.get()});
    button.PlayVideo();
    StepUntil([&] { return player.IsPlaying(); });
    // Only the second video is longer than ten seconds, so the length tells whether the new clip
    // has replaced the former one.
    EXPECT_EQ(player.Length() > 10, bytes == longer);
  }
}
