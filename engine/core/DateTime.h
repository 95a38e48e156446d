#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <ratio>

namespace engine {

// A point in time, to 100 nanoseconds. It is in UTC unless a name says "local": then it is in the player's time zone.
using DateTime = std::chrono::sys_time<std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>>;

DateTime UtcNow();  // from this machine's clock, which may be wrong
DateTime ToLocal(DateTime utc);
inline DateTime LocalNow() { return ToLocal(UtcNow()); }

// Stops the clock at this time, for tests and repeatable runs; std::nullopt restarts it.
void SetUtcNow(std::optional<DateTime> now);

}  // namespace engine
