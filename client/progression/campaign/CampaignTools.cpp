#include "client/progression/campaign/CampaignManager.h"
#include "client/rules/data/CommanderData.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/gui/DevMenu.h"

// Starts the next battle immediately, with the first commander and their first army.
const engine::DevMenu nextCampaignBattle("Campaign/Next battle", [] {
  auto* campaign = CampaignManager::Instance();
  if (!campaign) return;
  const auto& commanders = LocalPlayerUtils::GetCommanders();
  const std::string node = campaign->GetFirstUnstarted();
  if (!commanders.empty() && !node.empty()) campaign->StartCombat(commanders.front()->commanderId, "0", node);
});
