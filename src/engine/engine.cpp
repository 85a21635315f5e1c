#include "engine/engine.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/core/clock.h"
#include "engine/core/errors.h"
#include "engine/core/redraw.h"
#include "engine/media/classes.h"
#include "engine/media/pictures.h"
#include "engine/media/sound.h"
#include "engine/render/classes.h"
#include "engine/render/graphics.h"
#include "engine/render/model_bundle.h"
#include "engine/scene/asset.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/http.h"
#include "engine/system/input.h"
#include "engine/system/preferences.h"
#include "engine/system/window.h"
#include "engine/ui/canvas.h"
#include "engine/ui/classes.h"
#include "engine/ui/layout.h"
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace {

// Nobody touches the app and nothing moves: so many frames a second are enough for tasks that wait.
constexpr double restingFrames = 8;
constexpr double secondsUntilRest = 0.5;

double RealSeconds() {
  using namespace std::chrono;
  return duration<double>(steady_clock::now().time_since_epoch()).count();
}

bool IsInUse() {
  return !input.touches.empty() || !input.keysHeld.empty() ||
         std::ranges::count(input.buttonHeld, true);
}

}  // namespace

void Engine::Start() {
#ifdef __GLIBC__
  // Large pictures get memory of their own: in the common heap each would leave a hole behind.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
  // Each frame needs again what the last one freed: fetching it anew took a third of the time.
  mallopt(M_TRIM_THRESHOLD, 16 << 20);
#endif
  AddRenderClasses();
  AddMediaClasses();
  AddInterfaceElementClasses();
  decodeModelPicture = [](std::string_view bytes, Texture& texture) {
    Pictures::Decode(bytes, texture);
  };
}

void Engine::Step(double seconds) {
  PollHttp();
  Scenes::Step();
  world.Step(seconds);
  SoundOutput::Step(seconds);
  Preferences::Save();  // the app may be killed at any moment
  if (!application.failure.empty()) throw Error(std::exchange(application.failure, {}));
}

void Engine::Layout() {
  if (pictureChanged) ::Layout::Run();
}

bool Engine::NeedsDrawing() { return pictureChanged || world.WaitsForEndOfFrame(); }

void Engine::Draw(Window& window) {
  Draw(window, [] { DrawPicture(Canvas::PaintAll); });
}

void Engine::Draw(Window& window, void (*drawPicture)()) {
  const auto paint = [&] {
    ::Layout::Run();
    pictureChanged = false;
    SetScreenFramebuffer(window.Framebuffer());
    drawPicture();
  };
  paint();
  if (world.StepEndOfFrame() && pictureChanged) paint();
}

void Engine::Run(Window& window) {
  double last = RealSeconds(), lastActive = last;
  now.isReal = true;
  while (!application.isQuitting) {
    window.Pump();
    const double begin = RealSeconds();
    // After a long pause the app goes on where it was instead of jumping.
    Step(std::min(begin - std::exchange(last, begin), 0.25));
    const bool draws = NeedsDrawing() && !application.isPaused;
    if (draws) {
      Draw(window);
      window.Present();
    }
    if (draws || IsInUse() || Scenes::IsLoading()) lastActive = begin;
    const bool rests = begin - lastActive > secondsUntilRest && !IsHttpBusy();
    const double frame = 1 / (rests ? restingFrames : std::max(1, application.targetFrameRate));
    const double left = frame - (RealSeconds() - begin);
    if (left <= 0 || window.HasMore()) continue;
    if (rests) {
      window.Wait(left);
    } else {
      std::this_thread::sleep_for(std::chrono::duration<double>(left));
    }
  }
}

void Engine::Stop() {
  application.Save();
  application.onQuit();
  Scenes::Stop();
  world.Clear();
  Assets::UnloadAll();
  SoundOutput::Close();
  Preferences::SaveAgain();
}
