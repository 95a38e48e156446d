#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/app/Driver.h"

namespace toolkit {

// Where a touch meets the first object of that name: a widget, or what stands in the scene behind them.
std::optional<engine::Driver::Target> FindTarget(std::string_view name);
// The paths of all that a touch could meet now, a line for each: any name in them will do.
std::string ListTargets();

}  // namespace toolkit
