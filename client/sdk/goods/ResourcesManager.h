#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the player's currencies, and how those that grow by themselves do so.
class ResourcesManager : public UpdatableShell {};

}  // namespace Hux::Zentro
