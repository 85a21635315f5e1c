/*
 * Holds the text helpers to worked examples: letter case, blanks, splitting and positions in
 * UTF-8, patterns, number formats, a search that looks past accents and blanks, and repairs of
 * rich text. Sizes and positions of strings are in bytes, so many examples use letters of two or
 * three bytes. The lambdas called mark show marked text in square brackets to keep the
 * expectations readable.
 */
#include "utilities/text/text.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/core/geometry.h"
#include "engine/core/log.h"
#include "utilities/text/formats.h"
#include "utilities/text/pattern.h"
#include "utilities/text/plain_letters.h"
#include "utilities/text/rich_text.h"

using testing::ElementsAre;

TEST(Text, LettersOfEveryLanguageChangeTheirCase) {
  EXPECT_EQ(ToUpper("zúsānlǐ ß 足三里"), "ZÚSĀNLǏ ß 足三里");
  EXPECT_EQ(ToLower("ZÚSĀNLǏ"), "zúsānlǐ");
  EXPECT_EQ(ToUpper("a\xFF\xC3"), "A\xFF\xC3");  // bytes that are no text
}

TEST(Text, TrimKnowsWideAndUnbreakableBlanks) {
  // U+00A0 and U+3000 take several bytes each, so a test of single bytes would miss them. The
  // blank between the characters stays.
  EXPECT_EQ(Trim(" \t\n\u00A0\u3000足 三里\u3000\r\n"), "足 三里");
  EXPECT_EQ(Trim(" \n "), "");
  EXPECT_EQ(Trim(""), "");
}

TEST(Text, SplitsAtTheFirstOfSeveralSeparators) {
  // \r\n is a single cut that leaves no stray \r behind "a", while two \n in a row leave an empty
  // part between them.
  EXPECT_THAT(Split("a\r\nb\n\nc", {"\r\n", "\n"}), ElementsAre("a", "b", "", "c"));
  EXPECT_THAT(Split("", {"\n"}), ElementsAre(""));
  EXPECT_THAT(Split("a;b", {}), ElementsAre("a;b"));
}

TEST(Text, CountsAndMovesByCharacters) {
  // The clef lies beyond 16 bits and takes two units: 1 + 1 + 1 + 2 = 5.
  EXPECT_EQ(Utf16Length("aǐ足𝄞"), 5u);
  const std::string text = "aǐ足b";
  // Here a takes one byte, ǐ two, 足 three and b one. Two characters forward from 0 end at 1 + 2 =
  // 3, and two back from 7 at 7 - 1 - 3 = 3. Steps past either end stop there.
  EXPECT_EQ(MovePosition(text, 0, 2), 3u);
  EXPECT_EQ(MovePosition(text, text.size(), -2), 3u);
  EXPECT_EQ(MovePosition(text, 1, -100), 0u);
  EXPECT_EQ(MovePosition(text, 1, 100), text.size());
}

TEST(Pattern, WorksOnVeryLongTexts) {
  // An engine that recurses for each character could run out of stack on this. The group holds the
  // two million letters and the line break, which the dot matches only with DotMatchesAll.
  const std::string text = "start" + std::string(2'000'000, 'x') + "\nend";
  const Pattern pattern("start(.*?)end", Pattern::DotMatchesAll);
  EXPECT_EQ(pattern.Find(text)->groups[1].size(), 2'000'001u);
}

TEST(Pattern, ReplacesMatchesAndEmptyMatches) {
  EXPECT_EQ(Pattern("[aeiou]").Replace("Große Maße", "*"), "Gr*ß* M*ß*");
  // An empty match must move on by a whole character, or the replacement would land between the
  // three bytes of 足.
  EXPECT_EQ(Pattern("x*").Replace("足a", "-"), "-足-a-");
  // Literal takes the dot as a dot, so axb stays, and $1 in the replacement is plain text as well.
  EXPECT_EQ(Pattern("a.b", Pattern::Literal | Pattern::IgnoreCase).Replace("axb A.B", "$1"),
            "axb $1");
  EXPECT_EQ(Pattern("b").Replace("a\xFF b", "c"), "a\xFF c");
  EXPECT_THROW(Pattern("("), InvalidData);
}

