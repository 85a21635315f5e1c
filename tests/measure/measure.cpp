// Measures the app without a window and prints one table, each figure the median of several runs,
// beside the one in the file given. Nothing fails on a time.
//   measure FILE          compares with the table in FILE
//   measure FILE --keep   writes the new table there
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <functional>
#include <map>
#include <string>
#include <sys/resource.h>
#include <thread>
#include <unistd.h>
#include <vector>

#include "app/start.h"
#include "body/camera/navigation.h"
#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/engine.h"
#include "engine/render/renderers.h"
#include "engine/render/triangle_tree.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "engine/system/folders.h"
#include "engine/system/window.h"
#include "engine/text/fonts.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/list_view.h"
#include "tests/support/places.h"

namespace {

// In the order in which they were measured.
struct Figures {
  std::vector<std::pair<std::string, std::vector<double>>> rows;

  std::vector<double>& operator[](const std::string& name) {
    const auto row = std::ranges::find(rows, name, [](const auto& each) { return each.first; });
    return row == rows.end() ? rows.emplace_back(name, std::vector<double>()).second : row->second;
  }
};

double Now() {
  using namespace std::chrono;
  return duration<double, std::milli>(steady_clock::now().time_since_epoch()).count();
}
double ProcessorTime() {
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  const auto seconds = [](const timeval& time) {
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6;
  };
  return (seconds(usage.ru_utime) + seconds(usage.ru_stime)) * 1000;
}
double MemoryInUse() {  // MB
  long pages = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  return static_cast<double>(resident) * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}
double TimeOf(const std::function<void()>& work) {
  const double begin = Now();
  work();
  return Now() - begin;
}
// The typical time of one of many.
double Median(std::vector<double> values) {
  std::ranges::sort(values);
  return values.empty() ? 0 : values[values.size() / 2];
}
double MedianOf(int count, const std::function<void()>& work) {
  std::vector<double> times;
  for (int i = 0; i < count; ++i) times.push_back(TimeOf(work));
  return Median(std::move(times));
}

void Frame(Window& window) {
  window.Pump();
  Engine::Step(1.0 / 60);
  if (!Engine::NeedsDrawing()) return;
  Engine::Draw(window);
  window.Present();
}

double ScrollTime(SceneObject& canvas, int rows) {
  SceneObject& object = SceneObject::Create("List", &canvas);
  object.GetRect()->SetSizeDelta({400, 700});
  SceneObject& content = SceneObject::Create("Content", &object);
  SceneObject& row = SceneObject::Create("row", &object);
  row.GetRect()->SetSizeDelta({400, 56});
  object.Add<ScrollView>().content = content.GetRect();
  auto& list = object.Add<ListView>();
  list.rowTemplates = {&row};
  list.Start(rows, [](ListView& view, int) { return view.NewRow("row"); });
  int place = 0;
  const double time = MedianOf(200, [&] {
    list.MoveTo(place += 3);
    Engine::Step(1.0 / 60);
    Layout::Run();
  });
  object.DestroyNow();
  return time;
}

void Measure(Figures& figures, double begin) {
  const auto add = [&](const char* name, double value) { figures[name].push_back(value); };
  Window window({.width = 1180, .height = 760, .offscreen = true});
  folders = Folders::Below("/tmp/measure-" + std::to_string(getpid()));
  now.isReal = true;
  StartApp({.dataFolder = DataFolder()});
  Frame(window);
  Frame(window);
  add("first picture, ms", Now() - begin);
  while (!IsAppReady()) Frame(window);
  Frame(window);
  add("the body on the screen, ms", Now() - begin);

  for (int i = 0; i < 120; ++i) Frame(window);
  add("memory, MB", MemoryInUse());
  const double restBegin = Now(), restProcessor = ProcessorTime();
  int drawn = 0;
  while (Now() - restBegin < 2000) {  // as the frame loop does at rest
    window.Pump();
    Engine::Step(1.0 / 8);
    if (Engine::NeedsDrawing()) ++drawn;
    std::this_thread::sleep_for(std::chrono::milliseconds(125));
  }
  add("at rest, % of one core", (ProcessorTime() - restProcessor) / (Now() - restBegin) * 100);
  add("at rest, pictures drawn", drawn);

  Transform& pivot = world.Find("Camera/Pivot")->GetTransform();
  std::vector<double> frames, own;
  for (int i = 0; i < 60; ++i) {
    pivot.Turn({0, 3, 0});
    own.push_back(TimeOf([] {
      Engine::Step(1.0 / 60);
      Layout::Run();
    }));
    frames.push_back(own.back() + TimeOf([&] { Engine::Draw(window); }));
  }
  add("a frame while turning, ms", Median(frames));
  add("  of it hooks and layout, ms", Median(own));

  SceneObject& interface = *world.GetFirst<Canvas>()->object;
  add("a full layout, ms", MedianOf(50, [&] {
        interface.GetRect()->SetLocalScale(interface.GetRect()->LocalScale() * 1.0001f);
        Layout::Run();
      }));
  std::string page;
  while (page.size() < 20000)
    page += "Zúsānlǐ lies 3 cun below the knee, on a line with the joint. ";
  int version = 0;
  add("shaping a page of 20 KB, ms",
      MedianOf(9, [&] { Fonts::Layout(std::to_string(++version) + page, {}, 360); }));

  const auto bodies = world.GetAll<MeshRenderer>();
  const auto largest = std::ranges::max(bodies, {}, [](const MeshRenderer* renderer) {
    return renderer->fineMesh.Get() ? renderer->fineMesh.Get()->Triangles().size() : 0;
  });
  const TriangleTree& tree = largest->fineMesh.Get()->Tree();
  constexpr int rays = 10000;
  add("a ray against the fine body, µs",
      TimeOf([&] {
        for (int i = 0; i < rays; ++i) {
          const auto part = static_cast<float>(i) / rays;
          tree.Find({{part * 40 - 20, part * 170, -100}, {0, 0, 1}}, 0, 1000);
        }
      }) * 1000 /
          rays);
  add("scrolling a list of 10,000 rows, ms", ScrollTime(interface, 10000));
  add("scrolling a list of 100,000 rows, ms", ScrollTime(interface, 100000));
  Engine::Stop();
}

// One run in a process of its own, for the start counts.
void RunOnce(const char* program, Figures& figures) {
  const std::string command = std::string(program) + " --once 2>/dev/null";
  FILE* pipe = popen(command.c_str(), "r");
  char line[200];
  while (fgets(line, sizeof line, pipe)) {
    const std::string text = line;
    const size_t tab = text.find('\t');
    if (tab != std::string::npos)
      figures[text.substr(0, tab)].push_back(std::stod(text.substr(tab)));
  }
  pclose(pipe);
}

std::map<std::string, double> ReadTable(const std::string& file) {
  std::map<std::string, double> table;
  std::ifstream stream(file);
  for (std::string line; std::getline(stream, line);) {
    const size_t tab = line.find('\t');
    if (tab != std::string::npos) table[line.substr(0, tab)] = std::stod(line.substr(tab));
  }
  return table;
}

}  // namespace

int main(int count, char** arguments) {
  const double begin = Now();
  Figures figures;
  if (count > 1 && std::string(arguments[1]) == "--once") {
    Measure(figures, begin);
    for (const auto& [name, values] : figures.rows)
      std::printf("%s\t%g\n", name.c_str(), values[0]);
    return 0;
  }
  const std::string file = count > 1 ? arguments[1] : "";
  for (int run = 0; run < 5; ++run) RunOnce(arguments[0], figures);
  const auto last = ReadTable(file);
  std::string table;
  std::printf("%-42s %10s %10s\n", "", "now", "last");
  for (const auto& [name, values] : figures.rows) {
    const double value = Median(values);
    const auto before = last.find(name);
    std::printf("%-42s %10.3g ", name.c_str(), value);
    std::printf(before == last.end() ? "\n" : "%10.3g\n",
                before == last.end() ? 0 : before->second);
    char line[200];
    std::snprintf(line, sizeof line, "%s\t%.3g\n", name.c_str(), value);
    table += line;
  }
  if (count > 2) std::ofstream(file) << table;
  return figures.rows.empty();
}
