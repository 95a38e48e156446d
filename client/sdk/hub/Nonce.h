#pragma once

#include <string>

namespace Hux::Zentro {

struct Nonce {
  // Returns 24 lowercase hexadecimal digits that are unique among the requests of this device. They let the backend
  // process each request only once, however often it arrives. Main thread only.
  static std::string Generate();
};

}  // namespace Hux::Zentro
