// Takes the tour of all screens ten times over: memory must not grow, and a screen at rest must not
// be drawn and cost next to nothing.
#include <GLES3/gl3.h>
#include <iostream>
#include <malloc.h>

#include "developer/debug_console.h"
#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/engine.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "tests/measure/measuring.h"
#include "tests/support/local_server.h"
#include "tests/tours/driver/tour.h"
#include "utilities/data/random.h"

namespace measuring {
namespace {

struct Rest {
  double share = 0;  // of one core, in %
  bool isDrawn = false;
};

Task<> Watch(Rest* rest, double seconds) {
  const auto changes = pictureChanges;
  co_await Seconds{0.55};  // the frame loop slows down after half a second
  const double begin = Now(), processor = ProcessorTime();
  co_await Seconds{seconds};
  *rest = {(ProcessorTime() - processor) / (Now() - begin) * 100, pictureChanges != changes};
  application.Quit();
}

Rest RestInFrameLoop(Window& window, double seconds) {
  glFinish();  // the last picture may still be painted on other threads
  Rest rest;
  Watch(&rest, seconds).Forget();
  Engine::Run(window);
  application.isQuitting = now.isReal = false;
  return rest;
}

// Read anew each time: a document keeps the memory of every step that was made from it.
YAML::Node Script() { return YAML::LoadFile(ProjectFolder() + "/tests/tours/round.yaml"); }

void Take(tours::Tour& tour, const YAML::Node& step) {
  tour.Run(YAML::Node(std::vector<YAML::Node>{step}), "round.yaml");
}

using AtScreen = std::function<void(const YAML::Node& step)>;

void GoRound(tours::Tour& tour, const AtScreen& atScreen) {
  Random::Seed(1);  // the same quiz each time: other words would fill the caches further
  const YAML::Node steps = Script()[1]["do"];
  for (const auto& step : steps) step["rests"] ? atScreen(step) : Take(tour, step);
  tour.server->calls.clear();
  tour.server->log.clear();
}

// What is allocated, to the byte: it shows a leak long before the memory of the process does.
double HeapInUse() { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e3; }
double Components() { return static_cast<double>(world.GetAll<Component>().size()); }

void MeasureScreens() {
  tours::Tour tour({.mouse = true});
  Take(tour, Script()[0]);
  world.GetAll<OpenDebugConsole>().at(0)->opensWithoutCode = true;

  std::vector<Rest> rests;
  GoRound(tour, [&](const YAML::Node& step) {
    Take(tour, step);
    Rest& rest = rests.emplace_back(RestInFrameLoop(tour.window, 0.35));
    // In so few frames a single slow one weighs too much.
    if (rest.share > 1) rest.share = RestInFrameLoop(tour.window, 3).share;
    std::cerr << step["rests"] << ": " << rest.share << (rest.isDrawn ? " %, drawn\n" : " %\n");
  });
  Take(tour, Script()[2]);  // it fails if a screen was left out
  Report("screens seen at rest", static_cast<double>(rests.size()));
  Report("screens that are drawn at rest",
         static_cast<double>(std::ranges::count(rests, true, &Rest::isDrawn)));
  Report("the busiest at rest, % of one core", std::ranges::max(rests, {}, &Rest::share).share);

  // Pictures and letters take their memory only when they are drawn.
  const auto glance = [&](const YAML::Node&) {
    tour.Frames(1);
    Engine::Draw(tour.window);
  };
  GoRound(tour, glance);
  Report("memory after two rounds of the screens, MB", MemoryInUse());
  const double heap = HeapInUse(), components = Components();
  for (int count = 3; count <= 10; ++count) {
    GoRound(tour, glance);
    std::cerr << "round " << count << ": " << MemoryInUse() << " MB, heap " << HeapInUse()
              << " kB\n";
  }
  Report("memory after ten rounds, MB", MemoryInUse());
  Report("  more on the heap than after two, kB", HeapInUse() - heap);
  Report("  more components", Components() - components);
}

const Measurement measurement("screens", MeasureScreens, 1);  // it takes minutes

}  // namespace
}  // namespace measuring
