#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Saves what other objects hand it in the player's document, and gives it back after a login.
class SaveLoadManager : public UpdatableShell {};

}  // namespace Hux::Zentro
