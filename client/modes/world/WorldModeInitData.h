#pragma once

#include <string>

enum class WorldType { PrimaryContinent, AvE };

// What the mode of the world map begins with.
struct WorldModeInitData {
  WorldType worldType = WorldType::PrimaryContinent;
  std::string param1;  // "hex" or "entity"
  std::string param2;  // the hash code of the hex to look at, or the entity to go to
};
