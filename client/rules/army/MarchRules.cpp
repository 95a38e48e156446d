/*
 * Starts from one march and adds the quantities of the player's unexpired buffs that have one of
 * four ids.
 */
#include "client/rules/army/MarchRules.h"

#include "client/rules/goods/BuffRules.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

std::int32_t MarchRules::MaxMarches(const PlayerFacts& player, std::int64_t now) {
  static constexpr std::string_view kMore[] = {"max_marches", "max_armies", "max_marches_C1", "max_marches_C2"};
  std::int64_t count = 1;
  for (const auto& buff : player.Buffs()) {
    const bool isOne = engine::Contains(kMore, buff->id);
    if (isOne && !buff->IsExpired(BuffRules::ToSeconds(now))) count += buff->quantity;
  }
  // The sum is kept in 64 bits so that large quantities reach the clamp instead of overflowing.
  return engine::Saturate<std::int32_t>(static_cast<double>(count));
}
