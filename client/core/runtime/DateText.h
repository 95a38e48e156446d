#pragma once

#include <optional>
#include <string_view>

#include "engine/core/DateTime.h"

namespace Hux {

// Reads dates such as "2030-01-31T12:00:00.5Z". The "T" may be a space. Any time zone is allowed; without one, the time
// is UTC. Fractions of a second are ignored. Returns nullopt if the string is not a date.
std::optional<engine::DateTime> ReadDateText(std::string_view text);

}  // namespace Hux
