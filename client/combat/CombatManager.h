#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Knows the battles that the player has a part in, and joins them.
class CombatManager : public Hux::Zentro::UpdatableShell {
 public:
  static bool HasLocalCombats() { return false; }  // whether one is going on
};
