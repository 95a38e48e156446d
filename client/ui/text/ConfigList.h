#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::UI {

// Reads a JSON list from a text asset, such as "UI/uiColorLookupTable", and returns the entries that are tables. If
// there is no such list, logs an error that names `reader`, and returns std::nullopt.
std::optional<std::vector<engine::Json>> ReadConfigList(std::string_view reader, const std::string& path);

}  // namespace Hux::UI
