#pragma once

#include "client/rules/data/HexPos.h"
#include "client/rules/PlayerFacts.h"

struct ConsumableConfigData;

namespace WorldShared {

// Which item moves a player's base to a chosen hex. There is only one for each hex, because the backend is not told
// which one the player has chosen: "base_move", or near the alliance's home the cheaper "base_move_to_home", unless the
// player owns a "base_move" and would have to buy the other. `allianceHome` is HexPos::Invalid if there is none.
struct BaseMoves {
  static bool Fits(const ConsumableConfigData& item, const PlayerFacts& player, HexPos hex, HexPos allianceHome);
};

}  // namespace WorldShared
