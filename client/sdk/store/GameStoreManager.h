#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Sells what is paid for with goods of the game.
class GameStoreManager : public AutoRefreshingShell {
 public:
  GameStoreManager() : AutoRefreshingShell("gamestore", 5) {}
};

}  // namespace Hux::Zentro
