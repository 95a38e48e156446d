#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Counts the items that the player owns.
class InventoryManager : public SubSystemShell {};

}  // namespace Hux::Zentro
