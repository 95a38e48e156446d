#pragma once

#include <string>
#include <vector>

#include "client/army/units/UnitStatsViewData.h"
#include "client/rules/data/UnitTraits.h"

// What a card of the unit's window says.
struct UnitInfoCard {
  UnitAttribute attribute = UnitAttribute::NONE;
  std::string title, value;
  std::string nextValue;  // at the next level; empty: that is not told
};

// All that there is to tell of a unit, in the order of its cards. `next` is the same unit at its next level; null: only
// what it can do now is told.
std::vector<UnitInfoCard> ListUnitInfoCards(const UnitStatsViewData& unit, const UnitStatsViewData* next);
