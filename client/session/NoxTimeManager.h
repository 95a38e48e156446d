#pragma once

#include "client/core/runtime/Action.h"

// The ticks that all countdowns share.
class NoxTimeManager {
 public:
  static NoxTimeManager& Instance() {
    static NoxTimeManager& instance = *new NoxTimeManager;
    return instance;
  }

  Hux::Action<> OnHuxTick;  // the server's clock has come to another second
};
