#pragma once

#include <string>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Knows which bonuses there are, and which of them each player has.
class BuffsManager : public UpdatableShell {
 public:
  int Version() const override { return 2; }
  std::string Name() const override { return "buffs"; }
};

}  // namespace Hux::Zentro
