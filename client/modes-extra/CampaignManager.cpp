#include "client/modes-extra/CampaignManager.h"

#include "client/modes/GameModeCog.h"

// Without a campaign to look at, the map is the place to go on from.
void CampaignManager::OpenCampaign(const std::string&, std::string_view) {
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_WORLD);
}
