#pragma once

namespace Hux::Zentro {

struct RateMyAppConfig {
  bool InvalidIfNoRewards = false;  // don't ask for a rating without a reward
};

}  // namespace Hux::Zentro
