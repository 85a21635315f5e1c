#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// A moment, the same everywhere on earth. Only its text depends on a time zone, so whoever reads or
// writes one says which is meant.
struct DateTime {
  static constexpr int64_t earliest = -62'135'596'800'000;  // the first day of year 1
  int64_t milliseconds = earliest;                          // since 1970

  static DateTime Now();
  friend auto operator<=>(const DateTime&, const DateTime&) = default;
};

enum class Zone { Local, Utc };

// Patterns are made of yyyy, M, MM, MMM, d, dd, H, HH, h, mm, ss and a (AM or PM). Names of months
// are those of the device's language.
std::string FormatDate(DateTime date, const std::string& pattern, Zone zone = Zone::Local);
std::optional<DateTime> ParseDate(const std::string& text, const std::string& pattern,
                                  Zone zone = Zone::Local);

// ISO 8601 with the local offset. Reading takes any offset, and the local one if there is none.
std::string ToIsoText(DateTime date);
std::optional<DateTime> FromIsoText(const std::string& text, Zone zoneWithoutOffset = Zone::Local);

// The 64-bit form of a local time: steps of 100 ns since year 1 in UTC, with 2 in the highest bits.
int64_t ToBinary(DateTime date);
DateTime FromBinary(int64_t binary);

namespace DateTimeUtilities {

std::string ConvertSecondsToMinutesString(int seconds);  // "1:05"

// As the device writes dates, or in one of the usual forms that mean the same everywhere.
std::optional<DateTime> TryParseDate(const std::string& dateString, Zone zone = Zone::Local);
std::string GetCurrentDateTimeAsString(bool utc);
std::string GetCurrentDateTimeAsStringForFolder(bool utc);
std::string ToDbUtc(DateTime date);

std::string GetTimeSinceString(DateTime date);  // "3 days ago", translated

}  // namespace DateTimeUtilities
