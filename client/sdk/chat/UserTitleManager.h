#pragma once

#include "client/sdk/hub/ManagerShell.h"

namespace Hux::Zentro {

// Holds the titles that there are, and those that the player has earned.
class UserTitleManager : public SubSystemShell {};

}  // namespace Hux::Zentro
