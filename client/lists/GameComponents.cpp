/*
 * Builds the list of functions that create the game's own managers, in contrast to those that the
 * hub adds by itself. Nothing is created here: Hub::InitializeComponents walks through the list
 * after adding its own managers, calls each function and adds the result. The sequence of the
 * entries is therefore the sequence in which these managers come into being.
 */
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

// The result belongs in Config::GameComponents before Hub::Create gets the config, as the test
// fixture does it. The hub sees only functions without arguments, so it needs none of the types
// included above.
std::vector<Hux::Zentro::ManagerType> GameComponents() {
  using Hux::Zentro::CreateManager;
  // A manager may use those further up: CombatManager can count on RulesManager, but not on
  // StoreManager, which comes later. Adding, removing or moving an entry also changes the names
  // that LoginConnectsAllManagersInOrder expects.
  return {
      CreateManager<PortalManager>,
      CreateManager<BalanceDataManager>,
      CreateManager<NoxSkillTreeManager>,
      CreateManager<WorldManager>,
      CreateManager<BaseManager>,
      CreateManager<RulesManager>,
      CreateManager<PlayerDataManager>,
      CreateManager<PlayerProfileManager>,
      CreateManager<CommanderManager>,
      CreateManager<CombatManager>,
      CreateManager<RedeemersNoxManager>,
      CreateManager<KeyArtManager>,
      CreateManager<StoreManager>,
      CreateManager<LogManager>,
      CreateManager<ZindleManager>,
      CreateManager<NUEDataManager>,
      CreateManager<AccountSelectDataManager>,
      CreateManager<DailyBonusManager>,
      CreateManager<PyxLocalizationManager>,
      CreateManager<WorldRulesManager>,
      CreateManager<FeatureKillManager>,
      CreateManager<CampaignManager>,
      CreateManager<AvEManager>,
      CreateManager<ParticipantStateManager>,
      CreateManager<NetworkStateManager>,
      CreateManager<FriendlyBattlesManager>,
  };
}

}  // namespace WylApp
