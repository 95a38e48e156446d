#pragma once

#include <span>
#include <string>

namespace Hux {

// Names one after the other, as the player's language does it: "wood, reeds, clay".
std::string Listed(std::span<const std::string> names);

}  // namespace Hux
