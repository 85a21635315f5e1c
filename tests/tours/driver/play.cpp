// Random play.
#include "engine/system/application.h"
#include "engine/system/screen.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

void Take(Tour& tour, const std::string& step, const std::string& argument) {
  YAML::Node script;
  script[0][step] = argument;
  tour.Run(script, "play");
}

// Whatever a child might do with the app.
void Play(Tour& tour, const YAML::Node& node) {
  const auto below = [&](int end) {
    return static_cast<int>(tour.random() % static_cast<unsigned>(end));
  };
  const auto place = [&] { return Vec2(below(screen.width), below(screen.height)); };
  const std::vector<std::string> keys{"Tab",  "Return", "Escape",    "Left",           "Right",
                                      "Down", "Space",  "Control+Z", "Control+Shift+Z"};
  for (int i = 0; i < node.as<int>(); ++i) {
    const int kind = below(12);
    if (kind == 11) {
      tour.window.Resize(200 + below(below(2) ? 3800 : 600), 200 + below(below(2) ? 1800 : 600));
    } else if (kind == 10) {
      SDL_Event event{};
      event.type = application.isPaused ? SDL_APP_DIDENTERFOREGROUND : SDL_APP_WILLENTERBACKGROUND;
      SDL_PushEvent(&event);
    } else if (kind == 9) {
      below(2) ? Take(tour, "wheel", std::to_string(below(9) - 4))
               : Take(tour, "type", below(2) ? "san" : "\n穴 </b>");
    } else if (kind < 3) {
      Take(tour, "key", keys[static_cast<size_t>(below(static_cast<int>(keys.size())))]);
    } else {
      tour.Press(place());
      tour.Frame();
      for (int moves = kind < 6 ? below(20) : 0; moves > 0; --moves) {
        tour.Move(tour.finger + Vec2(below(41) - 20, below(41) - 20));
        tour.Frame();
      }
      tour.Release();
    }
    tour.Frames(0.1 * below(10));
  }
}

const Steps steps{{"play", Play}};

}  // namespace
}  // namespace tours
