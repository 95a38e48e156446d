#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::UI {

// Returns the tables of a list that ships as a text, such as "UI/uiColorLookupTable". If there is no such list, it logs
// an error in the name of `reader`, and returns nothing.
std::optional<std::vector<engine::Json>> ReadConfigList(std::string_view reader, const std::string& path);

}  // namespace Hux::UI
