#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/World.h"

namespace standins {

// Fights between armies that meet: the winner takes the loot, and everybody goes home. Players can only join fights
// against a camp.

// Writes into an entity what others see: the power of a player's army or base, and who guards the gate.
void UpdatePower(Call& call, WorldShared::EntityData& entity);
// Shows on the map who guards the player's gate now, and how strong they are. Call this after changing that.
void UpdateGuardOnMap(Call& call);
std::int32_t PowerOf(const CombatInstanceData::Player& side, std::int32_t gateLevel = 0);
// Returns the power of an army, or of a base with its gate, led by the commander of the entity's `configId`.
std::int32_t PowerOf(Call& call, WorldShared::EntityData entity);
// What the rewards for a battle depend on.
struct EnemyInfo {
  std::int32_t power = 0, level = 0, gateLevel = 0;
  bool isNPC = false, isRally = false;
};
struct BattleScore {
  bool isWon = false;
  std::int32_t gateTowers = 0, sentryTowers = 0, mainTowers = 0;  // numbers of the enemy's fallen towers
};
// Returns the rewards for a victory, if there was one, and for each fallen tower. After a victory, all towers count.
std::vector<RedeemerObject> RewardsFor(std::int32_t power, const EnemyInfo& enemy, const BattleScore& score);
void BeginFight(Call& call, WorldShared::EntityData army);  // makes the army fight the enemy at its position
// Returns what can be stolen from a player's base: a part of what is not protected. Computer players always have a
// little.
std::vector<RedeemerObject> StealableGoods(Call& call, std::int64_t uid);
void TakeGoodsFrom(Call& call, std::int64_t uid, const std::vector<RedeemerObject>& goods);
// Counts for the player's quests what one of their armies has taken from another player.
void CountStolenGoodsForQuests(Call& call, std::int64_t uid, const std::vector<RedeemerObject>& goods);
// What a player's army has won. The owner gets the rewards immediately, while the army carries the loot home.
struct Spoils {
  std::string eid;  // empty without an army
  std::vector<RedeemerObject> rewards, loot;
};

// Adds an attack that nobody could join to the logs of both sides. `kind` is the same as for LogTags.
void LogAutomaticFight(Call& call, const WorldShared::EntityData& attacker, std::int32_t power,
                       const WorldShared::EntityData& defender, std::int32_t otherPower, bool isWon,
                       const Spoils& spoils, std::string_view kind);
// Returns the tags by which the log describes a battle. `kind` is what was attacked: "base", "harvest", "rally" or
// empty.
std::string LogTags(bool isNPC, std::string_view kind, bool isAttacker);
// Ends the fight of the player's army in that battle. `health` is the fraction of health that the commander has left.
Spoils EndFight(Call& call, std::int64_t uid, std::string_view battleId, const BattleScore& score, double health);

}  // namespace standins
