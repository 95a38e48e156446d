#pragma once

#include <string_view>
#include <vector>

#include "standins/backend/routes/Instances.h"

namespace standins {

// Rewards of islands. A player wins an island for the whole squad, and then each member collects their own rewards
// there.

constexpr std::string_view kAllUnits = "all_units";  // the buff filter that means all troops

RedeemerObject ToRedeemerObject(const AvE::RewardData& reward);  // for a reward of type TeamRedeemer
// Marks an island as won, moves the player there, and opens new paths.
void ClearIsland(Call& call, const SquadMember& member, AvE::NodeData& island);
// Offers the player up to three of the troops that the run favors, to strengthen one of them. Troops that the player
// lacks are only offered if they have none of the favored ones. With `isUnlock`, missing troops can always be among the
// offers, and choosing one unlocks it.
std::vector<AvE::RewardOptionData> OfferTroops(Call& call, const SquadMember& member, AvE::NodeData& island,
                                               bool isUnlock = false);

}  // namespace standins
