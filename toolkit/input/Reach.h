#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/app/Driver.h"

namespace toolkit {

// Returns the point where a touch hits the first object of that name, which may be a widget or an object in the scene
// behind the widgets.
std::optional<engine::Driver::Target> FindTarget(std::string_view name);
// Returns the paths of all objects that a touch could hit now, one per line. FindTarget accepts any name in such a
// path.
std::string ListTargets();

}  // namespace toolkit
