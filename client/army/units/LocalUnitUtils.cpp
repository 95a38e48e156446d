#include "client/army/units/LocalUnitUtils.h"

#include <algorithm>

#include "client/army/units/UnitData.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/session/LocalPlayerUtils.h"

bool LocalUnitUtils::IsUnit(std::string_view id) { return RulesFacade::Instance().GetUnitConfig(id) != nullptr; }

std::string_view LocalUnitUtils::GetShardUnitId(std::string_view itemId) {
  constexpr std::string_view kShard = "shrd_";
  if (!itemId.starts_with(kShard)) return {};
  const std::string_view unit = itemId.substr(kShard.size());
  return IsUnit(unit) ? unit : std::string_view();
}

// Of the step to that rank.
static const RedeemerObject* FindShardCost(std::string_view unitId, std::int32_t rank) {
  const UnitRankConfig* row = RulesFacade::Instance().GetUnitRankConfig(fmt::format("{}_lv{}", unitId, rank));
  if (!row) return nullptr;
  const auto found = std::ranges::find_if(
      row->upgradeCosts, [](const RedeemerObject& cost) { return cost.data.find("shrd") != std::string::npos; });
  return found == row->upgradeCosts.end() ? nullptr : &*found;
}

std::optional<RedeemerObject> LocalUnitUtils::GetShardCostForUnlock(std::string_view unitId) {
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(unitId);
  if (!unit || LocalPlayerUtils::UnitData().Find(unitId)) return std::nullopt;
  std::optional<RedeemerObject> sum;
  for (std::int32_t rank = 1; rank <= unit->StartsAtLevel(); ++rank) {
    const RedeemerObject* cost = FindShardCost(unitId, rank);
    if (cost && sum) sum->quantity += cost->quantity;
    if (cost && !sum) sum = *cost;
  }
  return sum;
}

std::optional<RedeemerObject> LocalUnitUtils::GetShardCostForUpgrade(std::string_view unitId) {
  const UnitData* unit = LocalPlayerUtils::UnitData().Find(unitId);
  const RedeemerObject* cost = unit ? FindShardCost(unitId, unit->rank + 1) : nullptr;
  return cost ? std::optional(*cost) : std::nullopt;
}
