/*
 * Turns harvested units into seconds of work and has HarvestUtils convert those into marks,
 * appending to the caller's list.
 */
#include "client/rules/world/HarvestMarks.h"

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRewards.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/HarvestUtils.h"

namespace WorldShared {

void HarvestMarks::Add(const ContinentFacade& continent, const WorldHarvestableConfig& config, std::int32_t tier,
                       std::int32_t quantity, EntityFaction faction, float buffMultiplier,
                       std::vector<RedeemerObject>& redeems) {
  const auto& marks = BalanceDataFacade::Instance().Section(&BalanceData::commanderRewards);
  const auto add = [&](const CommanderRewards::MarkInfo& info) {
    // Uses the base time per unit, so speed bonuses don't change the marks: 50 units at 4 seconds
    // count as 200 seconds.
    HarvestUtils::CalcHarvestMarkRewards(buffMultiplier, HarvestUtils::GetSecondsPerLoot(config, tier) * quantity, info,
                                         HarvestUtils::GetHarvestableType(config, faction), redeems);
  };
  add(continent.IsInstancedMap() ? marks.NUEHarvestMarks : marks.HarvestMarks);
  // Comes on top of the rates above, so a rally-only object pays twice for the same seconds.
  if (config.activity == WorldHarvestableActivity::RallyOnly) add(marks.RallyHarvestMarks);
}

}  // namespace WorldShared
