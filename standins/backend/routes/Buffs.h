#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/Call.h"

struct BuildingConfig;
struct ConsumableConfigData;

namespace standins {

// The buffs that there are, and the levels.
engine::Json BuffRules(const Call& call);
// The buffs of a player, as a session begins with them: those that his account keeps, and those that the buildings of
// his bases give.
engine::Json BuffsOf(Call& call);
std::int64_t CountBuffs(Call& call, std::string_view id);  // how many he has of one
// His client hears what a building gives at its new level.
void TellBuffs(Call& call, const BuildingConfig& before, const BuildingConfig& after);
// What his buffs make of a duration in seconds, of a kind of timer and for whom it runs.
float TimeWithBuffs(Call& call, std::string_view timer, std::string_view whose, float seconds);
// How long the next level of a building takes him.
std::int64_t BuildTimeMS(Call& call, const BuildingConfig& config);
// What an item brings for a while. A second one makes it last longer.
void GiveBuffs(Call& call, const ConsumableConfigData& item);
// Those among the goods, for `duration` seconds, or for good with 0. `source` says what they come from.
void GiveBuffs(Call& call, const std::vector<RedeemerObject>& goods, std::int32_t duration, const std::string& source);

}  // namespace standins
