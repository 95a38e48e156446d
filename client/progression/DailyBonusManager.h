#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Knows which daily bonuses the player may claim.
class DailyBonusManager : public Hux::Zentro::SubSystemShell {};
