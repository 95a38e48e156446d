#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ave/AvERules.h"
#include "engine/core/Json.h"

class RandomMC;

namespace standins {

// The map of a squad from that side, as it is when a run begins: the landing place at the bottom, rows of islands
// upwards, each linked with one of the row below, and the masters at the top. The same id makes the same map. `plan` is
// text/standins/ave.json.
AvE::InstanceData MakeMap(const engine::Json& plan, const AvERules::Kind& kind, std::string_view faction,
                          const AvE::AvEData& run, const std::string& id);

// Returns the troops of a side that runs of this difficulty make stronger.
std::vector<std::string> FavoredTroops(const AvERules::Difficulty& difficulty, std::string_view faction);
// Returns by how many levels an island of that tier raises a troop.
std::int32_t DrawLevels(const AvERules::Difficulty& difficulty, std::int32_t tier, RandomMC& random);

}  // namespace standins
