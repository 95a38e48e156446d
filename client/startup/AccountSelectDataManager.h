#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Holds a summary of the player's account in each faction.
class AccountSelectDataManager : public Hux::Zentro::SubSystemShell {};
