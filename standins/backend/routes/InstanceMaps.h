#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ave/AvERules.h"
#include "engine/core/Json.h"

class RandomMC;

namespace standins {

// Returns the map of a squad at the start of a run: the landing place at the bottom, rows of islands above it, and the
// masters at the top. Each island is linked with one in the row below. The same id always makes the same map. `plan` is
// text/standins/ave.json.
AvE::InstanceData MakeIslandMap(const engine::Json& plan, const AvERules::Kind& kind, std::string_view faction,
                                const AvE::AvEData& run, const std::string& id);

// Returns those troops of a side that can become stronger in a run of this difficulty.
std::vector<std::string> UpgradableTroops(const AvERules::Difficulty& difficulty, std::string_view faction);
// Returns a random number of levels by which an island of that tier raises a troop.
std::int32_t RandomLevelGain(const AvERules::Difficulty& difficulty, std::int32_t tier, RandomMC& random);

}  // namespace standins
