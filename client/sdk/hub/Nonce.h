#pragma once

#include <string>

namespace Hux::Zentro {

struct Nonce {
  // 24 lower-case hexadecimal digits that no other request of this device has, so that the backend acts on each
  // request once however often it comes. Main thread.
  static std::string Generate();
};

}  // namespace Hux::Zentro
