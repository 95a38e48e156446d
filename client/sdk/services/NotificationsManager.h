#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Schedules the notifications that this device shows while the game is closed.
class NotificationsManager : public UpdatableShell {
 public:
  Action<const std::string&> OnLaunchedLocalNotification;  // the player came by tapping one; its id

  int Version() const override { return 4; }
  std::string Name() const override { return "notify"; }
};

}  // namespace Hux::Zentro
