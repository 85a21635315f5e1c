/*
 * Lays out text with the real fonts of the asset folder and checks the resulting glyphs, lines,
 * carets and links. Layout reads the markup into visibleText, picks fonts, breaks lines at the
 * given width and records carets as byte offsets into visibleText, not into the source. Most
 * expectations compare one layout with another or use a fixed size and line height, so they depend
 * little on the exact widths of letters. The last test feeds it random broken input.
 */
#include <algorithm>
#include <gmock/gmock.h>
#include <limits>
#include <random>

#include "engine/scene/asset.h"
#include "engine/text/fonts.h"
#include "tests/support/places.h"

namespace {

// As a width it means that only line breaks in the text itself start a new line.
constexpr float infinite = std::numeric_limits<float>::infinity();

struct Text : testing::Test {
  void SetUp() override { Assets::SetFolder(DataFolder() + "/assets"); }
  // Uses the index of a caret as the index of a glyph. That holds only while each character yields
  // one of each, so not for combined accents or joined emoji.
  static const TextLayout::Glyph& GlyphAt(const TextLayout& layout, int byte) {
    return layout.glyphs.at(layout.CaretBeforeByte(byte));  // where every character has one glyph
  }
  // Lines are byte ranges of visibleText, and the space at which a line was broken still belongs
  // to it.
  static std::vector<std::string> LinesOf(const TextLayout& layout) {
    std::vector<std::string> lines;
    for (const auto& line : layout.lines)
      lines.push_back(layout.visibleText.substr(line.begin, line.end - line.begin));
    return lines;
  }
};

}  // namespace

TEST_F(Text, ReadsMarkupWithCrossingTagsAndLeavesTheRest) {
  // Known tags vanish even when unpaired, while anything malformed or unknown stays as typed, so a
  // plain "<" in a text isn't lost.
  const std::pair<const char*, const char*> cases[] = {
      {"a <b>b</b> <i>c</i>", "a b c"},
      {"3 < 4 and <5>", "3 < 4 and <5>"},
      {"<b>open", "open"},
      {"</b>closed", "closed"},
      {"<link=\"ST 36\">x</link><link=a>y</link>", "xy"},
      {"one<br>two", "one\ntwo"},
      {"<size=big>x", "<size=big>x"},
      {"<color=#12>x<", "<color=#12>x<"},
      {"<<b>x</b>>", "<x>"},
  };
  for (const auto& [text, visible] : cases)
    EXPECT_EQ(Fonts::Layout(text, {}, infinite)->visibleText, visible) << text;
  EXPECT_EQ(Fonts::Layout("<b>x</b>", {.richText = false}, infinite)->visibleText, "<b>x</b>");

  // The size tag closes while colour and alpha opened inside it stay in force. From a size of 10,
  // "a" gets 5, "b" 20 and "c" 10 again, still red with alpha 0x80, about 0.5.
  const auto crossed =
      Fonts::Layout("<size=50%>a<color=#FF0000><alpha=#80></size><size=200%>b</size>c</color>d",
                    {.size = 10}, infinite);
  EXPECT_EQ(GlyphAt(*crossed, 0).size, 5);
  EXPECT_EQ(GlyphAt(*crossed, 1).size, 20);
  EXPECT_EQ(GlyphAt(*crossed, 2).size, 10);
  EXPECT_EQ(GlyphAt(*crossed, 2).color, (Color{1, 0, 0, 1}));
  EXPECT_NEAR(GlyphAt(*crossed, 2).alpha, 0.5f, 0.01f);
  // Closing the colour also takes back the alpha. `transparent` is what a glyph has when no tag
  // colours it.
  EXPECT_EQ(GlyphAt(*crossed, 3).color, transparent);
  EXPECT_EQ(GlyphAt(*crossed, 3).alpha, 1);
}

