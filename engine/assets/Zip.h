#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"

namespace engine {

// An archive of these names and what they hold. Without compression that stands in it as it is.
Bytes Zip(const std::vector<std::pair<std::string, std::string>>& entries, bool compressed = true);

}  // namespace engine
