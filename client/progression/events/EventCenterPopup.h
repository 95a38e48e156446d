#pragma once

#include "client/session/FeatureKillManager.h"

// What goes on in the world, and what the player can win there.
struct EventCenterPopup {
  static void Open(bool /*isWorldMode*/) { FeatureKillManager::DisabledUI(); }
};
