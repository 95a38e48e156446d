#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Tells how rewards and costs of every kind are shown.
class RedeemerManager : public UpdatableShell {};

}  // namespace Hux::Zentro
