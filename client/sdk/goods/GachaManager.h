#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the boxes of chance, and the tokens that open them.
class GachaManager : public AutoRefreshingShell {
 public:
  GachaManager() : AutoRefreshingShell("gacha", 8) {}
};

}  // namespace Hux::Zentro
