#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/HexPos.h"
#include "standins/backend/World.h"

namespace standins {

// Armies on the map: they go where they are sent, do there what the rules say, and come home with what they won.

void PlanArrival(Call& call, const std::string& eid);
void PlanPatrol(Call& call, const World::Entity& army);  // of an army that goes its round

engine::Json ResponseOf(std::string_view type, std::string_view error = {});  // of the world server: MoveArmyResponse
HexPos PlaceIn(const engine::Json& data, std::string_view q, std::string_view r);
World::Entity ArmyLedBy(Call& call, std::string_view commanderId);  // of the player's; null while he is at home
World::Entity BaseOf(Call& call);  // the player's; null before he has a place

}  // namespace standins
