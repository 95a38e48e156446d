/*
 * Gives the current UTC time from the system clock or a stopped time held in one atomic, and
 * converts UTC to local time.
 */
#include "engine/core/DateTime.h"

#include <atomic>
#include <ctime>

namespace engine {
namespace {
std::atomic<DateTime> stoppedAt = DateTime::min();  // min: the clock is running
}

DateTime UtcNow() {
  // A single load keeps check and result consistent if another thread restarts the clock.
  const DateTime at = stoppedAt;
  if (at != DateTime::min()) return at;
  return std::chrono::time_point_cast<DateTime::duration>(std::chrono::system_clock::now());
}

void SetUtcNow(std::optional<DateTime> now) { stoppedAt = now.value_or(DateTime::min()); }

DateTime ToLocal(DateTime utc) {
  const std::time_t seconds = std::chrono::floor<std::chrono::seconds>(utc).time_since_epoch().count();
  std::tm local{};
  localtime_r(&seconds, &local);
  return utc + std::chrono::seconds(local.tm_gmtoff);
}

}  // namespace engine
