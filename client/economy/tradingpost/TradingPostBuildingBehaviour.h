#pragma once

#include <vector>

#include "engine/anim/AnimatorController.h"
#include "engine/scene/SceneObject.h"

class TradingPostCaravanBehaviour;

// On the model of a trading post: brings its boats, each to its place. The lists are parallel.
class TradingPostBuildingBehaviour : public engine::Component {
 public:
  void InitializeForUi();  // it is shown in a window, where nothing moves

  static void describe(auto& type) {
    Fields<&TradingPostBuildingBehaviour::BoatLocations, &TradingPostBuildingBehaviour::BoatLeavingNodes,
           &TradingPostBuildingBehaviour::BoatArrivingNodes, &TradingPostBuildingBehaviour::boatVillagerController>(
        type);
  }

 protected:
  void OnStart() override;

 private:
  std::vector<engine::Ref<engine::SceneObject>> BoatLocations, BoatLeavingNodes, BoatArrivingNodes;
  engine::Held<engine::AnimatorController> boatVillagerController;
  std::vector<engine::Ref<TradingPostCaravanBehaviour>> m_caravans;
  bool m_initForUi = false;
};

// On who works there: he has nothing to do until it is built.
class TradingPostWorkerAnimController : public engine::Component {
 public:
  static void describe(auto& type) { Fields<&TradingPostWorkerAnimController::Locked>(type); }

 protected:
  void OnEnable() override;

 private:
  bool Locked = false;
};
