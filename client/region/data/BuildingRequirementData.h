#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/RedeemerObject.h"

// What a building needs before it can be built or upgraded: a line of its card.
struct BuildingRequirementData {
  enum class Type { Cost, Building, Population, PlayerLevel };

  RedeemerObject spend;  // for Type::Cost
  std::string itemId;    // for Type::Building: id of the required building's row
  std::string iconPath;
  std::int32_t have = 0, need = 0;  // amounts or levels
  Type type = Type::Cost;

  bool meetsRequirement() const { return have >= need; }
};