TEST_F(Text, StylesAndColoursOfMarkupCanBeSetAtAnyTime) {
  const std::string text = "<style=Test><color=test>a</color></style>b";
  Fonts::SetMarkupStyle("Test", "<size=200%><u>");
  Fonts::SetMarkupColor("test", {0, 1, 0, 1});
  const auto before = Fonts::Layout(text, {.size = 10}, infinite);
  EXPECT_EQ(before->visibleText, "ab");
  EXPECT_EQ(GlyphAt(*before, 0).size, 20);
  EXPECT_EQ(GlyphAt(*before, 1).size, 10);
  EXPECT_EQ(before->bars.size(), 1);
  Fonts::SetMarkupColor("test", {0, 0, 1, 1});
  // Same text and style as before, so a layout kept from the first call must not be handed out
  // again once a colour changes.
  EXPECT_EQ(GlyphAt(*Fonts::Layout(text, {.size = 10}, infinite), 0).color, (Color{0, 0, 1, 1}));
}

TEST_F(Text, BreaksLinesWhereReadersExpectIt) {
  const TextStyle style{.size = 10, .lineHeight = 12};
  const auto words = Fonts::Layout("Needle the <nobr>ST 36</nobr> point", style, 70);
  EXPECT_THAT(LinesOf(*words), testing::ElementsAre("Needle the ", "ST 36 point"));
  // Two lines of 12.
  EXPECT_EQ(words->size.y, 24);
  // Too narrow for "ST 36 point", but the space inside nobr still gives no place to break.
  const auto unbroken = Fonts::Layout("The <nobr>ST 36</nobr> point", style, 38);
  EXPECT_THAT(LinesOf(*unbroken), testing::ElementsAre("The ", "ST 36 ", "point"));
  const auto characters = Fonts::Layout("足三里，三陰交", style, 32);
  // Three characters fit, as the second line shows, but then the comma would begin a line. So the
  // character before it moves down too.
  EXPECT_THAT(LinesOf(*characters), testing::ElementsAre("足三", "里，三", "陰交"));
  // A word wider than the line is broken inside rather than left to stick out.
  const auto longWord = Fonts::Layout(std::string(10, 'm'), style, 40);
  EXPECT_GT(longWord->lines.size(), 2);

  // A label as wide as its text wants to be shows it in one line.
  for (const char* text : {"Sānyīnjiāo and 三陰交", "a b c d e", "x"}) {
    // The measured width is handed back as the limit, where a rounding error would be enough to
    // wrap the last word.
    const float preferred = Fonts::Layout(text, style, infinite)->size.x;
    EXPECT_EQ(Fonts::Layout(text, style, preferred)->lines.size(), 1) << text;
  }
}

TEST_F(Text, TheWidestWordIsMeasuredWhereverLinesMayBreak) {
  const auto widthOf = [](const char* text) { return Fonts::Layout(text, {}, infinite)->size.x; };
  const auto widest = [](const char* text) { return Fonts::WidestWord(text, {}); };
  EXPECT_FLOAT_EQ(widest("Large intestine  or"), widthOf("intestine"));
  // Lines may break between Chinese characters, so the widest piece is a single one.
  EXPECT_FLOAT_EQ(widest("五输穴"), widthOf("五"));
  // A no-break space holds its neighbours together, so they are measured as one word.
  EXPECT_FLOAT_EQ(widest("a\nof\u00A0it"), widthOf("of\u00A0it"));
}

TEST_F(Text, EmptyLinesAtTheEndHoldTheCaretButNoHeight) {
  const TextStyle style{.size = 10, .lineHeight = 12};
  EXPECT_EQ(Fonts::Layout("", style, 100)->size, Vec2(0));
  // Empty lines at the end add no height, but the text keeps that of one line.
  EXPECT_EQ(Fonts::Layout("\n\n", style, 100)->size.y, 12);
  EXPECT_EQ(Fonts::Layout("a\n\nb", style, 100)->size.y, 36);
  const auto layout = Fonts::Layout("a\n\n", style, 100);
  EXPECT_EQ(layout->size.y, 12);
  // The caret may stand in the third line, after all three bytes, although the height covers only
  // the first.
  EXPECT_EQ(layout->carets.back().line, 2);
  EXPECT_EQ(layout->carets.back().byte, 3);
}

