#pragma once

#include <memory>
#include <string>

#include "client/region/scene/BuildingViewBehaviour.h"

// Identifies the building that a model shows, for example after a hit on one of its colliders.
class CraftEntityInfo : public BuildingViewBehaviour {
 public:
  std::string EntityKey;

  void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) override {
    EntityKey = buildingData ? buildingData->entityId : std::string();
  }
};
