#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::UI {

// Reads a JSON list from a text asset, such as "UI/uiColorLookupTable", and returns those of its entries that are
// tables. If there is no such list, it logs an error in the name of `reader`, and returns nothing.
std::optional<std::vector<engine::Json>> ReadConfigList(std::string_view reader, const std::string& path);

}  // namespace Hux::UI
