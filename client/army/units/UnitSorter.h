#pragma once

#include <cstdint>
#include <vector>

#include "client/army/units/UnitSlotInfo.h"

// The order of units in lists: those about to be unlocked, the player's, the locked ones; each of these groups by what
// the player has chosen. As the comparison rounds, it is no strict order: units that are nearly equal stand as they come.
class UnitSorter {
 public:
  enum SortMode : std::int32_t { Rarity, Energy, Level };  // any other one: as the rules list them

  // `sortDirection` is -1 for the highest first. It is a factor, and does not move the groups.
  UnitSorter(std::int32_t sortMode, std::int32_t sortDirection)
      : m_sortMode(sortMode), m_sortDirection(sortDirection) {}

  void Sort(std::vector<UnitSlotInfo>& units) const;

  // Each of these is below 0 when `a` comes first, and 0 when that does not matter.
  std::int32_t CompareUnits(const UnitSlotInfo& a, const UnitSlotInfo& b) const;
  std::int32_t CompareLockedUnits(const UnitSlotInfo& a, const UnitSlotInfo& b) const;
  std::int32_t CompareBySortModeAndDirection(const UnitSlotInfo& a, const UnitSlotInfo& b) const;

 private:
  struct Entry;  // a unit with all that counts for its place

  std::int32_t Compare(const Entry& a, const Entry& b) const;
  std::int32_t CompareLocked(const Entry& a, const Entry& b) const;
  std::int32_t CompareByMode(const Entry& a, const Entry& b) const;

  std::int32_t m_sortMode, m_sortDirection;
};
