// The steps that look at the app: they wait for something, expect it, or take a picture.
#include "app/start.h"
#include "engine/core/redraw.h"
#include "engine/engine.h"
#include "engine/media/pictures.h"
#include "engine/render/render_texture.h"
#include "engine/scene/world.h"
#include "engine/system/files.h"
#include "engine/system/screen.h"
#include "engine/ui/control.h"
#include "engine/ui/label.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

// Each label's text ends with a line break, so a wanted text without one can't be found half in
// one label and half in the next.
std::string AllTextOf(const SceneObject& object) {
  std::string text;
  for (const auto* label : object.GetAllBelow<AnyLabel>(false))
    text += OnScreen::TextOf(*label) + "\n";
  return text;
}

// The four names handled first hide a component's field of the same name. Fields come last, from
// the first component that has one so called, and a name nobody knows fails the step instead of
// giving an empty value.
std::string ValueOf(const SceneObject& object, const std::string& name) {
  const auto yes = [](bool value) { return value ? "true" : "false"; };
  if (name == "visible") return yes(OnScreen::IsVisible(object));
  if (name == "count") return std::to_string(object.Children().size());
  if (name == "enabled") {
    const auto* control = object.Get<Control>();
    // An object without a control counts as not enabled.
    return yes(control && control->IsInteractable());
  }
  if (name == "text") {
    // Takes one label only, the first found, whereas "contains" searches the texts of all labels
    // below the object.
    const auto* label = object.GetBelow<AnyLabel>(false);
    return label ? OnScreen::TextOf(*label) : "";
  }
  for (const auto& component : object.Components()) {
    for (const auto& field :
         FieldsOf([&](FieldVisitor& visit) { component->VisitFields(visit); })) {
      if (field.name == name) return field.type->show(field.field);
    }
  }
  throw StepFailed(object.Path() + " has no field " + name);
}

// What doesn't fit an expectation; empty if all does.
std::string Fits(const YAML::Node& node) {
  const auto path = node["object"].as<std::string>();
  const SceneObject* object = world.Find(path);
  for (const auto& entry : node) {
    const auto name = entry.first.as<std::string>();
    if (name == "object") continue;
    const auto wanted = entry.second.as<std::string>();
    if (name == "contains" && object) {
      const std::string text = AllTextOf(*object);
      if (text.find(wanted) != std::string::npos) continue;
      return path + " shows \"" + text + "\", without \"" + wanted + "\"";
    }
    // An object that isn't there counts as not visible, so "visible: false" holds for it. Any
    // other name gives "nothing": "count: 0" doesn't fit a missing object, as "nothing" is not
    // "0". "contains" ends here too if there is no object.
    const std::string found = object              ? ValueOf(*object, name)
                              : name == "visible" ? "false"
                                                  : "nothing";
    if (found != wanted)
      return path + ": " + name + " is \"" + found + "\", not \"" + wanted + "\"";
  }
  return "";
}

// A number waits that many seconds, the word "ready" waits for the end of start-up, and a map
// waits until it fits as an expectation.
void Wait(Tour& tour, const YAML::Node& node) {
  if (node.IsScalar() && node.as<std::string>() != "ready") return tour.Frames(node.as<double>());
  for (int frame = 0; frame < 60 * 60; ++frame) {
    // Tested before the frame is run, so what already holds costs no time.
    if (node.IsScalar() ? IsAppReady() : Fits(node).empty()) return;
    tour.Frame();
  }
  throw StepFailed(node.IsScalar() ? "start-up did not end" : Fits(node));
}

void Expect(Tour&, const YAML::Node& node) {
  if (const std::string fault = Fits(node); !fault.empty()) throw StepFailed(fault);
}

void Picture(Tour& tour, const YAML::Node& node) {
  RequestDraw();
  // Drawn here and now, so that the pixels read next show the app as the last step left it.
  Engine::Draw(tour.window);
  Texture picture(screen.width, screen.height);
  ReadPixels(picture, {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)});
  const auto file = std::filesystem::path(tour.options.out) / (node.as<std::string>() + ".png");
  // The name may hold folders: "home/menu" is written to home/menu.png below the output folder.
  std::filesystem::create_directories(file.parent_path());
  Files::Write(file, Pictures::ToPng(picture));
}

const Steps steps{{"wait", Wait}, {"expect", Expect}, {"picture", Picture}};

}  // namespace
}  // namespace tours
