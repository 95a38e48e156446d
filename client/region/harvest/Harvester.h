#pragma once

#include <array>
#include <memory>

#include "client/region/harvest/HarvesterPopup.h"
#include "client/region/scene/BuildingViewBehaviour.h"
#include "engine/scene/SceneObject.h"

// Shows on the model of a harvester how full it is. Its template sets the objects, with the stages switched off. If a
// stage is missing, the model never changes.
class Harvester : public BuildingViewBehaviour {
 public:
  using SceneObject = engine::Ref<engine::SceneObject>;

  SceneObject FillStateLow, FillStateHalfFull, FillStateFull;  // shown cumulatively
  SceneObject ActiveEffects;                                   // visible until the harvester is full

  void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) override;
  void ShowAllSlots();  // shows all stages

  static void describe(auto& type) {
    Fields<&Harvester::FillStateLow, &Harvester::FillStateHalfFull, &Harvester::FillStateFull,
           &Harvester::ActiveEffects>(type);
  }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  enum class FillState { Empty = -1, Low, HalfFull, Full };

  std::array<engine::SceneObject*, 3> Stages() const;  // null: missing
  bool HasAllStages() const;
  FillState FindFillState() const;
  void Refresh();
  void OnHarvest(const std::shared_ptr<BuildingData>& harvested);
  void OnHarvesterPopupClose(const HarvesterPopupClose&) { ShowWork(); }
  void Show(FillState fillState);
  void ShowWork();

  std::shared_ptr<BuildingData> _building;
  FillState _fillState = FillState::Empty;
};
