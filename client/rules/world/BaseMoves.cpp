#include "client/rules/world/BaseMoves.h"

#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/world/HexUtils.h"

namespace WorldShared {

bool BaseMoves::Fits(const ConsumableConfigData& item, const PlayerFacts& player, HexPos hex, HexPos allianceHome) {
  constexpr int kNear = 16;
  const bool isNear = allianceHome != HexPos::Invalid && HexUtils::GetHexDistance(hex, allianceHome) <= kNear;
  if (item.Contains("base_move_to_home")) return isNear;
  return item.Contains("base_move") && (!isNear || player.CountOf(item.id) > 0);
}

}  // namespace WorldShared
