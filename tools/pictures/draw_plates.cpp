// draw_plates DATA_FOLDER OUTPUT_FOLDER [NAME...]
// Draws plates for printing, in both themes: the whole body from eight sides, and its regions with
// the codes of their points. Names choose some of them by their beginnings.
#include <algorithm>
#include <array>
#include <glm/geometric.hpp>
#include <iostream>
#include <set>

#include "body/selection/region.h"
#include "engine/media/pictures.h"
#include "engine/system/files.h"
#include "stage.h"

namespace {

constexpr float pixelsPerUnit = 2, bodyPixelsPerUnit = 1.25f;
constexpr float crotch = 74;  // centimetres above the floor

struct Plate {
  std::string name;
  std::set<std::string> regions;
  float pitch, yaw;
  float size;                  // interface units for a centimetre
  bool isCut = false;          // without the other leg
  bool showsBothSides = true;  // else the left one
};
const std::set<std::string> trunk{"chest", "abdomen", "back"};
const Plate plates[] = {{"head front", {"head"}, 0, 0, 40},
                        {"head side", {"head", "neck"}, 0, -90, 36},
                        {"head back", {"head"}, 0, 180, 40},
                        {"head top", {"head"}, 80, 0, 40},
                        {"trunk front", trunk, 0, 0, 22},
                        {"trunk side", trunk, 0, -60, 22},
                        {"trunk back", trunk, 0, 180, 22},
                        {"arm front", {"arm", "hand"}, 0, 0, 20, false, false},
                        {"arm side", {"arm", "hand"}, 0, -60, 20, false, false},
                        {"arm back", {"arm", "hand"}, 0, 180, 20, false, false},
                        {"hand palm", {"hand"}, 0, 0, 40, false, false},
                        {"hand back", {"hand"}, 0, 180, 40, false, false},
                        {"leg front", {"leg", "foot"}, 0, 0, 16},
                        {"leg outside", {"leg", "foot"}, 0, -90, 16, false, false},
                        {"leg inside", {"leg", "foot"}, 0, 90, 16, true, false},
                        {"leg back", {"leg", "foot"}, 0, 180, 16},
                        {"foot top", {"foot"}, 50, 0, 36, false, false},
                        {"foot outside", {"foot"}, 10, -90, 36, false, false},
                        {"foot inside", {"foot"}, 10, 90, 36, true, false},
                        {"foot sole", {"foot"}, -80, 90, 36, false, false}};

Vec3 PlaceOf(const SelectionObject& part) {
  return part.objRenderer->object->GetTransform().Position();
}

// One shared region is enough. Where only one side is shown, just the parts marked right drop out,
// so points that belong to neither side stay.
bool IsIn(const SelectionObject& part, const Plate& plate) {
  const bool isShownSide = plate.showsBothSides || part.side != SelectionObjectSide::right;
  return part.visibilityTag == "acupoint" && isShownSide &&
         std::ranges::any_of(part.bodypartCategories, [&](const auto& region) {
           return plate.regions.contains(region->name);
         });
}

// Around all points of its regions.
Shot FramePlate(const Plate& plate) {
  constexpr float margin = 5;
  Shot shot;
  shot.view.Rotation = {plate.pitch, plate.yaw, 0};
  const Quat rotation = RotationFromAngles(shot.view.Rotation);
  // Measured along the view's own axes, so that width and height are those of the picture; the
  // centre is turned back into the body's axes afterwards.
  Bounds bounds;
  for (const auto& part : SelectionManager::Get().allSelectionObjects) {
    // On a cut plate only points up to the crotch count, since above it the cut would go through
    // the trunk.
    const bool isBesideCut = plate.isCut && PlaceOf(*part).y > crotch;
    if (IsIn(*part, plate) && !isBesideCut) bounds.Add(glm::inverse(rotation) * PlaceOf(*part));
  }
  shot.view.Position = rotation * bounds.Center();
  // The margin is added on both sides: points 20 cm apart make a view of 30 cm, which at a size of
  // 40 and 2 pixels per unit is 2400 pixels.
  shot.view.Frustum = Vec2(bounds.high - bounds.low) + 2 * margin;
  // Show sets the near plane this far before the centre. At a yaw of 90 that is about x = 0, the
  // middle of the body: for a leg centred at x = 12, all that lies more than 12 cm before it, the
  // other leg included, is cut away.
  if (plate.isCut) shot.before = shot.view.Position.x;
  return shot;
}

// Keeps one stage for both themes, so what one plate sets is still there for the next.
class Press {
 public:
  Press(const std::string& data, std::string output, std::vector<std::string> wanted)
      : stage_(data), output_(std::move(output)), wanted_(std::move(wanted)) {}

  void PrintAll(const std::string& theme) {
    stage_.SetTheme(theme);
    for (int yaw = 0; yaw < 360; yaw += 45) {
      // Asks for "body" alone, so the eight views come together or not at all; a NAME such as
      // "body 45" finds none of them.
      if (!IsWanted("body")) break;
      stage_.Resize({1150, 1960}, bodyPixelsPerUnit);
      stage_.Show({{.Position = {0, 87, 0}, .Rotation = {0, yaw, 0}, .Frustum = {100, 190}}});
      Print("body " + std::to_string(yaw) + " " + theme);
    }
    for (const Plate& plate : plates) {
      if (!IsWanted(plate.name)) continue;
      const Shot shot = FramePlate(plate);
      // The window takes the shape of the view, and has to do so before Show, which works out the
      // distance from the camera's aspect.
      stage_.Resize(shot.view.Frustum * plate.size, pixelsPerUnit);
      stage_.Show(shot);
      stage_.ShowNames(true);
      // Plates with both sides frame both but name only the left points and those of neither side,
      // so that no code stands twice.
      stage_.NameOnly([&](const SelectionObject& part) {
        return part.side != SelectionObjectSide::right && IsIn(part, plate);
      });
      Print(plate.name + " " + theme);
      // Off again for the body views of the next theme, which carry no names.
      stage_.ShowNames(false);
    }
  }

 private:
  // No names at all means everything; "leg" picks the four leg plates.
  bool IsWanted(const std::string& name) const {
    return wanted_.empty() ||
           std::ranges::any_of(wanted_, [&](const auto& start) { return name.starts_with(start); });
  }
  void Print(const std::string& name) {
    Files::Write(output_ + "/" + name + ".png", Pictures::ToPng(*stage_.Draw()));
  }

  Stage stage_;
  std::string output_;
  std::vector<std::string> wanted_;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "usage: draw_plates DATA_FOLDER OUTPUT_FOLDER [NAME...]\n";
    return 2;
  }
  try {
    Press press(arguments[1], arguments[2], {arguments + 3, arguments + count});
    for (const char* theme : {"light", "dark"}) press.PrintAll(theme);
  } catch (const std::exception& failure) {
    std::cerr << "draw_plates: " << failure.what() << "\n";
    return 1;
  }
}
