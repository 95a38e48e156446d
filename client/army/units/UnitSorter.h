#pragma once

#include <cstdint>
#include <vector>

#include "client/army/units/UnitSlotInfo.h"

// Sorts units for lists in three groups: ready to be unlocked, owned, and locked. Within a group, the sort mode
// decides. Differences below 1 do not count, so the comparison is not a strict order. Units that compare equal keep
// their order.
class UnitSorter {
 public:
  enum SortMode : std::int32_t { Rarity, Energy, Level };  // any other value: by `uiSorting` in the rules

  // `sortDirection` is -1 for highest first, 1 for lowest first. It does not affect the order of the groups.
  UnitSorter(std::int32_t sortMode, std::int32_t sortDirection)
      : m_sortMode(sortMode), m_sortDirection(sortDirection) {}

  void Sort(std::vector<UnitSlotInfo>& units) const;

  // Comparisons return a negative number if `a` comes first, and 0 if the order does not matter.
  std::int32_t CompareUnits(const UnitSlotInfo& a, const UnitSlotInfo& b) const;
  std::int32_t CompareLockedUnits(const UnitSlotInfo& a, const UnitSlotInfo& b) const;
  std::int32_t CompareBySortModeAndDirection(const UnitSlotInfo& a, const UnitSlotInfo& b) const;

 private:
  struct Entry;  // a unit with its sort keys

  std::int32_t Compare(const Entry& a, const Entry& b) const;
  std::int32_t CompareLocked(const Entry& a, const Entry& b) const;
  std::int32_t CompareByMode(const Entry& a, const Entry& b) const;

  std::int32_t m_sortMode, m_sortDirection;
};
