#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/RedeemerObject.h"

// What a building needs before it can be built or upgraded: a line of its card.
struct BuildingRequirementData {
  enum class Type { Cost, Building, Population, PlayerLevel };

  RedeemerObject spend;  // of a cost
  std::string itemId;    // of a building: its row
  std::string iconPath;
  std::int32_t have = 0, need = 0;  // how many of the good, or which level
  Type type = Type::Cost;

  bool meetsRequirement() const { return have >= need; }
};
