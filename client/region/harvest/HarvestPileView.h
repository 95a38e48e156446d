#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/region/harvest/ResourcePileAnimationController.h"
#include "client/region/scene/BuildingViewBehaviour.h"

// Shows on a harvester's pile what there is to collect. Swipes across the pile send it off bundle by bundle. The
// harvest is collected when the last bundle is gone, when the finger is lifted after at least one, or at once by a tap
// on the building.
class HarvestPileView : public BuildingViewBehaviour {
 public:
  engine::Ref<ResourcePileAnimationController> Pile;

  // Returns the pile that the swipe is meant for, or null if there is none to collect from.
  static HarvestPileView* ReadyFor(engine::Vector2 startPos, engine::Vector2 curPos);
  void BeginStroke(engine::Vector2 startPos, engine::Vector2 curPos);
  void EndStroke();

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
  void Collect();
  void Begin();

  static inline std::vector<HarvestPileView*> all_;  // the enabled ones

  std::shared_ptr<BuildingData> building_;
  std::string shownBuilding_;      // the building whose harvest the pile shows
  std::int64_t shownSince_ = -1;   // start of that harvest, in milliseconds
  std::size_t bundlesBefore_ = 0;  // number of bundles at the start of the current swipe
};