TEST_F(Text, WhatIsCutEndsWithDotsInsideItsWidth) {
  for (const bool wrap : {true, false}) {
    const auto cut = Fonts::Layout("Zúsānlǐ has a long name", {.wrap = wrap, .maxLines = 1}, 90);
    EXPECT_EQ(cut->lines.size(), 1);
    // The small excess allows for rounding; the lower bound below catches text that is cut much
    // too early.
    EXPECT_LE(cut->size.x, 90.1f);
    EXPECT_GT(cut->size.x, 75);
    const auto dots = Fonts::Layout("…", {}, infinite);
    EXPECT_EQ(cut->glyphs.back().glyph, dots->glyphs[0].glyph);
  }
  const auto whole = Fonts::Layout("short ", {.maxLines = 1}, 90);
  // All six characters, including the space at the end, and no dots, since nothing had to be cut.
  EXPECT_EQ(whole->glyphs.size(), 6);
}

TEST_F(Text, FindsCaretsAndLinks) {
  const TextStyle style{.size = 10, .lineHeight = 12};
  const auto layout =
      Fonts::Layout("Zú, <link=\"a\">x<b>y</b></link>\n<link=b>le\u0301</link>", style, 200);
  ASSERT_EQ(layout->links.size(), 2);
  EXPECT_EQ(layout->links[0].id, "a");
  EXPECT_EQ(layout->links[0].text, "xy");
  // Lines are 12 high, so y 14 lies in the second line, where the other link begins. At y 2 the
  // same x meets plain text.
  EXPECT_EQ(layout->LinkAt({2, 14}), 1);
  EXPECT_EQ(layout->LinkAt({2, 2}), -1);
  // The bold part gives the first link a second rectangle, which must lead to the same link.
  EXPECT_EQ(layout->LinkAt(layout->links[0].rects[1].Center()), 0);

  EXPECT_EQ(layout->carets[layout->CaretAt({0, -5})].byte, 0);
  // Past the end of the first line the caret stands before the line break: "ú" takes two bytes, so
  // that is byte 7. Places above or below the text go to the first or last line.
  EXPECT_EQ(layout->carets[layout->CaretAt({500, 1})].byte, 7);
  EXPECT_EQ(layout->carets[layout->CaretAt({500, 500})].byte, 12);
  // The accent has no place of its own.
  EXPECT_EQ(layout->carets.size(), 10);
  // Going from each caret to its place and back must give the same caret; 1 below the top lies
  // surely inside its line.
  for (size_t i = 0; i < layout->carets.size(); ++i) {
    const auto& caret = layout->carets[i];
    EXPECT_EQ(layout->CaretAt({caret.x, layout->lines[caret.line].top + 1}), i);
  }
}

TEST_F(Text, IconsAreNamesAndChineseComesFromTheFallback) {
  // A whole name becomes one glyph, also where a shorter name begins a longer one, as "star" does
  // "star_border".
  for (const char* name : {"star", "star_border", "chevron_left", "360"}) {
    const auto icon = Fonts::Layout(name, {.font = "Icons", .size = 24}, infinite);
    EXPECT_EQ(icon->glyphs.size(), 1) << name;
    EXPECT_EQ(icon->size, Vec2(24)) << name;
  }
  const auto mixed = Fonts::Layout("a足", {.weight = 600}, infinite);
  EXPECT_NE(mixed->glyphs[0].font, mixed->glyphs[1].font);
  // The fallback glyph is thickened to match the weight that was asked for.
  EXPECT_GT(mixed->glyphs[1].emboldened, 0);
  const auto picture = Fonts::Draw(mixed->glyphs[1], 30, 0.5f);
  EXPECT_GT(picture.width, 20);
  EXPECT_EQ(picture.alpha.size(), static_cast<size_t>(picture.width * picture.height));
  const auto comma = Fonts::Layout("，", {}, infinite)->glyphs.at(0);
  EXPECT_LT(Fonts::Draw(comma, 30, 0).left, 8);  // a Chinese one doesn't stand in the middle
}

