#pragma once

#include <string>

#include "client/region/scene/BuildingViewBehaviour.h"

// Says which building a model shows, for who has hit one of its colliders.
class CraftEntityInfo : public BuildingViewBehaviour {
 public:
  std::string EntityKey;

  void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) override {
    EntityKey = buildingData ? buildingData->entityId : std::string();
  }
};
