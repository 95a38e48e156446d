#pragma once

#include <string>
#include <vector>

#include "client/army/units/UnitStatsViewData.h"
#include "client/rules/data/UnitTraits.h"

// A card in the unit window.
struct UnitInfoCard {
  UnitAttribute attribute = UnitAttribute::NONE;
  std::string title, value;
  std::string nextValue;  // at the next level; empty: not shown
};

// Lists all cards of a unit in display order. `next` is the same unit at its next level; null: only the current values
// are shown.
std::vector<UnitInfoCard> ListUnitInfoCards(const UnitStatsViewData& unit, const UnitStatsViewData* next);
