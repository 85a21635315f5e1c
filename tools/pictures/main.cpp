/*
 * Draws a wide and a near picture of each chosen point and writes them as JPEG files. The
 * arguments are the data folder, the output folder, a step and a first number, then optional keys.
 * One stage serves all pictures: it is given the selection for each point, then the rule for
 * names, the view and the light for each picture before Draw. The sum of the files' bytes goes to
 * standard error at the end.
 */
#include <algorithm>
#include <glm/geometric.hpp>
#include <iostream>
#include <map>

#include "body/bodypart_category.h"
#include "engine/media/pictures.h"
#include "engine/system/files.h"
#include "framing.h"

Vec3 PlaceOf(const SelectionObject& part) { return part.object->GetTransform().Position(); }
std::string MeridianOf(const SelectionObject& part) { return part.completeCleanName.substr(0, part.completeCleanName.find('_')); }

int main(int count, char** arguments) {
  try {
    Stage stage(arguments[1], {460, 250}, 2);
    stage.ShowNames(true);
    int i = 0, step = std::stoi(arguments[3]), first = std::stoi(arguments[4]);
    size_t bytes = 0;
    for (auto& part : SelectionManager::Get().allSelectionObjects) {
      if (!part->objRenderer.Get() || part->visibilityTag != "acupoint" || part->side == SelectionObjectSide::right) continue;
      // Keys take the place of the counting, and each may be a whole name such as "LU_11" or a
      // meridian such as "LU". Without them, a step of 10 and a first of 3 draw points 3, 13 and
      // 23, counted from 0.
      if (count > 5) { if (!std::any_of(arguments + 5, arguments + count, [&](auto* a) { return part->completeCleanName == a || MeridianOf(*part) == a; })) continue; }
      else if (i++ % step != first) continue;
      stage.Select(part->uniqueID);
      for (bool near : {false, true}) {
        stage.Names().isNamed = [&](const SelectionObject& other) {
          if (other.side == SelectionObjectSide::right) return false;
          if (!near) return MeridianOf(other) == MeridianOf(*part);
          if (glm::distance(PlaceOf(other), PlaceOf(*part)) < 8) return true;
          return std::ranges::any_of(other.bodypartCategories, [&](auto& region) { return std::ranges::count(part->bodypartCategories, region) > 0; });
        };
        stage.Show(FramePoint(*part, near ? Closeness::Near : Closeness::Wide, stage));
        stage.Light(*part);
        auto picture = stage.Draw();
        auto jpg = Pictures::ToJpeg(*picture, 70);
        bytes += jpg.size();
        Files::Write(std::string(arguments[2]) + "/" + part->completeCleanName + (near ? "_near" : "_wide") + ".jpg", jpg);
      }
    }
    std::cerr << bytes << "\n";
  } catch (const std::exception& failure) {
    std::cerr << "draw_pictures: " << failure.what() << "\n";
    return 1;
  }
}
