#pragma once

#include "client/sdk/hub/ManagerShell.h"

// Holds the player's progress in the campaign.
class CampaignManager : public Hux::Zentro::SubSystemShell {};
