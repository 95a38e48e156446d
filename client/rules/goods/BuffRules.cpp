/*
 * Finds the player's buffs by id, or by type, group and filter, and lets BuffLists total what they
 * add to a number. Callers pass milliseconds, which are converted to seconds before they reach the
 * buff lists. Functions that need only a number or a yes or no share one list per thread, while
 * GetActiveGroup hands out a list of its own.
 */
#include "client/rules/goods/BuffRules.h"

#include "client/sdk/rewards/BuffLists.h"
#include "engine/core/Saturate.h"

using Hux::Zentro::BuffLists;

namespace {

// Returns an empty list, which is valid until the next call on this thread. Reusing it avoids allocations, as screens
// with many buildings look up buffs every second.
Hux::Zentro::BuffList& Scratch() {
  thread_local Hux::Zentro::BuffList buffs;
  buffs.clear();
  return buffs;
}

const Hux::Zentro::Buff* DefinitionOf(const PlayerFacts& player, std::string_view buffId) {
  return player.BuffCatalog().GetBuffDetails(buffId);
}

}  // namespace

std::int32_t BuffRules::ToSeconds(std::int64_t ms) {
  // The integer division drops started seconds: 1999 ms gives 1.
  return engine::Saturate<std::int32_t>(static_cast<double>(ms / 1000));
}

std::int32_t BuffRules::GetBuffAmount(const PlayerFacts& player, std::string_view buffId, std::int32_t value,
                                      std::int64_t now) {
  Hux::Zentro::BuffList& found = Scratch();
  BuffLists::FindActive(player.Buffs(), DefinitionOf(player, buffId), /*checkGroup=*/false, ToSeconds(now), found);
  return BuffLists::GetAmount(found, static_cast<float>(value), ToSeconds(now));
}

bool BuffRules::IsActive(const PlayerFacts& player, std::string_view buffId, std::int64_t now) {
  Hux::Zentro::BuffList& found = Scratch();
  BuffLists::FindActive(player.Buffs(), DefinitionOf(player, buffId), /*checkGroup=*/false, ToSeconds(now), found);
  return !found.empty();
}

Hux::Zentro::BuffList BuffRules::GetActiveGroup(const PlayerFacts& player, std::string_view buffId, std::int64_t now) {
  // Not Scratch(), whose contents the next lookup on this thread would clear while the caller
  // still uses them.
  Hux::Zentro::BuffList found;
  BuffLists::FindActive(player.Buffs(), DefinitionOf(player, buffId), /*checkGroup=*/true, ToSeconds(now), found);
  return found;
}

std::int32_t BuffRules::GetBuffedAmount(const PlayerFacts& player, std::string_view buffType, std::string_view group,
                                        std::string_view filterType, std::string_view filter, std::int32_t amount,
                                        std::int64_t now) {
  Hux::Zentro::BuffList& found = Scratch();
  BuffLists::Find(player.Buffs(), buffType, {{"filterType", filterType}, {"filter", filter}}, group, found);
  // Find receives no time, so the current time can only matter here.
  const std::int32_t change = BuffLists::GetAmount(found, static_cast<float>(amount), ToSeconds(now));
  // A float holds whole numbers exactly only up to 16,777,216. Adding the change to the original
  // integer as a double keeps that rounding out of the base amount.
  return engine::Saturate<std::int32_t>(static_cast<double>(amount) + change);
}
