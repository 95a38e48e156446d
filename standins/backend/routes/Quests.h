#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// Advances all active quests of that type, because the player has done something: won a battle ("Kill",
// {"npc_ashmane_1"}) or harvested ("WMHarvest", {"wmh_reeds", "GatherAny"}), for example. The names are alternatives by
// which quests may ask for it; "ANY" is always one of them.
void CountForQuests(Call& call, std::int64_t uid, std::string_view type, std::vector<std::string> names,
                    std::int64_t count = 1);

// Raises the counters of quests for a commander of that class to the highest level that the player has reached.
void UpdateClassLevelQuests(Call& call, const std::string& classId);

// Removes the quests of the map that the player has left, be it the tutorial's island or the continent. Fulfilled ones
// stay, so that the player can still get the rewards. Quests from older versions first get the counters that they lack.
void RemoveQuestsOfOtherMap(Call& call);

}  // namespace standins
