/*
 * Parses the fixed part of a date with sscanf, then looks for a time zone behind it and converts
 * the result to UTC.
 */
#include "client/core/runtime/DateText.h"

#include <cstdio>
#include <string>

namespace Hux {

std::optional<engine::DateTime> ReadDateText(std::string_view dateText) {
  using namespace std::chrono;
  // sscanf needs a terminating null, which a string_view may lack.
  const std::string text(dateText);
  int y = 0, m = 0, d = 0, hour = 0, minute = 0, second = 0, end = 0;
  const int found =
      std::sscanf(text.c_str(), "%4d-%2d-%2d%*1[T ]%2d:%2d:%2d%n", &y, &m, &d, &hour, &minute, &second, &end);
  const year_month_day date(year(y), month(static_cast<unsigned>(m)), day(static_cast<unsigned>(d)));
  // %n is not counted, so 6 means a full match and a valid `end`. ok() rejects days such as
  // February 30.
  if (found != 6 || !date.ok()) return std::nullopt;
  int zoneHours = 0, zoneMinutes = 0;
  // Starts behind the seconds, so that the date's hyphens are not taken for a sign.
  const std::size_t zone = text.find_first_of("+-", static_cast<std::size_t>(end));
  if (zone != std::string::npos) {
    std::sscanf(text.c_str() + zone + 1, "%2d:%2d", &zoneHours, &zoneMinutes);
    if (text[zone] == '-') {
      zoneHours = -zoneHours;
      zoneMinutes = -zoneMinutes;
    }
  }
  // The offset is subtracted: 12:00 at +02:00 is 10:00 UTC, and at -05:30 it is 17:30.
  return sys_days(date) + hours(hour - zoneHours) + minutes(minute - zoneMinutes) + seconds(second);
}

}  // namespace Hux
