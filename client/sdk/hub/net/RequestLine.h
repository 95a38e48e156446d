#pragma once

#include <string>
#include <string_view>

#include "client/core/data/Uri.h"

namespace Hux::Net {

// Returns the first line of an HTTP request. Throws std::invalid_argument if the address has white space, which could
// inject further lines.
std::string RequestLine(std::string_view method, const Uri& address);

}  // namespace Hux::Net
