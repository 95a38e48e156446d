#pragma once

#include <array>
#include <optional>
#include <vector>

#include "client/economy/techtree/TechTreeActions.h"
#include "client/region/scene/BuildingViewBehaviour.h"
#include "client/rules/economy/TradingPostData.h"
#include "engine/scene/SceneObject.h"

// Shows at the model of a building what its scholars ask for: one barrel below "Orders" for each order. It is closed
// while they want nothing, marked when the player has what goes into it, and full once he has brought that. When all
// are full, and he has closed the window, there is something to see.
class TechOrderBuilding : public BuildingViewBehaviour {
 public:
  enum class OrderBarrel { Locked, Fill, Full };
  enum class OrderState { NoProgress, InProgress };

  void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) override;
  void UpdateOrderVisuals(const TechOrderUpdate& update);

  void Remember(engine::MadeState& made) override {
    BuildingViewBehaviour::Remember(made);
    made.Keep(orderState, activateOrdersCompleteFX, closed_);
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
  bool activateOrdersCompleteFX = false;          // once the window has closed
  std::optional<TradingPostCaravanData> closed_;  // what is asked for once the barrels open
};
