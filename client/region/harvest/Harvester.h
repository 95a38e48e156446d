#pragma once

#include "client/region/scene/BuildingViewBehaviour.h"
#include "engine/scene/SceneObject.h"

// Shows at the model of a harvester how full it is. Its template sets the objects.
class Harvester : public BuildingViewBehaviour {
 public:
  using SceneObject = engine::Ref<engine::SceneObject>;

  SceneObject FillStateLow, FillStateHalfFull, FillStateFull;  // each adds to the one before
  SceneObject ActiveEffects;                                   // until it is full

  void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) override;
  void ShowAllSlots();  // as if it were full

  static void describe(auto& type) {
    type.field("FillStateLow", &Harvester::FillStateLow);
    type.field("FillStateHalfFull", &Harvester::FillStateHalfFull);
    type.field("FillStateFull", &Harvester::FillStateFull);
    type.field("ActiveEffects", &Harvester::ActiveEffects);
  }
};
