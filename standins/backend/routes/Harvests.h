#pragma once

#include <string_view>

#include "standins/backend/World.h"

struct ConsumableConfigData;

namespace standins {

// Harvests by single armies and by rallies. Each army of a rally gets as much as a single one.

constexpr double kCampReturnSeconds = 600;  // until a beaten camp returns

void BeginHarvest(Call& call, WorldShared::EntityData army);  // makes the army harvest the object at its position
void StopHarvest(Call& call, WorldShared::EntityData& army);  // the army keeps what it has gathered so far
// Sends an army home from the harvest of a rally, with what it has gathered so far. The other armies continue.
void LeaveHarvest(Call& call, const WorldShared::EntityData& rally, WorldShared::EntityData army);
void BoostHarvest(Call& call, WorldShared::EntityData army, const ConsumableConfigData& item);
// Removes an object, which returns after `secondsUntilReturn`, unless the player has completed the tutorial's module
// `unlessDone` by then.
void RemoveTemporarily(Call& call, const World::Object& object, double secondsUntilReturn,
                       std::string_view unlessDone = {});
// Whether the player has completed a module of the tutorial. `module` is its refId, which is the same for both sides.
bool HasCompletedModule(const engine::Json& player, std::string_view module);

}  // namespace standins
