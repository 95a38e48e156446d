#include "client/progression/campaign/CampaignManager.h"

#include "client/modes/campaign/CampaignModeInitData.h"
#include "client/modes/GameModeCog.h"

void CampaignManager::OpenCampaign(const std::string& highlightNid, std::string_view) {
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_CAMPAIGN, CampaignModeInitData{.nid = highlightNid});
}
