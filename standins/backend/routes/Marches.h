#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/World.h"

namespace standins {

// Armies on the map: their marches, what they do on arrival, and the way home with their loot.

void AddLoot(WorldShared::EntityData& army, const std::vector<RedeemerObject>& goods);
bool HasFreeMarchSlot(Call& call);
World::Entity CreateArmy(Call& call);  // creates the requested army at the player's base; null if it can't march
// Sends an army home. If it leads a rally, the rally breaks up, and each of its armies goes home.
void SendHome(Call& call, const WorldShared::EntityData& army);
// Frees a position for a returning object or outpost, by sending home an army that only camps there. Returns whether
// the position is free.
bool TryToFreeHex(Call& call, HexPos pos);
void BringArmiesHome(Call& call);  // brings the player's armies home at once, with loot; their battles count as lost
void RefundMarch(Call& call, const WorldShared::EntityData& army);  // returns the march's cost to the army's owner
void SetShield(Call& call, WorldShared::EntityData base, std::int32_t seconds);  // replaces the shield; 0 removes it
void ScheduleArrival(Call& call, const std::string& eid);
void SchedulePatrol(Call& call, const World::Entity& army);  // does nothing for an army that does not patrol

// Called when the player sends out an army or starts a rally. If `breaksShield`, as for an attack on another player or
// on a site, ends the player's own shield. The player can't use a new one for `cooldownSeconds`; 0: the usual cooldown
// if `breaksShield`, otherwise none.
void EndShield(Call& call, bool breaksShield, std::int32_t cooldownSeconds);

// Tells the target's owner that a single army is on its way to attack it. Players who are away are not told, because
// they would hear of it long after the battle.
void WarnOfAttack(Call& call, const WorldShared::EntityData& attacker, const WorldShared::EntityData& target);

engine::Json MakeResponse(std::string_view type, std::string_view error = {});  // such as "MoveArmyResponse"
HexPos ReadHexPos(const engine::Json& data, std::string_view q, std::string_view r);
World::Entity ArmyLedBy(Call& call, std::string_view commanderId);  // null while the commander is home
World::Entity OwnBase(Call& call);                                  // the player's base; null if it is not on the map
// Replies with what the player has on the continent. If their base is not there yet, first puts it there.
void SendWorldData(Call& call);
// Returns the nearest position where the base fits; `Invalid` if there is none.
HexPos FindFreeHex(const World& world, const WorldShared::EntityData& base, HexPos from);
// Moves the base to any free position, and notifies its owner. Does nothing if the continent is full.
void MoveToRandomHex(Call& call, WorldShared::EntityData base);
// Adds a base for a computer player without one. Returns null if the continent is full.
World::Entity AddComputerBase(Call& call, const ComputerPlayer& computerPlayer, HexPos near);

}  // namespace standins
