#pragma once

#include <memory>

#include "client/core/runtime/Action.h"
#include "engine/core/NeverDestroyed.h"

struct BuildingData;

// Collects what the player's harvesters have gathered. Main thread.
class HarvestingManager {
 public:
  using Building = std::shared_ptr<BuildingData>;

  static HarvestingManager& Instance();

  Hux::Action<const Building&> OnHarvest;             // a harvest was collected
  Hux::Action<const Building&> OnHarvestStorageFull;  // nothing of the harvest fits into the storage

  // Collects as much as fits into the storage. Returns false if nothing was taken; if the storage is full, the player
  // is told so.
  bool Collect(const Building& building);

 private:
  friend class engine::NeverDestroyed<HarvestingManager>;

  HarvestingManager() = default;
};
