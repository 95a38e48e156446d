/*
 * Decides whether an item is the one that may move a base to a hex, from the alliance's home and
 * the player's stock.
 */
#include "client/rules/world/BaseMoves.h"

#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/world/HexUtils.h"

namespace WorldShared {

bool BaseMoves::Fits(const ConsumableConfigData& item, const PlayerFacts& player, HexPos hex, HexPos allianceHome) {
  constexpr int kNear = 16;
  constexpr std::string_view kAnywhere = "base_move", kToHome = "base_move_to_home";  // items, and what they do
  // The limit is inclusive: distance 16 is near, 17 is not. Invalid is ruled out before any
  // distance is measured.
  const bool isNear = allianceHome != HexPos::Invalid && HexUtils::GetHexDistance(hex, allianceHome) <= kNear;
  const bool ownsOnlyAnywhere = player.CountOf(kAnywhere) > 0 && player.CountOf(kToHome) == 0;
  return item.Contains(isNear && !ownsOnlyAnywhere ? kToHome : kAnywhere);
}

}  // namespace WorldShared
