// The steps that change what is around the app: its window, its device, the network.
#include "engine/system/http.h"
#include "engine/system/screen.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

// The script gives interface units and the window takes pixels: 400x800 at density 2 becomes 800
// by 1600. The edges are covered afterwards because they are worked out from the new screen size.
void Resize(Tour& tour, const YAML::Node& node) {
  const Vec2 size = ReadSize(node.as<std::string>()) * tour.options.density;
  tour.window.Resize(static_cast<int>(size.x), static_cast<int>(size.y));
  tour.CoverEdges();
  tour.Frames(0.1);
}

void Turn(Tour& tour, const YAML::Node&) {
  tour.window.Resize(screen.height, screen.width);
  tour.CoverEdges();
  tour.Frames(0.5);
}

void SetMouse(Tour& tour, const YAML::Node& node) { tour.options.mouse = node.as<bool>(); }
// CoverEdges leaves the safe area alone once the notch is off, so the resize to the same size has
// to come before it.
void SetNotch(Tour& tour, const YAML::Node& node) {
  tour.options.notch = node.as<bool>();
  screen.Resize(screen.width, screen.height);
  tour.CoverEdges();
}

// Every value but "off" counts as on.
void Network(Tour&, const YAML::Node& node) {
  const bool on = node.as<std::string>() != "off";
  reachability = [on] { return on ? Reachability::LocalNetwork : Reachability::None; };
}

void Restart(Tour& tour, const YAML::Node&) { tour.Restart(); }

// The scene is kept in the options, so later restarts open it too.
void SetScene(Tour& tour, const YAML::Node& node) {
  tour.options.scene = TEST_SCENES + node.as<std::string>();
  tour.Restart();
}

const Steps steps{{"size", Resize},    {"turn", Turn},       {"mouse", SetMouse},
                  {"notch", SetNotch}, {"network", Network}, {"restart", Restart},
                  {"scene", SetScene}};

}  // namespace
}  // namespace tours
