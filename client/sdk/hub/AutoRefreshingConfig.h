#pragma once

#include "client/core/runtime/Action.h"

namespace Hux::Zentro {

// When data sets are refreshed. All in seconds.
struct AutoRefreshingConfig {
  int GroupingWindow = 40;           // data that is due within this time joins a refresh that happens anyway
  int CheckInterval = 20;            // minimum time between two checks for due data
  Function<bool> RefreshingAllowed;  // null: always
};

}  // namespace Hux::Zentro
