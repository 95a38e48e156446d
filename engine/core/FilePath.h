#pragma once

#include <string_view>

namespace engine {

// Whether a name that came from outside means something inside the folder that it is joined to: it is no absolute path,
// address or drive, and does not climb out. Both / and \ count as separators.
bool StaysInside(std::string_view name);

}  // namespace engine
