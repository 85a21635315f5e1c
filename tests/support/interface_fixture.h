/*
 * Gives interface tests a canvas with an event system, and plays fingers and keys by writing the
 * global input and running a frame. Touch is the base of Tap and Drag; it turns places counted
 * from the top into those of the input. Each gesture runs its own frames, so its effects can be
 * checked right after the call.
 */
#pragma once
#include <gtest/gtest.h>

#include "engine/core/redraw.h"
#include "engine/scene/asset.h"
#include "engine/scene/world.h"
#include "engine/system/input.h"
#include "engine/system/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "tests/support/frames.h"
#include "tests/support/globals.h"
#include "tests/support/top_left.h"

// A window of 400 x 800 pixels with one canvas of as many units, driven through the input. Places
// count from the upper left.
struct InterfaceTest : testing::Test {
  void SetUp() override {
    screen.Resize(400, 800);
    input = {};
    canvas = &SceneObject::CreateRect("Canvas");
    canvas->Add<Canvas>();
    events = &canvas->Add<EventSystem>();
    Step();
  }
  void TearDown() override {
    // Scene objects go before the assets that they may use.
    world.Clear();
    Assets::UnloadAll();
    ResetGlobals();
  }

  SceneObject& Add(const std::string& name, const Rect& place, SceneObject* parent = nullptr) {
    SceneObject& element = SceneObject::Create(name, parent ? parent : canvas);
    PlaceFromTopLeft(element, place);
    element.Add<Image>();
    return element;
  }

  static void Step(double seconds = 0.02) {
    world.Step(seconds);
    Layout::Run();
  }
  static void Touch(Vec2 place, TouchPhase phase, int id = 0) {
    // The input counts from the lower edge, so y = 100 becomes 700. The 800 has to match the
    // height in SetUp.
    input.touches = {{id, {place.x, 800 - place.y}, phase}};
    Step();
    // The frame has to see the end of the touch before it is removed. A touch that began or moved
    // stays for later steps.
    if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) input.touches.clear();
  }
  struct Finger {
    Vec2 place;
    TouchPhase phase;
  };
  static void Touch(const std::vector<Finger>& fingers) {
    input.touches.clear();
    for (const auto& [place, phase] : fingers) {
      // The position in the list becomes the id, so a finger has to keep its position from call to
      // call.
      input.touches.push_back(
          {static_cast<int>(input.touches.size()), {place.x, 800 - place.y}, phase});
    }
    Step();
  }
  static void Tap(Vec2 place) {
    Touch(place, TouchPhase::Began);
    Touch(place, TouchPhase::Ended);
  }
  static void Drag(Vec2 from, Vec2 to, int frames = 5) {
    Touch(from, TouchPhase::Began);
    // From x = 0 to 100 in 5 frames the finger moves to 20, 40, 60, 80 and 100, and is lifted
    // there.
    for (int i = 1; i <= frames; ++i) {
      Touch(from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)),
            TouchPhase::Moved);
    }
    Touch(to, TouchPhase::Ended);
  }
  static void Press(Key key) {
    // One frame sees the key down, the next sees it released.
    input.keysDown = {key};
    Step();
    input.keysDown.clear();
    Step();
  }

  SceneObject* canvas = nullptr;
  EventSystem* events = nullptr;
};
