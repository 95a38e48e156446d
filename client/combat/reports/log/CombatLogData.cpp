/*
 * Fills a battle of the log from JSON: the base class gets the outer object, and this class reads
 * the nested combatData table. GetShareData later copies out the part used for sharing and adds
 * the local player's uid.
 */
#include "client/combat/reports/log/CombatLogData.h"

#include "client/core/data/Dot.h"
#include "client/session/LocalPlayerUtils.h"

using engine::Json;
using Hux::Dot;

CombatLogData::CombatLogData(const Json& data) : LootLogData(data) {
  const Json& combat = data["combatData"];
  // Without combat data the defaults of the header remain, so result stays 0, which is none of the
  // Result values.
  if (!combat.IsTable()) return;
  enemyUID = Dot::Long("theirUid", combat);
  myCommanderId = Dot::String("myCommander", combat);
  myCommanderLevel = Dot::Integer("myCommanderLevel", combat);
  myCommanderHealth = Dot::Single("myCommanderHealth", combat);
  myCommanderHBHealth = Dot::Single("myCommanderHBHealth", combat);
  enemyName = Dot::String("theirDisplayName", combat);
  theirCommanderId = Dot::String("theirCommander", combat);
  theirCommanderLevel = Dot::Integer("theirLevel", combat);
  theirCommanderHealth = Dot::Single("theirCommanderHealth", combat);
  bAttacker = Dot::Bool("isAttacker", combat);
  healthLost = Dot::Single("healthLost", combat);
  bRally = Dot::Bool("rally", combat);
  bCampaign = !Dot::String("nid", combat).empty();
  myArmyPower = Dot::Integer("myArmyPower", combat);
  enemyArmyPower = Dot::Integer("enemyArmyPower", combat);
  result = Dot::Integer("result", combat, -1);
  // Data without a result falls back to combatWon, which speaks of the attacker, not of the
  // player: true gives AttackerWon (1), false DefenderWon (2). A tie needs an explicit 3.
  if (result == -1) result = Dot::Bool("combatWon", combat) ? AttackerWon : DefenderWon;
  battleId = Dot::String("battleId", combat);
  baseDefender = Dot::Bool("baseDefender", combat);
  healthBackId = Dot::String("healthBackId", combat);
  combatTags = Dot::String("tags", combat);
}

CombatShareData CombatLogData::GetShareData() const {
  return {.battleId = battleId,
          .myUID = LocalPlayerUtils::uid(),
          .myCommanderId = myCommanderId,
          .myCommanderLevel = myCommanderLevel,
          .theirCommanderId = theirCommanderId,
          .theirCommanderLevel = theirCommanderLevel,
          .myArmyPower = myArmyPower,
          .enemyArmyPower = enemyArmyPower};
}
