#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// A player has done something that his running quests may count, by their type: he has won a battle against
// ("Kill", {"npc_ashmane_1"}), or gathered ("WMHarvest", {"wmh_reeds", "GatherAny"}). All names mean the same deed.
// "ANY" goes without saying.
void CountForQuests(Call& call, std::int64_t uid, std::string_view type, std::vector<std::string> names,
                    std::int64_t count = 1);

// What the player of the call was asked to do where he is no more; what he has done there he is still paid for.
void EndQuestsOfElsewhere(Call& call);

}  // namespace standins
