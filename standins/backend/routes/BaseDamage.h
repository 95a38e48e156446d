#pragma once

#include <cstdint>
#include <map>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/backend/World.h"

namespace standins {

// Damage to a player's base after an attack. The gate has a few health points, which come back one by one, or sooner if
// the player pays for it. A base whose gate has none left is soon moved elsewhere.

// Health of the turrets, by id, from 0 to 1. The next battle begins with it.
using TurretHealth = std::map<int, float>;
TurretHealth TurretHealthAfter(const ArmyCombatResultData& defender);
void DamageBase(Call& call, const World::Entity& base, std::int32_t points, const TurretHealth& turrets = {});
std::int32_t EstimateStars(double power, double otherPower);  // the winner's stars in a fight that was not simulated

}  // namespace standins
