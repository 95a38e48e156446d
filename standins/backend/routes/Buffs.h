#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/rewards/Buff.h"
#include "standins/backend/Call.h"

struct BuildingConfig;
struct ConsumableConfigData;

namespace standins {

// All buffs of the game, and the levels that players can reach.
class BuffCatalog : public Service {
 public:
  void Load(Call& call) override;

  engine::Json rules;  // as sent at login
  Hux::Zentro::BuffsDB definitions;
};

// Returns the player's buffs: buffs stored in the account, buffs of buildings, and the speed buff of the tutorial's
// island. Some may have expired. The rules read them through `Facts`, and apply them to numbers.
engine::Json AllBuffsOf(Call& call);
engine::Json BuffsLoginData(Call& call);  // the buffs that have not expired, as sent at login
// Tells the client how the buffs of a building change with its new level.
void NotifyOfBuildingBuffs(Call& call, const BuildingConfig& before, const BuildingConfig& after);
// Tells the client how the buffs change when the player arrives on the tutorial's island, or leaves it.
void NotifyOfIslandSpeedBuff(Call& call);
// Gives the buffs of an item for a while. A second item of the same kind extends them.
void GiveBuffs(Call& call, const ConsumableConfigData& item);
// Gives the buffs among the goods for `duration` seconds; 0: permanently. `source` names the item, slot or anything
// else that they come from. A running buff from the same source is extended; buffs from several sources add up.
void GiveBuffs(Call& call, const std::vector<RedeemerObject>& goods, std::int32_t duration, const std::string& source);

}  // namespace standins
