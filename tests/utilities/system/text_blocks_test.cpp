/*
 * Checks how sections under === headers and subsections under -- headers are cut out of a text,
 * and how FILE: lines become paths below a folder. The section tests share one page that mixes
 * both kinds of line end and ends in a header with nothing after it. The file tests pass their own
 * short texts.
 */
#include "utilities/system/text_blocks.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/log.h"

using namespace TextBlockUtilities;

namespace {
const std::string page =
    "=== location ===\r\n"
    "Below the knee.\r\n"
    "\r\n"
    "=== Empty ===\n"
    "\n"
    "=== Technique (C++) ===\n"
    "General.\n"
    "-- Needling -- ignored\n"
    "1 to 2 cun\n"
    "perpendicular\n"
    "-- None --\n"
    "-- Moxibustion --\n"
    "Cones -- or sticks\n"
    "=== Last ===";
}

TEST(TextBlocks, SectionsEndWhereTheNextBegins) {
  EXPECT_EQ(ExtractMainCategory(page, "Location"), "Below the knee.");
  EXPECT_EQ(ExtractMainCategory(page, "empty"), "");
  EXPECT_TRUE(ExtractMainCategory(page, "Technique (C++)").starts_with("General."));
  // B's header follows at once, so A is empty and must not run on into B's text.
  EXPECT_EQ(ExtractMainCategory("=== A ===\n=== B ===\nof B", "A"), "");
}

TEST(TextBlocks, MissingSectionGivesTheWholeText) {
  LogRecorder log;
  EXPECT_EQ(ExtractMainCategory(page, "Missing"), page);
  EXPECT_EQ(ExtractMainCategory(page, "Last"), page);  // no line after the header
  EXPECT_EQ(ExtractMainCategory(page, ""), page);
  // Three lookups fall back to the whole page, but only two leave a line in the log.
  EXPECT_EQ(log.lines.size(), 2u);
}

TEST(TextBlocks, SubsectionsEndAtAnyTwoDashes) {
  EXPECT_EQ(ExtractMainAndSubCategory(page, "technique (c++)", "needling"),
            "1 to 2 cun\nperpendicular");
  EXPECT_EQ(ExtractSubcategory(page, "None"), "");
  // Two dashes end a subsection even in the middle of a line, so "or sticks" is cut off.
  EXPECT_EQ(ExtractSubcategory(page, "Moxibustion"), "Cones");
  EXPECT_EQ(ExtractSubcategory(page, "Missing"), "");
  EXPECT_EQ(ExtractMainAndSubCategory("", "a", "b"), "");
}

TEST(TextBlocks, FindsFileReferences) {
  const auto files = ExtractAllFileData(
      "Text: with colon\n FILE: lu1/location.png \r\rFILE:\nfile: a.png\nFILE: a:b.mp4", "images");
  // The marker must be in capitals and have a path after it. Blanks around the line and a second
  // colon in the path do no harm.
  ASSERT_EQ(files.size(), 2u);
  EXPECT_EQ(files[0].relativeFilePath, "images/lu1/location.png");
  EXPECT_EQ(files[0].relativeMetadataPath, "images/lu1/location_metadata.txt");
  EXPECT_EQ(files[0].id, "images/lu1/location");
  EXPECT_EQ(files[1].relativeFilePath, "images/a:b.mp4");
  EXPECT_EQ(ExtractFileDataWithID("FILE: a.png\nFILE: b.png", "b")->relativeFilePath, "b.png");
  EXPECT_FALSE(ExtractFileDataWithID("FILE: a.png", "A"));
}

TEST(TextBlocks, RefusesFilesOutsideTheContent) {
  LogRecorder log;
  // The folder is two levels deep, so three steps up leave the content, while the single step
  // below ends in points.
  EXPECT_FALSE(ExtractFileDataFromLine("FILE: ../../../secret.png", "points/images"));
  EXPECT_EQ(log.Count(LogLevel::Error), 1);
  EXPECT_TRUE(ExtractFileDataFromLine("FILE: ../shared.png", "points/images"));
}
