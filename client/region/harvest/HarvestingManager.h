#pragma once

#include <memory>

#include "client/core/runtime/Action.h"

struct BuildingData;

// Brings the player what his harvesters have gathered. Main thread.
class HarvestingManager {
 public:
  using Building = std::shared_ptr<BuildingData>;

  static HarvestingManager& Instance();

  Hux::Action<const Building&> OnHarvest;             // it was collected
  Hux::Action<const Building&> OnHarvestStorageFull;  // nothing of it fits into the storage

  // As much of it as fits. False: nothing was taken, and the player knows why.
  bool Collect(const Building& building);

 private:
  HarvestingManager() = default;
};
