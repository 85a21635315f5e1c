/*
 * Lays out a stack of a wrapping text and a picture and compares their places, measured downwards
 * from the upper left of a canvas 800 high. A step lays out the first time, a direct run the
 * second.
 */
#include "engine/ui/screen_points.h"
#include "tests/engine/interface_fixture.h"

namespace {

struct Text : Graphic {  // ten units for each letter, in lines of twenty
  float letters = 0;
  Vec2 PreferredSize(float width) const override {
    const float across = std::min(width, letters * 10);
    // In the page's inner width of 80, 12 letters need 120 and so take two lines, 40 high.
    return {across, 20 * std::ceil(letters * 10 / across)};
  }
  void Paint(Painter&) override {}
};

Rect PlaceOf(const SceneObject& element) {  // from the canvas's upper left
  const auto corners = element.GetRect()->WorldCorners();
  return {corners[1].x, 800 - corners[1].y, corners[2].x - corners[1].x,
          corners[1].y - corners[0].y};
}

}  // namespace

TEST_F(Interface, AStackFitsItsContentAndWrapsTexts) {
  SceneObject& page = Add("Page", {20, 30, 100, 10});
  Stack& stack = page.Add<Stack>();
  stack.vertical = true;
  stack.padding = {10, 5, 10, 5};
  stack.spacing = 4;
  stack.SetFit(Fit::Height);
  SceneObject& text = SceneObject::Create("Text", &page);
  text.Add<Text>().letters = 12;
  SceneObject& picture = Add("Picture", {0, 0, 30, 40}, &page);
  Step();
  EXPECT_EQ(PlaceOf(text), (Rect{30, 35, 80, 40}));
  EXPECT_EQ(PlaceOf(picture), (Rect{30, 79, 30, 40}));
  // 5 + 40 + 4 + 40 + 5 = 94. With 3 letters the text takes one line of 20, which gives 74.
  EXPECT_EQ(PlaceOf(page), (Rect{20, 30, 100, 94}));
  text.Get<Text>()->letters = 3;
  Layout::Run(page);
  EXPECT_EQ(PlaceOf(page).height, 74);
}
