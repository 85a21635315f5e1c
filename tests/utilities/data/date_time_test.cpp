/*
 * Covers reading and writing moments as ISO text, fixed patterns, device formats, JSON and a
 * binary number, along with texts about elapsed time. Zone, language and clock are global settings
 * that a test changes before it calls the functions. The expected values mostly come back to one
 * summer moment, so a wrong offset or a swapped day and month shows at once.
 */
#include "utilities/data/date_time.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "utilities/data/json.h"

namespace {

// Starts each test in Amsterdam with American English, and resets the system afterwards so that a
// changed place doesn't reach the next test.
class DateTimeTest : public testing::Test {
 protected:
  void SetUp() override { SetPlace("Europe/Amsterdam", "en-US"); }
  void TearDown() override { ResetSystem(); }

  static void SetPlace(const char* zone, const char* language) {
    SetTimeZone(zone);
    SetSystemLanguage(language);
  }

  // 5 July 2024, 14:07:09 in UTC, two hours later on the clocks of Amsterdam
  const DateTime summer{1'720'188'429'000};
};

}  // namespace

TEST_F(DateTimeTest, IsoTextsKeepTheMoment) {
  EXPECT_EQ(ToIsoText(summer), "2024-07-05T16:07:09.000+02:00");
  // A text without an offset is read on the local clock, here two hours ahead of UTC. With -0530,
  // 08:37:09 becomes 14:07:09 in UTC. The fraction .0009999 lies below one millisecond and is cut
  // off, not rounded up.
  for (const auto* text :
       {"2024-07-05T16:07:09+02:00", "2024-07-05T14:07:09.0000000Z", "2024-07-05 16:07:09",
        "2024-07-05T08:37:09.0-0530", "2024-07-05T16:07:09.0009999"}) {
    EXPECT_EQ(FromIsoText(text), summer) << text;
  }
  EXPECT_EQ(FromIsoText("2024-07-05 14:07:09", Zone::Utc), summer);
  // A date alone means local midnight. In January Amsterdam is one hour ahead, so this is 23:00
  // UTC on 4 January.
  EXPECT_EQ(FromIsoText("2024-01-05")->milliseconds, 1'704'409'200'000);  // winter time
  for (const auto* text : {"", "2024-02-30", "2024-01-01T25:00:00", "05-07-2024", "2024-07-05T1"}) {
    EXPECT_FALSE(FromIsoText(text)) << text;
  }
  EXPECT_EQ(ReadJson<DateTime>(WriteJson(summer)), summer);
}

TEST_F(DateTimeTest, FixedPatternsAreTheSameInEveryLanguage) {
  // Some of these languages usually go with another calendar or other digits: in the Thai calendar
  // 2024 is the year 2567. Fixed patterns must not follow them, or stored texts would change with
  // the device.
  for (const auto* language : {"en-US", "ar-SA", "fa-IR", "th-TH", "nl-NL"}) {
    SetPlace("Europe/Amsterdam", language);
    EXPECT_EQ(FormatDate(summer, "dd-MM-yyyy_HH-mm-ss"), "05-07-2024_16-07-09") << language;
    EXPECT_EQ(DateTimeUtilities::ToDbUtc(summer), "2024-07-05 14:07:09") << language;
    EXPECT_EQ(ParseDate("05-07-2024_16-07-09", "dd-MM-yyyy_HH-mm-ss"), summer) << language;
  }
  // Text left over after the pattern makes the whole date invalid.
  EXPECT_FALSE(ParseDate("05-07-2024 rest", "dd-MM-yyyy"));
  EXPECT_FALSE(ParseDate("35-07-2024", "dd-MM-yyyy"));
}

TEST_F(DateTimeTest, ReadsDayAndMonthInTheOrderOfTheDevice) {
  // An empty day means that no date may come back. In "7/25/2024" the British order would give
  // month 25, so the other order is taken. German accepts slashes as well as its own dots.
  const std::tuple<const char*, std::string, std::string> cases[] = {
      {"en-US", "05/07/2024", "2024-05-07"},
      {"en-GB", "05/07/2024", "2024-07-05"},
      {"fr-FR", "05/07/2024 14:07:09", "2024-07-05"},
      {"de-DE", "05/07/2024", "2024-07-05"},
      {"de-DE", "5.7.2024 14:07", "2024-07-05"},
      {"en-GB", "7/25/2024", "2024-07-25"},
      {"en-US", "5/7/120602", ""}};
  for (const auto& [language, text, day] : cases) {
    SetPlace("Europe/London", language);
    const auto date = DateTimeUtilities::TryParseDate(text);
    EXPECT_EQ(date ? FormatDate(*date, "yyyy-MM-dd") : "", day) << language << ": " << text;
  }
}

TEST_F(DateTimeTest, ReadsTheDatesThatTheDeviceWrites) {
  // With the clock held at a moment without milliseconds, a text that stops at seconds can still
  // be compared exactly.
  systemTime = [this] { return summer.milliseconds; };
  for (const auto* language : {"en-US", "en-GB", "nl-NL", "de-DE", "ar-EG", "zh-CN", "ja-JP"}) {
    SetPlace("Asia/Shanghai", language);
    for (const bool utc : {true, false}) {
      const auto text = DateTimeUtilities::GetCurrentDateTimeAsString(utc);
      const auto date = DateTimeUtilities::TryParseDate(text, utc ? Zone::Utc : Zone::Local);
      ASSERT_TRUE(date) << language << ": " << text;
      EXPECT_EQ(date, summer) << language << ": " << text;
    }
  }
  LogRecorder log;
  EXPECT_FALSE(DateTimeUtilities::TryParseDate("yesterday"));
  EXPECT_TRUE(log.Has("Failed to parse date string: yesterday"));
}

TEST_F(DateTimeTest, BinaryFormIsNegativeAndComesBack) {
  const auto binary = ToBinary(summer);
  // The number counts steps of 100 nanoseconds from the start of year 1: (62,135,596,800 +
  // 1,720,188,429) seconds times 10,000,000. Shifting 2 by 62 sets the top bit, which makes the
  // signed value negative.
  EXPECT_EQ(binary, static_cast<int64_t>(638'557'852'290'000'000ull | (2ull << 62)));
  EXPECT_EQ(FromBinary(binary), summer);
  EXPECT_EQ(FromBinary(ToBinary(DateTime())), DateTime());
}

TEST_F(DateTimeTest, TellsTheTimeSince) {
  systemTime = [this] { return summer.milliseconds; };
  constexpr int64_t hour = 3'600'000;
  // Units change at their limits: 60 minutes are already an hour, while 364 days are still months.
  // A moment in the future gives a negative count, cut towards zero, so -5.5 seconds become -5.
  const std::pair<int64_t, const char*> cases[] = {
      {59'000, "59 secondsAgo"},       {60 * 60'000, "1 hours ago"},
      {29 * 24 * hour, "29 daysAgo"},  {364 * 24 * hour, "12 monthsAgo"},
      {400 * 24 * hour, "1 yearsAgo"}, {-5'500, "-5 secondsAgo"}};
  for (const auto& [ago, expected] : cases) {
    EXPECT_EQ(DateTimeUtilities::GetTimeSinceString({summer.milliseconds - ago}), expected);
  }
  EXPECT_EQ(DateTimeUtilities::ConvertSecondsToMinutesString(95), "1:35");
  EXPECT_EQ(DateTimeUtilities::ConvertSecondsToMinutesString(0), "0:00");
}
