/*
 * Paints each shape of a table onto a blank texture of five by five and compares a sketch of its
 * alpha with the expected rows. The patch that the paint method returns then clears the texture,
 * and a texel left over would show that the patch missed part of the shape.
 */
#include "drawing/brush.h"

#include <gtest/gtest.h>

namespace {

using namespace drawing;

// Its rows from the top, with # where it is painted.
std::string Sketch(const Texture& texture) {
  // Row 0 is the lowest, so y counts down. Each row ends in a space, the last one too.
  std::string rows;
  for (int y = texture.Height() - 1; y >= 0; --y, rows += ' ') {
    for (int x = 0; x < texture.Width(); ++x) rows += texture.GetPixel(x, y).a > 0 ? '#' : '.';
  }
  return rows;
}

TEST(Brush, PaintsShapesAndTellsWhere) {
  const struct {
    Patch (Brush::*paint)(Texture&, Texel, Texel) const;
    // Size 2 also covers the texel to the right and the one above: the arrow within {1, 1} fills x
    // and y of 1 and 2.
    int size;
    Texel from, to;
    std::string expected;
  } cases[] = {{&Brush::DrawLine, 1, {4, 0}, {0, 4}, "#.... .#... ..#.. ...#. ....# "},
               {&Brush::DrawLine, 2, {-3, 4}, {9, 4}, "##### ..... ..... ..... ..... "},
               {&Brush::DrawArrow, 2, {1, 1}, {1, 1}, "..... ..... .##.. .##.. ..... "},
               {&Brush::DrawArrow, 1, {2, 0}, {2, 4}, "..#.. .###. #.#.# ..#.. ..#.. "},
               {&Brush::DrawBox, 1, {3, 3}, {0, 1}, "..... ####. #..#. ####. ..... "},
               {&Brush::DrawEllipse, 1, {0, 0}, {4, 4}, ".###. #...# #...# #...# .###. "},
               {&Brush::DrawEllipse, 1, {2, 0}, {3, 4}, "..#.. ..#.. ..#.. ..#.. ..#.. "},
               {&Brush::DrawEllipse, 3, {0, 2}, {4, 3}, "..... .###. .###. .###. ..... "}};
  for (const auto& each : cases) {
    Texture texture(5, 5);
    Brush brush;
    brush.SetColor(white);
    brush.SetSize(each.size);
    const Patch patch = (brush.*each.paint)(texture, each.from, each.to);
    EXPECT_EQ(Sketch(texture), each.expected);
    patch.Clear(texture);
    EXPECT_EQ(Sketch(texture).find('#'), std::string::npos) << each.expected;
  }
}

}  // namespace
