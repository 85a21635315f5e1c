// The longest video in the real frame loop, with loudspeakers that keep their own time.
#include <unistd.h>

#include "app/start.h"
#include "body/selection/selection_manager.h"
#include "engine/core/redraw.h"
#include "engine/engine.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/window.h"
#include "interface/players/video_setups.h"
#include "shell/information_tweening_manager.h"
#include "tests/measure/measuring.h"
#include "tests/support/places.h"

namespace measuring {
namespace {

// Leads to the page with the video. Nothing may be selected before the app is ready, so it first
// passes frames until then.
Task<> OpenCoursePage() {
  while (!IsAppReady()) co_await NextFrame{};
  SelectionManager::Get().SearchSelect("BL", true);
  InformationTweeningManager::Instance()->TweenFirstLevel(true);
  co_await Seconds{1};
  Ref(world.Find("Interface/Panel/MeridianTabs/Content/Course"))->Get<Toggle>()->SetOn(true);
  co_await Seconds{2};
}

// Follows the player for six seconds of real time and compares picture and sound at each frame, so
// that a short gap between them is not lost in an average.
Task<> WatchPlaying(Ref<VideoPlayer> player) {
  const double begin = Now(), processor = ProcessorTime(), from = player->Time();
  const auto bodyBefore = sceneChanges;
  double apart = 0;
  while (Now() - begin < 6000) {
    co_await NextFrame{};
    apart = std::max(apart, std::abs(player->Time() - player->sound->Position()));
  }
  // The player counts in seconds and Now() in milliseconds: 6 s of video in 6000 ms give 6 * 1e5 /
  // 6000 = 100 %.
  Report("a video plays, % of its speed", (player->Time() - from) * 1e5 / (Now() - begin));
  Report("  % of one core", (ProcessorTime() - processor) * 100 / (Now() - begin));
  Report("  picture and sound apart at most, ms", apart * 1000);
  Report("  the body drawn anew, times", static_cast<double>(sceneChanges - bodyBefore));
}

Task<> WatchPaused() {
  // The first second after the pause is left out, so that the figures show the state at rest.
  co_await Seconds{1};
  const double begin = Now(), processor = ProcessorTime();
  const auto before = pictureChanges;
  co_await Seconds{2};
  Report("a paused video, % of one core", (ProcessorTime() - processor) * 100 / (Now() - begin));
  Report("  changes of the picture", static_cast<double>(pictureChanges - before));
}

// Runs inside the frame loop and has to end it, by Quit or by Fail; an exception that got past it
// would leave the loop running.
Task<> Watch() {
  try {
    co_await OpenCoursePage();
    const Ref setup = world.GetFirst<VideoControllerSetup_simple>();
    const auto player = setup->videoPlayerController->videoPlayer;
    const double begin = Now();
    setup->StartVideoPlayback();
    while (player->IsPreparing()) co_await NextFrame{};
    Report("a video starts, ms", Now() - begin);
    // Only the call itself is timed, not the frames that follow it.
    Report("a video seeks, ms", TimeOf([&] { player->SetTime(100); }));
    co_await WatchPlaying(player);
    setup->videoPlayerController->Pause();
    co_await WatchPaused();
    application.Quit();
  } catch (const std::exception& failure) {
    application.Fail(failure.what());
  }
}

// The order matters: the sound driver is chosen before the output opens, and the folders are set
// before the app starts and reads them.
void Measure() {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Window window({.width = 1180, .height = 760, .offscreen = true});
  const std::string scratch = "/tmp/measure-" + std::to_string(getpid());
  folders = Folders::Below(scratch);
  // What the app writes goes below the scratch folder, but its content still comes from the real
  // one.
  folders.shipped = DataFolder() + "/content";
  SoundOutput::Open();
  StartApp({.dataFolder = DataFolder()});
  // This only starts the task; it goes on in the loop below, which returns once the task has quit.
  Watch().Forget();
  Engine::Run(window);
  Engine::Stop();
  Files::Delete(scratch);
}

const Measurement measurement("video", Measure);

}  // namespace
}  // namespace measuring
