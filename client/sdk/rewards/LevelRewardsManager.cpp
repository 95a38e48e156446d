#include "client/sdk/rewards/LevelRewardsManager.h"

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

void LevelRewardsManager::Connect() {
  TakeLevel(Hub().LoginManager->LoginData());
  SetState(SubSystemState::Connected);
}

void LevelRewardsManager::Async(const std::string& message, const Json& payload) {
  if (engine::ToLower(message) == "level-up") TakeLevel(payload);
}

void LevelRewardsManager::TakeLevel(const Json& data) {
  if (data["levelrewards"].IsTable()) Level = Dot::Integer("levelrewards.xp.last_awarded_level", data);
}

}  // namespace Hux::Zentro
