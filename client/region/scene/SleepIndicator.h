#pragma once

#include <memory>

#include "client/region/scene/BuildingViewBehaviour.h"
#include "engine/scene/SceneObject.h"

struct BuildingConfig;

// Floats over a crafting or research building while it is idle.
class SleepIndicator : public BuildingViewBehaviour {
 public:
  static bool UsesSleepIndicator(const BuildingConfig& buildingConfig);

  void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) override;
  bool IsIdle() const;

 private:
  void OnUpdate() override;

  std::shared_ptr<BuildingData> buildingData;
  engine::Ref<engine::SceneObject> sleepIndicator;
  float nextUpdateTime = 0;  // in game time
};
