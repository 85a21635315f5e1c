// The step for tours that are about what comes after a selection.
#include "body/selection/selection_manager.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

void Select(Tour& tour, const YAML::Node& node) {
  const auto part = node.as<std::string>();
  if (!SelectionManager::Get().SearchSelect(part, true)) {
    throw std::runtime_error("there is no part " + part);
  }
  tour.Frames(1.5);
}

const Steps steps{{"select", Select}};

}  // namespace
}  // namespace tours
