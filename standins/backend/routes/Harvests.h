#pragma once

#include "standins/backend/World.h"

struct ConsumableConfigData;

namespace standins {

// Harvests by single armies and by rallies, in which each army gets as much as a single one.

constexpr double kCampReturns = 600;  // seconds after it was beaten

void BeginHarvest(Call& call, WorldShared::EntityData army);  // where it stands
void StopHarvest(Call& call, WorldShared::EntityData& army);  // it keeps what it has by then
void BoostHarvest(Call& call, WorldShared::EntityData army, const ConsumableConfigData& item);
// Removes an object, which returns after that many seconds. With `unlessDone`, it stays away if the player has
// completed that module of the tutorial by then.
void TakeAway(Call& call, const World::Object& object, double returns, std::string_view unlessDone = {});
bool HasDone(const engine::Json& player, std::string_view module);  // of the tutorial; both sides use the same ids

}  // namespace standins
