#pragma once

#include <string>
#include <string_view>

namespace Hux::Zentro {

// Identifies this device to the backend. Main thread only.
struct Device {
  static constexpr std::string_view MobilePlatform = "android";
  static std::string UniqueIdentifier();  // from the operating system, if possible; stored, so that it stays the same
  static std::string NewUniqueIdentifier();  // creates a random one, and uses it from now on
};

}  // namespace Hux::Zentro
