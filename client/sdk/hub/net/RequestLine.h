#pragma once

#include <string>
#include <string_view>

#include "client/core/data/Uri.h"

namespace Hux::Net {

// With which a request begins. Throws std::invalid_argument for an address with white space: it would end the line, and
// begin others.
std::string RequestLine(std::string_view method, const Uri& address);

}  // namespace Hux::Net
