#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"

namespace engine {

// Returns a zip archive with these entries, given as names and contents.
Bytes Zip(const std::vector<std::pair<std::string, std::string>>& entries, bool compressed = true);

}  // namespace engine
