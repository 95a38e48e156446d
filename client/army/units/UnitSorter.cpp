/*
 * Orders units by sort keys that are looked up once per unit, so sorting does not repeat the
 * lookups at each comparison. Compare looks at the states first, then hands locked units to
 * CompareLocked and the others to CompareByMode. CompareLocked itself falls back to CompareByMode
 * when the shards do not decide. The public comparisons build two entries per call and go through
 * the same private functions.
 */
#include "client/army/units/UnitSorter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/army/units/LocalUnitUtils.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/ui/items/LocalItemUtils.h"

struct UnitSorter::Entry {
  std::size_t position = 0;  // index in the unsorted list
  UnitSlotInfo::State state{};
  bool hasShardCost = false;
  float shards = 0;  // owned fraction of the shards that unlock the unit
  float energy = 0;
  std::int32_t rating = 0, level = 0, uiSorting = 0;

  explicit Entry(const UnitSlotInfo& unit, std::size_t position = 0) : position(position), state(unit.state) {
    // Keys whose row or record is missing stay 0, so an unknown unit still sorts instead of
    // failing.
    if (const UnitConfig* row = RulesFacade::Instance().GetUnitConfig(unit.unitId)) {
      rating = row->rating;
      uiSorting = row->uiSorting;
    }
    const EntityConfig* entity = RulesFacade::Instance().rules->EntityConfigs.Find(unit.unitId);
    if (entity) energy = entity->DeployCost;
    if (const UnitData* record = LocalUnitUtils::GetUnitData(unit.unitId)) level = record->upgradeLevel;
    const RedeemerObject* cost = LocalUnitUtils::GetShardCostForUnlock(unit.unitId);
    // Requiring a positive quantity also protects the division below from a zero cost.
    hasShardCost = cost && cost->quantity > 0;
    if (hasShardCost) {
      // The fraction may exceed 1: 30 shards against a cost of 10 give 3.
      shards = static_cast<float>(LocalItemUtils::GetItemCount(cost->data)) / static_cast<float>(cost->quantity);
    }
  }
};

void UnitSorter::Sort(std::vector<UnitSlotInfo>& units) const {
  std::vector<Entry> entries;
  entries.reserve(units.size());
  for (const UnitSlotInfo& unit : units) entries.emplace_back(unit, entries.size());
  // An insertion sort, because std::sort requires a strict order, and this comparison is not one.
  for (auto next = entries.begin(); next != entries.end(); ++next) {
    // Only a result above 0 swaps, so equal units keep their order. Equality does not carry over:
    // energy 3.6 ties with both 3.0 and 4.2, yet those two differ by a full 1. The result can
    // therefore depend on the input order.
    for (auto at = next; at != entries.begin() && Compare(at[-1], *at) > 0; --at) std::swap(at[-1], *at);
  }
  std::vector<UnitSlotInfo> sorted;
  sorted.reserve(units.size());
  // Each position occurs once, so each unit is moved from once. The emptied list is then replaced
  // as a whole.
  for (const Entry& entry : entries) sorted.push_back(std::move(units[entry.position]));
  units = std::move(sorted);
}

std::int32_t UnitSorter::CompareUnits(const UnitSlotInfo& a, const UnitSlotInfo& b) const {
  return Compare(Entry(a), Entry(b));
}
std::int32_t UnitSorter::CompareLockedUnits(const UnitSlotInfo& a, const UnitSlotInfo& b) const {
  return CompareLocked(Entry(a), Entry(b));
}
std::int32_t UnitSorter::CompareBySortModeAndDirection(const UnitSlotInfo& a, const UnitSlotInfo& b) const {
  return CompareByMode(Entry(a), Entry(b));
}

std::int32_t UnitSorter::Compare(const Entry& a, const Entry& b) const {
  using enum UnitSlotInfo::State;
  // The sort direction is left out here, which keeps the groups in place when the player reverses
  // the order.
  if (a.state != b.state) return a.state == PendingUnlock || (a.state == Enabled && b.state == Locked) ? -1 : 1;
  return a.state == Locked ? CompareLocked(a, b) : CompareByMode(a, b);
}

std::int32_t UnitSorter::CompareLocked(const Entry& a, const Entry& b) const {
  // Without two costs there is nothing to compare, and the sort mode is not consulted either.
  if (!a.hasShardCost || !b.hasShardCost) return 0;
  // The cast drops the fraction, so 2.5 against 3 gives 0. The clamp comes first because
  // converting a float outside the integer range is undefined.
  const auto difference = static_cast<std::int32_t>(std::clamp(a.shards - b.shards, -1e6f, 1e6f));
  // With direction -1, fractions 3 and 1 give -2, so the unit with more shards comes first.
  return difference != 0 ? difference * m_sortDirection : CompareByMode(a, b);
}

std::int32_t UnitSorter::CompareByMode(const Entry& a, const Entry& b) const {
  std::int32_t difference = 0;
  switch (m_sortMode) {
    case Rarity: difference = a.rating - b.rating; break;
    // Whole thousandths, because 4.2 - 3.2 is less than 1 in floating point.
    case Energy:
      // Integer division cuts toward zero: 4200 - 3900 is 300, which becomes 0 and leaves the
      // decision to `uiSorting`.
      difference = static_cast<std::int32_t>((std::lround(a.energy * 1000) - std::lround(b.energy * 1000)) / 1000);
      break;
    case Level: difference = a.level - b.level; break;
    default: break;
  }
  // The direction also applies to the `uiSorting` fallback, so ties are reversed along with the
  // rest.
  return (difference != 0 ? difference : a.uiSorting - b.uiSorting) * m_sortDirection;
}
