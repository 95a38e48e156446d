#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Follows the battles that members of an alliance offer each other.
class FriendlyBattlesManager : public Hux::Zentro::SubSystemShell {};
