#pragma once

#include <memory>

#include "client/region/data/BuildingData.h"
#include "engine/scene/Component.h"

// The base of what the models of buildings carry to show how their building is. Models are lent to one building after
// the other, so it hears of each anew.
class BuildingViewBehaviour : public engine::Component {
 public:
  virtual void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) = 0;
};
