#pragma once

#include <string>

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Schedules the notifications that this device shows while the game is closed.
class NotificationsManager : public UpdatableShell {
 public:
  int Version() const override { return 4; }
  std::string Name() const override { return "notify"; }
};

}  // namespace Hux::Zentro
