#pragma once

#include <string>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Knows the rights that the player was given, for a time or for good.
class GameEntitlementsManager : public UpdatableShell {
 public:
  int Version() const override { return 3; }
  std::string Name() const override { return "gameentitlements"; }
};

}  // namespace Hux::Zentro
