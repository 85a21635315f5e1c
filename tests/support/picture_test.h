/*
 * Renders interface templates off screen and checks how their texts lie. Start has to come first:
 * it makes the window and returns the canvas that Use and Write fill. Draw then lets the layout
 * settle, paints and returns the pixels, while ExpectTextsToFit measures the laid-out labels.
 */
#pragma once
#include <nlohmann/json.hpp>

#include "engine/core/log.h"
#include "engine/render/flat_painter.h"
#include "engine/scene/scene_data.h"
#include "engine/scene/world.h"
#include "engine/system/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/classes.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "tests/support/frames.h"
#include "tests/support/globals.h"
#include "tests/support/offscreen.h"
#include "tests/support/on_screen.h"
#include "tests/support/places.h"
#include "tests/support/top_left.h"

// Shows templates on a canvas, two pixels to a unit. With PICTURES set to a folder the pictures are
// kept there. A warning in the log fails the test.
class PictureTest : public Offscreen {
 protected:
  // Doesn't call the SetUp of Offscreen, so there is no window until Start sets a size.
  void SetUp() override {
    AddInterfaceElementClasses();
    Assets::SetFolder(DataFolder() + "/assets");
  }
  void TearDown() override {
    // The log is checked first, so messages from the clearing below don't count.
    for (const LogLine& line : log_.lines) {
      EXPECT_LT(line.level, LogLevel::Warning) << line.text;
    }
    world.Clear();
    Assets::UnloadAll();
    ResetGlobals();
  }

  // Writes the theme's colors into the shared color assets, so everything that reads these assets
  // afterwards gets them.
  static void ApplyTheme(const std::string& name) {
    const Json& theme = SceneData::Find("values", name)->at("UIColorTheme").at("themeUIColors");
    for (const Json& entry : theme) {
      field_data::Read(entry.at("color"),
                       Assets::Find<ColorAsset>(entry.at("colorAsset").get<std::string>())->color);
    }
  }

  // Places a copy, so the template stays as it is. The copy keeps the template's size.
  static SceneObject& Use(const std::string& source, SceneObject& parent, Vec2 place) {
    SceneObject& copy =
        SceneObject::Copy(*Assets::Find<SceneObject>("template:" + source), &parent);
    const Vec2 size = copy.GetRect()->Size();
    PlaceFromTopLeft(copy, {place.x, place.y, size.x, size.y});
    return copy;
  }
  static void Write(const std::string& style, const std::string& text, SceneObject& parent,
                    Vec2 place, float width) {
    SceneObject& label = Use(style, parent, place);
    label.Get<Label>()->SetText(text);
    // Replaces the size that Use took from the template.
    label.GetRect()->SetSizeDelta({width, 40});
  }

  SceneObject& Start(int width, int height) {
    // A page of 200 x 100 units gets 400 x 200 pixels. Window and screen need the same size,
    // because Screenshot reads as many pixels as the screen has.
    SetSize(width * 2, height * 2);
    screen.Resize(width * 2, height * 2);
    SceneObject& canvas = SceneObject::CreateRect("Canvas");
    canvas.Add<Canvas>().SetScaleFactor(2);
    canvas.Add<EventSystem>();
    canvas.Add<Image>().SetColor(Tint(Assets::Find<ColorAsset>("value:surface")));
    return canvas;
  }
  const Texture& Draw(const std::string& name) {
    // Ten frames, 0.2 seconds in all, let layouts that depend on each other settle before
    // painting.
    for (int i = 0; i < 10; ++i) {
      world.Step(0.02);
      Layout::Run();
    }
    FlatPainter painter;
    painter.Begin();
    Canvas::PaintAll(painter);
    painter.End();
    return Screenshot(name);
  }
  // No text reaches over the page's sides or lies over another.
  static void ExpectTextsToFit(const SceneObject& page) {
    const Rect room = OnScreen::ScreenRect(page);
    std::vector<Rect> taken;
    for (const auto* label : page.GetAllBelow<AnyLabel>(false)) {
      // An empty label shows nothing, so it may lie anywhere.
      if (label->Text().empty()) continue;
      const Rect place = OnScreen::ScreenRect(*label->object);
      EXPECT_GE(place.x, room.x) << label->Text();
      EXPECT_LE(place.x + place.width, room.x + room.width) << label->Text();
      // This compares in the label's own units, with one unit of tolerance; the checks above are
      // in pixels.
      EXPECT_LE(label->Layout()->size.x, label->object->GetRect()->Size().x + 1) << label->Text();
      for (const Rect& other : taken) {
        const Rect shared = place.Intersect(other);
        // An overlap of 10 x 0.5 pixels passes; it has to exceed one pixel both ways to fail.
        EXPECT_FALSE(shared.width > 1 && shared.height > 1) << label->Text();
      }
      // Added after its own checks, so a label is compared only with earlier ones and never with
      // itself.
      taken.push_back(place);
    }
    // Without this, a page that shows no text would pass unchecked.
    EXPECT_FALSE(taken.empty());
  }

 private:
  // As a member it exists before SetUp runs, so warnings from there count too.
  LogRecorder log_;
};
