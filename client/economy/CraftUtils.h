#pragma once

#include <cstdint>

struct BuildingData;

// The queues of buildings that craft.
struct CraftUtils {
  // Gives the building a queue for each recipe of its present level. Those there are stay.
  static void InitCraftData(BuildingData& building);
  static bool HasCraftData(const BuildingData& building);           // it has a queue
  static std::int32_t GetNumPending(const BuildingData& building);  // orders that are not finished
};
