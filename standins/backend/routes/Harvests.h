#pragma once

#include "standins/backend/World.h"

struct ConsumableConfigData;

namespace standins {

// What armies gather, alone or as a rally, whose armies each get as much as one alone.

constexpr double kCampReturns = 600;  // seconds after it was beaten

void BeginHarvest(Call& call, WorldShared::EntityData army);             // where it stands
void StopHarvest(Call& call, WorldShared::EntityData& army);             // it keeps what it has by then
void BoostHarvest(Call& call, WorldShared::EntityData army, const ConsumableConfigData& item);
// In so many seconds it is there again, unless the player has done that module of the tutorial by then.
void TakeAway(Call& call, const World::Object& object, double returns, std::string_view unlessDone = {});
bool HasDone(const engine::Json& player, std::string_view module);  // by the id that both sides share

}  // namespace standins
