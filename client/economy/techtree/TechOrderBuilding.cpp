/*
 * Derives the look of the barrels from the caravan of a trading post, and detects the start and
 * end of a set of orders by comparing successive updates. Data arrives through SetBuildingData or
 * UpdateOrderVisuals. Orders that are not available yet are kept in upcomingOrders_, and the tick
 * shows them when their time comes. The end of a set is noted in activateOrdersCompleteFX and
 * reported when the window closes.
 */
#include "client/economy/techtree/TechOrderBuilding.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/region/data/BaseData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::Dispatcher;

REGISTER_CLASS(TechOrderBuilding, BuildingViewBehaviour);

void TechOrderBuilding::OnCreate() {
  SetupOrderBarrels();
  Dispatcher::RegisterHandler(this, &TechOrderBuilding::OnUIClosed);
  NoxTimeManager::Instance().OnHuxTick += {this, &TechOrderBuilding::OncePerSecond};
}

void TechOrderBuilding::OnDestroy() {
  NoxTimeManager::Instance().OnHuxTick -= {this, &TechOrderBuilding::OncePerSecond};
  Dispatcher::UnregisterHandler(this, &TechOrderBuilding::OnUIClosed);
}

void TechOrderBuilding::SetupOrderBarrels() {
  const engine::SceneObject* orders = Hux::Util::GetObjectExactMatch(&Owner(), "Orders");
  if (!orders) return engine::log::Error("{} has no barrels: \"Orders\" is missing", Owner().Name());
  for (const auto& barrel : orders->Children()) {
    // A barrel gets an entry even if parts of it are missing, so that index i still belongs to
    // order i.
    Barrel& parts = orderBarrels.emplace_back();
    // The names must be in the order of OrderBarrel, whose values serve as indexes into the parts.
    std::ranges::transform(std::array{"Locked_msh", "Fill_msh", "Full_msh"}, parts.begin(),
                           [&](const char* name) { return Hux::Util::GetObjectExactMatch(barrel.get(), name); });
  }
}

void TechOrderBuilding::SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) {
  const auto base = LocalPlayerUtils::HomeBase();
  if (!base) return;
  UpdateOrderVisuals({TradingPostUtils::GetTradingPostData(*base, buildingData->buildingConfigId)});
}

void TechOrderBuilding::UpdateOrderVisuals(const TechOrderUpdate& update) {
  if (!update.tradingPostData || update.tradingPostData->caravans.empty()) return;
  const auto& caravans = update.tradingPostData->caravans;
  if (caravans.size() > 1) {
    throw std::runtime_error("TechOrder caravans should not be greater than one. Count = " +
                             std::to_string(caravans.size()));
  }
  SetOrderVisualState(caravans.front());
  upcomingOrders_.reset();
  // Copied, because OncePerSecond needs the orders after the update's pointer has expired. The
  // reset above drops older ones.
  if (Hux::Time::Now() < caravans.front().availableTS) upcomingOrders_ = caravans.front();
  const bool hasBegun = TradingPostUtils::GetNumCompletedOrders(caravans.front()) > 0;
  // If the number of completed orders goes 0, 1, 2, 0, the step to 1 reports the start, the step
  // to 2 does nothing, and the return to 0 marks the set as complete.
  if (hasBegun && orderState != OrderState::InProgress) {
    orderState = OrderState::InProgress;
    Dispatcher::Dispatch(TechOrderInProgress{}, this);
  } else if (!hasBegun && orderState == OrderState::InProgress) {
    orderState = OrderState::NoProgress;
    activateOrdersCompleteFX = true;
  }
}

void TechOrderBuilding::SetOrderVisualState(const TradingPostCaravanData& caravan) {
  // Surplus barrels keep their look, and surplus orders are not shown.
  const std::size_t count = std::min(orderBarrels.size(), caravan.orders.size());
  for (std::size_t i = 0; i < count; ++i) {
    const TradingPostOrderData& order = caravan.orders[i];
    std::optional<OrderBarrel> barrelState;  // none: the barrel is open and empty
    if (Hux::Time::Now() < caravan.availableTS) {
      barrelState = OrderBarrel::Locked;
    } else if (order.complete == 1) {
      barrelState = OrderBarrel::Full;
    } else if (TradingPostUtils::CanBuyOrder(order, /*allowBuying=*/false)) {
      barrelState = OrderBarrel::Fill;
    }
    for (std::size_t part = 0; part < orderBarrels[i].size(); ++part) {
      // An empty barrelState equals none of the parts, so an open barrel hides all three.
      if (orderBarrels[i][part]) orderBarrels[i][part]->SetActive(barrelState == static_cast<OrderBarrel>(part));
    }
  }
}

// Opens the barrels once new orders are available. Checks this every second, because no event reports it.
void TechOrderBuilding::OncePerSecond() {
  if (!upcomingOrders_ || Hux::Time::Now() < upcomingOrders_->availableTS) return;
  SetOrderVisualState(*upcomingOrders_);
  upcomingOrders_.reset();
}

void TechOrderBuilding::OnUIClosed(const TechOrderWindowClosed&) {
  // Clears the flag before dispatching, so a second closing reports nothing.
  if (std::exchange(activateOrdersCompleteFX, false)) Dispatcher::Dispatch(TechOrderComplete{}, this);
}
