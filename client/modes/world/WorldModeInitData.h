#pragma once

#include <string>

#include "client/rules/data/HexPos.h"

enum class WorldType { PrimaryContinent, AvE };

// Input for WorldMode.
struct WorldModeInitData {
  WorldType worldType = WorldType::PrimaryContinent;
  std::string param1;  // "hex" or "entity"
  std::string param2;  // the hash code of the hex to look at, or the entity to go to

  static WorldModeInitData At(HexPos pos) { return {.param1 = "hex", .param2 = std::to_string(pos.GetHashCode())}; }
};
