/*
 * Adds up one bonus over the buildings of the home base; without a base, the result is 0.
 */
#include "client/ui/items/BuffUtils.h"

#include "client/region/data/BaseData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Saturate.h"

std::int32_t BuffUtils::GetBuffAmount(std::string_view buffId, std::int32_t) {
  double amount = 0;
  if (!LocalPlayerUtils::HasBase()) return 0;
  for (const auto& building : LocalPlayerUtils::HomeBase()->buildingData) {
    const BuildingConfig* config = building->Config();
    if (!config) continue;
    for (const RedeemerObject& buff : config->Buffs) {
      if (buff.data == buffId) amount += static_cast<double>(buff.quantity);
    }
  }
  // Two buildings that give 5 and 7 yield 12; a sum too large for the result is clamped, not
  // wrapped.
  return engine::Saturate<std::int32_t>(amount);
}
