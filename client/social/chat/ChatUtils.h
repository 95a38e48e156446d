#pragma once

#include <cstdint>
#include <string>

// What chat and lists of news have in common.
struct ChatUtils {
  // How long ago that was, or how long it takes until then. In seconds of the server's clock.
  static std::string GetRelativeTimestamp(std::int64_t ts);
  static std::string GetRelativeTimestampMS(std::int64_t ts) { return GetRelativeTimestamp(ts / 1000); }
};
