/*
 * Puts rowing boats on the model of a trading post and sets the pose of its worker. One boat model
 * is loaded and instantiated at each boat location, and each copy gets its index, its two routes
 * and the shared rower controller. From then on the boats run themselves. The worker only needs an
 * animator flag, chosen by its Locked field.
 */
#include "client/economy/tradingpost/TradingPostBuildingBehaviour.h"

#include "client/assets/BundleManager.h"
#include "client/economy/tradingpost/OrderBoards.h"
#include "client/economy/tradingpost/TradingPostCaravanBehaviour.h"
#include "engine/anim/Animator.h"

REGISTER_CLASS(TradingPostBuildingBehaviour, BuildingViewBehaviour);
REGISTER_CLASS(TradingPostWorkerAnimController, engine::Component);

using engine::SceneObject;

void TradingPostBuildingBehaviour::AddBoats(bool isStatic) {
  // A second call finds firstCaravan set and adds no further boats.
  SceneObject* model = firstCaravan ? nullptr : BundleManager::Load(OrderBoards::BoatModel());
  if (!model) return;
  const auto at = [](const auto& objects, std::size_t index) {
    // A location without a matching route node gets null, and its boat then has no route.
    return index < objects.size() ? objects[index].Get() : nullptr;
  };
  for (std::size_t i = 0; i < BoatLocations.size(); ++i) {
    auto* caravan = model->Instantiate(BoatLocations[i].Get())->Add<TradingPostCaravanBehaviour>();
    if (!firstCaravan) firstCaravan = caravan;
    caravan->Init(static_cast<std::int32_t>(i), at(BoatLeavingNodes, i), at(BoatArrivingNodes, i),
                  boatVillagerController, isStatic);
  }
}

void TradingPostWorkerAnimController::OnEnable() {
  if (auto* animator = Owner().Get<engine::Animator>()) {
    animator->SetBool(Locked ? "OrderBoard_Locked" : "OrderBoard_Unlocked", /*value=*/true);
  }
}

void TradingPostWorkerAnimController::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Add([this] { OnEnable(); });
}
