#pragma once

#include <span>
#include <string>

namespace Hux {

// Joins names into a list, in the style of the player's language: "wood, reeds, clay".
std::string Listed(std::span<const std::string> names);

}  // namespace Hux
