/*
 * Lookups and calculations on balance sections: choosing a map by seed, matching healing entries
 * to battle tags, and weighting stolen loot along a curve. They only read the section's own data.
 */
#include "client/rules/data/BalanceSections.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Saturate.h"

const std::string& Biomes::Info::GetMap(std::string_view biome, int seed) const {
  const std::vector<std::string>* maps = BiomeMapping.Find(biome);
  if (!maps || maps->empty()) throw engine::RecordError(fmt::format("GetMap error: biome={} not found", biome));
  // The cast keeps negative seeds in range: with 4 maps, -1 becomes 4294967295 and selects index
  // 3.
  return (*maps)[static_cast<unsigned>(seed) % maps->size()];
}

namespace CommanderHealing {

const HealthBackData* Info::GetHealthBackData(std::string_view healthBackId) const {
  return engine::Find(CombatHealthBack, healthBackId, &HealthBackData::Id);
}

const HealthBackData* Info::GetMatchingHealthBackData(const std::vector<std::string>& combatTags) const {
  return engine::FindIf(CombatHealthBack, [&](const HealthBackData& data) {
    // An entry without tags matches every battle, so it hides all entries after it.
    return std::ranges::all_of(data.CombatTags,
                               [&](const std::string& tag) { return engine::Contains(combatTags, tag); });
  });
}

}  // namespace CommanderHealing

// Uses single precision, as the server does.
std::int64_t LootSteal::StealableCategory::GetInterpolatedLootSteal(std::int64_t lootSteal) const {
  if (multipliers.empty() || lootSteal < 0) return lootSteal;
  const auto weigh = [](float multiplier, std::int64_t amount) { return multiplier * static_cast<float>(amount); };
  // A single point has no segment to interpolate, so its multiplier applies to every amount.
  if (multipliers.size() == 1) return engine::Saturate<std::int64_t>(weigh(multipliers[0].multiplier, lootSteal));

  std::int64_t result = lootSteal;
  for (std::size_t i = 1; i < multipliers.size(); ++i) {
    const WeightMultiplier& before = multipliers[i - 1];
    const WeightMultiplier& after = multipliers[i];
    // Skipping points with equal amounts also avoids a division by zero below.
    if (lootSteal < before.lootSteal || lootSteal > after.lootSteal || before.lootSteal == after.lootSteal) continue;
    const float t =
        static_cast<float>(lootSteal - before.lootSteal) / static_cast<float>(after.lootSteal - before.lootSteal);
    // Blends the weighted amounts, not the multipliers. With points (100, 0.5) and (200, 1), 150
    // gives t = 0.5 and 200 * 0.5 + 50 * 0.5 = 125.
    result = engine::Saturate<std::int64_t>(weigh(after.multiplier, after.lootSteal) * t +
                                            weigh(before.multiplier, before.lootSteal) * (1 - t));
  }
  return result;
}
