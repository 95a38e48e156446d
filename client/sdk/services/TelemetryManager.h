#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Collects what happens in the game and sends it to the backend in batches.
class TelemetryManager : public UpdatableShell {};

}  // namespace Hux::Zentro
