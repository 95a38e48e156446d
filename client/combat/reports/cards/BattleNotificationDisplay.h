#pragma once

#include <string>

#include "client/combat/reports/cards/BattleNotificationCard.h"
#include "toolkit/layout/Grid.h"

// A container for battle cards. It is notified of all battles, but stays empty: its handlers do nothing yet.
class BattleNotificationDisplay : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> battleNotificationCard;  // the template of a card
  engine::Ref<toolkit::Grid> grid;

  void Initialize();
  void Shutdown();
  void AddNotificationCard(const CombatManager::Combat& /*combat*/) {}
  void RemoveNotifactionCard(const std::string& /*battleKnobId*/) {}

  static void describe(auto& type) {
    Fields<&BattleNotificationDisplay::battleNotificationCard, &BattleNotificationDisplay::grid>(type);
  }
};

struct BattleNotificationUtils {
  using Player = CombatInstanceData::Player;

  static const Player* GetLocalPlayerData(const CombatInstanceData& combat);     // or null
  static const Player* GetOpponentPlayerData(const CombatInstanceData& combat);  // or null
};
