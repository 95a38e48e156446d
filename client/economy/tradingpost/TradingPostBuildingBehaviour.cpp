#include "client/economy/tradingpost/TradingPostBuildingBehaviour.h"

#include "client/assets/BundleManager.h"
#include "client/economy/tradingpost/OrderBoards.h"
#include "client/economy/tradingpost/TradingPostCaravanBehaviour.h"
#include "client/sdk/hub/Hub.h"
#include "engine/anim/Animator.h"

REGISTER_CLASS(TradingPostBuildingBehaviour, engine::Component);
REGISTER_CLASS(TradingPostWorkerAnimController, engine::Component);

using engine::SceneObject;

void TradingPostBuildingBehaviour::OnStart() {
  if (!Hux::Zentro::Hub::Instance()) return;  // it is shown outside of the game
  SceneObject* model = BundleManager::Load(OrderBoards::BoatModel());
  if (!model) return;
  const auto at = [](const auto& places, std::size_t index) {
    return index < places.size() ? places[index].Get() : nullptr;
  };
  for (std::size_t i = 0; i < BoatLocations.size(); ++i) {
    SceneObject* boat = model->Instantiate(BoatLocations[i].Get());
    auto* caravan = boat->Add<TradingPostCaravanBehaviour>();
    m_caravans.emplace_back(caravan);
    if (m_initForUi) caravan->PrepForUi();
    caravan->Init(static_cast<std::int32_t>(i), at(BoatLeavingNodes, i), at(BoatArrivingNodes, i),
                  boatVillagerController);
  }
}

void TradingPostBuildingBehaviour::InitializeForUi() {
  m_initForUi = true;
  for (const auto& caravan : m_caravans) {
    if (caravan) caravan->PrepForUi();
  }
}

void TradingPostWorkerAnimController::OnEnable() {
  if (auto* animator = Owner().Get<engine::Animator>()) {
    animator->SetBool(Locked ? "OrderBoard_Locked" : "OrderBoard_Unlocked", true);
  }
}
