/*
 * Turns moments into text and back, for files, servers and the user. Patterns go through ICU,
 * while ISO 8601 is taken apart by a regular expression and computed by hand. Moments are
 * milliseconds since 1970 in UTC, and a zone matters only where text is written or read. Reading a
 * date of unknown form tries ISO first, then the device's patterns, then a few common ones. The
 * device's locale and time zone are asked for anew on each use.
 */
#include "utilities/data/date_time.h"

#include <chrono>
#include <memory>
#include <unicode/dtptngen.h>
#include <unicode/gregocal.h>
#include <unicode/smpdtfmt.h>
#include <unicode/timezone.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/device.h"
#include "utilities/text/formats.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"
#include "utilities/text/translation.h"

namespace {

constexpr int64_t binaryStepsPerMillisecond = 10'000;
// The first millisecond of year 10000, so the limit itself is already too late.
constexpr int64_t endOfYear9999 = 253'402'300'800'000;
constexpr uint64_t binaryLocalKind = uint64_t{2} << 62;

// The device's language, but with the digits and the calendar that files and servers expect.
icu::Locale DeviceLocale() {
  icu::Locale locale = icu::Locale::getDefault();
  UErrorCode error = U_ZERO_ERROR;
  locale.setKeywordValue("numbers", "latn", error);
  locale.setKeywordValue("calendar", "gregorian", error);
  return locale;
}

icu::SimpleDateFormat FormatFor(const std::string& pattern, Zone zone) {
  UErrorCode error = U_ZERO_ERROR;
  icu::SimpleDateFormat format(icu::UnicodeString::fromUTF8(pattern), DeviceLocale(), error);
  // Today's calendar for all times, as in files: dates of long ago come back as they were written.
  icu::GregorianCalendar calendar(error);
  // ICU would otherwise switch to the Julian calendar for dates before October 1582.
  calendar.setGregorianChange(static_cast<UDate>(DateTime::earliest), error);
  format.setCalendar(calendar);
  // ICU calls do nothing once the error is set, so one check covers all the steps above.
  if (U_FAILURE(error)) throw InvalidData("can't use the date pattern " + pattern);
  // The format takes ownership of the zone, and the GMT one is shared, hence the clone. Zone and
  // strictness must follow setCalendar, which brings in a calendar with its own. Strict means that
  // 30 February is refused instead of becoming a day in March.
  format.adoptTimeZone(zone == Zone::Utc ? icu::TimeZone::getGMT()->clone()
                                         : icu::TimeZone::createDefault());
  format.setLenient(false);
  return format;
}

// How the device writes these parts: by default date and time, with the whole year.
std::string DevicePattern(const char* parts = "yMdjmmss") {
  // In the parts, "j" asks for the hour in the 12 or 24 hour form that the locale prefers.
  UErrorCode error = U_ZERO_ERROR;
  const std::unique_ptr<icu::DateTimePatternGenerator> generator(
      icu::DateTimePatternGenerator::createInstance(DeviceLocale(), error));
  if (U_FAILURE(error)) return "yyyy-MM-dd HH:mm:ss";
  std::string pattern;
  generator->getBestPattern(parts, error).toUTF8String(pattern);
  return pattern;
}

// The device's own ways come first, since "05/07" can be read in two.
std::vector<std::string> ReadablePatterns() {
  const std::string own = DevicePattern("yMd");
  std::vector<std::string> dates{own, "M/d/yyyy"},
      patterns{DevicePattern(), DevicePattern("yMdjmm")};
  // Where the device puts the day first, d/M goes before M/d, so "05/07/2024" is 5 July there.
  // Elsewhere d/M isn't tried at all.
  if (own.find('d') < own.find('M')) dates.insert(dates.begin() + 1, "d/M/yyyy");
  for (const std::string& date : dates) {
    for (const char* time : {" h:mm:ss a", " H:mm:ss", " H:mm", ""})
      patterns.push_back(date + time);
  }
  return patterns;
}

int64_t LocalOffset(int64_t localMilliseconds) {
  const std::unique_ptr<icu::TimeZone> zone(icu::TimeZone::createDefault());
  UErrorCode error = U_ZERO_ERROR;
  int32_t standard = 0;
  int32_t summer = 0;
  // The "true" says that the time is a local one. For noon on a July day in Berlin this gives one
  // hour of standard offset and one of summer time, 7,200,000 in all.
  zone->getOffset(static_cast<UDate>(localMilliseconds), true, standard, summer, error);
  return standard + summer;
}

int NumberIn(std::string_view digits) { return ParseInteger(digits).value_or(0); }

}  // namespace

DateTime DateTime::Now() { return {systemTime()}; }

std::string FormatDate(DateTime date, const std::string& pattern, Zone zone) {
  icu::UnicodeString text;
  FormatFor(pattern, zone).format(static_cast<UDate>(date.milliseconds), text);
  std::string result;
  return text.toUTF8String(result);
}

std::optional<DateTime> ParseDate(const std::string& text, const std::string& pattern, Zone zone) {
  const auto unicode = icu::UnicodeString::fromUTF8(text);
  icu::ParsePosition place;
  const UDate date = FormatFor(pattern, zone).parse(unicode, place);
  // The whole text must be used up; otherwise a pattern without a time would accept a text with
  // one and lose it.
  if (place.getIndex() == 0 || place.getIndex() != unicode.length()) return std::nullopt;
  if (date >= static_cast<UDate>(endOfYear9999)) return std::nullopt;
  return DateTime{static_cast<int64_t>(date)};
}

