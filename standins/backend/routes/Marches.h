#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/World.h"

namespace standins {

// Armies on the map: they go where they are sent, do there what the rules say, and come home with what they won.

constexpr double kCampReturns = 600;  // seconds after it was beaten

void Load(WorldShared::EntityData& army, const std::vector<RedeemerObject>& goods);
void GoHome(Call& call, const WorldShared::EntityData& army);
void StopHarvest(Call& call, WorldShared::EntityData& army);             // it keeps what it has by then
void TakeAway(Call& call, const World::Object& object, double returns);  // in so many seconds it is there again
void PlanArrival(Call& call, const std::string& eid);
void PlanPatrol(Call& call, const World::Entity& army);  // of an army that goes its round

engine::Json ResponseOf(std::string_view type, std::string_view error = {});  // of the world server: MoveArmyResponse
HexPos PlaceIn(const engine::Json& data, std::string_view q, std::string_view r);
World::Entity ArmyLedBy(Call& call, std::string_view commanderId);  // of the player's; null while he is at home
World::Entity BaseOf(Call& call);                                   // the player's; null before he has a place
void ShowPlace(Call& call);  // answers with what the player has on the continent, where it gets a place first

}  // namespace standins
