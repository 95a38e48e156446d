#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "client/economy/techtree/TechTreeActions.h"
#include "client/region/scene/BuildingViewBehaviour.h"
#include "client/rules/economy/TradingPostData.h"
#include "engine/scene/SceneObject.h"

// Shows the orders of the scholars on the model of their building: one barrel below "Orders" for each order. A barrel
// is closed until new orders are available, marked when the player has the goods, and full once they are delivered.
// When all are full, the completion effects start as the player closes the window.
class TechOrderBuilding : public BuildingViewBehaviour {
 public:
  enum class OrderBarrel { Locked, Fill, Full };
  enum class OrderState { NoProgress, InProgress };

  void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) override;
  void UpdateOrderVisuals(const TechOrderUpdate& update);

  void Remember(engine::InitialState& initialState) override {
    BuildingViewBehaviour::Remember(initialState);
    initialState.Keep(orderState, activateOrdersCompleteFX, upcomingOrders_);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  using Barrel = std::array<engine::Ref<engine::SceneObject>, 3>;  // its parts, by OrderBarrel

  void SetupOrderBarrels();
  void SetOrderVisualState(const TradingPostCaravanData& caravan);
  void OncePerSecond();
  void OnUIClosed(const TechOrderWindowClosed&);

  std::vector<Barrel> orderBarrels;
  OrderState orderState = OrderState::NoProgress;
  bool activateOrdersCompleteFX = false;                  // start the effects when the window closes
  std::optional<TradingPostCaravanData> upcomingOrders_;  // the orders that show once the barrels open
};
