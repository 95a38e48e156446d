#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Has the backend grant rewards and take their costs in one step.
class RedeemersNoxManager : public Hux::Zentro::SubSystemShell {};
