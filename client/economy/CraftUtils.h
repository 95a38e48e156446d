#pragma once

struct BuildingData;

// The queues of buildings that craft.
struct CraftUtils {
  // Gives the building a queue for each recipe of its present level. Those there are stay.
  static void InitCraftData(BuildingData& building);
};
