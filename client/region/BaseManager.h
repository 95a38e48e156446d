#pragma once

#include <memory>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/ManagerShell.h"

struct BuildingData;

// Holds the player's bases and their buildings.
class BaseManager : public Hux::Zentro::UpdatableShell {
 public:
  Hux::Action<const std::shared_ptr<BuildingData>&> onBuildingUpgradeStarted, onBuildingFinalized;
};
