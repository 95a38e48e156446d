#pragma once

#include <string>
#include <string_view>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Knows the rights that the player was given, for a time or for good.
class GameEntitlementsManager : public UpdatableShell {
 public:
  int Version() const override { return 3; }
  std::string Name() const override { return "gameentitlements"; }
  bool HasEntitlements(std::string_view /*name*/) const { return false; }
};

}  // namespace Hux::Zentro
