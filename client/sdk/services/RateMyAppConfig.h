#pragma once

namespace Hux::Zentro {

struct RateMyAppConfig {
  bool InvalidIfNoRewards = false;  // nobody is asked for nothing
};

}  // namespace Hux::Zentro
