#pragma once

#include "client/rules/data/HexPos.h"
#include "client/rules/PlayerFacts.h"

struct ConsumableConfigData;

namespace WorldShared {

// By which items a player's base moves to a place of his choice: those that lead anywhere, and near the home of his
// alliance the cheaper ones that lead only there. Without such a home it is Invalid.
struct BaseMoves {
  static bool Fits(const ConsumableConfigData& item, const PlayerFacts& player, HexPos place, HexPos allianceHome);
};

}  // namespace WorldShared
