#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Runs the player's research in the tech tree.
class NoxSkillTreeManager : public Hux::Zentro::SubSystemShell {};