TEST_F(Text, EmojiAreDrawnAndWhatNoFontHasIsAnEmptySquare) {
  const auto layout = [](const char* text) { return Fonts::Layout(text, {}, infinite); };
  const auto thumb = layout("👍")->glyphs.at(0), square = layout("▢")->glyphs.at(0);
  EXPECT_NE(thumb.font, square.font);
  EXPECT_GT(Fonts::Draw(thumb, 30, 0).width, 15);
  // The skin tone joins the emoji before it and takes no width of its own.
  EXPECT_EQ(layout("👍🏽")->size, layout("👍")->size);
  // Glyph 0 is what a font gives for a character it lacks, so the comparison below would prove
  // nothing if the square were 0 itself.
  EXPECT_NE(square.glyph, 0);
  EXPECT_EQ(layout("\u0378")->glyphs.at(0).glyph, square.glyph);  // means nothing yet
}

// Fontconfig comes with a font that has Georgian letters.
TEST_F(Text, WhatOurFontsLackComesFromTheSystemsOwn) {
  const auto mixed = Fonts::Layout("aაბ", {}, infinite);
  EXPECT_NE(mixed->glyphs[0].font, mixed->glyphs[1].font);
  EXPECT_EQ(mixed->glyphs[1].font, mixed->glyphs[2].font);
  // Two different glyphs show that the letters were really found, since missing ones would share
  // the same square.
  EXPECT_NE(mixed->glyphs[1].glyph, mixed->glyphs[2].glyph);
  EXPECT_GT(Fonts::Draw(mixed->glyphs[1], 30, 0).width, 10);
}

TEST_F(Text, DamagedTextNeverCrashes) {
  // Mixes open, closed and half-written tags with bytes that aren't valid UTF-8, a zero byte, and
  // marks that join with their neighbours.
  const std::string parts[] = {
      "<b>",  "</b>", "<link=", "<size=900%>", "<",          ">",      "\"",
      "\xFF", "\xE8", "\u0301", "\n",          "\r",         "\t",     std::string(1, '\0'),
      "足",   "a ",   "<nobr>", "<style=",     "\U0001F600", "\u200D", "=#"};
  // A fixed seed gives the same 2000 texts in each run, so a failure can be repeated.
  std::mt19937 random(7);
  for (int i = 0; i < 2000; ++i) {
    std::string text;
    for (int k = 0; k < 12; ++k) text += parts[random() % std::size(parts)];
    const TextStyle style{.alignment = static_cast<TextAlignment>(random() % 4),
                          .wrap = random() % 2 == 0,
                          .maxLines = static_cast<int>(random() % 3)};
    const auto layout = Fonts::Layout(text, style, static_cast<float>(random() % 100));
    // Holds for any input, even an empty or cut one: there is a line to stand in, the last caret
    // is at the end of visibleText, and carets are in byte order.
    ASSERT_FALSE(layout->lines.empty());
    ASSERT_EQ(layout->carets.back().byte, static_cast<int>(layout->visibleText.size()));
    ASSERT_TRUE(std::ranges::is_sorted(layout->carets, {}, &TextLayout::Caret::byte));
  }
  // Each "<" could begin a tag. Searching the whole rest from each one would take some 45 billion
  // steps, so this also shows that the time stays bearable.
  EXPECT_GT(Fonts::Layout(std::string(300'000, '<'), {}, 300)->lines.size(), 1000);
}
