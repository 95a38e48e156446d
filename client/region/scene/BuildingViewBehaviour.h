#pragma once

#include <memory>

#include "client/region/data/BuildingData.h"
#include "engine/scene/Component.h"

// Base class of components on building models that show the state of the building. Models are reused for different
// buildings, so `SetBuildingData` is called again for each.
class BuildingViewBehaviour : public engine::Component {
 public:
  virtual void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) = 0;
};