TEST(Formats, FillPlacesLikeTheTextsAsk) {
  EXPECT_EQ(Format("{0} of {1}", {3, "seven"}), "3 of seven");
  EXPECT_EQ(Format("{0:0}%", {99.96}), "100%");
  // Halves go to the even neighbour, here down to 0 and up to 2.
  EXPECT_EQ(Format("{0:0} {1:0}", {0.5, 1.5}), "0 2");
  EXPECT_EQ(Format("{0}:{1:00}", {2, 5}), "2:05");
  // -6.25 lies exactly halfway, so the even digit wins and gives -6.2. Zero padding counts digits
  // only, not the minus sign.
  EXPECT_EQ(Format("{0:F1} days, {0:00}", {-6.25}), "-6.2 days, -06");
  EXPECT_EQ(Format("{0:0}", {-0.2}), "0");
  // A place without a matching argument, without a number or without its end stays as it is
  // written.
  EXPECT_EQ(Format("{2} {x} {", {1}), "{2} {x} {");
  EXPECT_EQ(TextOf(true) + TextOf(0.1f) + TextOf(2.0) + TextOf(-7), "True0.12-7");
}

TEST(Formats, ParsingRefusesJunk) {
  EXPECT_EQ(ParseInteger(" -12 "), -12);
  EXPECT_EQ(ParseInteger("+12"), 12);
  // Blanks around a number and one sign are accepted, but not a blank after the sign, two signs or
  // a value too large for 32 bits.
  for (const auto* junk : {"", "12a", "1.5", "99999999999", "+-1", "- 1"}) {
    EXPECT_FALSE(ParseInteger(junk)) << junk;
  }
  EXPECT_EQ(ParseNumber("1.5"), 1.5);
}

TEST(PlainLetters, AreFoundWhateverStandsBetweenThem) {
  const auto mark = [](const std::string& text, const std::string& keyword) {
    return ReplaceAll(ReplaceAll(AsTyped(text, keyword), "<b><color=red>", "["), "</color></b>",
                      "]");
  };
  EXPECT_EQ(mark("LI 4 Hégǔ, LI-4", "li4"), "[LI 4] Hégǔ, [LI-4]");
  EXPECT_EQ(mark("SP 1", "P-1"), "S[P 1]");
  EXPECT_EQ(mark("Zúsānlǐ", "SAN"), "Zú[sān]lǐ");
  // The accents are separate characters here; the one on u belongs inside the mark together with
  // its letter.
  EXPECT_EQ(mark("Zu\u0301sa\u0304n", "zus"), "[Zu\u0301s]a\u0304n");
  EXPECT_EQ(mark("足三里", "三"), "足[三]里");
  EXPECT_EQ(mark("ST 36", "ＳＴ３６"), "[ST 36]");
  // One ß answers to two typed letters, so the mark can be shorter than the keyword.
  EXPECT_EQ(mark("Fußgelenk", "fuss"), "[Fuß]gelenk");
  EXPECT_EQ(mark("SP 16 Fù'āi", "uai"), "SP 16 F[ù'āi]");
  // Without its blank, "the arm" has e, a and r in a row, and that must not be marked.
  EXPECT_EQ(mark("the arm, an ear, or ear-ache", "ear"), "the arm, an [ear], or [ear]-ache");
  EXPECT_EQ(mark("take 3 needles", "3 NEED"), "take [3 need]les");
  EXPECT_EQ(mark("Schulterschmerz links", "schmerz li"), "Schulter[schmerz li]nks");
  EXPECT_EQ(mark("l'estomac vide", "estomac vi"), "l'[estomac vi]de");
  EXPECT_EQ(mark("it's 'heavy legs'", "heavylegs"), "it's '[heavy legs']");
  // The keyword has no letters, so nothing is marked, but a < of the text is still replaced so
  // that it doesn't begin a tag.
  EXPECT_EQ(mark("a <b>", "- "), "a <lt>b>");

  const PlainLetters name("Leg three miles");
  // A match has to begin where a word begins: "three mi" does, "hree" doesn't.
  EXPECT_TRUE(name.HasWordWith(PlainLetters("three mi")));
  EXPECT_FALSE(name.HasWordWith(PlainLetters("hree")));
  using enum PlainLetters::Accents;
  // With accents kept, ù and ǔ differ, while case and blanks still don't count.
  EXPECT_TRUE(PlainLetters("Zhōngzhù", Kept) == PlainLetters("zhōng zhù", Kept));
  EXPECT_FALSE(PlainLetters("Zhōngzhù", Kept) == PlainLetters("Zhōngzhǔ", Kept));
}

