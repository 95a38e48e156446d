#pragma once

#include <optional>
#include <string_view>

#include "engine/core/DateTime.h"

namespace Hux {

// "2030-01-31T12:00:00.5Z", also with a space in its middle, another zone, or none, which is UTC. Nothing where it is no
// such text. Parts of a second do not count.
std::optional<engine::DateTime> ReadDateText(std::string_view text);

}  // namespace Hux
