#pragma once

#include <cstdint>
#include <map>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/World.h"

namespace standins {

// What attacks leave of a player's base. Its gate has a few points of health. They come back one by one, and sooner
// with help; a base that has none left is soon somewhere else.

// What remains of its turrets, by their ids; 1 is whole.
using TurretHealth = std::map<int, float>;
TurretHealth TurretsAfter(const ArmyCombatResultData& defender);
void DamageBase(Call& call, const World::Entity& base, std::int32_t points, const TurretHealth& turrets = {});
std::int32_t StarsFor(double power, double otherPower);  // of who has won where nobody saw it

}  // namespace standins
