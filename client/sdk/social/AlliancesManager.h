#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the player's alliance, and those that were searched for.
class AlliancesManager : public UpdatableShell {};

}  // namespace Hux::Zentro
