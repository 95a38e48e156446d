#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::UI {

// The tables in a list that ships as a text, such as "UI/uiColorLookupTable". Nothing, and a log line in the name of
// `reader`, when there is no such list.
std::optional<std::vector<engine::Json>> ReadConfigList(std::string_view reader, const std::string& path);

}  // namespace Hux::UI
