// The steps that hands take: on the screen, with the mouse and on the keyboard.
#include <array>
#include <sstream>

#include "engine/ui/scroll_view.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

// Only puts the event into SDL's queue; the app meets it when a frame runs. The fields that aren't
// named stay zero.
void PushKey(Uint32 type, SDL_Keycode key) {
  SDL_Event event{};
  event.key = {.type = type, .keysym = {.sym = key}};
  SDL_PushEvent(&event);
}

void Tap(Tour& tour, const YAML::Node& node) {
  // Looked up before the press, which may move or hide the target.
  const Vec2 place = tour.PlaceOf(node);
  tour.Press(place);
  tour.Frame();
  tour.Frame();
  tour.Release();
  tour.Frame();
  tour.Frame();
}

void TapTogether(Tour& tour, const YAML::Node& node) {
  // Both places are found before a finger goes down, since the first touch could change the
  // screen.
  const std::array places{tour.PlaceOf(node[0]), tour.PlaceOf(node[1])};
  for (const Uint32 type : {SDL_FINGERDOWN, SDL_FINGERUP}) {
    for (int finger = 0; finger < 2; ++finger) {
      PushFinger(type, finger, places[static_cast<size_t>(finger)]);
    }
    // After the loop over the fingers, so that both go down, or up, in the same frame.
    tour.Frame();
    tour.Frame();
  }
}

void Drag(Tour& tour, const YAML::Node& node) {
  const Vec2 from = tour.PlaceOf(node["from"]), to = tour.PlaceOf(node["to"]);
  // Cut to whole frames, but at least two, so that even a drag of no length in time moves in
  // steps.
  const int steps =
      std::max(2, static_cast<int>(node["seconds"].as<double>(0.3) / Tour::frameSeconds));
  tour.Press(from);
  tour.Frame();
  for (int step = 1; step <= steps; ++step) {
    // The last step has a share of 1 and ends on the goal.
    tour.Move(from + (to - from) * (static_cast<float>(step) / static_cast<float>(steps)));
    tour.Frame();
  }
  if (node["hold"].as<bool>(false)) return;  // the finger stays down until "release"
  tour.Release();
  tour.Frame();
}

void LetGo(Tour& tour, const YAML::Node&) {
  tour.Release();
  tour.Frame();
}

void Pinch(Tour& tour, const YAML::Node& node) {
  const Vec2 center = tour.PlaceOf(node["at"]);
  const float from = node["from"].as<float>(), to = node["to"].as<float>();
  // Half the distance between the fingers, in pixels. From 100 to 200 at a density of 2, a share
  // of 0.5 gives 150 on either side of the center.
  const auto halfWay = [&](float share) {
    return Vec2((from + (to - from) * share) / 2 * tour.options.density, 0);
  };
  constexpr int steps = 20;
  const auto push = [&](Uint32 type, float share) {
    PushFinger(type, 0, center - halfWay(share));
    PushFinger(type, 1, center + halfWay(share));
    tour.Frame();
  };
  push(SDL_FINGERDOWN, 0);
  for (int step = 1; step <= steps; ++step) {
    push(SDL_FINGERMOTION, static_cast<float>(step) / steps);
  }
  // Lifts at the share of the last motion, so the fingers don't jump as they leave.
  push(SDL_FINGERUP, 1);
}

void Wheel(Tour& tour, const YAML::Node& node) {
  const auto notches = node.as<float>();
  // A part of a notch counts as a whole one: 2.5 sends three events, -1 sends one downwards, 0
  // none.
  for (float turned = 0; turned < std::abs(notches); ++turned) {
    SDL_Event event{};
    event.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = std::copysign(1.f, notches)};
    event.wheel.y = notches > 0 ? 1 : -1;
    SDL_PushEvent(&event);
    tour.Frame();
  }
}

void Hover(Tour& tour, const YAML::Node& node) {
  PushMouse(SDL_MOUSEMOTION, tour.PlaceOf(node));
  tour.Frames(0.2);
}

void Type(Tour& tour, const YAML::Node& node) {
  const auto text = node.as<std::string>();
  // Sends one character for each event and frame. In UTF-8 the bytes after a character's first
  // have the form 10xxxxxx, so both bytes of "é" go together.
  for (size_t begin = 0; begin < text.size();) {
    size_t end = begin + 1;
    while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;  // one character
    SDL_Event event{};
    event.text.type = SDL_TEXTINPUT;
    // The event was zeroed, so the copied bytes are followed by the ending zero.
    text.copy(event.text.text, end - begin, begin);
    SDL_PushEvent(&event);
    tour.Frame();
    begin = end;
  }
  tour.Frame();
}

// "Escape", or several that are held together: "Control+Shift+Z".
void PressKey(Tour& tour, const YAML::Node& node) {
  // All names are turned into keys before one is pressed, so an unknown name leaves no key held
  // down.
  std::vector<SDL_Keycode> keys;
  std::istringstream names(node.as<std::string>());
  for (std::string name; std::getline(names, name, '+');) {
    // SDL knows these keys by side: "Control" becomes "Left Ctrl", "Shift" becomes "Left Shift".
    if (name == "Control" || name == "Shift" || name == "Alt")
      name = "Left " + (name == "Control" ? "Ctrl" : name);
    keys.push_back(SDL_GetKeyFromName(name.c_str()));
    if (keys.back() == SDLK_UNKNOWN) throw StepFailed("there is no key " + name);
  }
  // In the order written and a frame apart, so that Control is already down when Z arrives.
  for (const auto key : keys) {
    PushKey(SDL_KEYDOWN, key);
    tour.Frame();
  }
  for (const auto key : keys) PushKey(SDL_KEYUP, key);
  tour.Frame();
  tour.Frame();
}

void Hold(Tour& tour, const YAML::Node& node) {
  tour.Press(tour.PlaceOf(node));
  tour.Frames(1.7);
  LetGo(tour, node);
}

void ScrollTo(Tour& tour, const YAML::Node& node) {
  const SceneObject& target = Need(node.as<std::string>());
  // Goes up through all ancestors, the innermost first, so a target in nested scroll views is
  // revealed in each of them.
  for (const SceneObject* above = target.Parent(); above; above = above->Parent()) {
    if (auto* view = above->Get<ScrollView>()) view->Reveal(*target.GetRect());
  }
  tour.Frames(0.1);
}

// The names that scripts use for these steps.
const Steps steps{{"tap", Tap},         {"tap-together", TapTogether},
                  {"long-press", Hold}, {"drag", Drag},
                  {"release", LetGo},   {"pinch", Pinch},
                  {"wheel", Wheel},     {"scroll-to", ScrollTo},
                  {"hover", Hover},     {"type", Type},
                  {"key", PressKey}};

}  // namespace
}  // namespace tours
