#pragma once

#include <string_view>

#include "standins/backend/Call.h"

struct BuildingConfig;
struct ConsumableConfigData;

namespace standins {

// The buffs that there are, and the levels.
engine::Json BuffRules(const Call& call);
// The buffs of a player, as a session begins with them: those that his account keeps, and those that the buildings of
// his bases give.
engine::Json BuffsOf(Call& call);
// His client hears what a building gives at its new level.
void TellBuffs(Call& call, const BuildingConfig& before, const BuildingConfig& after);
// What his buffs make of a duration in seconds, of a kind of timer and for whom it runs.
float TimeWithBuffs(Call& call, std::string_view timer, std::string_view whose, float seconds);
// How long the next level of a building takes him.
std::int64_t BuildTimeMS(Call& call, const BuildingConfig& config);
// What an item brings for a while. A second one makes it last longer.
void GiveBuffs(Call& call, const ConsumableConfigData& item);

}  // namespace standins
