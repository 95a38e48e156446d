#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/region/harvest/ResourcePileAnimationController.h"
#include "client/region/scene/BuildingViewBehaviour.h"

// Has the pile of a harvester show what there is to collect. Strokes across it send it away piece by piece. When the last
// piece goes, or the finger does, the player has all of it; so he has by a tap on the building, at once.
class HarvestPileView : public BuildingViewBehaviour {
 public:
  engine::Ref<ResourcePileAnimationController> Pile;

  // That a stroke which begins so is for. Null: none where there is something to collect.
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

  static inline std::vector<HarvestPileView*> all_;  // that are on

  std::shared_ptr<BuildingData> building_;
  std::string shownBuilding_;           // whose harvest the pile shows,
  std::int64_t shownSince_ = -1;        // and when it began
  std::size_t bundlesBefore_ = 0;       // the present stroke
};