// "xxx" writes an offset of zero as "+00:00", not as "Z".
std::string ToIsoText(DateTime date) { return FormatDate(date, "yyyy-MM-dd'T'HH:mm:ss.SSSxxx"); }

std::optional<DateTime> FromIsoText(const std::string& text, Zone zoneWithoutOffset) {
  // Groups 1 to 3 are the date, 4 to 7 the time with its fraction, 8 is "Z", and 9 to 11 are the
  // sign, hours and minutes of the offset. The time may be missing, and so may its seconds,
  // fraction and offset.
  static const Pattern iso(
      R"(^(\d{4})-(\d\d)-(\d\d)(?:[T ](\d\d):(\d\d)(?::(\d\d)(?:\.(\d*))?)?(?:(Z)|([+-])(\d\d):?(\d\d))?)?$)");
  const auto match = iso.Find(text);
  if (!match) return std::nullopt;
  const auto& part = match->groups;
  const std::chrono::year_month_day day(
      std::chrono::year(NumberIn(part[1])),
      std::chrono::month(static_cast<unsigned>(NumberIn(part[2]))),
      std::chrono::day(static_cast<unsigned>(NumberIn(part[3]))));
  const int hours = NumberIn(part[4]);
  const int minutes = NumberIn(part[5]);
  const int seconds = NumberIn(part[6]);
  // The pattern checks only the number of digits; this refuses 30 February or 24:00.
  if (!day.ok() || hours > 23 || minutes > 59 || seconds > 59) return std::nullopt;

  const int days = std::chrono::sys_days(day).time_since_epoch().count();
  // Filled up or cut to three digits: ".5" gives 500 and ".1234567" gives 123.
  const int fraction = NumberIn((std::string(part[7]) + "000").substr(0, 3));
  // The days are widened first, since the milliseconds since 1970 don't fit in an int.
  const int64_t written =
      (((int64_t{days} * 24 + hours) * 60 + minutes) * 60 + seconds) * 1000 + fraction;
  if (!part[9].empty()) {
    // 12:00+02:00 is 10:00 in UTC, so a positive offset is taken away.
    const int64_t offset = (NumberIn(part[10]) * 60 + NumberIn(part[11])) * 60'000;
    return DateTime{part[9] == "-" ? written + offset : written - offset};
  }
  const bool isUtc = !part[8].empty() || zoneWithoutOffset == Zone::Utc;
  return DateTime{isUtc ? written : written - LocalOffset(written)};
}

int64_t ToBinary(DateTime date) {
  // Up to the end of year 9999 the steps stay below 2^62, which leaves the two highest bits free
  // for the kind.
  const auto steps = (date.milliseconds - DateTime::earliest) * binaryStepsPerMillisecond;
  return static_cast<int64_t>(static_cast<uint64_t>(steps) | binaryLocalKind);
}

DateTime FromBinary(int64_t binary) {
  // Drops the two bits of the kind without looking at them. The division then loses what is finer
  // than a millisecond.
  const auto steps = static_cast<uint64_t>(binary) & ~(uint64_t{3} << 62);
  return {static_cast<int64_t>(steps) / binaryStepsPerMillisecond + DateTime::earliest};
}

std::string DateTimeUtilities::ConvertSecondsToMinutesString(int seconds) {
  // Minutes don't turn into hours: 3725 seconds give "62:05".
  return Format("{0}:{1:00}", {seconds / 60, seconds % 60});
}

std::optional<DateTime> DateTimeUtilities::TryParseDate(const std::string& dateString, Zone zone) {
  const auto text = Trim(dateString);
  if (const auto date = FromIsoText(text, zone)) return date;
  for (const auto& pattern : ReadablePatterns()) {
    if (const auto date = ParseDate(text, pattern, zone)) return date;
  }
  Log::Warning("Failed to parse date string: " + dateString);
  return std::nullopt;
}

std::string DateTimeUtilities::GetCurrentDateTimeAsString(bool utc) {
  return FormatDate(DateTime::Now(), DevicePattern(), utc ? Zone::Utc : Zone::Local);
}

std::string DateTimeUtilities::GetCurrentDateTimeAsStringForFolder(bool utc) {
  // Without colons or slashes, which can't stand in the name of a folder on Windows.
  return FormatDate(DateTime::Now(), "dd-MM-yyyy_HH-mm-ss", utc ? Zone::Utc : Zone::Local);
}

std::string DateTimeUtilities::ToDbUtc(DateTime date) {
  // The text doesn't name its zone, so whoever reads it back must pass Zone::Utc.
  return FormatDate(date, "yyyy-MM-dd HH:mm:ss", Zone::Utc);
}

std::string DateTimeUtilities::GetTimeSinceString(DateTime date) {
  constexpr int64_t minute = 60;
  constexpr int64_t day = 24 * 60 * minute;
  constexpr struct {
    int64_t below;
    int64_t unit;
    const char* key;
  } rows[] = {{minute, 1, "secondsAgo"},          {60 * minute, minute, "minutesAgo"},
              {day, 60 * minute, "hours ago"},    {30 * day, day, "daysAgo"},
              {365 * day, 30 * day, "monthsAgo"}, {INT64_MAX, 365 * day, "yearsAgo"}};
  const auto seconds = (DateTime::Now().milliseconds - date.milliseconds) / 1000;
  // The first row whose limit lies above the age wins, so the rows must stay in rising order; the
  // last limit ends the search. 259,200 seconds pass the limit of a day but not that of 30 days,
  // and give 3 days.
  const auto* row = rows;
  while (seconds >= row->below) ++row;
  return std::to_string(seconds / row->unit) + " " + Translate(row->key);
}
