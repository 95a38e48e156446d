#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/hub/ManagerShell.h"

struct SimContextUserData;

// Holds the player's progress in the campaign.
class CampaignManager : public Hux::Zentro::SubSystemShell {
 public:
  std::string HighlightNID;  // the node that the player is to see when he comes there next
  std::string FromModeName;  // where he came from, and goes back to; battles do not count

  // The way into the campaign.
  static void OpenCampaign(const std::string& highlightNid = {}, std::string_view fromMode = {});
  void EnterMode() {}   // the player is there
  void IndexRules() {}  // works out the map for the player's side

  // Records the campaign's battle that is over. There are none yet.
  void EndCombat(std::string_view /*battleKnobId*/, const SimContextUserData& /*userData*/, bool /*won*/, bool /*tie*/) {}
  // Stars of a node: those that it has, and those that it had before the battle that was fought last.
  std::int32_t GetStars(std::string_view /*nodeId*/) const { return 0; }
  std::int32_t GetNodeValue(std::string_view /*nodeId*/) const { return 0; }
  // What a node pays for more stars: for the first, and for all three.
  struct Rewards {
    std::vector<RedeemerObject> firstTime, mastery;
  };
  Rewards GetRewards(std::string_view /*nodeId*/, std::int32_t /*currentStars*/, std::int32_t /*newStars*/) const {
    return {};
  }
};
