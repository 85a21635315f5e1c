// draw_pictures DATA_FOLDER OUTPUT_FOLDER SHARE SHARES [KEY...]
// Draws every picture of a point or meridian that has its turn in this share of the work. Keys
// choose some of them.
#include <algorithm>
#include <glm/geometric.hpp>
#include <iostream>
#include <set>

#include "engine/media/pictures.h"
#include "engine/render/texture.h"
#include "engine/system/files.h"
#include "engine/system/screen.h"
#include "framing.h"

namespace {

constexpr Vec2 pointSize(460, 250), halfCourseSize(170, 240);  // interface units
constexpr Vec2 pointCaption(290, 42), courseCaption(150, 28);  // as large as it gets, and its gap
constexpr float pointScale = 2, courseScale = 2.7f, thumbnailScale = 0.6f;
constexpr int quality = 58;

// "LU_11" gives "LU". A name without "_" comes back whole.
std::string MeridianOf(const SelectionObject& part) {
  return part.completeCleanName.substr(0, part.completeCleanName.find('_'));
}
bool IsPoint(const SelectionObject& part) { return part.visibilityTag == "acupoint"; }

// All pictures come from one stage that keeps its settings between them, so both ways of drawing
// set size, free corner, selection, shown parts and names anew.
class Drawer {
 public:
  Drawer(const std::string& data, std::string output) : stage_(data), output_(std::move(output)) {
    stage_.ShowNames(true);
  }

  void Draw(SelectionObject& part) { IsPoint(part) ? DrawPoint(part) : DrawCourse(part); }

 private:
  void DrawPoint(SelectionObject& point) {
    stage_.Resize(pointSize, pointScale);
    stage_.KeepFree(pointCaption);
    stage_.ShowOnly({});
    stage_.Select(&point);
    for (const Closeness closeness : {Closeness::Wide, Closeness::Near}) {
      const bool isWide = closeness == Closeness::Wide;
      // From afar there is only room for points of the same meridian.
      stage_.NameOnly([&](const SelectionObject& other) {
        if (other.side == SelectionObjectSide::left) return false;
        return isWide ? MeridianOf(other) == MeridianOf(point) : AreNeighbours(point, other);
      });
      // FramePoint may move the stage's camera while it tries out sides, so its shot has to be
      // shown before drawing.
      stage_.Show(FramePoint(point, closeness, stage_));
      Save(point, isWide ? "location_wide" : "location_near", *stage_.Draw());
    }
  }

  // Two views side by side, without other lines and with the names of its ends.
  void DrawCourse(SelectionObject& line) {
    // In the order of the selection list; its first and last entries count as the meridian's ends,
    // so at least one point must be found.
    SelectionObjects points;
    for (const auto& part : SelectionManager::Get().allSelectionObjects) {
      const bool isOnLine = IsPoint(*part) && MeridianOf(*part) == line.completeCleanName;
      if (isOnLine && part->side != SelectionObjectSide::left) points.push_back(part);
    }
    const auto isShown = [&](const SelectionObject& part) {
      return part.completeCleanName == line.completeCleanName || &part == points.front().Get() ||
             &part == points.back().Get();
    };
    // Has to come before the texture below, which takes its measures from the screen. 170 by 240
    // units at 2.7 make halves of 459 by 648 pixels.
    stage_.Resize(halfCourseSize, courseScale);
    stage_.Select(nullptr);
    stage_.ShowOnly(isShown);
    stage_.NameOnly({});
    Texture both(screen.width * 2, screen.height);
    const auto shots = FrameCourse(line);
    std::array<SelectionObjects, 2> onTop;
    // Draws both halves and returns the ends that neither of them named. HasNamed asks about the
    // latest picture, so it is called after each Draw.
    const auto draw = [&] {
      SelectionObjects unnamed{points.front(), points.back()};
      for (const size_t i : {0, 1}) {
        stage_.KeepFree(i == 0 ? courseCaption : Vec2(0));
        stage_.Show(shots[i]);
        both.SetBlock(static_cast<int>(i) * screen.width, 0, screen.width, screen.height,
                      stage_.Draw(onTop[i])->Pixels());
        std::erase_if(unnamed, [&](const auto& end) { return stage_.HasNamed(*end); });
      }
      return unnamed;
    };
    // A second round puts the markers of hidden ends on top, each in the view chosen for it, and
    // redraws both halves. An end that still lacks its name ends the run with an error.
    if (const SelectionObjects hidden = draw(); !hidden.empty()) {
      for (const auto& end : hidden) onTop[ShotOfHiddenEnd(*end)].push_back(end);
      if (!draw().empty()) throw std::runtime_error(line.completeCleanName + " has an unnamed end");
    }
    Save(line, "course", both);
  }

  // Scales the picture itself for the thumbnail, so the full one is written first and the caller
  // is left with the small one: 920 by 500 becomes 552 by 300.
  void Save(const SelectionObject& part, const std::string& name, Texture& picture) const {
    const std::string path = output_ + "/en/" + part.GetCategoryFolder() + "/" +
                             part.GetNameFolder() + "/_files/" + name;
    Files::Write(path + ".jpg", Pictures::ToJpeg(picture, quality));
    const auto scaled = [](int size) { return static_cast<int>(size * thumbnailScale); };
    picture.Scale(scaled(picture.Width()), scaled(picture.Height()));
    Files::Write(path + "_thumbnail.jpg", Pictures::ToJpeg(picture, quality));
  }

  Stage stage_;
  std::string output_;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 5) {
    std::cerr << "usage: draw_pictures DATA_FOLDER OUTPUT_FOLDER SHARE SHARES [KEY...]\n";
    return 2;
  }
  try {
    const size_t share = std::stoul(arguments[3]), shares = std::stoul(arguments[4]);
    // Its stage fills the selection list that the loop goes through.
    Drawer drawer(arguments[1], arguments[2]);
    const std::set<std::string> keys(arguments + 5, arguments + count);
    size_t number = 0;
    for (const auto& part : SelectionManager::Get().allSelectionObjects) {
      if (part->side == SelectionObjectSide::left) continue;
      if (!keys.empty() && !keys.contains(part->completeCleanName)) continue;
      // Counts only parts that passed the filters, so the shares differ by one part at most.
      // Shares are numbered from 0: with SHARES 3, share 1 draws parts 1, 4 and 7.
      if (number++ % shares == share) drawer.Draw(*part);
    }
  } catch (const std::exception& failure) {
    std::cerr << "draw_pictures: " << failure.what() << "\n";
    return 1;
  }
}
