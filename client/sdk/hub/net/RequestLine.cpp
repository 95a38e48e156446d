/*
 * Builds the request line from the path and query alone, after checking the host and that target
 * together for spaces and control characters.
 */
#include "client/sdk/hub/net/RequestLine.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace Hux::Net {

std::string RequestLine(std::string_view method, const Uri& address) {
  const std::string target = address.PathAndQuery();
  // Compared as unsigned, since bytes from 128 up, as in UTF-8, could otherwise be negative and
  // count as white space.
  if (std::ranges::any_of(address.Host() + target, [](unsigned char character) { return character <= ' '; })) {
    throw std::invalid_argument("An address must not contain white space");
  }
  return fmt::format("{} {} HTTP/1.1\r\n", method, target);
}

}  // namespace Hux::Net
