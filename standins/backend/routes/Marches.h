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

void Load(WorldShared::EntityData& army, const std::vector<RedeemerObject>& goods);
bool MaySendOneMore(Call& call);
World::Entity Assemble(Call& call);  // creates the army that the player asks for, at their base; null if it can't march
// Sends an army home. If it leads a rally, the rally breaks up, and each of its armies goes home.
void GoHome(Call& call, const WorldShared::EntityData& army);
// Prepares a position for an object or outpost that returns: an army that only camps there goes home. Returns whether
// the position is free then.
bool ClearHex(Call& call, HexPos pos);
void BringArmiesHome(Call& call);  // the player's armies, immediately and with their loot; their battles count as lost
void RefundMarch(Call& call, const WorldShared::EntityData& army);  // returns the march's cost to the army's owner
void ShieldBase(Call& call, WorldShared::EntityData base, std::int32_t seconds);  // replaces the shield; 0 removes it
void PlanArrival(Call& call, const std::string& eid);
void PlanPatrol(Call& call, const World::Entity& army);  // does nothing for an army that does not patrol

// Called when the player sends out an army or starts a rally. With `breaksShield`, as for an attack on another player
// or on a site, ends the player's own shield. Blocks a new one for `waitSeconds`, or with 0 for the usual time if a
// shield was broken.
void EndPeace(Call& call, bool breaksShield, std::int32_t waitSeconds);

// Tells the target's owner that a single army is on its way to attack it. Players who are away are not told, because
// they would hear of it long after the battle.
void WarnOfAttack(Call& call, const WorldShared::EntityData& attacker, const WorldShared::EntityData& target);

engine::Json ResponseOf(std::string_view type, std::string_view error = {});  // such as "MoveArmyResponse"
HexPos PlaceIn(const engine::Json& data, std::string_view q, std::string_view r);
World::Entity ArmyLedBy(Call& call, std::string_view commanderId);  // player's army; null while the commander is home
World::Entity BaseOf(Call& call);                                   // the player's base; null if it is not on the map
// Replies with what the player has on the continent. Places it there first if necessary.
void SendWorldData(Call& call);
// Returns the nearest position where the base fits; `Invalid` if there is none.
HexPos FindPlace(const World& world, const WorldShared::EntityData& base, HexPos from);
// Moves the base to any free position, and notifies its owner. Does nothing if the continent is full.
void MoveToAnyPlace(Call& call, WorldShared::EntityData base);
// Adds a base for a computer player without one. Returns null if the continent is full.
World::Entity Settle(Call& call, const ComputerPlayer& person, HexPos near);

}  // namespace standins
