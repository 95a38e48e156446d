#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the player's inbox.
class MessageManager : public AutoRefreshingShell {
 public:
  MessageManager() : AutoRefreshingShell("message", 2) {}
};

}  // namespace Hux::Zentro
