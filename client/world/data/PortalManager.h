#pragma once

#include "client/sdk/hub/ManagerShell.h"

// The channel on which the world server tells of the sectors that the player watches.
class PortalManager : public Hux::Zentro::UpdatableShell {};
