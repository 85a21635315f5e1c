// The plate of the selected point, picture by picture.
#include "body/model/part_labels.h"
#include "body/model/part_looks.h"
#include "body/selection/selection_manager.h"
#include "body/widgets/quick_selection.h"
#include "engine/engine.h"
#include "engine/system/screen.h"
#include "engine/system/window.h"
#include "engine/ui/picking.h"
#include "kit/commands/command_manager.h"
#include "settings/setting.h"
#include "shell/information_tweening_manager.h"
#include "tests/support/dry_painter.h"
#include "tests/support/on_screen.h"
#include "tests/support/running_app.h"

namespace {

struct Plate : RunningApp {
  void SetUp() override {
    Start();
    labels = &Find<PartLabels>();
  }

  // Text size and window are set before the point is selected, so the plate is laid out for them
  // from the start. The second that follows lets the panel arrive.
  void Open(int width, int height, const std::string& size, bool panel) {
    Await(Assets::Find<Setting>("value:" + size)->SetAndSave());
    Resize(width, height);
    Select("ST_36");
    InformationTweeningManager::Instance()->TweenFirstLevel(panel);
    StepFor(1);
  }

  // Each picture has to leave the selected marker uncovered.
  void Watch(int pictures, double secondsEach) {
    for (; pictures > 0; --pictures) {
      StepFrames(1, secondsEach);
      // Where nothing has to be drawn anew, the picture before still stands and has been checked
      // already.
      if (!Engine::NeedsDrawing()) continue;
      Engine::Draw(*windowOfFrames, [] {
        // The labels are painted into a painter of the test's own in place of the usual drawing of
        // the interface.
        DryPainter painter;
        labels->Paint(painter);
      });
      const auto* mark = Shown();
      // The plate may be absent for a while during a change. Such pictures are passed over and not
      // counted in "seen".
      if (!mark) continue;
      ++seen;
      EXPECT_GE(labels::Distance(mark->place, mark->label->rect), marker::ringRadius)
          << mark->part->uniqueID;
    }
  }

  // Points into the marks of the labels, so it is to be used before the next drawing. It is null
  // when nothing is selected or the selected part has no label.
  const PartLabels::Mark* Shown() const {
    const auto found =
        std::ranges::find_if(labels->Marks(), [](auto& it) { return it.part->isSelected; });
    return found == labels->Marks().end() || !found->label ? nullptr : &*found;
  }

  // A finger reaches the plate everywhere, and it means its point.
  void ExpectInReach() const {
    const auto* mark = Shown();
    ASSERT_TRUE(mark);
    const Rect& rect = mark->label->rect;
    // 15 places from just inside one edge to just inside the other, so a plate that is covered or
    // cut off at its rim is noticed too.
    for (const float x : {0.02f, 0.25f, 0.5f, 0.75f, 0.98f}) {
      for (const float y : {0.05f, 0.5f, 0.95f}) {
        const Vec3 place(rect.x + x * rect.width, rect.y + y * rect.height, 0);
        const Vec2 pixel(labels->object->GetRect()->PointToWorld(place));
        // Free means within the camera's part of the window, within the area the device leaves
        // uncovered, and with no interface element on top.
        const bool isFree = Camera::Main()->PixelRect().Contains(pixel) &&
                            screen.safeArea.Contains(pixel) && ElementsAt(pixel).empty();
        EXPECT_TRUE(isFree) << mark->part->uniqueID << " at " << x << " " << y;
        EXPECT_EQ(PartLooks::PartAt(pixel), mark->part);
      }
    }
  }

  void VisitAllPoints() {
    std::set<std::string> points;
    for (const auto& part : SelectionManager::Get().allSelectionObjects) {
      // Parts that share a clean name, as the two sides of a point do, are visited once.
      if (part && part->visibilityTag == "acupoint") points.insert(part->completeCleanName);
    }
    EXPECT_EQ(points.size(), 361u);
    for (const std::string& point : points) {
      SelectionManager::Get().SearchSelect(point, true);
      // Watches 20 pictures over 1.33 s, so the marker is checked during the flight and the reach
      // of the plate only at its end.
      Watch(20, 1.0 / 15);
      ExpectInReach();
    }
  }

  // Static because the painting lambda in Watch captures nothing.
  inline static Ref<PartLabels> labels;
  int seen = 0;
};

}  // namespace

TEST_F(Plate, OfEachPointIsWholeAndNeverOverItsMarker) {
  Open(400, 800, "sizeMedium", false);
  VisitAllPoints();
}

TEST_F(Plate, OfEachPointIsWholeInTheLeastRoom) {
  Open(360, 640, "sizeLarge", true);
  // Leaves 24 pixels at the bottom and 640 - 24 - 572 = 44 at the top. It is set after Open, so a
  // further second lets the layout follow.
  screen.safeArea = {0, 24, 360, 572};  // the device covers both ends
  StepFor(1);
  VisitAllPoints();
}

TEST_F(Plate, LeavesItsMarkerFreeHoweverQuicklyAllChanges) {
  Open(360, 640, "sizeLarge", true);
  const auto next = [] { Find<SelectNextPreviousSelectionObject>().SelectNext(); };
  const auto panel = [] { InformationTweeningManager::Instance()->ToggleFirstLevel(); };
  const auto undo = [] { CommandManager::Get().UndoLastCommand("global"); };
  // Swaps the sides of the window. It comes once in each of the 10 rounds, an even number, so
  // every first point starts in the upright window again.
  const auto turn = [] { windowOfFrames->Resize(screen.height, screen.width); };
  const std::vector<std::function<void()>> changes{next, next, panel, next, turn, undo, next};
  for (const char* first : {"ST_19", "BL_20", "REN_9", "GB_5", "LIV_1", "SI_9"}) {
    SelectionManager::Get().SearchSelect(first, true);
    for (int round = 0; round < 10; ++round) {
      for (const auto& change : changes) {
        change();
        // From 3 pictures in the first round to 12 in the last, or 0.1 s to 0.4 s, so the next
        // change breaks into the movement at ever different moments.
        Watch(3 + round, 1.0 / 30);
      }
      Watch(20, 1.0 / 15);
    }
  }
  // At most 6 * (7 * 75 + 200) = 4350 pictures can be checked. The bound makes sure that the plate
  // was really there in a good part of them and the test did not pass on skipped ones.
  EXPECT_GT(seen, 1000);
}
