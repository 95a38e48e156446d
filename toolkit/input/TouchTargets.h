#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/app/Driver.h"

namespace toolkit {

// Returns where to touch an object with this name: a widget, or an object in the scene behind the widgets. If there are
// several, returns the first one that a touch reaches; otherwise prefers objects in the scene, because dragging can
// bring them into view. Empty if there is none.
std::optional<engine::Driver::Target> FindTarget(std::string_view name);
// Returns the paths of all widgets that a touch would reach now, and of the touchable objects in the scene, one per
// line. FindTarget accepts any name in such a path.
std::string ListTargets();

}  // namespace toolkit
