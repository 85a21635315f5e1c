// The start, the app at rest, and what frames, layout, text and lists cost.
#include "engine/engine.h"

#include <GLES3/gl3.h>

#include "app/start.h"
#include "body/camera/navigation.h"
#include "body/selection/selection_object.h"
#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/render/renderers.h"
#include "engine/render/triangle_tree.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "engine/system/window.h"
#include "engine/text/fonts.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/list_view.h"
#include "tests/measure/measuring.h"
#include "tests/support/places.h"
#include "tests/support/scratch_folder.h"

namespace measuring {
namespace {

void Frame(Window& window) {
  window.Pump();
  Engine::Step(1.0 / 60);
  // A frame in which nothing has to be drawn ends here, as cheap as it is in the app at rest.
  if (!Engine::NeedsDrawing()) return;
  Engine::Draw(window);
  window.Present();
}

// Builds a list with one row template and returns the median time of a step and layout after a
// move. About 13 rows of 56 fit into the height of 700, so the time should hardly depend on the
// number of rows.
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
    // Moves on by three rows each time, so every run has new rows to show. After 200 runs it is at
    // row 600, far from the end of either list.
    list.MoveTo(place += 3);
    Engine::Step(1.0 / 60);
    Layout::Run();
  });
  // Removed at once, so that this list adds nothing to the measurement that follows.
  object.DestroyNow();
  return time;
}

// The app's own frame loop, with all its waits, until a task ends it.
void RunLoop(Window& window) {
  Engine::Run(window);
  // The flag would otherwise end the next loop, and Measure runs two of them one after the other.
  application.isQuitting = false;
}

Task<> ReportRest() {
  // Lets the work of the start die down before anything is read.
  co_await Seconds{1.5};
  Report("memory, MB", MemoryInUse());
  const double begin = Now(), processor = ProcessorTime();
  const auto changes = pictureChanges;
  co_await Seconds{2};
  // Both times are in milliseconds, so the quotient is a share: 40 of processor time in 2,000 give
  // 2%.
  Report("at rest, % of one core", (ProcessorTime() - processor) / (Now() - begin) * 100);
  Report("at rest, changes of the picture", static_cast<double>(pictureChanges - changes));
  application.Quit();
}

Task<> ReportPicture(const char* figure, bool isOfTheBody) {
  while (isOfTheBody && !IsAppReady()) co_await NextFrame{};
  co_await EndOfFrame{};
  // Waits until the graphics commands are carried out, so the figure, counted from the start of
  // the process, includes the drawing itself.
  glFinish();
  Report(figure, Now());
  // Only the task that waits for the body ends the loop. If the other did so too, the loop could
  // stop before the body is there.
  if (isOfTheBody) application.Quit();
}

void MeasureStart(Window& window) {
  ReportPicture("first picture, ms", false).Forget();
  ReportPicture("the body on the screen, ms", true).Forget();
  RunLoop(window);
}

// The longest frame of the first flight to a point, beside its usual one.
void MeasureFirstFlight(Window& window) {
  world.Find("Body/Parts/ST_36_L_")->Get<SelectionObject>()->Select(true);
  std::vector<double> times;
  for (int i = 0; i < 60; ++i) {
    // The wait for the graphics is part of the time, so slow drawing shows in the frame that
    // caused it.
    times.push_back(TimeOf([&] {
      Frame(window);
      glFinish();
    }));
  }
  Report("the first flight, usual frame, ms", Median(times));
  Report("the first flight, longest frame, ms", std::ranges::max(times));
}

void Measure() {
  Window window({.width = 1180, .height = 760, .offscreen = true});
  const ScratchFolder scratch;
  // The folders are changed before the app starts, so that it begins without files from earlier
  // runs.
  folders = Folders::Below(scratch.path);
  StartApp({.dataFolder = DataFolder()});
  MeasureStart(window);

  ReportRest().Forget();
  RunLoop(window);

  Transform& pivot = world.Find("Camera/Pivot")->GetTransform();
  std::vector<double> frames, own;
  for (int i = 0; i < 60; ++i) {
    // A turn before each frame makes sure that there is something new to draw.
    pivot.Turn({0, 3, 0});
    own.push_back(TimeOf([] {
      Engine::Step(1.0 / 60);
      Layout::Run();
    }));
    // The step and layout were timed just above, so the whole frame is that time plus the drawing.
    // This does not wait for the graphics to finish.
    frames.push_back(own.back() + TimeOf([&] { Engine::Draw(window); }));
  }
  Report("a frame while turning, ms", Median(frames));
  Report("  of it hooks and layout, ms", Median(own));

  MeasureFirstFlight(window);

  SceneObject& interface = *world.GetFirst<Canvas>()->object;
  Report("a full layout, ms", MedianOf(50, [&] {
           // A tiny change of scale gives the layout a reason to run in full. The changes add up
           // over 50 runs to only about half a percent.
           interface.GetRect()->SetLocalScale(interface.GetRect()->LocalScale() * 1.0001f);
           Layout::Run();
         }));
  std::string page;
  while (page.size() < 20000)
    page += "Zúsānlǐ lies 3 cun below the knee, on a line with the joint. ";
  int version = 0;
  // The number in front makes each text a new one, so no run can profit from the shaping of the
  // one before.
  Report("shaping a page of 20 KB, ms",
         MedianOf(9, [&] { Fonts::Layout(std::to_string(++version) + page, {}, 360); }));

  const auto bodies = world.GetAll<MeshRenderer>();
  // Picks the mesh with the most triangles. A renderer without a fine mesh counts as 0, so its
  // null pointer is not followed.
  const auto largest = std::ranges::max(bodies, {}, [](const MeshRenderer* renderer) {
    return renderer->fineMesh.Get() ? renderer->fineMesh.Get()->Triangles().size() : 0;
  });
  const TriangleTree& tree = largest->fineMesh.Get()->Tree();
  constexpr int rays = 10000;
  // Milliseconds times 1,000, divided by the number of rays, give microseconds for one: 50 ms for
  // 10,000 rays are 5 µs.
  Report("a ray against the fine body, µs",
         TimeOf([&] {
           for (int i = 0; i < rays; ++i) {
             // Runs from 0 to just under 1, which moves the rays along a diagonal from x -20, y 0
             // to x 20, y 170, all pointing along z.
             const auto part = static_cast<float>(i) / rays;
             tree.Find({{part * 40 - 20, part * 170, -100}, {0, 0, 1}}, 0, 1000);
           }
         }) * 1000 /
             rays);
  Report("scrolling a list of 10,000 rows, ms", ScrollTime(interface, 10000));
  Report("scrolling a list of 100,000 rows, ms", ScrollTime(interface, 100000));
  Engine::Stop();
}

const Measurement measurement("engine", Measure);

}  // namespace
}  // namespace measuring
