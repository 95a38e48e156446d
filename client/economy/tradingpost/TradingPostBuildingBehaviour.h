#pragma once

#include <memory>
#include <vector>

#include "client/region/scene/BuildingViewBehaviour.h"
#include "engine/anim/AnimatorController.h"
#include "engine/scene/SceneObject.h"

class TradingPostCaravanBehaviour;

// Adds a boat to the model of a trading post at each of BoatLocations. The other two lists hold the boats' routes, in
// the same order.
class TradingPostBuildingBehaviour : public BuildingViewBehaviour {
 public:
  void SetBuildingData(const std::shared_ptr<BuildingData>&) override { AddBoats(false); }
  void InitializeForUi() { AddBoats(true); }  // for a model in a window, where nothing moves

  static void describe(auto& type) {
    Fields<&TradingPostBuildingBehaviour::BoatLocations, &TradingPostBuildingBehaviour::BoatLeavingNodes,
           &TradingPostBuildingBehaviour::BoatArrivingNodes, &TradingPostBuildingBehaviour::boatVillagerController>(
        type);
  }

 private:
  void AddBoats(bool isStatic);

  std::vector<engine::Ref<engine::SceneObject>> BoatLocations, BoatLeavingNodes, BoatArrivingNodes;
  engine::Held<engine::AnimatorController> boatVillagerController;
  engine::Ref<TradingPostCaravanBehaviour> firstCaravan;  // null again when the pooled model is reused
};

// Animates the worker of a trading post, who stands idle until the post is built.
class TradingPostWorkerAnimController : public engine::Component {
 public:
  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) { Fields<&TradingPostWorkerAnimController::Locked>(type); }

 protected:
  void OnEnable() override;

 private:
  bool Locked = false;
};
