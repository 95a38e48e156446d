#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/rewards/Buff.h"
#include "standins/backend/Call.h"

struct BuildingConfig;
struct ConsumableConfigData;

namespace standins {

// The buffs that there are, and the levels.
class BuffBook : public Service {
 public:
  void Load(Call& call) override;

  engine::Json rules;  // as a session begins with them
  Hux::Zentro::BuffsDB known;
};

// The buffs of a player: those that his account keeps, and those that the buildings of his bases give. What they make
// of a number, rules tell by his Facts.
engine::Json AllBuffsOf(Call& call);  // also what has run out since he last got some
engine::Json BuffsOf(Call& call);     // as a session begins with them
// His client hears what a building gives at its new level.
void TellBuffs(Call& call, const BuildingConfig& before, const BuildingConfig& after);
// What an item brings for a while. A second one makes it last longer.
void GiveBuffs(Call& call, const ConsumableConfigData& item);
// Those among the goods, for `duration` seconds, or for good with 0. `source` says what they come from.
void GiveBuffs(Call& call, const std::vector<RedeemerObject>& goods, std::int32_t duration, const std::string& source);

}  // namespace standins
