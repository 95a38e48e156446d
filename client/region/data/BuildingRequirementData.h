#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/RedeemerObject.h"

// A requirement for building or upgrading, shown as one line on the building's card.
struct BuildingRequirementData {
  enum class Type { Cost, Building, Population, PlayerLevel };

  RedeemerObject spend;  // for Type::Cost
  std::string itemId;    // for Type::Building: id of the required building's row
  std::string iconPath;
  std::int32_t have = 0, need = 0;  // amounts or levels
  Type type = Type::Cost;

  bool meetsRequirement() const { return have >= need; }
};
