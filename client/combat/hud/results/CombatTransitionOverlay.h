#pragma once

#include "client/ui/window/WindowInfo.h"

// Shows what came of a battle. There is nothing to see yet, so the player has seen it at once.
struct CombatTransitionOverlay {
  static void Open(const Hux::WindowInitInfoPtr& /*initInfo*/, const Hux::Action<>& OnCombatResultsComplete) {
    OnCombatResultsComplete();
  }
};
