#pragma once

#include "client/rules/data/HexPos.h"
#include "client/rules/PlayerFacts.h"

struct ConsumableConfigData;

namespace WorldShared {

// Which items can move a player's base to a chosen hex. "base_move" items reach any hex. The cheaper
// "base_move_to_home" ones reach only hexes near the alliance's home, where "base_move" items count only if the player
// owns one. `allianceHome` is HexPos::Invalid if there is none.
struct BaseMoves {
  static bool Fits(const ConsumableConfigData& item, const PlayerFacts& player, HexPos hex, HexPos allianceHome);
};

}  // namespace WorldShared
