#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the board of rewards for logging in day after day.
class LoginRewardsManager : public UpdatableShell {};

}  // namespace Hux::Zentro
