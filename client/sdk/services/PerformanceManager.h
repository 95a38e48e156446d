#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Fetches the quality settings for this device, and reports how smoothly the game runs with them.
class PerformanceManager : public SubSystemShell {};

}  // namespace Hux::Zentro
