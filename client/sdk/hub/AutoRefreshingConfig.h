#pragma once

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

// When data sets are refreshed. All in seconds.
struct AutoRefreshingConfig {
  int GroupingWindow = 40;           // what is due so soon goes along with a refresh that happens anyway
  int CheckInterval = 20;            // at least so long between two looks at what is due
  Function<bool> RefreshingAllowed;  // none: always
};

}  // namespace Hux::Zentro
