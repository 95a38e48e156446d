#include "client/session/GameComponents.h"

#include "client/army/CommanderManager.h"
#include "client/army/commanders/KeyArtManager.h"
#include "client/combat/session/CombatManager.h"
#include "client/economy/RedeemersNoxManager.h"
#include "client/economy/techtree/NoxSkillTreeManager.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/dailies/DailyBonusManager.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/BaseManager.h"
#include "client/rules/BalanceDataManager.h"
#include "client/rules/PyxLocalizationManager.h"
#include "client/rules/RulesManager.h"
#include "client/rules/WorldRulesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/logs/LogManager.h"
#include "client/session/NetworkStateManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/PlayerProfileManager.h"
#include "client/session/ZindleManager.h"
#include "client/social/chat/FriendlyBattlesManager.h"
#include "client/startup/AccountSelectDataManager.h"
#include "client/store/StoreManager.h"
#include "client/world/data/ParticipantStateManager.h"
#include "client/world/data/PortalManager.h"
#include "client/world/data/WorldManager.h"

namespace WylApp {

std::vector<Hux::Zentro::ManagerType> GameComponents() {
  using Hux::Zentro::ManagerOf;
  return {
      ManagerOf<PortalManager>,
      ManagerOf<BalanceDataManager>,
      ManagerOf<NoxSkillTreeManager>,
      ManagerOf<WorldManager>,
      ManagerOf<BaseManager>,
      ManagerOf<RulesManager>,
      ManagerOf<PlayerDataManager>,
      ManagerOf<PlayerProfileManager>,
      ManagerOf<CommanderManager>,
      ManagerOf<CombatManager>,
      ManagerOf<RedeemersNoxManager>,
      ManagerOf<KeyArtManager>,
      ManagerOf<StoreManager>,
      ManagerOf<LogManager>,
      ManagerOf<ZindleManager>,
      ManagerOf<NUEDataManager>,
      ManagerOf<AccountSelectDataManager>,
      ManagerOf<DailyBonusManager>,
      ManagerOf<PyxLocalizationManager>,
      ManagerOf<WorldRulesManager>,
      ManagerOf<FeatureKillManager>,
      ManagerOf<CampaignManager>,
      ManagerOf<AvEManager>,
      ManagerOf<ParticipantStateManager>,
      ManagerOf<NetworkStateManager>,
      ManagerOf<FriendlyBattlesManager>,
  };
}

}  // namespace WylApp
