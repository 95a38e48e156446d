/*
 * Reads UTC time as Unix milliseconds through one shared clock, which is built safely on first
 * use.
 */
#include "client/rules/world/Clock.h"

#include "engine/core/DateTime.h"

namespace WorldShared {

const SystemClock& SystemClock::Instance() {
  static const SystemClock clock;
  return clock;
}

std::int64_t SystemClock::GetTime() const {
  return std::chrono::duration_cast<std::chrono::milliseconds>(engine::UtcNow().time_since_epoch()).count();
}

}  // namespace WorldShared
