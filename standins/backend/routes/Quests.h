#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// Counts an action of the player toward all active quests of `type`: a won battle ("Kill", {"npc_ashmane_1"}) or a
// harvest ("WMHarvest", {"wmh_reeds", "GatherAny"}), for example. It counts for quests that ask for any of the `names`,
// or for "ANY".
void CountForQuests(Call& call, std::int64_t uid, std::string_view type, std::vector<std::string> names,
                    std::int64_t count = 1);

// Counts toward quests that ask the player to raise a commander of a class if nobody of that class can be raised any
// more. Otherwise, these quests could never be completed.
void CountFinishedClasses(Call& call);

// Raises the counters of quests for a commander of that class to the highest level that the player has reached.
void UpdateClassLevelQuests(Call& call, const std::string& classId);

// Removes the quests of the map that the player has left, be it the tutorial's island or the continent. Fulfilled ones
// stay, so that the player can still get the rewards; they count as accepted, so that nobody asks for what is already
// done. First adds missing counters to quests from older versions, which would otherwise count as fulfilled.
void RemoveQuestsOfOtherMap(Call& call);

}  // namespace standins
