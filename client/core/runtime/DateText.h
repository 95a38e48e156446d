#pragma once

#include <optional>
#include <string_view>

#include "engine/core/DateTime.h"

namespace Hux {

// Reads texts such as "2030-01-31T12:00:00.5Z". The "T" may be a space; the time zone may be another one, or be
// missing, which means UTC. Fractions of a second are ignored. Returns nothing if the text is not a date.
std::optional<engine::DateTime> ReadDateText(std::string_view text);

}  // namespace Hux
