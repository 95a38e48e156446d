#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the month's calendars of rewards for logging in.
class LoginRewards2Manager : public UpdatableShell {};

}  // namespace Hux::Zentro