TEST(StringUtilities, MarksMatchesButNotInsideTags) {
  const auto mark = [](const std::string& text, const std::string& target) {
    return StringUtilities::WrapWithTagsPreservingCase(text, target, "[", "]");
  };
  EXPECT_EQ(mark("<b>Lung</b> lung", "lung"), "<b>[Lung]</b> [lung]");
  // The word inside the tag must stay untouched, or the tag would no longer work.
  EXPECT_EQ(mark("<color=red>red</color>", "RED"), "<color=red>[red]</color>");
  EXPECT_EQ(mark("ZÚSĀNLǏ (st", "zúsānlǐ"), "[ZÚSĀNLǏ] (st");
  // As a pattern, a lone bracket would be invalid, so the target has to be taken literally.
  EXPECT_EQ(mark("a (b", "(b"), "a ([b]");
  EXPECT_EQ(mark("text", ""), "text");
  LogRecorder log;
  EXPECT_EQ(mark("", "a"), "");
  EXPECT_TRUE(log.Has("input cannot be null!"));
}

TEST(StringUtilities, CutsASnippetAroundTheKeyword) {
  const auto cut = StringUtilities::GetNumberOfCharactersSurroundingKeyword;
  // The 6 is shared by both sides: three characters before the keyword, "89 ", and three after it,
  // " 01". Dots stand only where something was cut off.
  EXPECT_EQ(cut("0123456789 needle 0123456789", "NEEDLE", 6, 0), "...89 needle 01...");
  EXPECT_EQ(cut("needle 0123456789", "needle", 4, 0), "needle 0...");
  EXPECT_EQ(cut("足三里足三里 needle 足三里", "needle", 4, 0), "...里 needle 足...");
  EXPECT_EQ(cut("nothing here", "needle", 4, 0), "nothing here");
  EXPECT_EQ(cut("a\r\n\r\n\nb\nneedle\nc\nd", "needle", 100, 0), "a\nb\nneedle\nc\nd");
  // Two lines leave the keyword's own line and the one before it; 0 sets no limit.
  EXPECT_EQ(cut("a\nb\nneedle\nc\nd", "needle", 100, 2), "b\nneedle");
  EXPECT_EQ(cut("a\nb\nneedle", "needle", 100, 2), "b\nneedle");
}

TEST(StringUtilities, ColoursLinksAcrossLines) {
  // 0.5 × 255 is 127.5, which is rounded to 128, or 80 in hexadecimal.
  const Color color{1, 0.5f, 0, 1};
  EXPECT_EQ(StringUtilities::ColorizeAndUnderlineLinksInText(
                "see <link=\"ST_36\">ST\n36</link>, <link=\"\">no</link>", color),
            "see <color=#FF8000FF><u><link=\"ST_36\">ST\n36</link></u></color>, "
            "<link=\"\">no</link>");
}

TEST(StringUtilities, SmallRepairs) {
  using namespace StringUtilities;
  EXPECT_EQ(ReplaceQuotedWordsWithQuoteStyleTags("a \"b\" c \"b\" \\\"d"),
            "a <style=Quote>b</style> c <style=Quote>b</style> d");
  EXPECT_EQ(SanitizeFileName("my photo.png"), "my_photo_png");
  EXPECT_EQ(SanitizeFileName("1/5/2024 3:04"), "1_5_2024_3_04");
  // Each of the five characters becomes an underscore, so no step to a parent folder is left.
  EXPECT_EQ(SanitizeFileName("../.."), "_____");
  EXPECT_EQ(FirstCharToUpper("ǐn"), "Ǐn");
  EXPECT_EQ(FirstCharToUpper(""), "");
  EXPECT_EQ(RemoveNewLinesAtStart("\n\na\n"), "a\n");
  EXPECT_EQ(RemoveNewLinesAtEnd("\na\n\n"), "\na");
  EXPECT_EQ(RemoveNewLinesAtStart("\n") + RemoveNewLinesAtEnd("\n"), "");
  EXPECT_EQ(RemoveEmptySpacesAtStartOfLine(" \t a "), "a ");
  // A line of blanks alone stays, and so does one that begins with a tab, though a tab after a
  // leading blank is removed.
  EXPECT_EQ(RemoveEmptySpacesAtStartOfLine("  "), "  ");
  EXPECT_EQ(RemoveEmptySpacesAtStartOfLine("\ta"), "\ta");
  EXPECT_EQ(CleanTooMultiWhiteSpacesInARowToOneMax("a" + std::string(25, ' ') + "b c"), "a b c");
  EXPECT_EQ(CleanupMultiNewLineSymbolsInARowToOneMax("a\t\n\n\n\nb\nc"), "a\nb\nc");
  // Case counts here, so "Two" is passed over, and the whole line comes back.
  EXPECT_EQ(ExtractLineWithString("one\nTwo\ntwo b", "two"), "two b");
  EXPECT_EQ(ExtractLineWithString("one", "two"), std::nullopt);
  EXPECT_FLOAT_EQ(MathUtilities::CalculateAspectRatioFloat(1920, 1080), 1.7777778f);
  EXPECT_EQ(MathUtilities::GCD(1920, 1080), 120);
}
