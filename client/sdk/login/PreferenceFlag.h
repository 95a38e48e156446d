#pragma once

#include <string_view>

#include "engine/platform/Preferences.h"

namespace Hux::Zentro {

// A flag that is stored in the preferences as 1 or 0. Main thread.
class PreferenceFlag {
 public:
  constexpr explicit PreferenceFlag(std::string_view key, bool defaultValue = false)
      : key_(key), defaultValue_(defaultValue) {}
  bool operator()() const { return engine::preferences::Integer(key_, defaultValue_) == 1; }
  void Set(bool value) const {
    engine::preferences::SetInteger(key_, value);
    engine::preferences::Save();
  }

 private:
  std::string_view key_;
  bool defaultValue_;
};

}  // namespace Hux::Zentro
