#pragma once

#include <string>
#include <string_view>

#include "client/sdk/hub/ManagerShell.h"

struct SimContextUserData;

// Holds the player's progress in the campaign.
class CampaignManager : public Hux::Zentro::SubSystemShell {
 public:
  // Records the campaign's battle that is over. There are none yet.
  void EndCombat(std::string_view /*battleKnobId*/, const SimContextUserData& /*userData*/, bool /*won*/, bool /*tie*/) {}
  static void OpenCampaign(const std::string& highlightNid = {}, std::string_view fromMode = {});
};
