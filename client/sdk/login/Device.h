#pragma once

#include <string>
#include <string_view>

namespace Hux::Zentro {

// What the backend knows this device by. Main thread.
struct Device {
  static constexpr std::string_view MobilePlatform = "android";
  static std::string UniqueIdentifier();     // the operating system's where it has one; it stays the same
  static std::string NewUniqueIdentifier();  // made up, and used from then on
};

}  // namespace Hux::Zentro
