/*
 * Puts the body before the camera and plays the user's hands by writing to the global input and
 * stepping the world. Press, Move and Release change the touches and then call Frame, which lets
 * the world see them once and ages them afterwards, as a system would between two frames. Tests
 * read the outcome through the navigation, the command manager and the flights, or through
 * OnScreen and PlaceOnBody, which convert between places in the world and pixels.
 */
#pragma once
#include <algorithm>

#include "body/camera/flight.h"
#include "body/camera/navigation.h"
#include "body/classes.h"
#include "engine/core/clock.h"
#include "engine/engine.h"
#include "engine/media/pictures.h"
#include "engine/render/colliders.h"
#include "engine/render/model_bundle.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderers.h"
#include "engine/scene/world.h"
#include "engine/system/files.h"
#include "engine/system/input.h"
#include "engine/system/screen.h"
#include "engine/system/window.h"
#include "kit/classes.h"
#include "tests/support/kit_test.h"
#include "tests/support/places.h"

// The body before the app's camera, in a window of 400 x 800, and hands to move it with. With
// PICTURES set to a folder, what a test shows on its way is kept there.
struct CameraScene : KitTest {
  void SetUp() override {
    Engine::Start();
    AddKitClasses();
    AddBodyClasses();
    Assets::SetFolder(DataFolder() + "/assets");
    screen = {};
    screen.Resize(400, 800);
    if (PictureFolder()) {
      window =
          std::make_unique<Window>(Window::Options{.width = 400, .height = 800, .offscreen = true});
    }
    // With pictures every template of the bundle is shown and the others are painted; without them
    // the body is enough.
    for (const std::string& name :
         PictureFolder() ? Bundle().Templates() : std::vector<std::string>{"body"}) {
      SceneObject& part = SceneObject::Copy(*Bundle().FindTemplate(name));
      if (name == "body") body = &part;
      if (name != "body") Paint(part);
    }
    commands = &AddManager<CommandManager>();
    navigation =
        SceneObject::Copy(*Assets::Find<SceneObject>("template:body-camera")).Get<CamNavigation>();
    flights = AutoLocate_Manager::Instance();
    Frame();
  }
  void TearDown() override {
    // Input is global; a finger left down here would still be touching in the next test.
    input = {};
    KitTest::TearDown();
  }

  // Input is aged after the step, so the world sees a beginning, an end or a wheel turn for one
  // frame. Held buttons and resting fingers stay until the test changes them.
  void Frame() {
    world.Step(1.0 / framesPerSecond);
    std::erase_if(input.touches,
                  [](const Touch& touch) { return touch.phase == TouchPhase::Ended; });
    for (Touch& touch : input.touches) touch.phase = TouchPhase::Stationary;
    for (int button = 0; button < 3; ++button)
      input.buttonDown[button] = input.buttonUp[button] = false;
    input.wheel = 0;
  }
  void Frames(double seconds) {
    // Counts whole frames, so no rounding error adds one: 0.1 seconds are 6 frames at 60 and 3 at
    // 30.
    for (int left = static_cast<int>(std::lround(seconds * framesPerSecond)); left > 0; --left)
      Frame();
  }

  void Press(std::vector<Vec2> fingers) {
    for (const Vec2& finger : fingers) {
      // The number of fingers already down becomes the id, so two pressed together get 0 and 1.
      input.touches.push_back({static_cast<int>(input.touches.size()), finger, TouchPhase::Began});
    }
    Frame();
  }
  // All at once, each along its own line.
  void Move(std::vector<Vec2> to, double seconds = 0.3) {
    // Shares are taken from the starting places, so errors don't add up and the last step lands on
    // the goal. Goals belong to touches by index: there may be fewer goals than fingers, but not
    // more.
    std::vector<Vec2> from;
    for (const Touch& touch : input.touches) from.push_back(touch.position);
    const int steps = static_cast<int>(std::lround(seconds * framesPerSecond));
    for (int step = 1; step <= steps; ++step) {
      for (size_t i = 0; i < to.size(); ++i) {
        const float share = static_cast<float>(step) / static_cast<float>(steps);
        input.touches[i].position = from[i] + (to[i] - from[i]) * share;
        input.touches[i].phase = TouchPhase::Moved;
      }
      Frame();
    }
  }
  void Release() {
    for (Touch& touch : input.touches) touch.phase = TouchPhase::Ended;
    Frame();
  }
  void Swipe(Vec2 from, Vec2 to, double seconds = 0.3) {
    Press({from});
    Move({to}, seconds);
    Release();
  }

  // Of the part of the window that the camera has.
  Vec2 Middle() const { return navigation->cam->PixelRect().Center(); }
  Vec3 PlaceOnBody(Vec2 position) const {
    // Something must lie under the position, as there is no fallback for a ray that misses.
    return CastRay(navigation->cam->RayThrough(position)).value().point;
  }
  Vec2 OnScreen(Vec3 place) const { return Vec2(navigation->cam->WorldToScreen(place)); }

  void Picture(const std::string& name) {
    if (!window) return;
    RequestDraw();
    Engine::Draw(*window);
    Texture picture(screen.width, screen.height);
    ReadPixels(picture,
               {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)});
    Files::Write(std::string(PictureFolder()) + "/" + name + ".png", Pictures::ToPng(picture));
  }

  // Also sets how many steps a Move takes, so a gesture lasts equally long at every rate.
  float framesPerSecond = 60;
  SceneObject* body = nullptr;
  CommandManager* commands = nullptr;
  CamNavigation* navigation = nullptr;
  AutoLocate_Manager* flights = nullptr;

 private:
  static const char* PictureFolder() { return std::getenv("PICTURES"); }
  static ModelBundle& Bundle() {
    // Loaded at the first call and kept for later tests, which work on copies of its templates.
    static const auto bundle = ModelBundle::Load(DataFolder() + "/assets/body/body.glb");
    return *bundle;
  }
  void Paint(SceneObject& part) {
    auto* line = part.Get<LineRenderer>();
    Renderer& renderer = line ? static_cast<Renderer&>(*line) : part.Add<MarkerRenderer>();
    // Index 0 is for markers, 1 for lines. Each material is made when first needed and then
    // shared; renderers get a bare pointer, so this scene has to keep it alive.
    auto& material = materials[line != nullptr];
    if (!material) {
      material = std::make_shared<Material>(line ? "line" : "marker", Color{0.05f, 0.4f, 0.34f, 1});
      material->SetColor("_Casing", white);
    }
    renderer.SetMaterial(material.get());
  }

  std::unique_ptr<Window> window;
  std::shared_ptr<Material> materials[2];
};
