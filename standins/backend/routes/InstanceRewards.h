#pragma once

#include <cstdint>
#include <vector>

#include "standins/backend/routes/Instances.h"

namespace standins {

// What islands bring. Somebody wins one for his whole squad; each of it then takes what is there for him.

constexpr std::string_view kAllUnits = "all_units";  // the filter for what makes all troops stronger

RedeemerObject GoodOf(const AvE::RewardData& reward);  // of a TeamRedeemer
void WinIsland(Call& call, const Islander& who, AvE::NodeData& island);  // he goes there, and ways lead on from it
// He may choose one of three troops to be stronger, or with `isUnlock` to have one that he lacks.
std::vector<AvE::RewardOptionData> OfferTroops(Call& call, const Islander& who, AvE::NodeData& island,
                                               bool isUnlock = false);

}  // namespace standins
