#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/World.h"

namespace standins {

// Armies that meet: the winner takes what there is, and all go home. Against a camp a player can fight himself.

// For others to see: how strong a player's army or base is, and who guards the gate.
void ShowPower(Call& call, WorldShared::EntityData& entity);
std::int32_t PowerOf(const CombatInstanceData::Player& side, std::int32_t gateLevel = 0);
std::int32_t PowerOf(Call& call, WorldShared::EntityData entity);  // an army's, or that of a base with its gate
// Whom an army beats, as far as its reward goes by that.
struct Foe {
  std::int32_t power = 0, level = 0, gate = 0;
  bool isNPC = false, isRally = false;
};
std::vector<RedeemerObject> RewardsFor(std::int32_t power, const Foe& foe);
void BeginFight(Call& call, WorldShared::EntityData army);  // where it stands
// What can be taken from that player's base: a part of what he has. The people always have a little.
std::vector<RedeemerObject> StealableGoods(Call& call, std::int64_t uid);
void TakeFrom(Call& call, std::int64_t uid, const std::vector<RedeemerObject>& goods);
// What a player's army has won. The owner has it at once, while the army takes home what it found.
struct Spoils {
  std::string eid;  // empty without an army
  std::vector<RedeemerObject> rewards, loot;
};

// What both read of an attack that nobody could join.
void LogUnseen(Call& call, const WorldShared::EntityData& attacker, std::int32_t power,
               const WorldShared::EntityData& defender, std::int32_t otherPower, bool isWon, const Spoils& spoils);
// Of the army that a player has in that battle; `health` is what his commander has left.
Spoils EndFight(Call& call, std::int64_t uid, std::string_view battleId, bool isWon, double health);

}  // namespace standins
