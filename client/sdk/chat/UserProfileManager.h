#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Fetches what players see of each other, and keeps it for a while.
class UserProfileManager : public UpdatableShell {};

}  // namespace Hux::Zentro
