#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/World.h"

namespace standins {

// Armies on the map: they go where they are sent, do there what the rules say, and come home with what they won.

void Load(WorldShared::EntityData& army, const std::vector<RedeemerObject>& goods);
bool MaySendOneMore(Call& call);
World::Entity Assemble(Call& call);  // the army that the player asks for, in his base; null when it may not march
void GoHome(Call& call, const WorldShared::EntityData& army);       // a rally parts, and each of its armies goes
void BringArmiesHome(Call& call);  // all of the player's, at once, with what they carry; they lose their battles
void RefundMarch(Call& call, const WorldShared::EntityData& army);  // what it has cost its owner
void ShieldBase(Call& call, WorldShared::EntityData base, std::int32_t seconds);  // anew, or with 0 no longer
void PlanArrival(Call& call, const std::string& eid);
void PlanPatrol(Call& call, const World::Entity& army);  // of an army that goes its round

// Who attacks another player: his shield ends, if it does, and he waits for the next one.
void EndPeace(Call& call, bool breaksShield, std::int32_t waitSeconds);

engine::Json ResponseOf(std::string_view type, std::string_view error = {});  // of the world server: MoveArmyResponse
HexPos PlaceIn(const engine::Json& data, std::string_view q, std::string_view r);
World::Entity ArmyLedBy(Call& call, std::string_view commanderId);  // of the player's; null while he is at home
World::Entity BaseOf(Call& call);                                   // the player's; null before he has a place
void ShowPlace(Call& call);  // answers with what the player has on the continent, where it gets a place first
// The nearest place where the base fits. Invalid when there is none.
HexPos FindPlace(const World& world, const WorldShared::EntityData& base, HexPos from);
// He hears of it, as his base stands somewhere else now. Nothing where the continent is full.
void MoveToAnyPlace(Call& call, WorldShared::EntityData base);
World::Entity Settle(Call& call, const Person& person, HexPos near);  // the base of one who had none on the map

}  // namespace standins
