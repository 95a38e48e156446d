#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/region/harvest/ResourcePileAnimationController.h"
#include "client/region/scene/BuildingViewBehaviour.h"

// Shows on a harvester's pile what there is to collect. Each swipe across the pile sends off one bundle. The harvest is
// collected with the last bundle, or immediately by a tap on the building.
class HarvestPileView : public BuildingViewBehaviour {
 public:
  engine::Ref<ResourcePileAnimationController> Pile;

  // Returns the pile that the swipe is meant for, or null if there is none to collect from.
  static HarvestPileView* FindCollectible(engine::Vector2 startPos, engine::Vector2 curPos);
  // Returns the pile that the swipe touches, or null. The pile may have nothing to collect.
  static HarvestPileView* FindTouched(engine::Vector2 startPos, engine::Vector2 curPos);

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

  static inline std::vector<HarvestPileView*> all_;  // all enabled views

  std::shared_ptr<BuildingData> building_;
  std::string shownBuilding_;            // the building whose harvest the pile shows
  std::int64_t shownHarvestStart_ = -1;  // start of that harvest, in milliseconds
};
