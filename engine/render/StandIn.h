#pragma once

#include <string_view>

#include "engine/render/Picture.h"

namespace engine {

// A picture in place of one that nobody has drawn yet: a tile whose color and sign come from its name, so that the same
// name looks the same everywhere and two names hardly ever do.
Picture DrawStandIn(std::string_view name, int width, int height);

}  // namespace engine
