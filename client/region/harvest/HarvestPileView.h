#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/region/harvest/ResourcePileAnimationController.h"
#include "client/region/scene/BuildingViewBehaviour.h"

// Has the pile of a harvester show what there is to collect. Strokes across it send it away piece by piece, and the last
// one brings the player all of it; so does a tap on the building, at once.
class HarvestPileView : public BuildingViewBehaviour {
 public:
  engine::Ref<ResourcePileAnimationController> Pile;

  static HarvestPileView* ReadyAt(engine::Vector2 screenPos);  // null: there is nothing to collect

  void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) override;

  static void describe(auto& type) { Fields<&HarvestPileView::Pile>(type); }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  bool CanCollect();
  void OnHarvest(const std::shared_ptr<BuildingData>& harvested);
  void OnHitPile();
  void Begin();

  static inline std::vector<HarvestPileView*> all_;  // that are on

  std::shared_ptr<BuildingData> building_;
  std::string shownBuilding_;           // whose harvest the pile shows,
  std::int64_t shownSince_ = -1;  // and when it began
};
