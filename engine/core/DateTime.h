#pragma once

#include <chrono>
#include <cstdint>
#include <optional>

namespace engine {

// A moment on the calendar, to 100 nanoseconds. It is UTC unless a name says "local": then it reads as the clocks on
// the player's wall do.
using DateTime = std::chrono::sys_time<std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>>;

DateTime UtcNow();                // by this machine's clock, which people set as they like
DateTime ToLocal(DateTime utc);
inline DateTime LocalNow() { return ToLocal(UtcNow()); }

// Stops the clock at a moment, for tests and repeatable runs; nothing lets it go on.
void SetUtcNow(std::optional<DateTime> now);

}  // namespace engine
