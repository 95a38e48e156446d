/*
 * Connects the card container to the combat manager's update and removal events for as long as it
 * lives, and finds the two sides of a battle by the local player's uid.
 */
#include "client/combat/reports/cards/BattleNotificationDisplay.h"

#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"

REGISTER_CLASS(BattleNotificationDisplay, engine::Component);

void BattleNotificationDisplay::Initialize() {
  auto& battles = *Hux::Zentro::Hub::Find<CombatManager>();
  battles.OnCombatUpdated += {this, &BattleNotificationDisplay::AddNotificationCard};
  battles.OnCombatRemoved += {this, &BattleNotificationDisplay::RemoveNotifactionCard};
  // Battles that already exist go through the same handler as later updates, so both take one
  // path.
  for (const CombatManager::Combat& combat : battles.Combats()) AddNotificationCard(combat);
}

void BattleNotificationDisplay::Shutdown() {
  auto* battles = Hux::Zentro::Hub::Find<CombatManager>();
  // The manager may already be gone at shutdown, and then there is nothing to unsubscribe from;
  // Initialize, in contrast, requires it to exist.
  if (!battles) return;
  battles->OnCombatUpdated -= {this, &BattleNotificationDisplay::AddNotificationCard};
  battles->OnCombatRemoved -= {this, &BattleNotificationDisplay::RemoveNotifactionCard};
}

const CombatInstanceData::Player* BattleNotificationUtils::GetLocalPlayerData(const CombatInstanceData& combat) {
  return combat.GetPlayerByUid(LocalPlayerUtils::uid());
}

const CombatInstanceData::Player* BattleNotificationUtils::GetOpponentPlayerData(const CombatInstanceData& combat) {
  return combat.GetOpponent(LocalPlayerUtils::uid());
}
